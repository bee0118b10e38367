#pragma once

class KCacheSkinMuiSource;

// Tells icon engines where loaded icons are cached. Implemented by the icon loader.
class ICacheGetter
{
public:
    virtual ~ICacheGetter() = default;

    // Null when nothing is cached.
    virtual KCacheSkinMuiSource* getCacheSource() const = 0;
};
