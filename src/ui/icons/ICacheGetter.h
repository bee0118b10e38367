#pragma once

class KCacheSkinMuiSource;

// Provides the cache of loaded icons. Implemented by the icon loader.
class ICacheGetter
{
public:
    virtual ~ICacheGetter() = default;

    // Returns the source of cached icons, or null if caching is off.
    virtual KCacheSkinMuiSource* getCacheSource() const = 0;
};
