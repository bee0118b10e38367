#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>
#include <QVariant>

#include <functional>

// The text format of settings and product files. It has sections, keys, and values that keep their type.
// Files that are written by hand may omit quotes.
namespace platform {

// A value whose type this program doesn't know, or not yet. Written as it was read.
struct UnreadValue
{
    QString text; // for iniValue()
};

// Receives one entry of a file. `group` is a path with "/".
using IniEntry = std::function<void(const QString& group, const QString& key, const QVariant& value)>;

// Reads a file's text and passes each entry to `entry`. Returns false if some lines can't be read. Each of
// them is reported with the component's name.
CORVANE_EXPORT bool parseIni(const QByteArray& text, const QString& fileName, const QString& component,
                             const IniEntry& entry);

// Returns the value that a line's text after "=" stands for, or an invalid value if it can't be read. May be
// an UnreadValue.
QVariant iniValue(const QString& text);

CORVANE_EXPORT QByteArray iniSection(const QString& group);
CORVANE_EXPORT QByteArray iniLine(const QString& key, const QVariant& value);

// Returns whether the value can be written. Values of registered types without stream operators can't.
bool isStorable(const QVariant& value);

} // namespace platform

Q_DECLARE_METATYPE(platform::UnreadValue)
