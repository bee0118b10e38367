#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

#include <string>

// AES in CBC mode with PKCS #7 padding, the encrypted side as Base64 text, and random keys. Keys and
// initialisation vectors come from the caller; every failure is the result false.
class CORVANE_EXPORT KAesEncrypt
{
public:
    KAesEncrypt() = delete;

    // The key is 16 or 32 bytes long, the initialisation vector 16. The text has a line feed after every 72
    // characters and none at its end.
    static bool aesEncryptCBCMode(const QByteArray& key, const QByteArray& iv, const QByteArray& data,
                                  QString& text);
    static bool aesDecryptCBCMode(const QByteArray& key, const QByteArray& iv, const QString& text,
                                  QByteArray& data);

    // Also takes keys of 24 bytes. An initialisation vector of any length but 16 stands for 16 zero bytes.
    // The text ends in a line feed.
    static bool aesEncrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& data,
                           QString& text);

    static bool generateAesKey(QByteArray& key, int length);
    // Characters out of the digits and the Latin letters, or out of the alphabet.
    static bool generateAesKey(QString& key, int length);
    static bool generateAesKey(QString& key, int length, const QString& alphabet);
};

// The same cipher over byte strings, for keys of 16, 24 or 32 bytes and the first 16 bytes of the
// initialisation vector. Empty data and every failure give an empty result.
CORVANE_EXPORT std::string aesEncryptCbcFilter(const std::string& key, const std::string& iv,
                                               const std::string& data);
CORVANE_EXPORT std::string aesDecryptCbcFilter(const std::string& key, const std::string& iv,
                                               const std::string& data);
