#pragma once

#include "platform/Export.h"

#include <QString>

#include <map>

// The index file that tells which plug-in configuration is current. Lines end with "\r\n"; blanks round "="
// belong to key and value; letter case counts.
class CORVANE_EXPORT KIniParser
{
public:
    explicit KIniParser(const QString& content);

    QString content() const { return m_content; }
    // Empty when there is no such section or key. Keys before the first section belong to the one without a
    // name.
    QString value(const QString& section, const QString& key) const;
    // Its keys with their values. A section that isn't there is made, without any.
    std::map<QString, QString>& section(const QString& name) { return m_sections[name]; }
    // Once more, in place of what was changed in the sections.
    void parse();

private:
    QString m_content;
    std::map<QString, std::map<QString, QString>> m_sections;
};
