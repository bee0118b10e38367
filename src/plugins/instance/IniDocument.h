#pragma once

#include <QByteArray>

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// A read-only document in the INI format of plug-ins. Spaces are ignored everywhere, ";" begins a comment and
// "," ends a value. Keys before the first section belong to "[DEFAULT]", including the brackets. Names are
// case-sensitive.
class IniDocument
{
public:
    explicit IniDocument(const QByteArray& text);
    IniDocument(const IniDocument&) = delete;
    IniDocument& operator=(const IniDocument&) = delete;

    bool hasSection(std::string_view section) const;
    std::optional<std::string_view> value(std::string_view section, std::string_view key) const;

private:
    struct Entry
    {
        std::string_view section;
        std::string_view key;
        std::string_view value;
    };
    class Reader;

    std::string m_pool; // the text that all string views below refer to
    std::vector<std::string_view> m_sections;
    std::vector<Entry> m_entries;
};
