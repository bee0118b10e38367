#include "platform/desktop/TabletMode.h"

#include <QDir>

#include <fcntl.h>
#include <linux/input.h>
#include <sys/ioctl.h>
#include <unistd.h>

namespace platform {

namespace {

bool hasTabletSwitchOn(const QString& device)
{
    const int file = ::open(QFile::encodeName(device).constData(), O_RDONLY | O_NONBLOCK | O_CLOEXEC);
    if (file < 0)
        return false;
    unsigned long switches = 0;
    const bool isRead = ::ioctl(file, EVIOCGSW(sizeof switches), &switches) >= 0;
    ::close(file);
    return isRead && (switches >> SW_TABLET_MODE & 1);
}

} // namespace

bool isInTabletMode()
{
    const QDir devices("/dev/input");
    for (const QString& name : devices.entryList({"event*"}, QDir::System)) {
        if (hasTabletSwitchOn(devices.filePath(name)))
            return true;
    }
    return false;
}

} // namespace platform
