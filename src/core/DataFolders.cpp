#include "core/DataFolders.h"

#include "core/PathHelpers.h"
#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"

#include <QDir>
#include <QStandardPaths>

namespace corvane {

namespace {

// The maximum length of a path that every program of the suite can use.
constexpr int LongestValue = 259;

// Returns a stored string. Ignores other types and strings that are too long.
QString storedText(const platform::Settings& settings, const QString& name,
                   const QString& defaultValue = QString())
{
    const QVariant value = settings.value(name);
    const bool isText = value.userType() == QMetaType::QString && value.toString().size() <= LongestValue;
    return isText ? value.toString() : defaultValue;
}

QString dataFolder(const char* nameInSpecifiedFolder, const QString& standardFolder)
{
    const QString specified = storedText(krt::KCommonSettings(), "SpecifyAppDataPath");
    if (specified.isEmpty())
        return standardFolder;
    const QString folder = specified + nameInSpecifiedFolder;
    ensureDirectory(folder);
    return folder;
}

QString created(const QString& folder)
{
    ensureDirectory(folder);
    return folder;
}

} // namespace

bool isPackagedApp()
{
    return false;
}

QString appDataDir()
{
    return dataFolder("/Appdata", QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation));
}

QString localAppDataDir()
{
    return dataFolder("/LocalAppdata", krt::dirs::localData());
}

QString cloudFilesDir(bool roaming)
{
    return created((roaming ? appDataDir() : localAppDataDir()) + "/Halvane/VEK Cloud Files");
}

QString userDataDir(bool roaming)
{
    return created(cloudFilesDir(roaming) + "/userdata");
}

QString cloudUserInfoDir(const QString& valueName, const QString& defaultValue)
{
    const platform::Settings settings("HKEY_CURRENT_USER\\SOFTWARE\\Halvane\\VEKCloud\\userinfo");
    return storedText(settings, valueName, defaultValue);
}

bool ensureDirectory(const QString& path)
{
    return makePath(path);
}

} // namespace corvane
