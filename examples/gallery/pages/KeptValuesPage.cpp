#include "Pages.h"
#include "pages/ServedPage.h"

#include "platform/krt/dirs.h"
#include "web/bridge/values/KxLocalStorage.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/engine/JavaScriptText.h"

#include <QDateTime>
#include <QDir>
#include <QJsonArray>
#include <QJsonDocument>
#include <QLocale>

// Shows a web page that stores a note in the program. The note is available again after a restart.

namespace {

constexpr char PagePath[] = "/gallery/note";

// The web page. Its title changes when it has got the note.
constexpr char PageText[] = R"html(<style>
    body { display: flex; flex-direction: column; box-sizing: border-box; height: 100vh; margin: 0; padding: 16px }
    label { margin-bottom: 6px }
    textarea { flex: 1; padding: 8px; resize: none; font: inherit; color: var(--text); background: var(--surface);
               border: 1px solid var(--border-strong); border-radius: 6px }
    textarea:focus-visible { outline: 1px solid var(--zq-color-public-hover); outline-offset: -1px }
    p { margin: 12px 0 0 }
</style>
<script>
    const call = (...request) => window.cefQuery({request: `jsAsynCall("${JSON.stringify(request)}")`})
    // Called by the program when the page can call it.
    const begin = () => call('get', 'note')
    const showNote = (text, time) => {
        // Later, the user may have typed more than the program has stored.
        if (document.title !== 'Shown')
            note.value = text
        state.textContent = time ? `Saved on ${time}` : 'Nothing saved yet'
        requestAnimationFrame(() => requestAnimationFrame(() => document.title = 'Shown'))
    }
</script>
<label for="note">Your note</label>
<textarea id="note" oninput="call(value ? 'set' : 'remove', 'note', value)"></textarea>
<p id="state" role="status"></p>
)html";

// The functions that the page can call: get, set and remove, each with a key.
class PageNotes : public QObject
{
    Q_OBJECT
public:
    explicit PageNotes(KxWebViewContainer* view)
        : QObject(view)
        , m_view(view)
    {
        const QString folder = krt::dirs::diviveData() + "/gallery";
        QDir().mkpath(folder);
        m_storage.init(folder + "/notes.db");
    }

    Q_SLOT void cefInitialize(const QString&) { m_view->executeJavaScript("begin()"); }
    Q_SLOT void jsAsynCall(const QString& request)
    {
        const QJsonArray call = QJsonDocument::fromJson(request.toUtf8()).array();
        const QString operation = call[0].toString();
        const QString key = call[1].toString();
        if (operation == "set")
            m_storage.webStorageAdd(key, call[2].toString(),
                                    QDateTime::currentDateTime().toString(Qt::ISODate));
        else if (operation == "remove")
            m_storage.webStorageDel(key);
        QString value;
        QString stamp;
        m_storage.webStorageGet(key, value, stamp);
        const QString time =
            QLocale().toString(QDateTime::fromString(stamp, Qt::ISODate), QLocale::ShortFormat);
        m_view->executeJavaScript("showNote(" + corvane::javaScriptLiteral(value) + ", " +
                                  corvane::javaScriptLiteral(time) + ")");
    }

private:
    KxWebViewContainer* const m_view;
    corvane::KxLocalStorage m_storage;
};

class KeptValuesPage : public ContainerPage
{
public:
    KeptValuesPage()
        : ContainerPage({PagePath,
                         PageText,
                         "The gallery's page that keeps a note",
                         {"border-strong"},
                         tr("Your note is still here after a restart"),
                         tr("A page that keeps a note"),
                         220,
                         KxWebViewJsApi_None})
    {
        m_view->setJavaScriptObject(new PageNotes(m_view));
        connect(m_view, &KxWebViewContainer::titleChanged, this, [this](const QString& title) {
            if (title == "Shown")
                finish(tr("Loaded"));
        });
    }
};

QWidget* createPage()
{
    return new KeptValuesPage;
}

const Page page(PageGroup::Web, "keptvalues", "Storage for pages",
                "Text that a web page stores in the program", "KxLocalStorage", createPage);

} // namespace

#include "KeptValuesPage.moc"
