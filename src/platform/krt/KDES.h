#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

namespace krt {

// The cipher of the suite's lists and packages of plug-ins. It keeps them from being read in passing, no
// more: what has to be genuine is signed.
class CORVANE_EXPORT KDES
{
public:
    // Both work on the data in place and leave it as it was on failure. A key has 1 to 8 bytes.
    static bool encrypt(const QString& key, QByteArray& data);
    static bool decrypt(const QString& key, QByteArray& data);
};

} // namespace krt
