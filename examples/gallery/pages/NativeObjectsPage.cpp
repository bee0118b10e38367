#include "Pages.h"
#include "pages/PageParts.h"
#include "pages/ServedPage.h"

#include "platform/kbase/KComObject.h"
#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "ui/controls/NuvoButton.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IKJSApiAuthorizer.h"
#include "web/engine/host/IMAVJSCore.h"

#include <QLabel>
#include <QSettings>

#include <csignal>

// A page that has an object of a native library. It lives in a process of its own, whose end the page
// survives.

namespace {

constexpr char PagePath[] = "/gallery/objects";

// Its title says which process the object is in.
constexpr char PageText[] = R"html(<style>
    label, textarea { display: block; box-sizing: border-box; width: 100% }
    textarea { font: inherit; height: 96px; margin: 6px 0 12px; padding: 8px; resize: none; color: var(--text);
               background: var(--surface); border: 1px solid var(--border-strong); border-radius: 6px }
    textarea:focus { outline: 1px solid var(--zq-color-public-hover); outline-offset: -1px }
    p { display: flex; align-items: center; gap: 12px; margin: 0 }
    button { width: 120px; flex: none }
</style>
<label>Words to count
<textarea id="text">The page has this text. A native library counts its words, in a process of its own.</textarea>
</label>
<p><button onclick="count()">Count them</button> <span id="answer" role="status"></span></p>
<script>
    let words, process
    const begin = () => {
        words = Extention.VekNativeX.CreateObject('wordcount')
        process = words.process
    }
    const countThem = () => `${words.add(text.value)} words so far, counted by process ${process}.`
    const count = () => {
        try {
            try {
                answer.textContent = countThem()
            } catch {
                // Nothing is left of an object whose process has ended, but there is always another one.
                const ended = process
                begin()
                answer.textContent = (ended ? `Process ${ended} has ended. ` : '') + countThem()
            }
        } catch (error) {
            answer.textContent = error.message
            process = 0
        }
        requestAnimationFrame(() => requestAnimationFrame(() => document.title = 'Process ' + process))
    }
    count()
</script>
)html";

// Pages find native libraries in a file that installers write.
void installLibrary()
{
    QSettings libraries(krt::dirs::halvaneHome() + "/vek/jsaddons/binary/VEKNativeX.conf",
                        QSettings::IniFormat);
    libraries.setIniCodec("UTF-8");
    libraries.setValue("wordcount/path",
                       krt::dirs::frameworks("addons/wordcount/" + krt::getLibFileName("wordcount")));
}

constexpr char GroupName[] = "gallery-objects";

// The page comes from a server, which anybody could run. For this one the gallery answers in the user's
// place.
class OwnPagesAllowed : public IKJSApiAuthorizer
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IKJSApiAuthorizer>(this, identifier, object);
    }
    HRESULT InitAuthList() override { return S_OK; }
    bool OnQueryApiAuthorization(const QueryAuthInfo& question) override
    {
        return question.apiName.startsWith("Extention.VekNativeX");
    }
    HRESULT OnCollectInfo(const QueryAuthInfo&, const KJSVariantList&, const KJSVariant&) override
    {
        return S_OK;
    }
};

class NativeObjectsPage : public ContainerPage
{
public:
    NativeObjectsPage()
        : NativeObjectsPage(disabled(new NuvoButton(tr("&End the library's process"))))
    {}

private:
    explicit NativeObjectsPage(NuvoButton* kill)
        : ContainerPage({PagePath,
                         PageText,
                         "The gallery's page that uses a native library",
                         {"border-strong"},
                         tr("A page that uses a native library"),
                         tr("A page that uses a native library"),
                         240,
                         KxWebViewJsApi_Core},
                        {kill})
    {
        installLibrary();
        m_view->setBrowserGroupName(GroupName);
        if (IMAVJSCore* const core = corvane::GetMAVJSCore())
            core->RegisterAuthorizer(GroupName, kbase::create<OwnPagesAllowed>().get());
        connect(kill, &NuvoButton::clicked, this, [this, kill] {
            ::kill(m_process, SIGKILL);
            kill->setEnabled(false);
            m_state->setText(tr("The process has ended. The page can still count."));
        });
        connect(m_view, &KxWebViewContainer::titleChanged, this, [this, kill](const QString& title) {
            if (!title.startsWith("Process "))
                return;
            m_process = title.section(' ', 1).toInt();
            kill->setEnabled(m_process > 0);
            finish({});
        });
    }

    int m_process = 0;
};

QWidget* createPage()
{
    return new NativeObjectsPage;
}

const Page page(PageGroup::Web, "nativeobjects", "Native objects",
                "A web page uses a native library, safely in another process", "Extention.VekNativeX",
                createPage);

} // namespace
