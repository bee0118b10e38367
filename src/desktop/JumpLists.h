#pragma once

#include "platform/Export.h"

#include <QStringList>

// Adds a recently opened file to the jump lists, which the desktop shows in the menu of a program, and to the
// settings. `arguments` contains an unused value, the file's path in Base64, and the programs, separated by
// ";". Does nothing if the product defines "PDFCustomProductName".
extern "C" CORVANE_EXPORT void AppendToRecentList(const QStringList& arguments);
// Creates the jump lists of all programs again.
extern "C" CORVANE_EXPORT void CreateCustomDestList();
// Deletes the jump lists of all programs.
extern "C" CORVANE_EXPORT void ClearCustomDestList();
