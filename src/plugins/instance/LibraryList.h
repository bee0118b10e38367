#pragma once

#include <QString>

// Returns whether the signed list "md5.ini" beside a library contains the library's name with its current
// digest. The list replaces signatures of the single libraries. The command "sign libraries" creates it.
bool isInLibraryList(const QString& libraryPath);
