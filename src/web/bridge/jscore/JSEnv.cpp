#include "web/bridge/jscore/JSEnv.h"

#include "platform/krt/dirs.h"
#include "web/bridge/values/KJSApiUtil.h"
#include "web/engine/host/IJSPropertyList.h"

#include <QCoreApplication>
#include <QDir>
#include <QGuiApplication>
#include <QScreen>
#include <QStandardPaths>

namespace {

// Returns the folder in the environment variable, or folder if the variable isn't set.
QString folderOf(const char* variable, const QString& folder)
{
    return qEnvironmentVariable(variable, folder).replace('\\', '/');
}

int desktopDpi()
{
    const QScreen* screen = QGuiApplication::primaryScreen();
    return screen ? qRound(screen->logicalDotsPerInchX()) : 0;
}

struct Method
{
    const char* name;
    QVariant (*answer)();
};

// The methods. A method's ID is its index.
const Method Methods[] = {
    {"GetTempPath", [] { return QVariant(QDir::tempPath()); }},
    {"GetRootPath", [] { return QVariant(QDir::rootPath()); }},
    {"GetHomePath", [] { return QVariant(QDir::homePath()); }},
    {"GetAppDataPath",
     [] {
         return QVariant(folderOf("APPDATA",
                                  QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation)));
     }},
    {"GetProgramFilesPath", [] { return QVariant(folderOf("ProgramFiles", krt::dirs::launchPath())); }},
    {"GetProgramDataPath",
     [] {
         return QVariant(folderOf(
             "ALLUSERSPROFILE", QStandardPaths::standardLocations(QStandardPaths::GenericDataLocation).last()));
     }},
    {"GetDesktopDpi", [] { return QVariant(desktopDpi()); }},
    {"GetPID", [] { return QVariant(int(QCoreApplication::applicationPid())); }},
    {"GetDesktopPath",
     [] { return QVariant(QStandardPaths::writableLocation(QStandardPaths::DesktopLocation)); }},
    {"GetDownloadPath",
     [] { return QVariant(QStandardPaths::writableLocation(QStandardPaths::DownloadLocation)); }},
};

} // namespace

HRESULT JSEnv::describe(const JSContextEnv&, qint64, IJSPropertyList* members)
{
    qint32 id = 0;
    for (const Method& method : Methods)
        members->AddMember(method.name, IJSPropertyList::Method, id++, JSScope_Environment);
    return S_OK;
}

HRESULT JSEnv::invoke(const JSContextEnv&, qint64, qint32 id, const JSApiArguments&, KJSVariant* result,
                      KJSVariant*)
{
    if (id >= 0 && id < qint32(std::size(Methods)))
        *result = KJSApiUtil::ConvertQVariantToJSVariant(Methods[id].answer());
    return S_OK;
}
