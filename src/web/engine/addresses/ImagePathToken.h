#pragma once

#include "platform/Export.h"

#include <QString>

// Encrypts the path of an image file, so that it can be part of a page's URL. Only programs of the suite on
// this machine can create or read such a token.
class CORVANE_TEST_EXPORT ImagePathToken
{
public:
    // Returns the token for a file in the data folder of the add-ons, or an empty string if the product has
    // no key.
    static QString encode(const QString& path);
    enum Failure { None, NotDecoded, NotDecrypted };
    static QString decode(const QString& token, Failure& failure);
};
