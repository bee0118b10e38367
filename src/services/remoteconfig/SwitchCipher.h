#pragma once

#include "platform/Export.h"

#include <QString>

// Names and values of switches as they lie on the disk. A key has 32 characters; any other can't encrypt.
namespace KIC {

bool canEncrypt(const QByteArray& key);
CORVANE_TEST_EXPORT QString encryptText(const QString& text, const QByteArray& key);
// Empty for what nobody has encrypted.
CORVANE_TEST_EXPORT QString decryptText(const QString& text, const QByteArray& key);

} // namespace KIC
