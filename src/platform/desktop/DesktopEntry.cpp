/*
 * Reads, edits and writes desktop entries, and asks GIO which programs open a kind of data.
 * DesktopEntry keeps the texts encoded as in the file and decodes them on each access, so that
 * write() can return unchanged values as they were. Encoding has two layers: value() and
 * setValue() handle the backslash escapes of values, while command() and setCommand() add the
 * quoting of a command line inside such a value. The layers must be undone in the reverse order.
 */
#include "platform/desktop/DesktopEntry.h"

#include "platform/LibraryFunction.h"
#include "platform/WholeFile.h"

#include <QFile>
#include <QStandardPaths>

#include <algorithm>

namespace platform {

namespace {

// Each character with the letter that follows the backslash, used in both directions. The space is
// missing because it is escaped only at the ends of a value.
constexpr std::pair<char, char> Escapes[] = {{'\n', 'n'}, {'\t', 't'}, {'\r', 'r'}, {'\\', '\\'}};

// Encodes a value for the file. For example, " a b " becomes "\sa b\s": the inner space stays as
// it is.
QString escaped(const QString& text)
{
    QString result;
    for (const QChar letter : text) {
        const auto* const escape = std::find_if(std::begin(Escapes), std::end(Escapes),
                                                [=](const auto& next) { return letter == next.first; });
        if (escape != std::end(Escapes))
            result += QString('\\') + escape->second;
        else if (letter == ' ' && result.isEmpty())
            result += "\\s";
        else
            result += letter;
    }
    // Spaces at the beginning and end of a value are ignored.
    if (result.endsWith(' '))
        result = result.chopped(1) + "\\s";
    return result;
}

// Letters without a special meaning stand for themselves. This turns "\;" in lists into ";".
QChar unescaped(QChar letter)
{
    if (letter == 's')
        return ' ';
    const auto* const escape = std::find_if(std::begin(Escapes), std::end(Escapes),
                                            [=](const auto& next) { return letter == next.second; });
    return escape == std::end(Escapes) ? letter : QChar(escape->first);
}

// Splits a list, whose values are followed by ";".
QStringList valuesIn(const QString& text, bool isList)
{
    QStringList values;
    QString value;
    for (int at = 0; at < text.size(); ++at) {
        // Escapes are handled before separators, so the list "a\;b;c;" gives "a;b" and "c". A
        // backslash at the very end has nothing to escape and is kept.
        if (text[at] == '\\' && at + 1 < text.size()) {
            value += unescaped(text[++at]);
        } else if (isList && text[at] == ';') {
            values << value;
            value.clear();
        } else {
            value += text[at];
        }
    }
    // Text that isn't a list always gives one value, even an empty one. In a list, this adds a
    // last value that has no ";" after it.
    if (!isList || !value.isEmpty())
        values << value;
    return values;
}

// An empty argument needs quotes, because it would otherwise vanish between the spaces.
bool needsQuotes(const QString& argument)
{
    const QString special = QStringLiteral(" \t\n\"'\\><~|&;$*?#()`");
    return argument.isEmpty() || std::any_of(argument.begin(), argument.end(),
                                             [&](QChar letter) { return special.contains(letter); });
}

QString quoted(QString argument)
{
    // Doubles "%" so that argumentsOf() doesn't take it for a placeholder. For example, the
    // argument 100% $x becomes "100%% \$x", with the quotes. setValue() later doubles the
    // backslash for the file.
    argument.replace('%', "%%");
    if (!needsQuotes(argument))
        return argument;
    QString result = "\"";
    for (const QChar letter : std::as_const(argument)) {
        if (QStringLiteral("\"`$\\").contains(letter))
            result += '\\';
        result += letter;
    }
    return result + '"';
}

// Returns the argument without placeholders for files and the like: "%" with a letter. "%%" stands for "%".
QString withoutPlaces(const QString& argument)
{
    QString result;
    for (int at = 0; at < argument.size(); ++at) {
        // The second condition steps over the letter after "%" even when it drops it: "50%%%f"
        // gives "50%". A single "%" at the end is dropped.
        if (argument[at] != '%')
            result += argument[at];
        else if (++at < argument.size() && argument[at] == '%')
            result += '%';
    }
    return result;
}

// Splits a command line at spaces outside quotes and is the counterpart of quoted(). Quotes can
// begin inside an argument: a"b c"d gives the one argument "ab cd".
QStringList argumentsOf(const QString& line)
{
    QStringList arguments;
    QString argument;
    bool isQuoted = false;
    // Tells an empty argument in quotes from no argument, so that "" counts but several spaces in
    // a row add nothing.
    bool isOpen = false;
    const auto close = [&] {
        // Compares the argument before and after the removal: %f becomes empty and is omitted,
        // while "" was empty from the start and is kept.
        const QString plain = withoutPlaces(argument);
        // An argument that consists only of placeholders is omitted.
        if (isOpen && (!plain.isEmpty() || argument.isEmpty()))
            arguments << plain;
        argument.clear();
        isOpen = false;
    };
    for (int at = 0; at < line.size(); ++at) {
        // A backslash escapes only inside quotes. Elsewhere it is an ordinary character.
        if (isQuoted && line[at] == '\\' && at + 1 < line.size()) {
            argument += line[++at];
        } else if (line[at] == '"') {
            isQuoted = !isQuoted;
            isOpen = true;
        } else if (!isQuoted && line[at] == ' ') {
            close();
        } else {
            argument += line[at];
            isOpen = true;
        }
    }
    // The last argument has no space after it that would close it.
    close();
    return arguments;
}

// A library that Qt loads, too. It knows each desktop's lists of programs, and which MIME types are based on
// others.
constexpr char Gio[] = "libgio-2.0.so.0";
constexpr char GObject[] = "libgobject-2.0.so.0";
constexpr char GLib[] = "libglib-2.0.so.0";

// Has the memory layout of GLib's GList, so the order of the fields must not change.
struct GioList
{
    void* program;
    GioList* next;
    GioList* previous;
};

const LibraryFunction<void*(const char* kind, int mustSupportUris)>
    defaultFor(Gio, "g_app_info_get_default_for_type");
const LibraryFunction<GioList*(const char* kind)> allFor(Gio, "g_app_info_get_all_for_type");
const LibraryFunction<const char*(void* program)> idOf(Gio, "g_app_info_get_id");
const LibraryFunction<void(void* object)> release(GObject, "g_object_unref");
const LibraryFunction<void(GioList* list)> freeList(GLib, "g_list_free");

// Takes over the caller's reference to the program and releases it. A null program gives an empty
// ID.
QString takeId(void* program)
{
    if (!program)
        return {};
    // Copies the ID before the release, because the text belongs to the program.
    const QString id = QString::fromUtf8(idOf(program));
    release(program);
    return id;
}

} // namespace

const QString DesktopEntry::Main = QStringLiteral("Desktop Entry");

std::optional<DesktopEntry> DesktopEntry::read(const QString& path)
{
    QFile file(path);
    if (path.isEmpty() || !file.open(QFile::ReadOnly))
        return {};
    DesktopEntry entry;
    // The order of the tests matters. Once a heading has been found, lines belong to the latest
    // part. Before that, only comments and blank lines are allowed, and they aren't stored. Other
    // text there means that the file isn't a desktop entry.
    for (const QString& line : QString::fromUtf8(file.readAll()).split('\n')) {
        if (line.startsWith('[') && line.trimmed().endsWith(']'))
            entry.m_parts.push_back({line.trimmed().mid(1).chopped(1), {}});
        else if (entry.m_parts.empty() && !line.trimmed().isEmpty() && !line.startsWith('#'))
            return {};
        else if (!entry.m_parts.empty() && !line.startsWith('#') && line.contains('='))
            entry.m_parts.back().lines.push_back(
                {line.section('=', 0, 0).trimmed(), line.section('=', 1).trimmed()});
        else if (!entry.m_parts.empty() && !line.isEmpty())
            entry.m_parts.back().lines.push_back({QString(), line});
    }
    // A file that is empty or has only comments isn't a desktop entry, either.
    if (entry.m_parts.empty())
        return {};
    return entry;
}

bool DesktopEntry::write(const QString& path, QString* error) const
{
    QString text;
    for (const Part& part : m_parts) {
        text += '[' + part.name + "]\n";
        for (const Line& line : part.lines)
            text += (line.key.isEmpty() ? line.text : line.key + '=' + line.text) + '\n';
    }
    // This is mode 0755: only the owner may write.
    const auto executable = QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner | QFile::ReadGroup |
                            QFile::ExeGroup | QFile::ReadOther | QFile::ExeOther;
    return writeWholeFile(path, text.toUtf8(), error) && QFile::setPermissions(path, executable);
}

QString DesktopEntry::raw(const QString& key, const QString& name) const
{
    for (const Part& part : m_parts) {
        for (const Line& line : part.lines) {
            // Comments are stored with an empty key, so an empty key must not match them. The
            // first line with the key wins.
            if (part.name == name && line.key == key && !key.isEmpty())
                return line.text;
        }
    }
    return {};
}

// `text` must already be encoded. A changed line keeps its place, a new one goes to the end of its
// part, and an empty text removes the line.
void DesktopEntry::setRaw(const QString& key, const QString& text, const QString& name)
{
    auto part =
        std::find_if(m_parts.begin(), m_parts.end(), [&](const Part& next) { return next.name == name; });
    // Inserting can move the vector's memory, so the iterator must be replaced by the returned
    // one.
    if (part == m_parts.end())
        part = m_parts.insert(part, {name, {}});
    const auto line = std::find_if(part->lines.begin(), part->lines.end(),
                                   [&](const Line& next) { return next.key == key; });
    if (line == part->lines.end() && !text.isEmpty())
        part->lines.push_back({key, text});
    else if (line != part->lines.end() && text.isEmpty())
        part->lines.erase(line);
    else if (line != part->lines.end())
        line->text = text;
}

QString DesktopEntry::value(const QString& key, const QString& part) const
{
    return valuesIn(raw(key, part), false).value(0);
}

void DesktopEntry::setValue(const QString& key, const QString& value, const QString& part)
{
    setRaw(key, escaped(value), part);
}

QStringList DesktopEntry::list(const QString& key, const QString& part) const
{
    return valuesIn(raw(key, part), true);
}

void DesktopEntry::setList(const QString& key, const QStringList& values, const QString& part)
{
    QString text;
    // The semicolon is escaped after escaped(), which would otherwise double its backslash. The
    // values "a;b" and "c" become "a\;b;c;". An empty list gives an empty text, which removes the
    // key.
    for (const QString& value : values)
        text += escaped(value).replace(';', "\\;") + ';';
    setRaw(key, text, part);
}

QStringList DesktopEntry::command(const QString& part) const
{
    // value() undoes the escapes of the file first. Only then are the quotes and backslashes those
    // of the command line.
    return argumentsOf(value("Exec", part));
}

void DesktopEntry::setCommand(const QStringList& command, const QString& part)
{
    QStringList arguments;
    for (const QString& argument : command)
        arguments << quoted(argument);
    setValue("Exec", arguments.join(' '), part);
}

void DesktopEntry::removePart(const QString& name)
{
    m_parts.erase(
        std::remove_if(m_parts.begin(), m_parts.end(), [&](const Part& part) { return part.name == name; }),
        m_parts.end());
}

QString desktopEntryPath(const QString& id)
{
    // An ID is a plain file name. With a slash, it could lead to other folders.
    return id.contains('/') ? QString() : QStandardPaths::locate(QStandardPaths::ApplicationsLocation, id);
}

QStringList programsFor(const QString& kind)
{
    // The default program comes first and usually appears again in the full list.
    // removeDuplicates() keeps the first occurrence, so the default stays in front.
    QStringList programs{defaultProgramFor(kind)};
    GioList* const all = allFor(kind.toUtf8().constData());
    for (const GioList* entry = all; entry; entry = entry->next)
        programs << takeId(entry->program);
    // Frees only the links of the list. The programs were already released by takeId().
    freeList(all);
    // Removes the empty entries that come from a missing default or a program without an ID.
    programs.removeAll(QString());
    programs.removeDuplicates();
    return programs;
}

QString defaultProgramFor(const QString& kind)
{
    return takeId(defaultFor(kind.toUtf8().constData(), false));
}

} // namespace platform
