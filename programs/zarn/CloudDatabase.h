#pragma once

#include <QString>

// The service's record of a user's files, which is the database "cache.db" in the user's cache. Programs
// compare it with the folders of the cloud drive and delete what is outdated.
class CloudDatabase
{
public:
    explicit CloudDatabase(const QString& cacheRoot)
        : m_path(cacheRoot + "/cache.db")
    {}

    // Stores the roots and creates the database if it doesn't exist. Leaves a stored root unchanged if the
    // new one is empty.
    bool setRoots(const QString& personalRoot, const QString& enterpriseRoot) const;

private:
    const QString m_path;
};
