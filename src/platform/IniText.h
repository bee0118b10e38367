#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>
#include <QVariant>

#include <functional>

// The text form of settings and product files: sections, keys and values that keep their type. Hand-written
// files may leave quotes away.
namespace platform {

// Receives an entry of a file. The group is a path with "/".
using IniEntry = std::function<void(const QString& group, const QString& key, const QVariant& value)>;

// Reads a file's text. False when some lines can't be understood; each is reported in the component's name.
CORVANE_EXPORT bool parseIni(const QByteArray& text, const QString& fileName, const QString& component,
                             const IniEntry& entry);

CORVANE_EXPORT QByteArray iniSection(const QString& group);
CORVANE_EXPORT QByteArray iniLine(const QString& key, const QVariant& value);

// Whether the value can be written at all: a value of a registered type without stream operators can't.
bool isStorable(const QVariant& value);

} // namespace platform
