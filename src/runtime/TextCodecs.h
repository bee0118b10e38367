#pragma once

#include "platform/Export.h"

#include <cstddef>
#include <vector>

// Returns the length of the Base64 text for a number of bytes. The functions use the standard alphabet with
// "=" as padding (RFC 4648).
CORVANE_EXPORT std::size_t base64EncodedSize(std::size_t byteCount);
CORVANE_EXPORT std::size_t base64DecodedSize(std::size_t characterCount);

// Encodes bytes as Base64. Returns the number of characters. No zero is added.
CORVANE_EXPORT std::size_t base64Encode(const void* bytes, std::size_t count, char* text);

// Decodes Base64 text. Returns the number of bytes. If the text is incomplete or contains an invalid
// character, returns 0.
CORVANE_EXPORT std::size_t base64Decode(const char* text, std::size_t count, void* bytes);

// Encodes bytes as C64, which can be used in addresses. Each character contains six bits, beginning with the
// lowest bit of the first byte. The characters are letters, digits, "-" and "_". There is no padding.
CORVANE_EXPORT void c64EncodeToBuffer(const void* bytes, std::size_t count, std::vector<unsigned char>& text);
