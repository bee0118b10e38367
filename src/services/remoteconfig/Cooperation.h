#pragma once

#include "platform/Export.h"

#include <QString>

#include <string>

// Checks whether documents can be edited by several users, and whether they are being edited.
namespace coop {

CORVANE_EXPORT bool isFileFormatSupportCooperative(const QString& filePath);

// Reads the cloud's response about a document. If `version` is below 2, the response is a list of members;
// otherwise, it is a list of files with their users. Sets `editor` to "other_user", or to "same_" followed by
// the user's other device or kind of program.
CORVANE_EXPORT bool isDocInCooperation(const std::string& statusJson, int version, const QString& userId,
                                       QString& editor, bool& editedInClient);

// Always returns false.
CORVANE_EXPORT bool enableDocCooperation(const QString& filePath);

} // namespace coop
