#pragma once

#include "platform/Export.h"

#include <QString>

#include <string>

// Whether documents can be edited by several people, and whether somebody does.
namespace coop {

CORVANE_EXPORT bool isFileFormatSupportCooperative(const QString& filePath);

// Reads the cloud's answer about a document: a list of members below version 2, else of files with their users. Who edits it
// elsewhere is "other_user", or "same_" and the user's own other device or kind of program.
CORVANE_EXPORT bool isDocInCooperation(const std::string& statusJson, int version, const QString& userId,
                                       QString& editor, bool& editedInClient);

// Nobody may.
CORVANE_EXPORT bool enableDocCooperation(const QString& filePath);

} // namespace coop
