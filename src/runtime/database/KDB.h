#pragma once

#include "platform/UseLock.h"
#include "platform/sqlite/CppSQLite3DB.h"
#include "runtime/database/KDBQuery.h"
#include "runtime/database/KDBStatement.h"

#include <QMutex>

#include <functional>

namespace corvane {

// A connection to a small local database. If an operation fails, it is logged and returns false. Statements
// that change data are tried twice. Use from one thread at a time.
//
// Names of tables and columns and clauses must be constants of the program, never input. Pass values in the
// lists, one for each "?" in the clauses, in their order. Integers, real numbers, byte arrays and strings
// keep their type, and QVariant() is stored as NULL.
class CORVANE_EXPORT KDB : public CppSQLite3DB
{
public:
    // Opens the file. If `rebuild` is true and the file is damaged or not a database, renames it and creates
    // an empty database.
    bool open(const QString& path, bool rebuild);
    // Opens the file with SQLite's flags and the name of a file system. Otherwise like open().
    bool open_v2(const QString& path, int flags, const char* vfs, bool rebuild);
    void close();
    // Rebuilds the file if it is damaged or `force` is true. Call open() again before using the object.
    void repairDB(const QString& path, bool force);
    // Copies the database to another file, unless it is damaged.
    bool backup(const QString& destination);

    bool beginTransaction();
    // Stores the changes since beginTransaction(). If that fails, returns false, and none of them is stored.
    // If another program had locked the file, the function can be called again.
    bool endTransaction();
    // Runs statements that change data or tables.
    bool execDML(const QString& text);
    // Runs a query and sets `query` to a cursor for its result.
    bool execQuery(const QString& text, KDBQuery& query, const QVariantList& values = {});
    // Prepares a statement. If the database isn't open, the statement is empty. If the statement is invalid,
    // throws CppSQLite3Exception.
    void compileStatement(const char* text, KDBStatement& statement);

    // Creates a table. `definitions` describes its columns, for example "id INTEGER PRIMARY KEY, name TEXT".
    // Returns false if the table already exists.
    bool createTable(const QString& table, const QString& definitions);
    bool dropTable(const QString& table);
    // Adds a column to a table, unless it already exists.
    bool addFieldToTable(const QString& table, const QString& field, const QString& type,
                         const char* defaultValue = nullptr);
    // Sets `exists` to whether the table exists. Returns false if that can't be determined.
    bool isTableExist(const QString& table, bool& exists);
    bool isFieldExists(const QString& table, const QString& field, bool& exists);

    // Counts the rows that match `where`, or all rows if `where` is empty.
    bool getCount(const QString& table, int& count, const QString& where = QString(),
                  const QVariantList& values = {});
    // Runs a query for the rows that match `where`. `tail` is added to the statement, for example "ORDER BY
    // name".
    bool getItems(const QString& table, KDBQuery& query, const QString& where = QString(),
                  const QVariantList& values = {}, const QString& tail = QString());
    // Runs a query like getItems(), but for one row at most.
    bool getItem(const QString& table, KDBQuery& query, const QString& where = QString(),
                 const QVariantList& values = {}, const QString& tail = QString());
    // Inserts a row. `columns` is a list of names, separated by commas.
    bool insertItem(const QString& table, const QString& columns, const QVariantList& values);
    // Inserts a row, unless it conflicts with an existing one.
    bool insertOrIgnoreItem(const QString& table, const QString& columns, const QVariantList& values);
    // Inserts a row and deletes existing ones that conflict with it.
    bool replaceItem(const QString& table, const QString& columns, const QVariantList& values);
    // Inserts all rows or, if one of them fails, none.
    bool insertItems(const QString& table, const QString& columns, const QVector<QVariantList>& rows);
    // Inserts rows like insertItems(), without those that conflict with existing ones.
    bool insertOrIgnoreItems(const QString& table, const QString& columns, const QVector<QVariantList>& rows);
    // Changes the rows that match `where`. `values` begins with the values of the set clause.
    bool updateItem(const QString& table, const QString& set, const QString& where,
                    const QVariantList& values);
    // Deletes the rows that match `where`, or all rows if `where` is empty.
    bool deleteItem(const QString& table, const QString& where = QString(), const QVariantList& values = {});

    // Escapes a string that can't be passed in a list, such as a literal in a table definition.
    static QString toSQLSafeStr(const QString& text);
    // Escapes a string for a pattern of LIKE ... ESCAPE '\' in the text of a statement.
    static QString toSafeLikeKeyword(const QString& text);

    // Returns a mutex for callers that share the object between threads. The object itself never locks it.
    QMutex& mutex() { return m_mutex; }

protected:
    // Returns SQLite's result code, or 0 if the file was opened.
    int _open(const QString& path);
    bool _isNeedRebuildDB();
    bool _reBuildDB(const QString& path, bool force);

private:
    int openWith(const QString& path, const std::function<void()>& openFile);
    bool finishOpening(const QString& path, int code, bool rebuild);
    bool tryClose();
    bool attempt(const std::function<void()>& work);
    bool execDML(const QString& text, const QVariantList& values);
    bool insertRows(const QString& text, const QVector<QVariantList>& rows);

    QMutex m_mutex;
    bool m_isOpen = false;
    platform::UseLock m_useLock;
};

} // namespace corvane
