/*
 * Encrypts and decrypts with block ciphers and RSA, verifies RSA signatures and draws random
 * bytes. The symmetric functions get a cipher that already has its key from blockCipher(), and the
 * RSA functions parse their DER key with loadKey(). Errors travel as exceptions up to the
 * function-try-block of each public function, which turns them into false. Output is built in a
 * local array and assigned to `result` as the last step, except in runEcb(), which writes straight
 * to the caller's buffer. Ciphers and random pools are created per call, so calls share no state.
 */
#include "platform/ciphers/CiphersLibrary.h"

#include "platform/ciphers/SM4.h"

#include <cryptopp/aes.h>
#include <cryptopp/des.h>
#include <cryptopp/filters.h>
#include <cryptopp/idea.h>
#include <cryptopp/modes.h>
#include <cryptopp/osrng.h>
#include <cryptopp/rsa.h>

#include <limits>
#include <memory>

// Replaces the C library's function in this library, so that the static objects of Crypto++ are never
// destroyed. Threads and static objects of other libraries can encrypt until the process ends.
extern "C" [[gnu::visibility("hidden")]] int __cxa_atexit(void (*)(void*), void*, void*)
{
    // Zero reports a successful registration, so the caller carries on although the destructor was
    // dropped.
    return 0;
}

namespace platform::ciphers {

namespace {

using CryptoPP::byte;

const byte* bytes(const QByteArray& data)
{
    return reinterpret_cast<const byte*>(data.constData());
}

byte* bytes(QByteArray& data)
{
    return reinterpret_cast<byte*>(data.data());
}

template<class Algorithm>
std::unique_ptr<CryptoPP::BlockCipher> create(bool encrypts)
{
    // Crypto++ has separate types for the two directions, so the direction is fixed here, before
    // the key is set.
    if (encrypts)
        return std::make_unique<typename Algorithm::Encryption>();
    return std::make_unique<typename Algorithm::Decryption>();
}

// Throws an exception if the key's length is wrong.
std::unique_ptr<CryptoPP::BlockCipher> blockCipher(Cipher cipher, bool encrypts, const void* key,
                                                   std::size_t keySize)
{
    // In the order of Cipher.
    static constexpr decltype(&create<CryptoPP::AES>) Create[] = {
        create<CryptoPP::AES>,   create<CryptoPP::DES>, create<CryptoPP::IDEA>,
        create<corvane::StdSM4>, create<corvane::SM4>,
    };
    // The enum value is the index: Sm4Variant is 4 and selects corvane::SM4. A new cipher needs
    // its entry at the same position in both lists.
    auto result = Create[int(cipher)](encrypts);
    result->SetKey(static_cast<const byte*>(key), keySize);
    return result;
}

template<class Key>
Key loadKey(const QByteArray& der)
{
    // `true` pumps all the data at once into the source's internal queue, from which Load() then
    // reads. Malformed DER makes Load() throw.
    CryptoPP::ArraySource source(bytes(der), std::size_t(der.size()), true);
    Key key;
    key.Load(source);
    return key;
}

} // namespace

bool runCbc(Cipher cipher, bool encrypts, const QByteArray& key, const QByteArray& iv, const QByteArray& data,
            QByteArray& result)
try {
    const auto blocks = blockCipher(cipher, encrypts, key.constData(), std::size_t(key.size()));
    const int blockSize = int(blocks->BlockSize());
    // The mode gets only a pointer to the IV and reads a whole block from it, so a shorter IV must
    // be refused here. The second test keeps the size of the output within int: with blocks of 16
    // bytes, data can have at most 2147483631 bytes.
    if (iv.size() < blockSize || data.size() > std::numeric_limits<int>::max() - blockSize)
        return false;

    std::unique_ptr<CryptoPP::StreamTransformation> chain;
    // The mode refers to `blocks` and doesn't own it. `blocks` is declared first and is therefore
    // destroyed last.
    if (encrypts)
        chain = std::make_unique<CryptoPP::CBC_Mode_ExternalCipher::Encryption>(*blocks, bytes(iv));
    else
        chain = std::make_unique<CryptoPP::CBC_Mode_ExternalCipher::Decryption>(*blocks, bytes(iv));
    // Padding adds between one byte and a whole block. With AES, 20 bytes get a buffer of 36 and
    // become 32, while 16 bytes fill their buffer of 32. Decryption never makes data longer.
    QByteArray output(data.size() + (encrypts ? blockSize : 0), Qt::Uninitialized);
    // The plain pointer is kept to ask for the length later. It is valid as long as the filter
    // exists.
    auto* const sink = new CryptoPP::ArraySink(bytes(output), std::size_t(output.size()));
    // The filter takes ownership of the sink.
    CryptoPP::StreamTransformationFilter filter(*chain, sink, CryptoPP::BlockPaddingSchemeDef::PKCS_PADDING);
    // Processes the data and the last block in one step. When decrypting, this throws if the
    // padding is wrong or the data doesn't consist of whole blocks.
    filter.PutMessageEnd(bytes(data), std::size_t(data.size()));
    output.truncate(int(sink->TotalPutLength()));
    result = output;
    return true;
} catch (const std::exception&) {
    return false;
}

// `size` must be a multiple of the cipher's block size, for example 8 for DES or 16 for AES.
bool runEcb(Cipher cipher, bool encrypts, const void* key, std::size_t keySize, const void* input,
            void* output, std::size_t size)
try {
    const auto blocks = blockCipher(cipher, encrypts, key, keySize);
    // The null pointer means that nothing is XORed into the blocks, which makes this plain ECB.
    // The blocks don't depend on each other, so Crypto++ may process several at a time.
    blocks->AdvancedProcessBlocks(static_cast<const byte*>(input), nullptr, static_cast<byte*>(output), size,
                                  CryptoPP::BlockTransformation::BT_AllowParallel);
    return true;
} catch (const std::exception&) {
    return false;
}

bool drawRandom(int size, QByteArray& result)
try {
    QByteArray drawn(size, Qt::Uninitialized);
    // The pool is seeded from the operating system in each call. If that fails, it throws, and
    // `result` isn't touched.
    CryptoPP::AutoSeededRandomPool().GenerateBlock(bytes(drawn), std::size_t(size));
    result = drawn;
    return true;
} catch (const std::exception&) {
    return false;
}

bool encryptRsa(const QByteArray& key, const QByteArray& data, QByteArray& result)
try {
    const CryptoPP::RSAES_PKCS1v15_Encryptor encryptor(loadKey<CryptoPP::RSA::PublicKey>(key));
    CryptoPP::AutoSeededRandomPool pool;
    // The encrypted data is as long as the key's modulus: 256 bytes for a key of 2048 bits. The
    // padding takes at least 11 of them, so Encrypt() throws if `data` has more than 245 bytes.
    QByteArray encrypted(int(encryptor.FixedCiphertextLength()), Qt::Uninitialized);
    encryptor.Encrypt(pool, bytes(data), std::size_t(data.size()), bytes(encrypted));
    result = encrypted;
    return true;
} catch (const std::exception&) {
    return false;
}

bool decryptRsa(const QByteArray& key, const QByteArray& data, QByteArray& result)
try {
    const CryptoPP::RSAES_PKCS1v15_Decryptor decryptor(loadKey<CryptoPP::RSA::PrivateKey>(key));
    // The data must be exactly one RSA block. Longer data isn't split.
    if (std::size_t(data.size()) != decryptor.FixedCiphertextLength())
        return false;
    CryptoPP::AutoSeededRandomPool pool;
    // The length of the message is known only after decryption, so the buffer has the largest
    // possible size and is cut afterwards.
    QByteArray decrypted(int(decryptor.FixedMaxPlaintextLength()), Qt::Uninitialized);
    const CryptoPP::DecodingResult decoding =
        decryptor.Decrypt(pool, bytes(data), std::size_t(data.size()), bytes(decrypted));
    // Wrong padding is reported in this value, not by an exception.
    if (!decoding.isValidCoding)
        return false;
    decrypted.truncate(int(decoding.messageLength));
    result = decrypted;
    return true;
} catch (const std::exception&) {
    return false;
}

// False means either that the signature doesn't match or that the key can't be parsed.
bool verifyRsa(Digest digest, const QByteArray& key, const void* message, std::size_t size,
               const QByteArray& signature)
try {
    const auto publicKey = loadKey<CryptoPP::RSA::PublicKey>(key);
    const CryptoPP::RSASS<CryptoPP::PKCS1v15, CryptoPP::SHA1>::Verifier sha1(publicKey);
    const CryptoPP::RSASS<CryptoPP::PKCS1v15, CryptoPP::SHA256>::Verifier sha256(publicKey);
    const std::size_t signatureSize = std::size_t(signature.size());
    if (digest == Digest::Sha1 && signatureSize != sha1.SignatureLength())
        return false;
    // Indexed by Digest, so the order must be that of the enum. The common base class lets one
    // call serve both digests.
    const CryptoPP::PK_Verifier* const verifiers[] = {&sha1, &sha256};
    return verifiers[int(digest)]->VerifyMessage(static_cast<const byte*>(message), size, bytes(signature),
                                                 signatureSize);
} catch (const std::exception&) {
    return false;
}

} // namespace platform::ciphers
