#pragma once

#include <cryptopp/filters.h>
#include <cryptopp/modes.h>

#include <QByteArray>

#include <limits>
#include <stdexcept>

// CBC mode with PKCS #7 padding for any block cipher of Crypto++. Invalid arguments, such as a key of a wrong
// length, a short initialisation vector or bad padding, cause exceptions. The exported functions catch them.
namespace cbc {

constexpr int BlockSize = 16;

inline const CryptoPP::byte* bytes(const QByteArray& data)
{
    return reinterpret_cast<const CryptoPP::byte*>(data.constData());
}

template<class Transformation>
QByteArray run(const QByteArray& key, const QByteArray& iv, const QByteArray& data, std::size_t capacity)
{
    if (iv.size() < BlockSize)
        throw std::invalid_argument("short initialisation vector");
    // The Base64 text must fit into a byte array, too.
    if (capacity > std::size_t(std::numeric_limits<int>::max() / 2))
        throw std::length_error("data too long");

    Transformation cipher(bytes(key), std::size_t(key.size()), bytes(iv));
    QByteArray result(int(capacity), Qt::Uninitialized);
    auto* const sink =
        new CryptoPP::ArraySink(reinterpret_cast<CryptoPP::byte*>(result.data()), std::size_t(result.size()));
    // The filter takes ownership of the sink.
    CryptoPP::StreamTransformationFilter filter(cipher, sink, CryptoPP::BlockPaddingSchemeDef::PKCS_PADDING);
    filter.PutMessageEnd(bytes(data), std::size_t(data.size()));
    result.truncate(int(sink->TotalPutLength()));
    return result;
}

template<class Cipher>
QByteArray encrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& data)
{
    const std::size_t padded = std::size_t(data.size()) / BlockSize * BlockSize + BlockSize;
    return run<typename CryptoPP::CBC_Mode<Cipher>::Encryption>(key, iv, data, padded);
}

template<class Cipher>
QByteArray decrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& data)
{
    return run<typename CryptoPP::CBC_Mode<Cipher>::Decryption>(key, iv, data, std::size_t(data.size()));
}

} // namespace cbc
