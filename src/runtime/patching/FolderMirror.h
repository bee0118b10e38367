#pragma once

#include "platform/Export.h"

#include <QString>

namespace patching {

// Replaces the target with a file or link in one step. Programs that use the old file keep it. If the file
// system allows, both names then refer to the same file, so never write to either of them: replace it
// instead.
CORVANE_EXPORT bool placeFile(const QString& from, const QString& to);

// Makes the target folder equal to another folder: adds and replaces files, and removes those that the other
// folder doesn't have. If it is interrupted, call it again.
bool mirrorFolder(const QString& from, const QString& to);

} // namespace patching
