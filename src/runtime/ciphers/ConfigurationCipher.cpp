/*
 * Turns configuration text into encrypted Base64 text and back. Encryption pads and encrypts,
 * encodes the bytes and then replaces three characters; decryption takes these steps in reverse.
 * Both directions share one key, which is derived at its first use and then kept.
 */
#include "runtime/ciphers/ConfigurationCipher.h"

#include "platform/krt/kcmc.h"
#include "runtime/TextCodecs.h"
#include "runtime/ciphers/AesEcb.h"

#include <QCryptographicHash>

#include <algorithm>
#include <utility>

namespace {

// Returns a key of the right length, whatever the length of the product's key.
const QByteArray& configurationKey()
{
    // Runs only once, even if several threads get here first. SHA-256 gives the 32 bytes that the
    // AES functions read; an empty key tells callers that the product has none.
    static const QByteArray key = [] {
        const QString text = krt::kcmc::value("ConfigurationCipher", "Key");
        return text.isEmpty() ? QByteArray()
                              : QCryptographicHash::hash(text.toUtf8(), QCryptographicHash::Sha256);
    }();
    return key;
}

// None of the replacements occurs in standard Base64, so the exchange can be undone without loss.
constexpr std::pair<char, char> ReplacedLetters[] = {{'+', '_'}, {'/', '-'}, {'=', '.'}};

} // namespace

std::string encryptConfigData(const std::string& plain)
{
    std::string cipher(aesPaddedSize(plain.size()), '\0');
    if (configurationKey().isEmpty() || !aesEcbEncryptPadded(configurationKey().constData(), plain.data(),
                                                             cipher.data(), std::uint32_t(plain.size())))
        return {};
    std::string text(base64EncodedSize(cipher.size()), '\0');
    text.resize(base64Encode(cipher.data(), cipher.size(), text.data()));
    for (const auto& [standard, safe] : ReplacedLetters)
        std::replace(text.begin(), text.end(), standard, safe);
    return text;
}

std::string decryptUrlSafeBase64Text(const std::string& text)
{
    std::string standardText = text;
    for (const auto& [standard, safe] : ReplacedLetters)
        std::replace(standardText.begin(), standardText.end(), safe, standard);
    std::string data(base64DecodedSize(standardText.size()), '\0');
    data.resize(base64Decode(standardText.data(), standardText.size(), data.data()));

    std::uint32_t size = 0;
    // Decrypts in place, so `data` keeps its old length until it is cut to `size`.
    if (data.empty() || configurationKey().isEmpty() ||
        !aesEcbDecryptUnpad(configurationKey().constData(), data.data(), data.data(),
                            std::uint32_t(data.size()), &size))
        return {};
    data.resize(size);
    // Without a zero byte, find() returns npos and substr() keeps the whole text.
    return data.substr(0, data.find('\0'));
}
