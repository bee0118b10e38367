#pragma once

#include "platform/Export.h"

#include <QString>

class IKResourceLoader;
class IKThememLoader;

// What the toolkit asks of a skin.
class CORVANE_EXPORT INuvoSkin
{
public:
    virtual ~INuvoSkin();

    // True when the process now shows the skin. With force, the skin that is shown already is loaded again.
    virtual bool switchSkin(const QString& skinName, bool force) = 0;
    virtual IKThememLoader* getTheme() const = 0;
    // Null when the skin has none.
    virtual IKResourceLoader* getResourceLoader() const = 0;
};
