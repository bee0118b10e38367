#pragma once

#include "platform/Export.h"

#include <QString>

// Names an image file in an address of pages without telling the path. Only programs of the suite on this
// machine can make such a name or read it.
class CORVANE_TEST_EXPORT ImagePathToken
{
public:
    // The file's path below the folder of add-ons' data; empty when the product has no key.
    static QString encode(const QString& path);
    enum Failure { None, NotDecoded, NotDecrypted };
    static QString decode(const QString& token, Failure& failure);
};
