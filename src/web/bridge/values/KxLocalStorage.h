#pragma once

#include "platform/Export.h"

#include <QStringList>

#include <memory>

namespace corvane {

class KDB;

// What pages keep on this computer: texts by key, each with a stamp whose meaning is the caller's. Keys
// ignore the case of plain letters. The owner chooses the database; without one every operation fails. One
// thread uses it at a time.
class CORVANE_EXPORT KxLocalStorage
{
public:
    KxLocalStorage();
    ~KxLocalStorage();

    void init(const QString& path);
    void unInit();

    // Inserts or replaces.
    bool webStorageAdd(const QString& key, const QString& value, const QString& stamp);
    // Replaces only; a key that isn't there is no failure, here and below.
    bool webStorageSet(const QString& key, const QString& value, const QString& stamp);
    bool webStorageGet(const QString& key, QString& value, QString& stamp);
    bool webStorageDel(const QString& key);

    // In a pattern, "%" stands for any characters and "_" for one. The lists keep what they had.
    bool webStorageBatchGet(const QString& pattern, QStringList& keys, QStringList& values,
                            QStringList& stamps);
    bool webStorageBatchDel(const QString& pattern);

    KDB* db() const { return m_db.get(); }

private:
    const std::unique_ptr<KDB> m_db;
};

} // namespace corvane
