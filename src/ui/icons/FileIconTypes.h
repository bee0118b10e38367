#pragma once

#include <QStringList>

#include <vector>

// The types of files that have icons of the suite. A type's number is its index in the table. Icon themes and
// callers use these numbers.
namespace FileIconTypes {

enum Type {
    None = -1,
    Vek = 2,
    Orvo = 5,
    Orvot = 6,
    SuiteXml = 15, // XML in the suite's own editors
    Xml = 16,
    Ofd = 36,
};

struct Entry
{
    QStringList suffixes;
    QString themeKey;
    QString icon; // in ":/icons", without ".ico"
};

const std::vector<Entry>& all();
// Returns the type of a suffix, which must be in lower case.
int typeOf(const QString& suffix);

} // namespace FileIconTypes
