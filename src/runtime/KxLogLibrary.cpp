#include "runtime/KxLogLibrary.h"

#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "platform/krt/settings.h"

#include <QFileInfo>
#include <QLibrary>

namespace {

QString libraryIn(const QString& folder)
{
    const QString path = folder + QLatin1Char('/') + krt::getLibFileName(QStringLiteral("mavlog"));
    return QFileInfo::exists(path) ? path : QString();
}

// Returns the library's path: beside the program, beside the suite's libraries, or in the installation folder
// from the settings.
QString libraryPath()
{
    for (const QString& folder : {krt::dirs::app(), krt::dirs::frameworks()}) {
        const QString path = libraryIn(folder);
        if (!path.isEmpty())
            return path;
    }
    const QString root = krt::KCommonSettings().value(QStringLiteral("InstallRoot")).toString();
    return root.isEmpty() ? QString() : libraryIn(root + QStringLiteral("/sulohome"));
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
