#pragma once

#include <QString>

namespace platform {

// The number by which the machine's maker says what kind of case it has: 3 is a desktop, 10 a notebook. 0
// when the machine doesn't tell. The folder stands for the root of the system's files.
int enclosureType(const QString& root = QString());

} // namespace platform
