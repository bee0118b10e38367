#include "platform/krt/installation.h"

#include "platform/PathInside.h"
#include "platform/krt/dirs.h"

#include <QDir>
#include <QFileInfo>

bool krt::isInstalledProgram()
{
    // The programs' folder is beside "share/corvane". A folder that contains the home folder isn't an
    // installation.
    static const bool isInstalled =
        QFileInfo(dirs::app()).path() == QDir::cleanPath(dirs::resources() + "/../..") &&
        !platform::liesInside(QDir::homePath(), dirs::app());
    return isInstalled;
}
