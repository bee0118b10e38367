#pragma once

#include "platform/Export.h"

#include <QStringList>

#include <memory>

namespace corvane {

class KDB;

// Stores strings for pages in a database on this computer. Each string has a key, which ignores the case of
// ASCII letters, and a stamp, whose meaning is up to the caller. Without a database, every operation fails.
// Use it from one thread at a time.
class CORVANE_EXPORT KxLocalStorage
{
public:
    KxLocalStorage();
    ~KxLocalStorage();

    // Opens the database. largestSize is the file's maximum size in bytes, or 0 for no limit. Strings that
    // don't fit aren't stored.
    void init(const QString& path, int largestSize = 0);
    void unInit();

    // Inserts or replaces a value.
    bool webStorageAdd(const QString& key, const QString& value, const QString& stamp);
    // Replaces a value. If the key doesn't exist, returns true and changes nothing.
    bool webStorageSet(const QString& key, const QString& value, const QString& stamp);
    // Reads a value. If the key doesn't exist, returns true and sets `value` and `stamp` to empty strings.
    bool webStorageGet(const QString& key, QString& value, QString& stamp);
    bool webStorageDel(const QString& key);

    // Appends all values whose key matches the pattern to the lists. "%" matches any characters, "_" a
    // single one.
    bool webStorageBatchGet(const QString& pattern, QStringList& keys, QStringList& values,
                            QStringList& stamps);
    // Deletes all values whose key matches the pattern.
    bool webStorageBatchDel(const QString& pattern);

    KDB* db() const { return m_db.get(); }

private:
    const std::unique_ptr<KDB> m_db;
};

} // namespace corvane
