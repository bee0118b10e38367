#pragma once

#include "platform/Export.h"

#include <cstddef>
#include <cstdint>

// AES (FIPS 197) with every 16-byte block on its own and PKCS #7 padding, for the stored values and messages
// that are written this way. Input and output may be the same buffer. Null pointers give false.

// What the padded text of this length takes: 1 to 16 bytes more.
CORVANE_EXPORT std::size_t aesPaddedSize(std::size_t length);

// With a key of 16 bytes; output has room for aesPaddedSize(length).
CORVANE_EXPORT bool aesEcb128EncryptPadded(const void* key, const void* input, void* output,
                                           std::uint32_t length);

// With a key of 32 bytes; output has room for aesPaddedSize(length).
CORVANE_EXPORT bool aesEcbEncryptPadded(const void* key, const void* input, void* output,
                                        std::uint32_t length);

// The way back, with a key of 32 bytes. False for a length that isn't a multiple of 16 and for a pad length
// above 16; the pad bytes themselves aren't compared.
CORVANE_EXPORT bool aesEcbDecryptUnpad(const void* key, const void* input, void* output, std::uint32_t length,
                                       std::uint32_t* plainLength);
