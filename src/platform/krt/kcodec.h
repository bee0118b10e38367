#pragma once

#include "platform/Export.h"

#include <string>

// Signatures of strings. The key determines the algorithm. With an RSA-2048 key, signatures use SHA-256 and
// have 512 hexadecimal characters; with an Ed25519 key, they have 128. A key is one line of Base64. Public
// keys have the format SubjectPublicKeyInfo, private keys PKCS #8.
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
