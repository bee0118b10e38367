#pragma once

#include <QByteArray>
#include <QString>

#include <functional>
#include <memory>

#include <openssl/evp.h>

namespace servers {

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;

QByteArray textWrittenBy(const std::function<void(BIO*)>& write);

// Reads a private key. Returns null if that fails.
Key readKey(const QString& path);
bool writeKey(const QString& path, EVP_PKEY* key);

// Encrypts data in blocks and pads the last one.
QByteArray encipheredWith(const EVP_CIPHER* method, const QByteArray& key, const QByteArray& start,
                          const QByteArray& data);

QByteArray readFile(const QString& path);
// Writes a file that only the user can read, and creates its folder.
bool writePrivateFile(const QString& path, const QByteArray& text);

} // namespace servers
