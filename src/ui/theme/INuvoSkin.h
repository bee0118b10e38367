#pragma once

#include "platform/Export.h"

#include <QString>

class IKResourceLoader;
class IKThememLoader;

// The interface of a skin that the toolkit uses.
class CORVANE_EXPORT INuvoSkin
{
public:
    virtual ~INuvoSkin();

    // Shows the skin. Returns false if it can't be shown, or if it is already shown and `force` isn't set.
    virtual bool switchSkin(const QString& skinName, bool force) = 0;
    virtual IKThememLoader* getTheme() const = 0;
    // Returns null if the skin has no resources.
    virtual IKResourceLoader* getResourceLoader() const = 0;
};
