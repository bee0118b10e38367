#pragma once

#include <QString>

// Passwords are never stored, only what proves them: a salted hash that takes as long to compute as a person
// doesn't notice, and someone who tries many does. Empty when it can't be computed.
QString hashOfPassword(const QString& password);
bool isPassword(const QString& password, const QString& hash);
