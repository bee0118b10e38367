#include "platform/Enclosure.h"

#include <QFile>

namespace platform {

int enclosureType(const QString& root)
{
    QFile file(root + "/sys/class/dmi/id/chassis_type");
    return file.open(QIODevice::ReadOnly) ? file.readAll().trimmed().toInt() : 0;
}

} // namespace platform
