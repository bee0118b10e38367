#pragma once

#include "platform/Export.h"

#include <QStringList>

#include <optional>
#include <vector>

// Desktop entries: files by which menus, desktops and docks find programs.
namespace platform {

// The content of one desktop entry. Lines that aren't changed are written back as they were read. Strings can
// contain any character: special ones are escaped.
class CORVANE_EXPORT DesktopEntry
{
public:
    // The name of the part that describes the program. The other parts are its actions, "Desktop Action
    // <id>".
    static const QString Main;

    // Returns nothing if the file doesn't exist or isn't a desktop entry.
    static std::optional<DesktopEntry> read(const QString& path);
    // Writes the file and makes it executable, because desktops refuse to start others. If that fails, leaves
    // an existing file unchanged, sets `error` and returns false.
    bool write(const QString& path, QString* error = nullptr) const;

    QString value(const QString& key, const QString& part = Main) const;
    // Sets a value. If `value` is empty, removes the key.
    void setValue(const QString& key, const QString& value, const QString& part = Main);
    QStringList list(const QString& key, const QString& part = Main) const;
    void setList(const QString& key, const QStringList& values, const QString& part = Main);
    // Returns the program and its arguments, without the placeholders for files.
    QStringList command(const QString& part = Main) const;
    void setCommand(const QStringList& command, const QString& part = Main);

    void removePart(const QString& part);

private:
    struct Line
    {
        QString key; // empty for comments and blank lines
        QString text;
    };
    struct Part
    {
        QString name;
        std::vector<Line> lines;
    };

    QString raw(const QString& key, const QString& part) const;
    void setRaw(const QString& key, const QString& text, const QString& part);

    std::vector<Part> m_parts;
};

// Returns the path of an installed program's entry, or an empty string if there is none. `id` is for example
// "org.example.Editor.desktop".
CORVANE_EXPORT QString desktopEntryPath(const QString& id);

// Returns the IDs of the installed programs that can open a MIME type or "x-scheme-handler/…". The user's
// choices are first.
CORVANE_TEST_EXPORT QStringList programsFor(const QString& kind);
// Returns the ID of the program that opens a MIME type or "x-scheme-handler/…" by default, or an empty string
// if there is none.
CORVANE_EXPORT QString defaultProgramFor(const QString& kind);

} // namespace platform
