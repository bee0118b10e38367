/*
 * Keeps each string in one block: an eight-byte header, whose first four bytes hold the length in
 * characters, then the characters and a zero. Callers get a pointer past the header, so reading
 * the length and freeing step back by the same distance.
 */
#include "platform/kbase/BSTR.h"

#include <cstdlib>
#include <cstring>

namespace {

// The length is stored before the characters. Eight bytes keep the characters aligned.
constexpr std::size_t HeaderSize = 8;
constexpr quint32 LongestText = 0x7FFFFFFE;

} // namespace

BSTR SysAllocStringLen(const char16_t* text, quint32 length)
{
    const std::size_t size = std::size_t(length) * sizeof(char16_t);
    // calloc() provides the final zero, and the zeros that remain if `text` is null.
    char* block = length > LongestText
                      ? nullptr
                      : static_cast<char*>(std::calloc(1, HeaderSize + size + sizeof(char16_t)));
    if (!block)
        return nullptr;
    std::memcpy(block, &length, sizeof length);
    if (text)
        std::memcpy(block + HeaderSize, text, size);
    return reinterpret_cast<BSTR>(block + HeaderSize);
}

quint32 SysStringLen(const char16_t* text)
{
    quint32 length = 0;
    if (text)
        std::memcpy(&length, reinterpret_cast<const char*>(text) - HeaderSize, sizeof length);
    return length;
}

void SysFreeString(BSTR text)
{
    if (text)
        std::free(reinterpret_cast<char*>(text) - HeaderSize);
}
