#pragma once

#include "platform/Export.h"

class QString;

// Whether the suite's programs open the files that are theirs.
namespace corvane::MavFileAssoHelper {

enum Application : unsigned { Writer = 1, Presentation = 2, Spreadsheet = 4, Pdf = 8 };

// Of every application of the mask; the first extension that isn't theirs goes into the second argument, if
// there is one.
CORVANE_EXPORT bool isFileAsso(unsigned applications, QString* failedExtension);
// What the association service says of PDF files: 2 they are the suite's, 1 they aren't, 0 there is no such
// service.
CORVANE_EXPORT int getPdfAssocType();
// Has the service keep them for the suite.
CORVANE_EXPORT bool lockPdfAssoc();

} // namespace corvane::MavFileAssoHelper
