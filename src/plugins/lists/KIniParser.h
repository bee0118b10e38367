#pragma once

#include "platform/Export.h"

#include <QString>

#include <map>

// The index file that defines which plug-in configuration is current. Lines end with "\r\n", spaces around
// "=" belong to key and value, and names are case-sensitive.
class CORVANE_EXPORT KIniParser
{
public:
    explicit KIniParser(const QString& content);

    QString content() const { return m_content; }
    // Returns the value, or an empty string if it doesn't exist. Keys before the first section belong to the
    // section "".
    QString value(const QString& section, const QString& key) const;
    // Returns the keys and values of a section. If the section doesn't exist, creates an empty one.
    std::map<QString, QString>& section(const QString& name) { return m_sections[name]; }
    // Parses the content again. Discards changes to the sections.
    void parse();

private:
    QString m_content;
    std::map<QString, std::map<QString, QString>> m_sections;
};
