/*
 * Shows a web page that counts words with an object from a native library, and a button that kills
 * the object's process. The process ID travels through the page's title: the script sets it after
 * each count, and the titleChanged handler stores it and enables the button. After a kill, the
 * next count throws, so the script creates a new object and reports a new ID. The very first count
 * takes the same path, because no object exists yet, but then no ended process is mentioned.
 */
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

// Shows a web page that uses an object of a native library. The object is in another process. If that process
// ends, the page still works.

namespace {

constexpr char PagePath[] = "/gallery/objects";

// The web page. Its title contains the object's process ID.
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
                // The object was lost with its process. The page creates a new one.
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

// Adds the library to the file in which pages find native libraries. Usually, installers do this.
void installLibrary()
{
    // The group "wordcount" is the name that the script passes to CreateObject. Opening the page
    // again writes the same entry, so it doesn't pile up. The destructor of QSettings saves the
    // file at the end of this function.
    QSettings libraries(krt::dirs::halvaneHome() + "/vek/jsaddons/binary/VEKNativeX.conf",
                        QSettings::IniFormat);
    // Without a codec, QSettings would write letters outside ASCII in the path as escape
    // sequences.
    libraries.setIniCodec("UTF-8");
    libraries.setValue("wordcount/path",
                       krt::dirs::frameworks("addons/wordcount/" + krt::getLibFileName("wordcount")));
}

// The view and the authorizer have to use the same group name, since it is what connects them.
constexpr char GroupName[] = "gallery-objects";

// Allows the gallery's page to use the library without asking the user.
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
        // Compares only the beginning, so that longer names such as
        // "Extention.VekNativeX.CreateObject" are allowed too. Other names are refused.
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
    // The base class takes the button in its constructor, and the code after it needs the button
    // too. Delegating creates the button first and gives it a name that both can use. It starts
    // disabled, because no process is known yet.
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
        // Without a script core, no authorizer is registered and the rest of the page is still set
        // up.
        if (IMAVJSCore* const core = corvane::GetMAVJSCore())
            core->RegisterAuthorizer(GroupName, kbase::create<OwnPagesAllowed>().get());
        // The captured button hides the system function of the same name, hence the `::`. SIGKILL
        // can't be caught, so the process ends at once, as in a crash.
        connect(kill, &NuvoButton::clicked, this, [this, kill] {
            ::kill(m_process, SIGKILL);
            // The ID is no longer valid and the system may give it to another process, so the
            // button waits for the next title with a positive ID.
            kill->setEnabled(false);
            m_state->setText(tr("The process has ended. The page can still count."));
        });
        connect(m_view, &KxWebViewContainer::titleChanged, this, [this, kill](const QString& title) {
            // The page can have other titles, which say nothing about the process.
            if (!title.startsWith("Process "))
                return;
            // Takes everything after the first space: "Process 4711" gives 4711. Text that isn't a
            // number gives 0.
            m_process = title.section(' ', 1).toInt();
            // The script reports 0 after an error. That must not reach kill(), for which 0 means
            // the caller's whole process group.
            kill->setEnabled(m_process > 0);
            // The script waits for two animation frames before it sets the title, so the answer
            // has had time to appear by now.
            finish({});
        });
    }

    // The ID from the latest title, or 0 while no process is known.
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
