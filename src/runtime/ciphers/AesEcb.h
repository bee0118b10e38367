#pragma once

#include "platform/Export.h"

#include <cstddef>
#include <cstdint>

// AES (FIPS 197) in ECB mode with PKCS #7 padding, for stored values and messages in this format. Input and
// output can be the same buffer. If a pointer is null, functions return false.

// Returns the size of the encrypted data for data of this length: 1 to 16 bytes more.
CORVANE_EXPORT std::size_t aesPaddedSize(std::size_t length);

// Encrypts data with a key of 16 bytes. `output` must have room for aesPaddedSize(length) bytes.
CORVANE_EXPORT bool aesEcb128EncryptPadded(const void* key, const void* input, void* output,
                                           std::uint32_t length);

// Encrypts data with a key of 32 bytes. `output` must have room for aesPaddedSize(length) bytes.
CORVANE_EXPORT bool aesEcbEncryptPadded(const void* key, const void* input, void* output,
                                        std::uint32_t length);

// Decrypts data with a key of 32 bytes. Returns false if `length` isn't a multiple of 16 or the padding is
// longer than 16 bytes. The padding's content isn't checked.
CORVANE_EXPORT bool aesEcbDecryptUnpad(const void* key, const void* input, void* output, std::uint32_t length,
                                       std::uint32_t* plainLength);
