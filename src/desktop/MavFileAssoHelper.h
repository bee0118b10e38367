#pragma once

#include "platform/Export.h"

class QString;

// Checks whether the suite's own file types are opened by its programs.
namespace corvane::MavFileAssoHelper {

enum Application : unsigned { Writer = 1, Presentation = 2, Spreadsheet = 4, Pdf = 8 };

// Returns whether each given application opens its own file types. `applications` is a combination of bits.
// If one doesn't, sets failedExtension, unless it is null, to the first extension that it doesn't open.
CORVANE_EXPORT bool isFileAsso(unsigned applications, QString* failedExtension);
// Returns 2 if PDF files are opened by the suite, 1 if they aren't, or 0 if the association service isn't
// available.
CORVANE_EXPORT int getPdfAssocType();
// Asks the association service to keep PDF files assigned to the suite.
CORVANE_EXPORT bool lockPdfAssoc();

} // namespace corvane::MavFileAssoHelper
