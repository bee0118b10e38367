#pragma once

#include "platform/Export.h"

#include <string>

// Encrypts and decrypts configurations on the disk, with AES-256 in ECB mode and the product's configuration
// key. The encrypted text is Base64 with characters that can be used in addresses. If that fails or the
// product has no key, functions return an empty string.

CORVANE_EXPORT std::string encryptConfigData(const std::string& plain);

// Decrypts a text. The result ends before the first zero byte.
CORVANE_EXPORT std::string decryptUrlSafeBase64Text(const std::string& text);
