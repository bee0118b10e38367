#include "runtime/KxLogLibrary.h"

#include <QFileInfo>
#include <QLibrary>

#include <dlfcn.h>

namespace {

QString programFolder()
{
    return QFileInfo(QStringLiteral("/proc/self/exe")).canonicalPath();
}

QString ownFolder()
{
    Dl_info module;
    if (!dladdr(reinterpret_cast<void*>(&KxLogLibrary::instance), &module))
        return {};
    return QFileInfo(QFile::decodeName(module.dli_fname)).canonicalPath();
}

QString libraryPath()
{
    for (const QString& folder : {programFolder(), ownFolder()}) {
        const QString path = folder + QStringLiteral("/libmavlog.so");
        if (!folder.isEmpty() && QFileInfo::exists(path))
            return path;
    }
    return {};
}

} // namespace

const KxLogLibrary& KxLogLibrary::instance()
{
    static const KxLogLibrary library;
    return library;
}

KxLogLibrary::KxLogLibrary()
{
    const QString path = libraryPath();
    if (path.isEmpty())
        return;
    QLibrary library(path);
    if (!library.load())
        return;

    const auto resolve = [&library](auto& entryPoint, const char* name) {
        entryPoint = reinterpret_cast<std::decay_t<decltype(entryPoint)>>(library.resolve(name));
    };
    resolve(explicitDefineLogName, "explicitDefineLogName");
    resolve(explicitDefineLogMode, "explicitDefineLogMode");
    resolve(explicitDefineLogLevel, "explicitDefineLogLevel");
    resolve(explicitDefineProductNameForLogPath, "explicitDefineProductNameForLogPath");
    resolve(getMavLogSavePath, "getMavLogSavePath");
    resolve(onAboutToQuit, "onAboutToQuit");
    resolve(canWrite, "canWrite");
    resolve(writeMsg, "writeMsg");
    resolve(writeMsgFmt, "writeMsgFmt");
    resolve(writeMsgFmtW, "writeMsgFmtW");
}
