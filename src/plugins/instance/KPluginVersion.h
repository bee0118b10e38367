#pragma once

#include "platform/Export.h"

#include <QString>

#include <array>

// A plug-in's version, which consists of four numbers. A string in another format makes an empty version.
class CORVANE_EXPORT KPluginVersion
{
public:
    KPluginVersion() = default;
    explicit KPluginVersion(const QString& text);
    static KPluginVersion fromString(const QString& text) { return KPluginVersion(text); }

    QString toString() const { return m_text; }
    bool operator<(const KPluginVersion& other) const { return m_parts < other.m_parts; }

private:
    std::array<quint16, 4> m_parts{};
    QString m_text;
};
