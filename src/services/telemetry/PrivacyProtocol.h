#pragma once

#include "platform/Export.h"

// Returns whether the user has agreed to the suite's privacy protocol, or true if the product doesn't require
// it. Until then, nothing may be sent that identifies a user or a machine.
CORVANE_EXPORT bool isPrivacyProtocolAccepted();
