// Lets a page call native code, through the suite's JavaScript core or through QWebChannel, and prints three
// times in microseconds: of a call for which the script waits, of a call with a later response, and of one of
// a thousand calls that are made together. QWebChannel has no calls of the first kind, so the second kind is
// measured instead. Started by PageCallBenchmark.cpp.

#include "platform/kbase/KComObject.h"
#include "support/RootPages.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSApiCefService.h"
#include "web/engine/host/IJSPropertyList.h"
#include "web/engine/host/IMAVJSCore.h"

#include <QApplication>
#include <QFile>
#include <QOpenGLContext>
#include <QTemporaryDir>
#include <QWebChannel>
#include <QWebEngineView>

#include <cstdio>

namespace {

// Keeps the latest title of the page. The page reports its times in the title, which wait() reads
// from here.
class Client : public IJSApiCefClient
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiCefClient>(this, identifier, object);
    }
    void OnTitleChange(IJSApiCefBrowser*, const QString& newTitle) override { title = newTitle; }

    QString title;
};

// Answers the page's cefQuery() calls, which are the ones with a later response.
class Queries : public IJSApiCefMessageRouterBrowserSideHandler
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiCefMessageRouterBrowserSideHandler>(this, identifier, object);
    }
    bool OnQuery(IJSApiCefBrowser*, IJSApiCefFrame*, qint64, const QString& request, bool,
                 const Callback& callback) override
    {
        // Sends the request back unchanged, since the page compares each answer of its one-by-one
        // calls with the text that it sent.
        callback.success(request);
        return true;
    }
};

// The object that the page calls as Native, for the calls that the script waits for. Its only
// member is a method, so reading or writing a property fails.
class Native : public IJSNamespaceProvider
{
public:
    HRESULT Describe(const JSContextEnv&, IJSPropertyList* members) override
    {
        members->AddMember("echo", IJSPropertyList::Method, 0);
        return S_OK;
    }
    HRESULT GetProperty(const JSContextEnv&, qint32, KJSVariant*) override { return E_FAIL; }
    HRESULT PutProperty(const JSContextEnv&, qint32, const KJSVariant&) override { return E_FAIL; }
    // Doesn't look at the member's number, because echo is the only one. It expects at least one
    // argument, which the page's script provides.
    HRESULT Invoke(const JSContextEnv&, qint32, const JSApiArguments& arguments, KJSVariant* result,
                   KJSVariant*) override
    {
        *result = arguments.values[0];
        return S_OK;
    }
};

// QWebChannel finds the method through Qt's meta-object, which is why the class needs Q_OBJECT and
// the method Q_INVOKABLE.
class ChannelObject : public QObject
{
    Q_OBJECT

public:
    Q_INVOKABLE QString echo(const QString& text) { return text; }
};

// Both page scripts define later, atOnce and ready, so the same measuring script can follow either
// of them. Here ready is resolved from the start, because the functions need no connection first.
constexpr char SuitePage[] = R"(
const later = text => new Promise(resolve => cefQuery({request: text, onSuccess: resolve}));
const atOnce = async text => Native.echo(text);
const ready = Promise.resolve();
)";
// The native object is known only after the channel has connected, so ready is resolved in that
// callback and the measurement waits for it.
constexpr char ChannelPage[] = R"(
let native;
const later = text => new Promise(resolve => native.echo(text, resolve));
const atOnce = later;
const ready = new Promise(resolve => new QWebChannel(qt.webChannelTransport, channel => {
    native = channel.objects.native;
    resolve();
}));
)";
// Uses the shortest time of several rounds. The others include the work of other programs.
constexpr char Measure[] = R"(
const least = async (count, round) => {
    let time = Infinity;
    for (let i = 0; i < 10; ++i) {
        const start = performance.now();
        await round(count);
        time = Math.min(time, performance.now() - start);
    }
    return (time * 1000 / count).toFixed(2);
};
const oneByOne = call => async count => {
    for (let i = 0; i < count; ++i) {
        if (await call('text ' + i) !== 'text ' + i)
            throw new Error('another answer');
    }
};
ready.then(async () => {
    const times = [await least(500, oneByOne(atOnce)), await least(500, oneByOne(later)),
        await least(1000, count => Promise.all(Array.from({length: count}, (_, i) => later('text ' + i))))];
    document.title = 'done ' + times.join(' ');
});
)";

// Handles events until the title starts with "done ", then returns what follows these five
// characters: "done 12.00 30.50 8.25" gives "12.00 30.50 8.25". The title is passed as a function
// because it has to be read anew after each batch of events.
QString wait(const std::function<QString()>& title)
{
    while (!title().startsWith("done "))
        QCoreApplication::processEvents(QEventLoop::AllEvents | QEventLoop::WaitForMoreEvents);
    return title().mid(5);
}

QString askCore(const QUrl& url, QWidget& window)
{
    IMAVJSCore* const core = corvane::GetMAVJSCore();
    if (!core)
        return {};
    // Static, so the pointer that the core receives stays valid beyond this function.
    static Native native;
    core->RegisterNamespace("Native", &native);
    JSApiBrowserSettings settings;
    settings.isJsApiEnabled = true;
    // Held here because wait() reads the title from it after the browser has been created.
    const auto client = kbase::create<Client>();
    core->GetJSApiCefService()->CreateBrowser({&window, window.rect(), {}}, client.get(), url.toString(),
                                              settings, nullptr, kbase::create<Queries>().get(), nullptr,
                                              nullptr);
    window.show();
    const QString times = wait([&] { return client->title; });
    // The times have been copied out of the client before the core is destroyed.
    corvane::DestroyMAVJSCore();
    return times;
}

QString askChannel(const QUrl& url, QWidget& window)
{
    ChannelObject native;
    // Locals are destroyed in reverse order, so the view goes first, then the channel and then the
    // object that it publishes.
    QWebChannel channel;
    channel.registerObject("native", &native);
    QWebEngineView view(&window);
    // Set before the page is loaded, since its script uses the transport as soon as it runs.
    view.page()->setWebChannel(&channel);
    view.load(url);
    window.show();
    return wait([&] { return view.title(); });
}

} // namespace

int main(int argc, char** argv)
{
    support::letRootShowPages();
    const bool isSuite = argc > 1 && qstrcmp(argv[1], "suite") == 0;
    // Qt WebEngine needs shared contexts, and the attribute must be set before the application
    // object exists.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    QApplication application(argc, argv);
    // Without OpenGL, the engine would abort the process.
    if (!QOpenGLContext().create())
        qputenv("QT_QUICK_BACKEND", "software");

    const QTemporaryDir folder;
    QFile page(folder.filePath("page.html"));
    QFile channel(":/qtwebchannel/qwebchannel.js");
    if (!page.open(QFile::WriteOnly) || !channel.open(QFile::ReadOnly))
        return 1;
    page.write("<title>Page</title><script>");
    // Qt's own script comes first for the channel, because it defines the QWebChannel class that
    // the page's script constructs.
    page.write(isSuite ? SuitePage : channel.readAll() + ChannelPage);
    // Divides a round's time by its calls: 500 calls in 40 ms are 40 * 1000 / 500 = 80.00
    // microseconds each.
    page.write(Measure);
    page.write("</script>");
    // Writes the buffered rest to the file before the engine reads it.
    page.close();

    QWidget window;
    window.resize(400, 300);
    const QUrl url = QUrl::fromLocalFile(page.fileName());
    const QString times = isSuite ? askCore(url, window) : askChannel(url, window);
    std::printf("%s\n", qPrintable(times));
    // Without times, the exit code is 1 and the printed line is empty, so the caller doesn't find
    // three numbers.
    return times.isEmpty();
}

#include "PageCallProbe.moc"
