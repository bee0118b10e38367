#pragma once

#include <QByteArray>
#include <QHash>
#include <QString>

// The small files in which the system describes its devices.
namespace platform {

// Returns the file's content without white space around it, or an empty array if the file doesn't exist.
QByteArray systemFile(const QString& path);

// Returns the properties of a device that udev has recorded, keyed by names such as "ID_MODEL". Without udev,
// returns an empty map. `root` is the folder that contains the system's files.
QHash<QByteArray, QByteArray> deviceProperties(const QString& root, const QByteArray& device);

} // namespace platform
