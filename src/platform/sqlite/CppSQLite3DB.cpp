/*
 * Opens and closes an SQLite connection and prepares statements on it. Both ways of opening first
 * close the old connection and then pass the new handle to adopt(), which stores it only if
 * opening succeeded. Later operations get it through handle(), which throws while nothing is open.
 */
#include "platform/sqlite/CppSQLite3DB.h"

#include "platform/sqlite/CppSQLite3Exception.h"

#include "platform/sqlite/Sqlite.h"

namespace {

constexpr int BusyMilliseconds = 60'000;

} // namespace

CppSQLite3DB::~CppSQLite3DB()
{
    // Statements that outlive the connection keep it open until they end.
    sqlite::close_v2(m_connection);
}

void CppSQLite3DB::open(const QString& path)
{
    close();
    sqlite3* connection = nullptr;
    const int result = sqlite::open16(path.utf16(), &connection);
    adopt(connection, result);
}

void CppSQLite3DB::open_v2(const QString& path, int flags, const char* vfs)
{
    close();
    sqlite3* connection = nullptr;
    const int result = sqlite::open_v2(path.toUtf8().constData(), &connection, flags, vfs);
    adopt(connection, result);
}

void CppSQLite3DB::adopt(sqlite3* connection, int result)
{
    if (result != SQLITE_OK) {
        // SQLite usually returns a handle even if opening fails. Its message belongs to the
        // connection, so the exception copies it before the connection is closed. The mask keeps
        // the primary code: 526 becomes 14, "KDB_CANTOPEN".
        const CppSQLite3Exception error(result & 0xff,
                                        connection ? sqlite::errmsg(connection) : sqlite::errstr(result));
        sqlite::close(connection);
        throw error;
    }
    m_connection = connection;
    // The timeout belongs to the connection, so each new one needs it.
    sqlite::busy_timeout(m_connection, BusyMilliseconds);
}

void CppSQLite3DB::close()
{
    // Closing a null handle succeeds, so open() can call this at first use. After a failure, the
    // handle stays valid and stored.
    if (sqlite::close(m_connection) != SQLITE_OK)
        throw CppSQLite3Exception(CppSQLite3Exception::WrapperError, "Unable to close database");
    m_connection = nullptr;
}

CppSQLite3Statement CppSQLite3DB::compileStatement(const char* text, const char** rest)
{
    sqlite3_stmt* statement = nullptr;
    if (sqlite::prepare_v2(handle(), text, -1, &statement, rest) != SQLITE_OK)
        throw CppSQLite3Exception(m_connection);
    return CppSQLite3Statement(m_connection, statement);
}

bool CppSQLite3DB::tableExists(const char* name)
{
    CppSQLite3Statement count =
        compileStatement("SELECT COUNT(*) FROM sqlite_master WHERE type = 'table' AND name = ?");
    count.bind(1, name);
    // COUNT(*) yields exactly one row, so the field can be read without checking eof().
    return CppSQLite3Query(std::move(count)).intField(0) > 0;
}

sqlite3* CppSQLite3DB::handle() const
{
    if (!m_connection)
        throw CppSQLite3Exception(CppSQLite3Exception::WrapperError, "Database not open");
    return m_connection;
}
