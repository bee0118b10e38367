#pragma once

#include <QString>

// The service's record of a user's files, "cache.db" in the user's cache. Programs compare the cloud drive's
// folders with it and delete what is out of date there.
class CloudDatabase
{
public:
    explicit CloudDatabase(const QString& cacheRoot)
        : m_path(cacheRoot + "/cache.db")
    {}

    // What isn't there yet is made. An empty root is left as it is.
    bool setRoots(const QString& personalRoot, const QString& enterpriseRoot) const;

private:
    const QString m_path;
};
