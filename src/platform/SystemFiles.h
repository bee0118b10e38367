#pragma once

#include <QByteArray>
#include <QHash>
#include <QString>

// The small files in which the system tells of its devices.
namespace platform {

// Without the white space around it; empty when the file isn't there.
QByteArray systemFile(const QString& path);

// What the service that watches devices knows of one, by names such as "ID_MODEL"; empty without that
// service. The folder stands for the root of the system's files.
QHash<QByteArray, QByteArray> deviceProperties(const QString& root, const QByteArray& device);

} // namespace platform
