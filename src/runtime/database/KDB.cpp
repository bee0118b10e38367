#include "runtime/database/KDB.h"

#include "platform/UserFolder.h"
#include "platform/sqlite/CppSQLite3Exception.h"
#include "platform/sqlite/Sqlite.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/database/KDBLog.h"
#include "runtime/database/KDBScript.h"

#include <QDateTime>
#include <QDeadlineTimer>
#include <QFile>
#include <QFileInfo>
#include <QStringBuilder>
#include <QThread>

#include <fcntl.h>
#include <unistd.h>

namespace corvane {

namespace {

constexpr int LongestLogLine = 1022;
// In milliseconds. Another process may be rebuilding the same file or still using the old one.
constexpr int LockPatience = 1000;
constexpr int LockPause = 10;

bool isDamage(int code)
{
    return code == SQLITE_CORRUPT || code == SQLITE_NOTADB;
}

// Reads the schema, because SQLite opens any file without checking it.
bool isDamaged(CppSQLite3DB& database)
{
    try {
        database.tableExists("test");
        return false;
    } catch (const CppSQLite3Exception& error) {
        return isDamage(error.code());
    }
}

bool isDamaged(const QString& path)
{
    try {
        CppSQLite3DB database;
        database.open(path);
        return isDamaged(database);
    } catch (const CppSQLite3Exception& error) {
        return isDamage(error.code());
    }
}

// Creates a file that only this user can read. SQLite creates its journals with the same permissions.
void createPrivateFile(const QString& path)
{
    const bool isFile = !path.isEmpty() && !path.startsWith(':') && !path.startsWith("file:");
    const int file =
        isFile ? ::open(path.toUtf8().constData(), O_RDWR | O_CREAT | O_EXCL | O_CLOEXEC, 0600) : -1;
    if (file < 0)
        return;
    ::close(file);
    platform::leaveToUser(QFile::encodeName(QFileInfo(path).absoluteFilePath()));
}

// Renames the file and its journals. The journals contain data of the old file, and must not be applied to
// the new one.
bool moveAside(const QString& path)
{
    const QString time = QDateTime::currentDateTime().toString("yyyyMMdd-HHmmss-zzz");
    const QString aside = path + ".damaged-" + time;
    for (const char* journal : {"-journal", "-wal", "-shm"}) {
        if (QFile::exists(path + journal) && !QFile::rename(path + journal, aside + journal))
            return false;
    }
    return !QFile::exists(path) || QFile::rename(path, aside);
}

bool isSound(CppSQLite3DB& database)
{
    CppSQLite3Query check(database.compileStatement("PRAGMA integrity_check"));
    for (; !check.eof(); check.nextRow()) {
        if (!check.isNull(0) && check.textField(0) != "ok")
            return false;
    }
    return true;
}

bool copyTo(const QString& destination, CppSQLite3DB& source)
{
    createPrivateFile(destination);
    CppSQLite3DB target;
    target.open(destination);
    sqlite3_backup* backup = sqlite::backup_init(target.handle(), "main", source.handle(), "main");
    if (!backup)
        return false;
    const int copied = sqlite::backup_step(backup, -1);
    return sqlite::backup_finish(backup) == SQLITE_OK && copied == SQLITE_DONE;
}

QString orAllRows(const QString& where)
{
    return where.isEmpty() ? QStringLiteral("1") : where;
}

QString insertText(const char* verb, const QString& table, const QString& columns, int valueCount)
{
    return verb % table % " (" % columns % ") VALUES (?" % QString(",?").repeated(valueCount - 1) % ')';
}

// Treats several statements as one: unless they are committed, all changes since the object was created are
// rolled back.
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
        if (!m_isCommitted)
            sqlite::exec(m_database.handle(), "ROLLBACK TO rows; RELEASE rows", nullptr, nullptr, nullptr);
    }
    Savepoint(const Savepoint&) = delete;
    Savepoint& operator=(const Savepoint&) = delete;

    void commit()
    {
        KDBScript(m_database, "RELEASE rows").run();
        m_isCommitted = true;
    }

private:
    CppSQLite3DB& m_database;
    bool m_isCommitted = false;
};

constexpr char Insert[] = "INSERT INTO ";
constexpr char InsertOrIgnore[] = "INSERT OR IGNORE INTO ";
constexpr char Replace[] = "REPLACE INTO ";

} // namespace

void logDatabaseFailure(const QByteArray& failure, const CppSQLite3Exception& error)
{
    const QByteArray line =
        failure + ", errCode=" + QByteArray::number(error.code()) + ", errMsg=" + error.what() + '\n';
    KxLoggerLite::writeWarning("KDB", QString::fromUtf8(line.left(LongestLogLine)));
}

bool KDB::open(const QString& path, bool rebuild)
{
    return finishOpening(path, _open(path), rebuild);
}

bool KDB::open_v2(const QString& path, int flags, const char* vfs, bool rebuild)
{
    const auto openFile = [&] {
        if (flags & SQLITE_OPEN_CREATE)
            createPrivateFile(path);
        CppSQLite3DB::open_v2(path, flags, vfs);
    };
    return finishOpening(path, openWith(path, openFile), rebuild);
}

int KDB::_open(const QString& path)
{
    return openWith(path, [&] {
        createPrivateFile(path);
        CppSQLite3DB::open(path);
    });
}

int KDB::openWith(const QString& path, const std::function<void()>& openFile)
{
    m_isOpen = false;
    try {
        CppSQLite3DB::close();
        for (QDeadlineTimer patience(LockPatience); !m_useLock.share(path); QThread::msleep(LockPause)) {
            if (patience.hasExpired())
                throw CppSQLite3Exception(SQLITE_BUSY, "The file is being rebuilt");
        }
        openFile();
        return SQLITE_OK;
    } catch (const CppSQLite3Exception& error) {
        logDatabaseFailure("KDB::init failed! " + path.toUtf8(), error);
        return error.code();
    }
}

bool KDB::finishOpening(const QString& path, int code, bool rebuild)
{
    m_isOpen = code == SQLITE_OK;
    if (rebuild && (isDamage(code) || (m_isOpen && _isNeedRebuildDB())))
        m_isOpen = _reBuildDB(path, false);
    if (!m_isOpen)
        close();
    return m_isOpen;
}

void KDB::close()
{
    tryClose();
}

bool KDB::tryClose()
{
    try {
        CppSQLite3DB::close();
        m_isOpen = false;
        m_useLock.release();
        return true;
    } catch (const CppSQLite3Exception& error) {
        logDatabaseFailure("KDB::close failed!", error);
        return false;
    }
}

bool KDB::_isNeedRebuildDB()
{
    return isDamaged(*this);
}

bool KDB::_reBuildDB(const QString& path, bool force)
{
    if (!tryClose())
        return false;
    for (QDeadlineTimer patience(LockPatience); !patience.hasExpired(); QThread::msleep(LockPause)) {
        const bool isAlone = m_useLock.claim(path);
        // Another process may have found the same damage and repaired it first.
        if (!force && !isDamaged(path))
            return _open(path) == SQLITE_OK;
        if (isAlone)
            return moveAside(path) && _open(path) == SQLITE_OK;
    }
    logDatabaseFailure("KDB::_reBuildDB failed!", {SQLITE_BUSY, "Another process uses the file"});
    return false;
}

void KDB::repairDB(const QString& path, bool force)
{
    if (force || _isNeedRebuildDB())
        _reBuildDB(path, force);
}

bool KDB::backup(const QString& destination)
{
    if (destination.isEmpty())
        return false;
    try {
        if (!isSound(*this))
            return false;
        const bool isNew = !QFile::exists(destination) || (isDamaged(destination) && moveAside(destination));
        if (copyTo(destination, *this))
            return true;
        // An incomplete copy would open as an empty database, so it is deleted. An earlier copy is left
        // unchanged.
        if (isNew) {
            QFile::remove(destination);
            QFile::remove(destination + "-journal");
        }
        return false;
    } catch (const CppSQLite3Exception& error) {
        logDatabaseFailure("KDB::backup failed!", error);
        return false;
    }
}

bool KDB::attempt(const std::function<void()>& work)
{
    try {
        work();
        return true;
    } catch (const CppSQLite3Exception& error) {
        logDatabaseFailure("KDB::_tryExecDML failed!", error);
        return false;
    }
}

bool KDB::execDML(const QString& text)
{
    return execDML(text, QVariantList());
}

bool KDB::execDML(const QString& text, const QVariantList& values)
{
    if (!m_isOpen)
        return false;
    KDBScript script(*this, text.toUtf8(), values);
    const auto run = [&script] { script.run(); };
    if (attempt(run) || (script.canGoOn() && attempt(run)))
        return true;
    script.abandon();
    return false;
}

bool KDB::beginTransaction()
{
    return execDML("BEGIN TRANSACTION;");
}

bool KDB::endTransaction()
{
    return execDML("COMMIT TRANSACTION;");
}

bool KDB::execQuery(const QString& text, KDBQuery& query, const QVariantList& values)
{
    if (!m_isOpen)
        return false;
    try {
        CppSQLite3Statement statement = CppSQLite3DB::compileStatement(text.toUtf8().constData());
        statement.bindValues(values);
        query = KDBQuery(CppSQLite3Query(std::move(statement)));
        return true;
    } catch (const CppSQLite3Exception& error) {
        logDatabaseFailure("KDB::execQuery failed!", error);
        return false;
    }
}

void KDB::compileStatement(const char* text, KDBStatement& statement)
{
    statement = m_isOpen ? KDBStatement(CppSQLite3DB::compileStatement(text)) : KDBStatement();
}

bool KDB::createTable(const QString& table, const QString& definitions)
{
    bool exists = false;
    if (isTableExist(table, exists) && exists) {
        KxLoggerLite::writeWarning("KDB", "createTable: the table " + table + " exists already");
        return false;
    }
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
    if (!isFieldExists(table, field, exists))
        return false;
    if (exists)
        return true;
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
    count = query.eof() ? 0 : query.getIntField(0, -1);
    return true;
}

bool KDB::getItems(const QString& table, KDBQuery& query, const QString& where, const QVariantList& values,
                   const QString& tail)
{
    return execQuery("SELECT * FROM " + table + " WHERE " + orAllRows(where) + ' ' + tail, query, values);
}

bool KDB::getItem(const QString& table, KDBQuery& query, const QString& where, const QVariantList& values,
                  const QString& tail)
{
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
    return execDML(insertText(Replace, table, columns, values.size()), values);
}

bool KDB::insertItems(const QString& table, const QString& columns, const QVector<QVariantList>& rows)
{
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
            CppSQLite3Statement insert = CppSQLite3DB::compileStatement(text.toUtf8().constData());
            for (const QVariantList& row : rows) {
                insert.bindValues(row);
                insert.execDML();
            }
        }
        savepoint.commit();
    };
    // If the failure has rolled back the caller's whole transaction, the rows must not be inserted alone.
    const int autocommit = sqlite::get_autocommit(handle());
    return attempt(insertAll) || (sqlite::get_autocommit(handle()) == autocommit && attempt(insertAll));
}

bool KDB::updateItem(const QString& table, const QString& set, const QString& where,
                     const QVariantList& values)
{
    return execDML("UPDATE " + table + " SET " + set + " WHERE " + orAllRows(where), values);
}

bool KDB::deleteItem(const QString& table, const QString& where, const QVariantList& values)
{
    return execDML("DELETE FROM " + table + " WHERE " + orAllRows(where), values);
}

QString KDB::toSQLSafeStr(const QString& text)
{
    return QString(text).replace('\'', "''");
}

QString KDB::toSafeLikeKeyword(const QString& text)
{
    return QString(text).replace('\\', "\\\\").replace('%', "\\%").replace('_', "\\_").replace('\'', "''");
}

} // namespace corvane
