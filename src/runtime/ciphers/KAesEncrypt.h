#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

#include <string>

// Encrypts and decrypts with AES in CBC mode and PKCS #7 padding, and creates random keys. Encrypted data is
// Base64. Functions return false if they fail, but don't notice whether encrypted data has been changed. Each
// encryption needs a new random `iv`, which is stored with the text.
class CORVANE_EXPORT KAesEncrypt
{
public:
    KAesEncrypt() = delete;

    // Encrypts data. `key` must have 16 or 32 bytes, `iv` 16. The text has a line feed after every 72
    // characters, but not at its end.
    static bool aesEncryptCBCMode(const QByteArray& key, const QByteArray& iv, const QByteArray& data,
                                  QString& text);
    static bool aesDecryptCBCMode(const QByteArray& key, const QByteArray& iv, const QString& text,
                                  QByteArray& data);

    // Encrypts data. `key` can also have 24 bytes. If `iv` doesn't have 16 bytes, 16 zero bytes are used
    // instead. The text ends with a line feed.
    static bool aesEncrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& data,
                           QString& text);

    static bool generateAesKey(QByteArray& key, int length);
    // Creates a random key from digits and Latin letters, or from the characters of `alphabet`.
    static bool generateAesKey(QString& key, int length);
    static bool generateAesKey(QString& key, int length, const QString& alphabet);
};

// Encrypts data with a key of 16, 24 or 32 bytes and the first 16 bytes of `iv`. If `data` is empty or
// encryption fails, returns an empty string.
CORVANE_EXPORT std::string aesEncryptCbcFilter(const std::string& key, const std::string& iv,
                                               const std::string& data);
CORVANE_EXPORT std::string aesDecryptCbcFilter(const std::string& key, const std::string& iv,
                                               const std::string& data);
