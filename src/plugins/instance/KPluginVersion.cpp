#include "plugins/instance/KPluginVersion.h"

#include <QStringList>

#include <algorithm>

KPluginVersion::KPluginVersion(const QString& text)
{
    const QStringList parts = text.split('.', Qt::SkipEmptyParts);
    if (parts.size() != int(m_parts.size()))
        return;
    std::transform(parts.begin(), parts.end(), m_parts.begin(),
                   [](const QString& part) { return quint16(part.toUInt()); });
    m_text = text;
}
