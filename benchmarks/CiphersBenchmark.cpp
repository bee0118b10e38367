/*
 * Measures the throughput of this library's SM4 and AES functions next to Crypto++ and OpenSSL,
 * with the same keys, iv and input. Apart from the Crypto++ template, the decrypting benchmarks
 * make their encrypted input before the timed loop, so that only decryption counts. Each benchmark
 * ends with countBytes, which turns its iterations into a byte rate. The table at the end refers
 * to the benchmarks by their registered names.
 */
#include "Beside.h"
#include "runtime/ciphers/AesEcb.h"
#include "runtime/ciphers/KAesEncrypt.h"
#include "runtime/ciphers/KOpensslAesEncrypt.h"
#include "runtime/ciphers/KSm4Encrypt.h"

#include <benchmark/benchmark.h>
#include <cryptopp/modes.h>
#include <cryptopp/sm4.h>
#include <openssl/evp.h>

#include <QString>

#include <vector>

// Encrypts and decrypts one MiB with each cipher in CBC mode. The AES classes also write and read base64, the
// plain functions don't.

namespace {

// SM4 takes the key of 16 bytes, AES-256 the one of 32. The iv is one block of 16 bytes for both.
const QByteArray key16(16, 'k');
const QByteArray key32(32, 'k');
const QByteArray iv(16, 'i');
const QByteArray plain(1024 * 1024, 'x');

void countBytes(benchmark::State& state)
{
    // Multiplied in 64 bits, since 2,048 iterations of one MiB already exceed a 32-bit int.
    // Decryption is counted by its plain size too, so the rates of both directions can be
    // compared.
    state.SetBytesProcessed(std::int64_t(state.iterations()) * plain.size());
}

QByteArray plainEvp(bool encrypts, const QByteArray& data)
{
    EVP_CIPHER_CTX* const context = EVP_CIPHER_CTX_new();
    // Padding adds 1 to 16 bytes. The input of 1,048,576 bytes is a multiple of 16, so it gets a
    // whole block more and fills these 1,048,592 bytes exactly.
    QByteArray result(data.size() + 16, Qt::Uninitialized);
    const auto out = reinterpret_cast<uchar*>(result.data());
    int size = 0;
    int lastSize = 0;
    EVP_CipherInit_ex(context, EVP_aes_256_cbc(), nullptr, reinterpret_cast<const uchar*>(key32.constData()),
                      reinterpret_cast<const uchar*>(iv.constData()), encrypts);
    EVP_CipherUpdate(context, out, &size, reinterpret_cast<const uchar*>(data.constData()), data.size());
    // Writes behind what the update has written. When encrypting, this is the padding block of 16
    // bytes; when decrypting, the update has held back the last block, and here its padding is
    // checked and removed.
    EVP_CipherFinal_ex(context, out + size, &lastSize);
    EVP_CIPHER_CTX_free(context);
    // After decryption the buffer is 32 bytes longer than the plain data: 16 of padding in the
    // input and 16 of reserve.
    result.truncate(size + lastSize);
    return result;
}

void sm4Encrypt(benchmark::State& state)
{
    QByteArray encrypted;
    for (auto _ : state)
        KSm4Encrypt::stdSM4Encrypt(key16, iv, plain, encrypted);
    countBytes(state);
}
BENCHMARK(sm4Encrypt)->Unit(benchmark::kMillisecond);

// Cipher is a complete Crypto++ mode with its direction, so one body serves encryption and
// decryption.
template<class Cipher>
void plainCryptoPP(benchmark::State& state)
{
    const auto bytes = [](const QByteArray& data) {
        return reinterpret_cast<const CryptoPP::byte*>(data.constData());
    };
    for (auto _ : state) {
        // Allocated anew in each pass, so this is part of the measured time.
        std::vector<CryptoPP::byte> result(std::size_t(plain.size()));
        // A new object for each pass includes the key setup and starts the chain at the same iv.
        // ProcessData doesn't pad: the output is as long as the input, which must consist of whole
        // blocks. For the decrypting variant any whole blocks do, so it takes the plain bytes as
        // well.
        Cipher(bytes(key16), 16, bytes(iv)).ProcessData(result.data(), bytes(plain), result.size());
    }
    countBytes(state);
}
BENCHMARK(plainCryptoPP<CryptoPP::CBC_Mode<CryptoPP::SM4>::Encryption>)
    ->Name("sm4EncryptByCryptoPP")
    ->Unit(benchmark::kMillisecond);
BENCHMARK(plainCryptoPP<CryptoPP::CBC_Mode<CryptoPP::SM4>::Decryption>)
    ->Name("sm4DecryptByCryptoPP")
    ->Unit(benchmark::kMillisecond);

void sm4Decrypt(benchmark::State& state)
{
    QByteArray encrypted;
    KSm4Encrypt::stdSM4Encrypt(key16, iv, plain, encrypted);
    QByteArray decrypted;
    for (auto _ : state)
        KSm4Encrypt::stdSM4Decrypt(key16, iv, encrypted, decrypted);
    countBytes(state);
}
BENCHMARK(sm4Decrypt)->Unit(benchmark::kMillisecond);

void aesEncrypt(benchmark::State& state)
{
    QString text;
    for (auto _ : state)
        KAesEncrypt::aesEncryptCBCMode(key32, iv, plain, text);
    countBytes(state);
}
BENCHMARK(aesEncrypt)->Unit(benchmark::kMillisecond);

void aesEncryptOverOpenssl(benchmark::State& state)
{
    QByteArray text;
    for (auto _ : state)
        KOpensslAesEncrypt::aesOplEncryptCBCMode(key32, iv, plain, text);
    countBytes(state);
}
BENCHMARK(aesEncryptOverOpenssl)->Unit(benchmark::kMillisecond);

// Takes neither an iv nor base64, which shows how much of aesEncrypt's time goes to the blocks
// themselves. The table has no line for it.
void aesEncryptBlocksAlone(benchmark::State& state)
{
    // Allocated once before the loop, so the time has no allocation in it.
    QByteArray encrypted(int(aesPaddedSize(std::size_t(plain.size()))), Qt::Uninitialized);
    for (auto _ : state)
        aesEcbEncryptPadded(key32.constData(), plain.constData(), encrypted.data(),
                            std::uint32_t(plain.size()));
    countBytes(state);
}
BENCHMARK(aesEncryptBlocksAlone)->Unit(benchmark::kMillisecond);

void aesEncryptByPlainEvp(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(plainEvp(true, plain));
    // Without this the compiler could drop work whose result nobody uses.
    countBytes(state);
}
BENCHMARK(aesEncryptByPlainEvp)->Unit(benchmark::kMillisecond);

void aesDecrypt(benchmark::State& state)
{
    QString text;
    KAesEncrypt::aesEncryptCBCMode(key32, iv, plain, text);
    QByteArray decrypted;
    // The input is base64, so decoding it is part of the measured time, unlike in
    // aesDecryptByPlainEvp.
    for (auto _ : state)
        KAesEncrypt::aesDecryptCBCMode(key32, iv, text, decrypted);
    countBytes(state);
}
BENCHMARK(aesDecrypt)->Unit(benchmark::kMillisecond);

void aesDecryptOverOpenssl(benchmark::State& state)
{
    QByteArray text;
    KOpensslAesEncrypt::aesOplEncryptCBCMode(key32, iv, plain, text);
    QByteArray decrypted;
    for (auto _ : state)
        KOpensslAesEncrypt::aesOplDecryptCBCMode(key32, iv, text, decrypted);
    countBytes(state);
}
BENCHMARK(aesDecryptOverOpenssl)->Unit(benchmark::kMillisecond);

void aesDecryptByPlainEvp(benchmark::State& state)
{
    const QByteArray encrypted = plainEvp(true, plain);
    for (auto _ : state)
        benchmark::DoNotOptimize(plainEvp(false, encrypted));
    countBytes(state);
}
BENCHMARK(aesDecryptByPlainEvp)->Unit(benchmark::kMillisecond);

// Names given with Name() count here, not those of the functions. Both AES classes are compared
// with the same plain OpenSSL benchmarks.
const Beside besides[] = {
    {"SM4, encrypt", "sm4Encrypt", "Crypto++", "sm4EncryptByCryptoPP"},
    {"SM4, decrypt", "sm4Decrypt", "Crypto++", "sm4DecryptByCryptoPP"},
    {"AES, encrypt", "aesEncrypt", "OpenSSL", "aesEncryptByPlainEvp"},
    {"AES over OpenSSL, encrypt", "aesEncryptOverOpenssl", "OpenSSL", "aesEncryptByPlainEvp"},
    {"AES, decrypt", "aesDecrypt", "OpenSSL", "aesDecryptByPlainEvp"},
    {"AES over OpenSSL, decrypt", "aesDecryptOverOpenssl", "OpenSSL", "aesDecryptByPlainEvp"},
};

} // namespace
