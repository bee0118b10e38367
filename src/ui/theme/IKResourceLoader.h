#pragma once

#include "platform/Export.h"

#include <QString>

// Makes resource packs visible to the process. A pack is a file name and a folder: the file in the folder
// itself appears at the root of the resources, the one in a sub-folder named by an interface language under
// "/mui/<language>".
class CORVANE_EXPORT IKResourceLoader
{
public:
    virtual ~IKResourceLoader();

    // True when anything of the pack was registered.
    virtual bool addResource(const QString& pack, const QString& root) = 0;
    virtual void removeResource(const QString& pack, const QString& root) = 0;
    virtual bool isHasResource(const QString& pack, const QString& root) = 0;

    // Withdraws every pack.
    virtual void term() = 0;
};
