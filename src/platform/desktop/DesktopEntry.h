#pragma once

#include "platform/Export.h"

#include <QStringList>

#include <optional>
#include <vector>

// What desktops start, and what they start it for: the files in which menus, desktops and docks find
// programs.
namespace platform {

// One such file. What nobody asks about stays as it was when the file is changed. Texts may be of any kind:
// what means something in these files is escaped.
class CORVANE_EXPORT DesktopEntry
{
public:
    // The part that tells of the program itself; the others are its actions, "Desktop Action <id>".
    static const QString Main;

    // Nothing when there is no such file or it isn't one.
    static std::optional<DesktopEntry> read(const QString& path);
    // As a whole, and executable, since desktops refuse to start others. Says why it couldn't.
    bool write(const QString& path, QString* error = nullptr) const;

    QString value(const QString& key, const QString& part = Main) const;
    // Empty: the key goes.
    void setValue(const QString& key, const QString& value, const QString& part = Main);
    QStringList list(const QString& key, const QString& part = Main) const;
    void setList(const QString& key, const QStringList& values, const QString& part = Main);
    // The program and its arguments, without the places that a desktop fills with files.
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

// The file of an installed program, by its name such as "org.example.Editor.desktop"; empty when there is
// none.
CORVANE_EXPORT QString desktopEntryPath(const QString& id);

// The programs that can open a kind of content, a MIME type or "x-scheme-handler/…", the user's choice first,
// then what installed programs say of themselves. Only those that are there.
CORVANE_TEST_EXPORT QStringList programsFor(const QString& kind);
// The one that opens it when nobody chooses.
CORVANE_EXPORT QString defaultProgramFor(const QString& kind);

} // namespace platform
