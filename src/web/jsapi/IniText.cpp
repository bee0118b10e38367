#include "web/jsapi/IniText.h"

#include <QFile>
#include <QJsonDocument>
#include <QSettings>
#include <QTemporaryDir>
#include <QTextCodec>

#include <algorithm>
#include <memory>

namespace corvane {

namespace {

constexpr char Utf8Mark[] = "\xef\xbb\xbf";

// Returns whether the text is in UTF-8. In other files, all characters but ASCII are written as escapes,
// which every program can read.
bool isWrittenInUtf8(const QByteArray& text)
{
    const bool isAscii = std::none_of(text.begin(), text.end(), [](char byte) { return byte & 0x80; });
    QTextCodec::ConverterState state;
    QTextCodec::codecForName("UTF-8")->toUnicode(text.constData(), text.size(), &state);
    return !isAscii && state.invalidChars == 0 && state.remainingChars == 0;
}

// Returns whether the values contain characters beyond 16 bits. Unless QSettings escapes them, it writes them
// in a form that no program can read.
bool hasLongCharacter(const QVariantMap& values)
{
    const QByteArray text = QJsonDocument::fromVariant(values).toJson();
    return std::any_of(text.begin(), text.end(), [](char byte) { return uchar(byte) >= 0xF0; });
}

// Returns the name without its escapes: "%41" and "%U0041" are characters, "\" is a slash.
QString decodedName(const QByteArray& name)
{
    QString text;
    for (int i = 0; i < name.size();) {
        const bool isLong = name.mid(i, 2) == "%U";
        const int start = i + (isLong ? 2 : 1);
        const int end = start + (isLong ? 4 : 2);
        bool isCode = false;
        const ushort code = name.mid(start, end - start).toUShort(&isCode, 16);
        if (name[i] == '%' && isCode && end <= name.size()) {
            text += QChar(code);
            i = end;
        } else {
            text += name[i] == '\\' ? QChar('/') : QChar(QLatin1Char(name[i]));
            ++i;
        }
    }
    return text;
}

QString groupOf(const QByteArray& header)
{
    const QByteArray name = header.mid(1, header.indexOf(']') - 1).trimmed();
    if (name.compare("general", Qt::CaseInsensitive) == 0)
        return {};
    return (name.compare("%general", Qt::CaseInsensitive) == 0 ? QString(name.mid(1)) : decodedName(name)) +
           '/';
}

QString normalized(const QString& name)
{
    return name.split('/', Qt::SkipEmptyParts).join('/');
}

// Returns whether the value continues on the next line, because it has an open quotation or escapes the end
// of its line.
bool goesOn(const QByteArray& line)
{
    bool isQuoted = false;
    for (int i = 0; i < line.size(); ++i) {
        const char character = line[i];
        if (character == '\\' && ++i == line.size())
            return true;
        if (character == ';' && !isQuoted)
            return false;
        isQuoted = isQuoted != (character == '"');
    }
    return isQuoted;
}

// A copy of the text in a temporary file, because QSettings only reads and writes files. Each copy has its
// own file: QSettings doesn't notice a file that changes twice in a moment.
class SettingsCopy
{
public:
    SettingsCopy(const QByteArray& text, bool isUtf8)
    {
        QFile file(m_path);
        m_isWritten = file.open(QFile::WriteOnly) && file.write(text) == text.size() && file.flush();
        m_settings = std::make_unique<QSettings>(m_path, QSettings::IniFormat);
        if (isUtf8)
            m_settings->setIniCodec("UTF-8");
        m_settings->allKeys(); // reads the file
    }

    QSettings& settings() { return *m_settings; }
    bool isGood() const { return m_isWritten && m_settings->status() == QSettings::NoError; }
    QByteArray text()
    {
        m_settings->sync();
        QFile file(m_path);
        return isGood() && file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
    }

private:
    const QTemporaryDir m_folder;
    const QString m_path = m_folder.filePath("settings.ini");
    bool m_isWritten = false;
    std::unique_ptr<QSettings> m_settings;
};

} // namespace

IniText::IniText(const QByteArray& text)
    : m_mark(text.startsWith(Utf8Mark) ? Utf8Mark : "")
    , m_isUtf8(isWrittenInUtf8(text))
{
    QString group;
    for (int start = m_mark.size(), end = 0; start < text.size(); start = end) {
        end = text.indexOf('\n', start) + 1;
        end = end > 0 ? end : text.size();
        Line line;
        line.text = text.mid(start, end - start);
        const QByteArray content = line.text.trimmed();
        const bool isComment = content.startsWith(';') || content.startsWith('#');
        const int nameEnd = isComment ? -1 : content.indexOf('=');
        line.isHeader = content.startsWith('[');
        if (line.isHeader)
            group = groupOf(content);
        else if (nameEnd > 0)
            line.key = group + decodedName(content.left(nameEnd).trimmed());
        line.group = group;
        m_lines.push_back(line);
    }
}

bool IniText::isValid() const
{
    // Other lines stay as they are, but a text that has only such lines isn't one of settings.
    QByteArray settings;
    bool hasOthers = false;
    for (const Line& line : m_lines) {
        const QByteArray content = line.text.trimmed();
        if (content.contains('\r') || (!line.key.isEmpty() && goesOn(content)))
            return false;
        if (line.isHeader || !line.key.isEmpty())
            settings += line.text;
        else
            hasOthers |= !content.isEmpty() && !content.startsWith(';');
    }
    return (!hasOthers || !settings.isEmpty()) && SettingsCopy(settings, m_isUtf8).isGood();
}

QByteArray IniText::text() const
{
    QByteArray all = m_mark;
    for (const Line& line : m_lines)
        all += line.text;
    return all;
}

void IniText::read(const std::function<void(QSettings&)>& function) const
{
    SettingsCopy copy(text(), m_isUtf8);
    function(copy.settings());
}

bool IniText::setValues(const QString& group, const QVariantMap& values)
{
    if (values.isEmpty())
        return true;
    SettingsCopy copy({}, m_isUtf8 && !hasLongCharacter(values));
    copy.settings().beginGroup(group);
    for (auto value = values.begin(); value != values.end(); ++value)
        copy.settings().setValue(value.key(), value.value());
    const IniText changes(copy.text());
    QByteArray header;
    for (const Line& line : changes.m_lines) {
        if (line.isHeader)
            header = line.text;
        else if (!line.key.isEmpty())
            put(line, header);
    }
    return !changes.m_lines.empty();
}

// Replaces the line of that key. If there is none, adds it to its group.
void IniText::put(const Line& line, const QByteArray& header)
{
    const bool hasLongEnds = !m_lines.empty() && m_lines.front().text.endsWith("\r\n");
    const QByteArray lineEnd = hasLongEnds ? "\r\n" : "\n";
    Line added = line;
    added.text = line.text.trimmed() + lineEnd;
    // If a key is there several times, the last one applies.
    const auto old = std::find_if(m_lines.rbegin(), m_lines.rend(),
                                  [&](const Line& each) { return each.key == line.key; });
    if (old != m_lines.rend()) {
        // The old line can be in a section with a longer name, to which its own name is relative.
        const QByteArray name = old->text.left(old->text.indexOf('=')).trimmed();
        old->text = name + added.text.mid(added.text.indexOf('='));
        return;
    }
    const auto end = [&](Line& each) { each.text += each.text.endsWith('\n') ? QByteArray() : lineEnd; };
    const auto last = std::find_if(m_lines.rbegin(), m_lines.rend(), [&](const Line& each) {
        return each.group == line.group && (each.isHeader || !each.key.isEmpty());
    });
    if (last != m_lines.rend()) {
        end(*last);
        m_lines.insert(last.base(), added);
        return;
    }
    if (!m_lines.empty()) {
        end(m_lines.back());
        m_lines.push_back({lineEnd, m_lines.back().group, {}, false});
    }
    m_lines.push_back({header.trimmed() + lineEnd, line.group, {}, true});
    m_lines.push_back(added);
}

void IniText::removeKey(const QString& group, const QString& key)
{
    const QString name = normalized(group + '/' + key);
    removeIf([&](const QString& each) { return each == name || each.startsWith(name + '/'); });
}

void IniText::removeGroup(const QString& group)
{
    const QString name = normalized(group) + '/';
    removeIf([&](const QString& each) { return each.startsWith(name); });
}

// Removes the values whose key is meant. If a group has no values left, removes its header, too.
void IniText::removeIf(const std::function<bool(const QString& key)>& isMeant)
{
    QStringList groups;
    const auto removed = std::remove_if(m_lines.begin(), m_lines.end(), [&](const Line& line) {
        const bool isRemoved = !line.key.isEmpty() && isMeant(line.key);
        if (isRemoved)
            groups << line.group;
        return isRemoved;
    });
    m_lines.erase(removed, m_lines.end());
    for (const QString& group : qAsConst(groups)) {
        const auto isKept = [&](const Line& line) {
            return line.group != group || (!line.isHeader && !line.text.trimmed().isEmpty());
        };
        const bool hasMore = std::any_of(m_lines.begin(), m_lines.end(), [&](const Line& line) {
            return line.group == group && isKept(line);
        });
        if (!hasMore)
            m_lines.erase(std::stable_partition(m_lines.begin(), m_lines.end(), isKept), m_lines.end());
    }
}

} // namespace corvane
