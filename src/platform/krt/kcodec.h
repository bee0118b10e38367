#pragma once

#include "platform/Export.h"

#include <string>

// Signatures of strings. The key decides about the algorithm: RSA-2048 with SHA-256 creates signatures of 512
// hexadecimal characters, Ed25519 of 128. A key is one line of Base64, in the format SubjectPublicKeyInfo if
// it is public and PKCS #8 if it is private.
namespace krt::kcodec {

CORVANE_EXPORT bool KRSASignFile(const std::string& privateKey, const std::string& message,
                                 std::string& signature);
CORVANE_EXPORT bool KRSAVerifyFile(const std::string& publicKey, const std::string& message,
                                   const std::string& signature);

// Creates a pair of keys for signatures of 512 characters.
CORVANE_EXPORT bool KRSAGenerateRSAKey(std::string& publicKey, std::string& privateKey);
// Creates a pair of keys for signatures of 128 characters.
CORVANE_EXPORT bool generateShortKey(std::string& publicKey, std::string& privateKey);

} // namespace krt::kcodec
