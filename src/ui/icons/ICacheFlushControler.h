#pragma once

class QString;

// Tells icon engines which icons have to be loaded from their files once, cached or not. Implemented by the
// icon loader.
class ICacheFlushControler
{
public:
    virtual ~ICacheFlushControler() = default;

    virtual bool getCacheFlushFlag(const QString& iconName) const = 0;
    // True when there was one.
    virtual bool removeCacheFlushFlag(const QString& iconName) = 0;
};
