#pragma once

#include <QString>

// The service's database about a user's files, "cache.db" in the user's cache. Programs compare the cloud
// drive's folders with it and delete outdated entries.
class CloudDatabase
{
public:
    explicit CloudDatabase(const QString& cacheRoot)
        : m_path(cacheRoot + "/cache.db")
    {}

    enum class StoredRoots { Keep, Replace };

    // Stores the root folders of the drives. Creates a missing database. If a root is empty, the stored one
    // is left unchanged.
    bool setRoots(const QString& personalRoot, const QString& enterpriseRoot, StoredRoots stored) const;

private:
    const QString m_path;
};
