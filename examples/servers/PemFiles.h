#pragma once

#include <QByteArray>
#include <QString>

#include <functional>
#include <memory>

#include <openssl/evp.h>

namespace servers {

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;

QByteArray textWrittenBy(const std::function<void(BIO*)>& write);

// Both fail quietly: null, or nobody finds the file next time.
Key readKey(const QString& path);
bool writeKey(const QString& path, EVP_PKEY* key);

// In blocks, the last one filled up.
QByteArray encipheredWith(const EVP_CIPHER* method, const QByteArray& key, const QByteArray& start,
                          const QByteArray& data);

QByteArray readFile(const QString& path);
// Makes the folder too. Nobody but the user reads the file.
bool writePrivateFile(const QString& path, const QByteArray& text);

} // namespace servers
