#pragma once

#include "platform/Export.h"

#include <string>

// Signatures of texts. Their kind follows from the key: 512 characters are RSA-2048 with SHA-256, 128 are
// Ed25519, both in hexadecimal. A key is one line of Base64: SubjectPublicKeyInfo the public one, PKCS #8 the
// private one.
namespace krt::kcodec {

CORVANE_EXPORT bool KRSASignFile(const std::string& privateKey, const std::string& message,
                                 std::string& signature);
CORVANE_EXPORT bool KRSAVerifyFile(const std::string& publicKey, const std::string& message,
                                   const std::string& signature);

// New pairs: for signatures of 512 and of 128 characters.
CORVANE_EXPORT bool KRSAGenerateRSAKey(std::string& publicKey, std::string& privateKey);
CORVANE_EXPORT bool generateShortKey(std::string& publicKey, std::string& privateKey);

} // namespace krt::kcodec
