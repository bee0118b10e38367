#pragma once

#include "platform/Export.h"

// Whether the user has agreed to the suite's privacy protocol; everybody has where the product doesn't ask.
// Before, nothing leaves that tells one person or machine from another.
CORVANE_EXPORT bool isPrivacyProtocolAccepted();
