#pragma once

#include "platform/Export.h"

#include <string>

// The cipher of configurations that lie on the disk: AES-256, each block on its own, under the product's
// configuration key. The encrypted text is Base64 in letters that can stand in an address. Failures, also a
// product without a key, give an empty text.

CORVANE_EXPORT std::string encryptConfigData(const std::string& plain);

// The plain text ends before its first zero byte.
CORVANE_EXPORT std::string decryptUrlSafeBase64Text(const std::string& text);
