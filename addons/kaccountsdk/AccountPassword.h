#pragma once

#include <QString>

// Returns a salted hash of the password, which is stored instead of it. Computing it takes long enough to
// make guessing expensive. If it can't be computed, returns an empty string.
QString hashOfPassword(const QString& password);
bool isPassword(const QString& password, const QString& hash);
