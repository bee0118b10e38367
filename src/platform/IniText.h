#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>
#include <QVariant>

#include <functional>

// The text form of settings and product files: sections, keys and values that keep their type. Hand-written
// files may leave quotes away.
namespace platform {

// Receives each entry of a file, or each line that can't be understood. A group is a path with "/".
struct IniVisitor
{
    std::function<void(const QString& group, const QString& key, const QVariant& value)> entry;
    std::function<void(int line, const QString& problem)> problem;
};

CORVANE_EXPORT void parseIni(const QByteArray& text, const IniVisitor& visitor);

CORVANE_EXPORT QByteArray iniSection(const QString& group);
CORVANE_EXPORT QByteArray iniLine(const QString& key, const QVariant& value);

// Whether the value can be written at all: a value of a registered type without stream operators can't.
CORVANE_EXPORT bool isStorable(const QVariant& value);

} // namespace platform
