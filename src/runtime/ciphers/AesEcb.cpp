/*
 * Encrypts and decrypts with AES in ECB mode through runEcb(). Encryption pads the text to whole
 * blocks of 16 bytes, so its output needs aesPaddedSize(length) bytes; the key has 16 or 32 bytes,
 * depending on the function. Decryption takes a 32-byte key and reads the padding's length from
 * the last byte.
 */
#include "runtime/ciphers/AesEcb.h"

#include "platform/ciphers/CiphersLibrary.h"

#include <cstring>

using namespace platform::ciphers;

namespace {

constexpr std::size_t BlockSize = 16;
constexpr std::size_t LongKey = 32;

bool encryptPadded(const void* key, std::size_t keySize, const void* input, void* output,
                   std::uint32_t length)
{
    if (!key || !input || !output)
        return false;
    const std::size_t paddedSize = aesPaddedSize(length);
    auto* const blocks = static_cast<char*>(output);
    // Input and output may overlap, which memcpy wouldn't allow.
    std::memmove(blocks, input, length);
    // Each added byte holds their count: 20 bytes of text get 12 bytes of value 12.
    std::memset(blocks + length, int(paddedSize - length), paddedSize - length);
    return runEcb(Cipher::Aes, true, key, keySize, blocks, blocks, paddedSize);
}

} // namespace

std::size_t aesPaddedSize(std::size_t length)
{
    // Text of whole blocks gets another block, so 16 gives 32.
    return length / BlockSize * BlockSize + BlockSize;
}

bool aesEcb128EncryptPadded(const void* key, const void* input, void* output, std::uint32_t length)
{
    return encryptPadded(key, 16, input, output, length);
}

bool aesEcbEncryptPadded(const void* key, const void* input, void* output, std::uint32_t length)
{
    return encryptPadded(key, LongKey, input, output, length);
}

bool aesEcbDecryptUnpad(const void* key, const void* input, void* output, std::uint32_t length,
                        std::uint32_t* plainLength)
{
    if (!key || !input || !output || !plainLength || !length || length % BlockSize)
        return false;
    const auto* const in = static_cast<const char*>(input);
    auto* const out = static_cast<char*>(output);
    const std::size_t lastOffset = length - BlockSize;

    // Decrypts the last block first, into a separate buffer: output has room only for the text, and if that
    // doesn't fit, nothing is written.
    unsigned char last[BlockSize];
    // ECB blocks don't depend on each other, so the last one can be decrypted alone.
    if (!runEcb(Cipher::Aes, false, key, LongKey, in + lastOffset, last, BlockSize))
        return false;
    const std::size_t padding = last[BlockSize - 1];
    if (padding > BlockSize || !runEcb(Cipher::Aes, false, key, LongKey, in, out, lastOffset))
        return false;
    // For 48 bytes with a padding of 5, 11 bytes go to offset 32, and the text has 43.
    std::memcpy(out + lastOffset, last, BlockSize - padding);
    *plainLength = std::uint32_t(length - padding);
    return true;
}
