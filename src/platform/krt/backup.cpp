#include "platform/krt/backup.h"

#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"

#include <QDir>
#include <QFileInfo>

namespace KBackupCenterHelper {

QString backupPath()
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
    return folder == backupPath() || folder == defaultBackupPath();
}

} // namespace KBackupCenterHelper
