#pragma once

#include "platform/Export.h"

#include <QStringList>

// The names that the user has typed into the file dialog's field.
struct CORVANE_TEST_EXPORT TypedNames
{
    // Reads one name, or several in double quotes. Relative names begin in `folder`, "~" is the home folder.
    // If isSaving is true, only a text that begins with an asterisk is a pattern, because a document can have
    // a name such as "What now?".
    static TypedNames read(const QString& text, const QString& folder, bool isSaving = false);

    QStringList paths;
    // Whether the name was in double quotes. It is then used exactly as typed.
    bool isQuoted = false;
    // A pattern such as "*.txt", typed to filter the list, or an empty string.
    QString pattern;
};

// Returns the full path of a typed name. If `folder` is empty, a relative name is returned unchanged.
QString pathOfName(const QString& name, const QString& folder);

// Returns whether the path's last name is longer than its file system allows.
bool isNameTooLong(const QString& path);

// Gives the name the extension of the chosen filter, instead of that of another filter. Returns whether the
// name has changed. In `filters`, descriptions and patterns alternate, separated by "|"; filterIndex counts
// from 1.
CORVANE_EXPORT bool applySelectedFilterExtension(QString& name, int filterIndex, const QString& filters);
// Returns the name that a program proposes for a file, with the extension of the chosen filter. Programs
// often propose the name of the open document, which can have another format.
CORVANE_TEST_EXPORT QString proposedName(const QString& name, const QString& filters, int filterIndex);
// Returns the name under which a file is saved. An extension that the user has typed stays if the suite knows
// it and no filter offers it.
CORVANE_TEST_EXPORT QString withExtension(const QString& name, const QString& filters, int filterIndex,
                                          const QString& defaultExtension);

// Returns whether the name's last part is an extension, and not a part of the name as in "Plan 2.0".
bool hasKnownExtension(const QString& name, const QString& filters);

// Returns the number of the filter that includes the name's suffix. Prefers `chosen`, and returns it if none
// does.
CORVANE_TEST_EXPORT int filterOfName(const QString& name, const QString& filters, int chosen);

// Returns the patterns of a filter, such as "*.doc" and "*.docx", or an empty list.
QStringList patternsOf(const QString& filters, int filterIndex);
// Returns the suffixes of all filters in lower case, or an empty list if one of them includes every file.
QStringList offeredSuffixes(const QString& filters);
