#pragma once

#include <QString>

class IKResourceLoader;
class IKThememLoader;

// What the drawing code needs of a skin: switch it, ask its theme, load its resources.
class INuvoSkin
{
public:
    virtual bool switchSkin(const QString& skinName, bool force) = 0;
    virtual IKThememLoader* getTheme() const = 0;
    virtual IKResourceLoader* getResourceLoader() const = 0;

protected:
    ~INuvoSkin() = default;
};
