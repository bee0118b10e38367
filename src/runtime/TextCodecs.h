#pragma once

#include "platform/Export.h"

#include <cstddef>
#include <vector>

// Base64 with the standard alphabet and "=" padding (RFC 4648), on buffers of the caller.
CORVANE_EXPORT std::size_t base64EncodedSize(std::size_t byteCount);
CORVANE_EXPORT std::size_t base64DecodedSize(std::size_t characterCount);

// Returns how many characters were written; there is no zero behind them.
CORVANE_EXPORT std::size_t base64Encode(const void* bytes, std::size_t count, char* text);

// Returns how many bytes were written. Text with a character outside the alphabet, or cut off within a byte,
// gives 0.
CORVANE_EXPORT std::size_t base64Decode(const char* text, std::size_t count, void* bytes);

// C64 writes six bits a character, the lowest bit of the first byte first, with letters and digits, "-" and
// "_", so that the text can stand in an address. No padding.
CORVANE_EXPORT void c64EncodeToBuffer(const void* bytes, std::size_t count, std::vector<unsigned char>& text);
