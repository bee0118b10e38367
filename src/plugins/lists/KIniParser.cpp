#include "plugins/lists/KIniParser.h"

#include <QStringList>

KIniParser::KIniParser(const QString& content)
    : m_content(content)
{
    parse();
}

void KIniParser::parse()
{
    m_sections.clear();
    QString name = QString("");
    for (const QString& text : m_content.split("\r\n")) {
        const QString line = text.trimmed();
        const int separator = line.indexOf('=');
        if (line.startsWith(';'))
            continue;
        if (line.size() > 1 && line.startsWith('[') && line.endsWith(']'))
            name = line.mid(1, line.size() - 2);
        else if (separator >= 0)
            section(name)[line.left(separator)] = line.mid(separator + 1);
    }
}

QString KIniParser::value(const QString& section, const QString& key) const
{
    const auto keys = m_sections.find(section);
    if (keys == m_sections.end())
        return QString();
    const auto found = keys->second.find(key);
    return found == keys->second.end() ? QString() : found->second;
}
