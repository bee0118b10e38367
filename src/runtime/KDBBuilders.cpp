// The operations of KDB that write the statement themselves.

#include "runtime/KDB.h"

#include "platform/sqlite/CppSQLite3Exception.h"
#include "runtime/KDBLog.h"
#include "runtime/KDBScript.h"

#include <sqlite3.h>

namespace corvane {

namespace {

// The condition 1 holds for every row, so the callers can write WHERE in any case. With an empty
// `where`, updating and deleting therefore affect the whole table.
QString orAllRows(const QString& where)
{
    return where.isEmpty() ? QStringLiteral("1") : where;
}

QString insertText(const char* verb, const QString& table, const QString& columns, int valueCount)
{
    // One question mark for each value: three values give "?,?,?". The values themselves are bound
    // later and never become part of the text.
    const QString placeholders = QStringList(QVector<QString>(valueCount, "?").toList()).join(',');
    return verb + table + " (" + columns + ") VALUES (" + placeholders + ')';
}

// Several statements that count as one: unless committed, everything since the construction is taken back.
class Savepoint
{
public:
    explicit Savepoint(CppSQLite3DB& database)
        : m_database(database)
    {
        KDBScript(database, "SAVEPOINT rows").run();
    }
    ~Savepoint()
    {
        // ROLLBACK TO undoes the changes but leaves the savepoint open, so RELEASE has to follow.
        // `sqlite3_exec` reports errors by its result and doesn't throw, which matters in a
        // destructor that can run while an exception is passing.
        if (!m_isCommitted)
            sqlite3_exec(m_database.handle(), "ROLLBACK TO rows; RELEASE rows", nullptr, nullptr, nullptr);
    }
    Savepoint(const Savepoint&) = delete;
    Savepoint& operator=(const Savepoint&) = delete;

    void commit()
    {
        KDBScript(m_database, "RELEASE rows").run();
        // Set only after the release, so that the destructor still takes the rows back if the
        // release throws.
        m_isCommitted = true;
    }

private:
    CppSQLite3DB& m_database;
    bool m_isCommitted = false;
};

// The verbs end with a space because `insertText` appends the table's name directly.
constexpr char Insert[] = "INSERT INTO ";
constexpr char InsertOrIgnore[] = "INSERT OR IGNORE INTO ";
constexpr char Replace[] = "REPLACE INTO ";

} // namespace

bool KDB::createTable(const QString& table, const QString& definitions)
{
    return execDML("CREATE TABLE " + table + " (" + definitions + ')');
}

bool KDB::dropTable(const QString& table)
{
    return execDML("DROP TABLE " + table);
}

bool KDB::addFieldToTable(const QString& table, const QString& field, const QString& type,
                          const char* defaultValue)
{
    bool exists = false;
    // A field that exists already counts as success, whatever its type and default are.
    if (!isFieldExists(table, field, exists))
        return false;
    if (exists)
        return true;
    // The default becomes part of the statement as SQL, so a text value has to bring its own
    // quotes. A null pointer leaves the clause out.
    const QString suffix = defaultValue ? " DEFAULT " + QString::fromUtf8(defaultValue) : QString();
    return execDML("ALTER TABLE " + table + " ADD " + field + ' ' + type + suffix);
}

bool KDB::isTableExist(const QString& table, bool& exists)
{
    if (!m_isOpen)
        return false;
    exists = false;
    try {
        exists = tableExists(table.toUtf8().constData());
        return true;
    } catch (const CppSQLite3Exception& error) {
        logDatabaseFailure("KDB::isTableExist failed!", error);
        return false;
    }
}

bool KDB::isFieldExists(const QString& table, const QString& field, bool& exists)
{
    KDBQuery columns;
    if (!m_isOpen)
        return false;
    exists = false;
    if (!execQuery("PRAGMA table_info(" + table + ')', columns))
        return false;
    while (!columns.eof()) {
        exists = columns.getStringFieldFast(1).compare(field, Qt::CaseInsensitive) == 0;
        if (exists)
            return true;
        if (!columns.nextRow())
            return false;
    }
    return true;
}

bool KDB::getCount(const QString& table, int& count, const QString& where, const QVariantList& values)
{
    KDBQuery query;
    if (!execQuery("SELECT COUNT(*) FROM " + table + " WHERE " + orAllRows(where), query, values))
        return false;
    // Set only when the query succeeded; after a failure the caller's `count` is unchanged.
    count = query.eof() ? 0 : query.getIntField(0, -1);
    return true;
}

bool KDB::getItems(const QString& table, KDBQuery& query, const QString& where, const QVariantList& values,
                   const QString& tail)
{
    // `tail` follows the condition, so it can hold an ORDER BY clause, for example.
    return execQuery("SELECT * FROM " + table + " WHERE " + orAllRows(where) + ' ' + tail, query, values);
}

bool KDB::getItem(const QString& table, KDBQuery& query, const QString& where, const QVariantList& values,
                  const QString& tail)
{
    // The limit comes after the caller's `tail`, which can sort the rows to choose the one
    // returned but can't contain a LIMIT itself.
    return getItems(table, query, where, values, ' ' + tail + " LIMIT 1");
}

bool KDB::insertItem(const QString& table, const QString& columns, const QVariantList& values)
{
    return execDML(insertText(Insert, table, columns, values.size()), values);
}

bool KDB::insertOrIgnoreItem(const QString& table, const QString& columns, const QVariantList& values)
{
    return execDML(insertText(InsertOrIgnore, table, columns, values.size()), values);
}

bool KDB::replaceItem(const QString& table, const QString& columns, const QVariantList& values)
{
    // REPLACE deletes a row that conflicts on a unique key and inserts a new one, so fields not
    // listed in `columns` get their defaults instead of keeping their old values.
    return execDML(insertText(Replace, table, columns, values.size()), values);
}

bool KDB::insertItems(const QString& table, const QString& columns, const QVector<QVariantList>& rows)
{
    // The first row determines the number of placeholders, so all rows must have the same number
    // of values. An empty list gives false.
    return !rows.isEmpty() && insertRows(insertText(Insert, table, columns, rows.first().size()), rows);
}

bool KDB::insertOrIgnoreItems(const QString& table, const QString& columns, const QVector<QVariantList>& rows)
{
    return !rows.isEmpty() &&
           insertRows(insertText(InsertOrIgnore, table, columns, rows.first().size()), rows);
}

bool KDB::insertRows(const QString& text, const QVector<QVariantList>& rows)
{
    if (!m_isOpen)
        return false;
    const auto insertAll = [&] {
        Savepoint savepoint(*this);
        {
            // The text is compiled once and used for all rows. The inner block destroys the
            // statement before the savepoint is released.
            CppSQLite3Statement insert = CppSQLite3DB::compileStatement(text.toUtf8().constData());
            for (const QVariantList& row : rows) {
                insert.bindValues(row);
                insert.execDML();
            }
        }
        savepoint.commit();
    };
    // When the failure took back the caller's whole transaction, the rows alone must not come back.
    const int autocommit = sqlite3_get_autocommit(handle());
    // A failed run is tried once more if the transaction state is unchanged. Inside a caller's
    // transaction autocommit is 0; if SQLite has rolled that transaction back it is 1, and the
    // second attempt is skipped.
    return attempt(insertAll) || (sqlite3_get_autocommit(handle()) == autocommit && attempt(insertAll));
}

bool KDB::updateItem(const QString& table, const QString& set, const QString& where,
                     const QVariantList& values)
{
    // Placeholders count from left to right, so the values for `set` come before those for
    // `where`: "a=?" and "id=?" with 5 and 7 set `a` to 5 where `id` is 7.
    return execDML("UPDATE " + table + " SET " + set + " WHERE " + orAllRows(where), values);
}

bool KDB::deleteItem(const QString& table, const QString& where, const QVariantList& values)
{
    return execDML("DELETE FROM " + table + " WHERE " + orAllRows(where), values);
}

QString KDB::toSQLSafeStr(const QString& text)
{
    // Doubles single quotes, so "it's" becomes "it''s"; the enclosing quotes are left to the
    // caller.
    return QString(text).replace('\'', "''");
}

QString KDB::toSafeLikeKeyword(const QString& text)
{
    // Backslashes must come first, or those added before % and _ would be doubled too: "5%_a"
    // becomes "5\%\_a". SQLite's LIKE has no escape character by default, so the statement needs
    // ESCAPE '\'.
    return QString(text).replace('\\', "\\\\").replace('%', "\\%").replace('_', "\\_").replace('\'', "''");
}

} // namespace corvane
