#pragma once

class QString;

// Reports which icons must be loaded from their files once, even if they are cached. Implemented by the icon
// loader.
class ICacheFlushControler
{
public:
    virtual ~ICacheFlushControler() = default;

    virtual bool getCacheFlushFlag(const QString& iconName) const = 0;
    // Returns whether the icon had a flag.
    virtual bool removeCacheFlushFlag(const QString& iconName) = 0;
};
