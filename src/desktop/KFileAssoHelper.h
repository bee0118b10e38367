#pragma once

#include "platform/Export.h"

#include <string>
#include <vector>

// What the desktop opens kinds of files with. A program of the suite is known by the ids that its launcher
// lists under "X-Corvane-ProgIds", such as "KVEK.Document.9". Nothing here changes what opens what.
// Extensions have their dot.
namespace corvane::KFileAssoHelper {

// These answer whether they could find out; what they found is the last argument.
CORVANE_EXPORT bool isValidProgId(const std::wstring& progId, bool& valid);
CORVANE_EXPORT bool isExtAssoProgId(const std::wstring& ext, const std::wstring& progId, bool& isAssociated);

// Whether what counts is what this user has chosen, and not what the machine has.
CORVANE_EXPORT bool isShouldCheckAssoPerUser();
// Whether the remote configuration has the suite keep its files to itself.
CORVANE_EXPORT bool isTurnOnLdp();
// Whether the program that opens PDF files is one that the remote configuration warns of.
CORVANE_EXPORT bool checkBlacklistedDefaultAssociation(const std::wstring& unused);
// Calls a function of the add-on that manages associations, with up to three texts.
CORVANE_EXPORT void callLdpManagerFunc(const std::string& functionName,
                                       const std::vector<std::wstring>& arguments);

} // namespace corvane::KFileAssoHelper
