#include "web/bridge/values/KxLocalStorage.h"

#include "runtime/database/KDB.h"

namespace corvane {

namespace {

constexpr char Table[] = "localstorage_hex_v0";
constexpr int PageSize = 4096; // the database's usual one
constexpr char HasKey[] = "key = ?";
constexpr char MatchesKey[] = "key LIKE ?";

QString encode(const QString& value)
{
    return QString::fromLatin1(value.toUtf8().toHex());
}

QString valueOf(const KDBQuery& row)
{
    return QString::fromUtf8(QByteArray::fromHex(row.getStringField("value", "").toLatin1()));
}

} // namespace

KxLocalStorage::KxLocalStorage()
    : m_db(std::make_unique<KDB>())
{}

KxLocalStorage::~KxLocalStorage() = default;

void KxLocalStorage::init(const QString& path, int largestSize)
{
    if (path.isEmpty() || !m_db->open(path, false))
        return;
    if (largestSize > 0)
        m_db->execDML("PRAGMA max_page_count = " + QString::number(largestSize / PageSize));
    bool exists = false;
    if (m_db->isTableExist(Table, exists) && !exists)
        m_db->createTable(Table, "key TEXT PRIMARY KEY COLLATE NOCASE NOT NULL, value TEXT NOT NULL, "
                                 "stamp TEXT NOT NULL");
}

void KxLocalStorage::unInit()
{
    m_db->close();
}

bool KxLocalStorage::webStorageAdd(const QString& key, const QString& value, const QString& stamp)
{
    // Another program can add the same key at the same time.
    return !key.isEmpty() &&
           m_db->insertOrIgnoreItem(Table, "key, value, stamp", {key, encode(value), stamp}) &&
           webStorageSet(key, value, stamp);
}

bool KxLocalStorage::webStorageSet(const QString& key, const QString& value, const QString& stamp)
{
    return !key.isEmpty() &&
           m_db->updateItem(Table, "value = ?, stamp = ?", HasKey, {encode(value), stamp, key});
}

bool KxLocalStorage::webStorageGet(const QString& key, QString& value, QString& stamp)
{
    KDBQuery row;
    if (key.isEmpty() || !m_db->getItem(Table, row, HasKey, {key}))
        return false;
    value = valueOf(row);
    stamp = row.getStringField("stamp", "");
    return true;
}

bool KxLocalStorage::webStorageDel(const QString& key)
{
    return !key.isEmpty() && m_db->deleteItem(Table, HasKey, {key});
}

bool KxLocalStorage::webStorageBatchGet(const QString& pattern, QStringList& keys, QStringList& values,
                                        QStringList& stamps)
{
    KDBQuery row;
    if (pattern.isEmpty() || !m_db->getItems(Table, row, MatchesKey, {pattern}))
        return false;
    while (!row.eof()) {
        keys << row.getStringField("key", "");
        values << valueOf(row);
        stamps << row.getStringField("stamp", "");
        if (!row.nextRow())
            return false;
    }
    return true;
}

bool KxLocalStorage::webStorageBatchDel(const QString& pattern)
{
    return !pattern.isEmpty() && m_db->deleteItem(Table, MatchesKey, {pattern});
}

} // namespace corvane
