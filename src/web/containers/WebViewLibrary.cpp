/*
 * Finds the files of the web engine, loads the web-view library on demand and forwards calls to
 * the two functions that it exports. InitProcess(), CreateWebView() and InitCefDllInstance() all
 * go through loadedLibrary(), which keeps one shared record for the whole program. If loading
 * fails, the first two do nothing or return null.
 */
#include "web/containers/WebViewLibrary.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "platform/krt/pluginconfig.h"
#include "runtime/KxLoggerLite.h"

#include <QDir>
#include <QLibrary>

namespace kcef {

namespace {

// `file` holds the library, and the two pointers lead into its code, so they must not be used
// after it is unloaded. They stay null until it has loaded.
struct WebViewLibrary
{
    QSharedPointer<QLibrary> file;
    decltype(&InitCEFProcess) initProcess = nullptr;
    decltype(&CreateCEFWebView) createView = nullptr;
};

QString fileName(int kind)
{
    switch (kind) {
    case CefPluginLibCef:
        return krt::getLibFileName("libcef");
    case CefPluginWebView:
        return krt::getLibFileName("kcefwebview");
    case CefPluginJsService:
        return krt::getLibFileName("jscefservice");
    default:
        return {};
    }
}

// Returns the library. If it couldn't be loaded, the next call tries again.
WebViewLibrary& loadedLibrary()
{
    static WebViewLibrary library;
    // Only a loaded file ends the search here. After a failure `file` is null, so each later call
    // tries again and writes another error line to the log.
    if (library.file)
        return library;
    const QString path = getCefRuntimeFilePath(CefPluginWebView);
    QString error;
    library.file = KLibraries::holdFile(path, &error);
    if (!library.file) {
        const QString line =
            QStringLiteral("kcefwebview dll loadlib faild lasterror: %1 dllpath: %2").arg(error, path);
        KxLoggerLite::writeError("corvane", line);
        return library;
    }
    library.initProcess = corvane::functionOf<decltype(&InitCEFProcess)>(library.file, "InitCEFProcess");
    library.createView = corvane::functionOf<decltype(&CreateCEFWebView)>(library.file, "CreateCEFWebView");
    return library;
}

} // namespace

// CefPluginWebView isn't in the list; loadedLibrary() gets that one itself.
const QList<int>& cefPluginTypes()
{
    static const QList<int> kinds{CefPluginLibCef, CefPluginJsService};
    return kinds;
}

// Every kind except CefPluginLibCef belongs to "kcef", even an unknown one.
QString addOnOf(int kind)
{
    return kind == CefPluginLibCef ? "cef" : "kcef";
}

QString getCefRuntimeFilePath(int kind)
{
    // The registered folder of the add-on comes first, then the one in the suite. For
    // CefPluginJsService without a registered folder, that is "addons/kcef" below the frameworks
    // folder.
    QString folder = krt::pluginconfig::getPluginPath(addOnOf(kind));
    if (folder.isEmpty())
        folder = krt::dirs::frameworks() + "/addons/" + addOnOf(kind);
    const QString path = QDir(folder).absoluteFilePath(fileName(kind));
    // The engine that is installed with the suite is one library with its service.
    if ((kind == CefPluginLibCef || kind == CefPluginJsService) && !QFileInfo(path).isFile()) {
        // This library replaces the add-on's file only if it exists itself. Otherwise the caller
        // gets the add-on's path, although no file is there.
        const QString installed = krt::dirs::frameworks(krt::getLibFileName("mavjscore"));
        if (QFileInfo(installed).isFile())
            return installed;
    }
    return path;
}

// Checks only the suite's own add-on folder, so the result can be false although
// getCefRuntimeFilePath() finds the library elsewhere.
bool isSetupFileExists(int kind)
{
    const QString path = krt::dirs::frameworks("addons/" + addOnOf(kind)) + '/' + fileName(kind);
    return !fileName(kind).isEmpty() && QFileInfo(path).isFile();
}

void InitProcess(int kind)
{
    if (const auto entry = loadedLibrary().initProcess)
        entry(kind);
}

IKxWebView* CreateWebView(QWidget* parent, KxCefWebViewContainer* container, Qt::WindowFlags flags,
                          KxWebViewCefJsApiFlag jsApi)
{
    // The pointer is null if the library couldn't be loaded, so test it before the call.
    const auto entry = loadedLibrary().createView;
    return entry ? entry(parent, container, flags, jsApi) : nullptr;
}

} // namespace kcef

void* InitCefDllInstance()
{
    // This is the address of the static record, not of the library, so a result that isn't null
    // doesn't prove that loading worked.
    return &kcef::loadedLibrary();
}
