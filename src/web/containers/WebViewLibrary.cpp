#include "web/containers/WebViewLibrary.h"

#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "platform/krt/pluginconfig.h"
#include "runtime/KxLoggerLite.h"

#include <QDir>
#include <QLibrary>

namespace kcef {

namespace {

struct WebViewLibrary
{
    QLibrary file;
    void (*initProcess)(int) = nullptr;
    IKxWebView* (*createView)(QWidget*, KxCefWebViewContainer*, Qt::WindowFlags,
                              KxWebViewCefJsApiFlag) = nullptr;
};

// A library that couldn't be loaded may be there the next time.
WebViewLibrary& loadedLibrary()
{
    static WebViewLibrary library;
    if (library.file.isLoaded())
        return library;
    const QString path = getCefRuntimeFilePath(RuntimeFile_WebViews);
    library.file.setFileName(path);
    if (!library.file.load()) {
        const QString line = QStringLiteral("kcefwebview dll loadlib faild lasterror: %1 dllpath: %2")
                                 .arg(library.file.errorString(), path);
        KxLoggerLite::writeError(L"corvane", line.toStdWString());
        return library;
    }
    library.initProcess = reinterpret_cast<void (*)(int)>(library.file.resolve("InitCEFProcess"));
    library.createView =
        reinterpret_cast<decltype(library.createView)>(library.file.resolve("CreateCEFWebView"));
    return library;
}

} // namespace

QString getCefRuntimeFilePath(int kind)
{
    const QString addOn = kind == RuntimeFile_Engine ? "cef" : "kcef";
    QString folder = krt::pluginconfig::getPluginPath(addOn);
    if (folder.isEmpty())
        folder = krt::dirs::frameworks() + "/addons/" + addOn;
    QString file;
    if (kind == RuntimeFile_Engine)
        file = krt::getLibFileName("libcef");
    else if (kind == RuntimeFile_WebViews)
        file = krt::getLibFileName("kcefwebview");
    else if (kind == RuntimeFile_Service)
        file = krt::getLibFileName("jscefservice");
    return QDir(folder).absoluteFilePath(file);
}

void InitProcess(int kind)
{
    if (const auto entry = loadedLibrary().initProcess)
        entry(kind);
}

IKxWebView* CreateWebView(QWidget* parent, KxCefWebViewContainer* container, Qt::WindowFlags flags,
                          KxWebViewCefJsApiFlag jsApi)
{
    const auto entry = loadedLibrary().createView;
    return entry ? entry(parent, container, flags, jsApi) : nullptr;
}

} // namespace kcef

void* InitCefDllInstance()
{
    return &kcef::loadedLibrary();
}
