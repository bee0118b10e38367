#pragma once

#include "platform/Export.h"

#include <string>
#include <vector>

// Finds out which programs the desktop opens file types with. A program of the suite is identified by the IDs
// that its launcher lists under "X-Corvane-ProgIds", such as "KVEK.Document.9". Extensions begin with a dot.
// Nothing is changed.
namespace corvane::KFileAssoHelper {

// Checks whether a program has the ID. Sets `valid` to the result. Returns false if that can't be determined.
CORVANE_EXPORT bool isValidProgId(const std::wstring& progId, bool& valid);
// Checks whether the desktop opens files with the extension in the program with the ID. Sets isAssociated to
// the result. Returns false if that can't be determined.
CORVANE_EXPORT bool isExtAssoProgId(const std::wstring& ext, const std::wstring& progId, bool& isAssociated);

// Returns whether the user's own file associations are used instead of the machine's.
CORVANE_EXPORT bool isShouldCheckAssoPerUser();
// Returns whether the remote configuration lets the suite protect its file associations.
CORVANE_EXPORT bool isTurnOnLdp();
// Returns whether PDF files are opened by a program that the remote configuration warns about.
CORVANE_EXPORT bool checkBlacklistedDefaultAssociation(const std::wstring& unused);
// Calls a function of the add-on that manages file associations, with up to three arguments. Does nothing if
// it isn't available.
CORVANE_EXPORT void callLdpManagerFunc(const std::string& functionName,
                                       const std::vector<std::wstring>& arguments);

} // namespace corvane::KFileAssoHelper
