#pragma once

#include "platform/UseLock.h"
#include "platform/sqlite/CppSQLite3DB.h"
#include "runtime/database/KDBQuery.h"
#include "runtime/database/KDBStatement.h"

#include <QMutex>

#include <functional>

namespace corvane {

// One connection to a small local database, the way in which the library and its programs keep one. Failures
// are logged and give false; a statement that changes data is tried a second time. One thread uses it at a
// time.
//
// Table and column names and clauses are text of the calling code and never come from outside. Values always
// go through the lists: one for every "?" in the clauses, in their order. Whole numbers, reals, byte arrays
// and text are stored as such, QVariant() as NULL.
class CORVANE_EXPORT KDB : public CppSQLite3DB
{
public:
    // With rebuild, a damaged file or one that is no database is moved aside, and an empty database takes its
    // place.
    bool open(const QString& path, bool rebuild);
    bool open_v2(const QString& path, int flags, const char* vfs, bool rebuild);
    void close();
    // Rebuilds the file when it is damaged, or in any case. The object has to be opened again before its next
    // use.
    void repairDB(const QString& path, bool force);
    // Copies the whole database into another file, provided that it is sound.
    bool backup(const QString& destination);

    void beginTransaction();
    void endTransaction();
    bool execDML(const QString& text);
    bool execQuery(const QString& text, KDBQuery& query, const QVariantList& values = {});
    // Lets CppSQLite3Exception through. The statement is empty when the database isn't open.
    void compileStatement(const char* text, KDBStatement& statement);

    bool createTable(const QString& table, const QString& definitions);
    bool dropTable(const QString& table);
    bool addFieldToTable(const QString& table, const QString& field, const QString& type,
                         const char* defaultValue = nullptr);
    // The result says whether the question could be asked.
    bool isTableExist(const QString& table, bool& exists);
    bool isFieldExists(const QString& table, const QString& field, bool& exists);

    // An empty where clause means all rows.
    bool getCount(const QString& table, int& count, const QString& where = QString(),
                  const QVariantList& values = {});
    bool getItems(const QString& table, KDBQuery& query, const QString& where = QString(),
                  const QVariantList& values = {}, const QString& tail = QString());
    bool getItem(const QString& table, KDBQuery& query, const QString& where = QString(),
                 const QVariantList& values = {}, const QString& tail = QString());
    bool insertItem(const QString& table, const QString& columns, const QVariantList& values);
    bool insertOrIgnoreItem(const QString& table, const QString& columns, const QVariantList& values);
    bool replaceItem(const QString& table, const QString& columns, const QVariantList& values);
    // All rows or none.
    bool insertItems(const QString& table, const QString& columns, const QVector<QVariantList>& rows);
    bool insertOrIgnoreItems(const QString& table, const QString& columns, const QVector<QVariantList>& rows);
    // The values of the set clause come first.
    bool updateItem(const QString& table, const QString& set, const QString& where,
                    const QVariantList& values);
    bool deleteItem(const QString& table, const QString& where = QString(), const QVariantList& values = {});

    // For text that can't be bound, such as a literal in a table definition.
    static QString toSQLSafeStr(const QString& text);
    // For a pattern of LIKE ... ESCAPE '\' that stands in the statement's text.
    static QString toSafeLikeKeyword(const QString& text);

    // For callers that share the object between threads; the object itself never locks it.
    QMutex& mutex() { return m_mutex; }

protected:
    // SQLite's result code, 0 on success.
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
