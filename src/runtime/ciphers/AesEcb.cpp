#include "runtime/ciphers/AesEcb.h"

#include <cryptopp/aes.h>
#include <cryptopp/modes.h>

#include <cstring>

namespace {

using CryptoPP::byte;
using Mode = CryptoPP::ECB_Mode<CryptoPP::AES>;

constexpr std::size_t BlockSize = CryptoPP::AES::BLOCKSIZE;
constexpr std::size_t LongKey = 32;

bool encryptPadded(const void* key, std::size_t keySize, const void* input, void* output,
                   std::uint32_t length)
{
    if (!key || !input || !output)
        return false;
    const std::size_t paddedSize = aesPaddedSize(length);
    auto* const blocks = static_cast<byte*>(output);
    std::memmove(blocks, input, length);
    std::memset(blocks + length, int(paddedSize - length), paddedSize - length);
    Mode::Encryption(static_cast<const byte*>(key), keySize).ProcessData(blocks, blocks, paddedSize);
    return true;
}

} // namespace

std::size_t aesPaddedSize(std::size_t length)
{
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
    Mode::Decryption cipher(static_cast<const byte*>(key), LongKey);
    const auto* const in = static_cast<const byte*>(input);
    auto* const out = static_cast<byte*>(output);
    const std::size_t lastOffset = length - BlockSize;

    // Decrypts the last block first, into a separate buffer: output has room only for the text, and if that
    // doesn't fit, nothing is written.
    byte last[BlockSize];
    cipher.ProcessData(last, in + lastOffset, BlockSize);
    const byte padding = last[BlockSize - 1];
    if (padding > BlockSize)
        return false;
    cipher.ProcessData(out, in, lastOffset);
    std::memcpy(out + lastOffset, last, BlockSize - padding);
    *plainLength = length - padding;
    return true;
}
