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

    // Returns whether the program now shows the skin. If force is set, loads the skin again even if it is
    // already shown.
    virtual bool switchSkin(const QString& skinName, bool force) = 0;
    virtual IKThememLoader* getTheme() const = 0;
    // Returns null if the skin has no resources.
    virtual IKResourceLoader* getResourceLoader() const = 0;
};
