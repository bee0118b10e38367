// Shows a local page and prints the time in milliseconds until it has been painted. The page is in the
// suite's engine, a web view container, a web dialog, a browser widget from a pool, or a QWebEngineView. With
// "next", also prints the shortest time of later pages, and the memory in KiB of a second view. Started by
// PageBenchmark.cpp.

#include "platform/kbase/KComObject.h"
#include "support/RootPages.h"
#include "ui/controls/NuvoButton.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/WebViewLibrary.h"
#include "web/containers/commonjsapi/KCommonNoBase64CallJsApi.h"
#include "web/containers/jsapibrowser/KxJsapiBrowserCacheWidget.h"
#include "web/containers/webdialogs/KxCommonWebDialog.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IJSApiCefService.h"

#include <QApplication>
#include <QDir>
#include <QElapsedTimer>
#include <QOpenGLContext>
#include <QPushButton>
#include <QTemporaryDir>
#include <QWebEngineProfile>
#include <QWebEngineView>

#include <algorithm>
#include <cstdio>
#include <unistd.h>

namespace {

class Client : public IJSApiCefClient
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiCefClient>(this, identifier, object);
    }
};

corvane::KxCommonJsApi* makeObject(KxWebViewContainer* view)
{
    return new KCommonNoBase64CallJsApi(view);
}

// A window whose browser widget returns to the pool, from which the next such window gets it.
class PoolWindow : public QWidget
{
public:
    explicit PoolWindow(const QUrl& url)
    {
        resize(400, 300);
        if (!unused().empty()) {
            m_browser = std::move(unused().back());
            unused().pop_back();
        }
        m_browser.init(this, nullptr, true);
        m_browser->setGeometry(rect());
        if (m_browser->url().isEmpty())
            m_browser->setUrl(url.toString());
    }
    ~PoolWindow() override
    {
        m_browser.clear();
        unused().push_back(std::move(m_browser));
    }

private:
    static std::vector<KxJsapiBrowserCacheWidget>& unused()
    {
        static std::vector<KxJsapiBrowserCacheWidget> handles;
        return handles;
    }

    KxJsapiBrowserCacheWidget m_browser;
};

// Creates a window with the page, in the way that side names.
std::unique_ptr<QWidget> show(const QUrl& url, const QString& side, QWebEngineProfile* profile)
{
    if (side == "dialog") {
        auto dialog =
            std::make_unique<corvane::KxCommonWebDialog>(makeObject, nullptr, 400, 300, false, true, 20);
        dialog->setAttribute(Qt::WA_DeleteOnClose, false);
        dialog->init(url.toString(), "benchmark");
        dialog->showWindow();
        return dialog;
    }
    if (side == "pool") {
        auto window = std::make_unique<PoolWindow>(url);
        window->show();
        return window;
    }
    auto window = std::make_unique<QWidget>();
    window->resize(400, 300);
    if (side == "container") {
        auto view =
            new KxWebViewContainer(window.get(), KxWebView_Cef, "benchmark", KxWebViewJsApi_None, "quillimg");
        view->createBrowser(url.toString());
    } else if (side == "suite") {
        GetJSApiCefService()->CreateBrowser({window.get(), window->rect(), {}}, kbase::create<Client>().get(),
                                            url.toString(), {}, nullptr, nullptr, nullptr, nullptr);
    } else {
        auto view = new QWebEngineView(window.get());
        view->setPage(new QWebEnginePage(profile, view));
        view->setGeometry(window->rect());
        view->load(url);
    }
    window->show();
    return window;
}

// Notices when the window has painted something. Checks rarely, because checks take time from the painting.
class PaintWatcher : public QObject
{
public:
    explicit PaintWatcher(QWidget& window) { window.installEventFilter(this); }
    bool takeNews() { return std::exchange(m_hasNews, false); }
    bool eventFilter(QObject* window, QEvent* event) override
    {
        m_hasNews |= event->type() == QEvent::UpdateRequest;
        return QObject::eventFilter(window, event);
    }

private:
    bool m_hasNews = true;
};

double waitUntilPainted(QWidget& window, const QElapsedTimer& timer)
{
    PaintWatcher watcher(window);
    while (!watcher.takeNews() || window.grab().toImage().pixelColor(200, 150) != QColor(0, 255, 0))
        QCoreApplication::processEvents(QEventLoop::AllEvents | QEventLoop::WaitForMoreEvents);
    return double(timer.nsecsElapsed()) / 1e6;
}

// Returns the memory of the process and its children in KiB. Shared memory is divided by the number of its
// processes.
qint64 memory(qint64 process)
{
    qint64 size = 0;
    const QString folder = QStringLiteral("/proc/%1").arg(process);
    QFile sizes(folder + "/smaps_rollup");
    if (sizes.open(QFile::ReadOnly)) {
        for (const QByteArray& line : sizes.readAll().split('\n')) {
            if (line.startsWith("Pss:"))
                size = line.mid(4).trimmed().split(' ')[0].toLongLong();
        }
    }
    for (const QString& thread : QDir(folder + "/task").entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
        QFile children(folder + "/task/" + thread + "/children");
        if (!children.open(QFile::ReadOnly))
            continue;
        for (const QByteArray& child : children.readAll().simplified().split(' ')) {
            if (!child.isEmpty())
                size += memory(child.toLongLong());
        }
    }
    return size;
}

void idle(int milliseconds)
{
    QElapsedTimer timer;
    timer.start();
    while (!timer.hasExpired(milliseconds))
        QCoreApplication::processEvents(QEventLoop::AllEvents, 20);
}

} // namespace

int main(int argc, char** argv)
{
    support::letRootShowPages();
    const QString side = argc > 1 ? argv[1] : "plain";
    const bool isSuite = side != "plain";
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    QApplication application(argc, argv);
    // Without OpenGL, the engine would abort the process.
    if (!QOpenGLContext().create())
        qputenv("QT_QUICK_BACKEND", "software");
    // QWebEngineView's libraries are loaded when the program starts, so the suite's are loaded here.
    if (isSuite && !GetJSApiCefService())
        return 1;
    if (side == "container" || side == "dialog")
        InitCefDllInstance();

    // A page is opened from another window, so the toolkit is loaded before.
    std::unique_ptr<QAbstractButton> opener = std::make_unique<QPushButton>();
    if (isSuite)
        opener = std::make_unique<NuvoButton>();
    opener->setText("Open");
    opener->show();
    opener->grab();

    const QTemporaryDir folder;
    QFile page(folder.filePath("page.html"));
    if (!page.open(QFile::WriteOnly))
        return 1;
    // Almost all pages contain a script.
    page.write("<title>Page</title><body style='background:#00ff00'><p>Some "
               "text<script>document.body.append('.')</script>");
    page.close();
    const QUrl url = QUrl::fromLocalFile(page.fileName());

    QElapsedTimer timer;
    timer.start();
    auto profile = isSuite ? nullptr : new QWebEngineProfile;
    std::unique_ptr<QWidget> first = show(url, side, profile);
    const double firstTime = waitUntilPainted(*first, timer);

    if (argc < 3) {
        std::printf("%f\n", firstTime);
        std::fflush(stdout);
        ::_exit(0);
    }

    idle(1000);
    const qint64 before = memory(::getpid());
    std::unique_ptr<QWidget> second = show(url, side, profile);
    waitUntilPainted(*second, timer);
    idle(1000);
    const qint64 secondSize = memory(::getpid()) - before;
    second.reset();

    std::vector<double> times;
    for (int i = 0; i < 15; ++i) {
        // The previous page is deleted before the time starts.
        idle(100);
        timer.start();
        const std::unique_ptr<QWidget> window = show(url, side, profile);
        times.push_back(waitUntilPainted(*window, timer));
    }
    std::sort(times.begin(), times.end());
    std::printf("%f %lld\n", times.front(), static_cast<long long>(secondSize));
    first.reset();
    if (isSuite)
        corvane::DestroyMAVJSCore();
    delete profile;
}
