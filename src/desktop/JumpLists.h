#pragma once

#include "platform/Export.h"

#include <QStringList>

// What the suite's programs offer in the desktop's menu for them, without being started first: the files that
// were opened last, and new documents. The files are kept in the settings too. None of this does anything
// where the product has "PDFCustomProductName".

// A file was opened: something unused, its path in Base64, and the programs that it is for, with ";" between
// them.
extern "C" CORVANE_EXPORT void AppendToRecentList(const QStringList& arguments);
// Makes the lists of all programs anew, or deletes them.
extern "C" CORVANE_EXPORT void CreateCustomDestList();
extern "C" CORVANE_EXPORT void ClearCustomDestList();
