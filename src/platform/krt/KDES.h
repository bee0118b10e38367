#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

namespace krt {

// The cipher of the suite's plug-in lists and packages. It only makes them unreadable at first sight. Where
// authenticity matters, data is signed.
class CORVANE_EXPORT KDES
{
public:
    // Encrypts `data` in place. `key` must have 1 to 8 bytes. If that fails, leaves `data` unchanged and
    // returns false.
    static bool encrypt(const QString& key, QByteArray& data);
    // Decrypts `data` in place. If that fails, leaves `data` unchanged and returns false.
    static bool decrypt(const QString& key, QByteArray& data);
};

} // namespace krt
