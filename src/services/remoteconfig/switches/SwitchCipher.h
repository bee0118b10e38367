#pragma once

#include "platform/Export.h"

#include <QString>

// Encrypts and decrypts the stored names and values of switches. A key must have 32 characters; with any
// other, nothing can be encrypted.
namespace KIC {

bool canEncrypt(const QByteArray& key);
CORVANE_TEST_EXPORT QString encryptText(const QString& text, const QByteArray& key);
// Returns an empty string if `text` isn't encrypted with `key`.
CORVANE_TEST_EXPORT QString decryptText(const QString& text, const QByteArray& key);

} // namespace KIC
