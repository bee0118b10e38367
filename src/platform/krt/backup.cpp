#include "platform/krt/backup.h"

#include "platform/UserFolder.h"
#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"

#include <QDir>
#include <QFileInfo>

namespace KBackupCenterHelper {

QString backupPath()
{
    const QString chosen = chosenBackupPath();
    return platform::makeUserFolder(chosen) && QFileInfo(chosen).isWritable() ? chosen : defaultBackupPath();
}

QString chosenBackupPath()
{
    const QString chosen = krt::KCommonSettings().value("BackupPath").toString();
    return chosen.isEmpty() ? defaultBackupPath() : QDir::cleanPath(chosen);
}

QString defaultBackupPath()
{
    return krt::dirs::diviveData() + "/backup";
}

bool isBackupFileName(const QString& path)
{
    const QString folder = QFileInfo(path).absolutePath();
    return folder == chosenBackupPath() || folder == defaultBackupPath();
}

} // namespace KBackupCenterHelper
