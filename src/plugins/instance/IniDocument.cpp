#include "plugins/instance/IniDocument.h"

#include <algorithm>
#include <tuple>

// Reads the text from the current position. Each function moves the position behind what it has read.
class IniDocument::Reader
{
public:
    Reader(IniDocument& document, std::string_view text)
        : m_document(document)
        , m_text(text)
    {}

    void readAll()
    {
        readKeys("[DEFAULT]");
        while (m_position < m_text.size()) {
            const std::string_view section = readHeader();
            if (!section.empty())
                readKeys(section);
        }
    }

private:
    static bool isBreak(char character) { return character == '\r' || character == '\n'; }

    char next() const { return m_position < m_text.size() ? m_text[m_position] : '\n'; }

    // Copies characters except for spaces, up to the first character in ends or the end of the line.
    std::string_view take(std::string_view ends)
    {
        const std::size_t begin = m_document.m_pool.size();
        for (; !isBreak(next()) && ends.find(next()) == ends.npos; ++m_position) {
            if (next() != ' ' && next() != '\t')
                m_document.m_pool += next();
        }
        return std::string_view(m_document.m_pool).substr(begin);
    }

    void skipLine()
    {
        m_position = std::min(m_text.find_first_of("\r\n", m_position), m_text.size());
        m_position = std::min(m_text.find_first_not_of("\r\n", m_position), m_text.size());
    }

    // Returns whether the "[" at the position has a "]" on the same line.
    bool isHeader() const
    {
        const std::size_t end = m_text.find_first_of("];\r\n", m_position);
        return end != m_text.npos && m_text[end] == ']';
    }

    // Returns the name in brackets on this line, or an empty string if there is none.
    std::string_view readHeader()
    {
        std::string_view name;
        m_position = std::min(m_text.find_first_of("[;\r\n", m_position), m_text.size());
        if (next() == '[' && isHeader()) {
            ++m_position;
            name = take("]");
        }
        skipLine();
        return name;
    }

    // Reads the keys of a section, up to the next header.
    void readKeys(std::string_view section)
    {
        m_document.m_sections.push_back(section);
        for (; m_position < m_text.size(); skipLine()) {
            const std::string_view key = take("=;[");
            if (next() == '[' && isHeader())
                return;
            if (next() != '=' || key.empty())
                continue;
            ++m_position;
            const std::string_view value = take(",;");
            if (!value.empty() || next() == ',')
                m_document.m_entries.push_back({section, key, value});
        }
    }

    IniDocument& m_document;
    const std::string_view m_text;
    std::size_t m_position = 0;
};

IniDocument::IniDocument(const QByteArray& text)
{
    // Reserves enough memory for all strings, because string views refer to it.
    m_pool.reserve(std::size_t(text.size()));
    // The text ends at its first zero byte.
    Reader(*this, text.constData()).readAll();
    std::sort(m_sections.begin(), m_sections.end());
    std::stable_sort(m_entries.begin(), m_entries.end(), [](const Entry& first, const Entry& second) {
        return std::tie(first.section, first.key) < std::tie(second.section, second.key);
    });
}

bool IniDocument::hasSection(std::string_view section) const
{
    return std::binary_search(m_sections.begin(), m_sections.end(), section);
}

std::optional<std::string_view> IniDocument::value(std::string_view section, std::string_view key) const
{
    const auto wanted = std::tie(section, key);
    const auto found = std::lower_bound(
        m_entries.begin(), m_entries.end(), wanted,
        [](const Entry& entry, const auto& name) { return std::tie(entry.section, entry.key) < name; });
    if (found == m_entries.end() || std::tie(found->section, found->key) != wanted)
        return std::nullopt;
    return found->value;
}
