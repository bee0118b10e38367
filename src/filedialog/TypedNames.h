#pragma once

#include "platform/Export.h"

#include <QStringList>

// What a person has typed into the field for names.
struct CORVANE_TEST_EXPORT TypedNames
{
    // Names begin in the folder, "~" in the person's own; several stand in double quotes.
    static TypedNames read(const QString& text, const QString& folder);

    QStringList paths;
    // The name was quoted: it is meant to the letter.
    bool isQuoted = false;
    // Such as "*.txt": in place of names, which files are to be seen.
    QString pattern;
};

// Returns the whole path of a typed name. Where no folder is shown, a relative name stays one.
QString pathOfName(const QString& name, const QString& folder);

// Returns whether the name is longer than file systems allow.
bool isNameTooLong(const QString& name);

// The filters are descriptions and patterns by turns, separated by "|"; their indexes count from 1.

// Gives the name the extension of the chosen filter, in place of that of another one. False when it stays.
CORVANE_EXPORT bool applySelectedFilterExtension(QString& name, int filterIndex, const QString& filters);
// The name under which a file is saved. A type that is typed but not offered stays.
CORVANE_TEST_EXPORT QString withExtension(const QString& name, const QString& filters, int filterIndex,
                                          const QString& defaultExtension);

// Whether what follows the last dot is an extension, and not a part of the name as in "Plan 2.0".
bool hasKnownExtension(const QString& name, const QString& filters);

// Returns the filter that lists the name's suffix, chosen if it does, and chosen if none does.
CORVANE_TEST_EXPORT int filterOfName(const QString& name, const QString& filters, int chosen);

// "*.doc;*.docx" of a filter; empty where there is none.
QStringList patternsOf(const QString& filters, int filterIndex);
// The suffixes of all filters in lower case; none where one of them takes all files.
QStringList offeredSuffixes(const QString& filters);
