#pragma once

class QString;

// Reports which icons must be loaded from their files once, even if they are cached. Implemented by the icon
// loader.
class ICacheFlushControler
{
public:
    virtual ~ICacheFlushControler() = default;

    virtual bool getCacheFlushFlag(const QString& iconName) const = 0;
    // Removes the icon's flag. Returns whether it had one.
    virtual bool removeCacheFlushFlag(const QString& iconName) = 0;
};
