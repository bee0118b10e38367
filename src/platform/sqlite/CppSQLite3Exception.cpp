/*
 * Builds the text of a database error from a code's name, its number and a message. The text is
 * copied, so the exception stays usable after its connection is closed.
 */
#include "platform/sqlite/CppSQLite3Exception.h"

#include "platform/sqlite/Sqlite.h"

#include <iterator>

namespace {

const char* codeName(int code)
{
    // The position is SQLite's result code, so the order must stay: 5 gives "KDB_BUSY". Codes from
    // 26 on need a case below. Extended codes such as 526 have none, so callers reduce them to
    // their low byte first.
    static constexpr const char* names[] = {
        "KDB_OK",       "KDB_ERROR",      "KDB_INTERNAL", "KDB_PERM",      "KDB_ABORT", "KDB_BUSY",
        "KDB_LOCKED",   "KDB_NOMEM",      "KDB_READONLY", "KDB_INTERRUPT", "KDB_IOERR", "KDB_CORRUPT",
        "KDB_NOTFOUND", "KDB_FULL",       "KDB_CANTOPEN", "KDB_PROTOCOL",  "KDB_EMPTY", "KDB_SCHEMA",
        "KDB_TOOBIG",   "KDB_CONSTRAINT", "KDB_MISMATCH", "KDB_MISUSE",    "KDB_NOLFS", "KDB_AUTH",
        "KDB_FORMAT",   "KDB_RANGE"};
    if (code >= 0 && code < int(std::size(names)))
        return names[code];
    switch (code) {
    case SQLITE_ROW:
        return "KDB_ROW";
    case SQLITE_DONE:
        return "KDB_DONE";
    case CppSQLite3Exception::WrapperError:
        return "CPPSQLITE_ERROR";
    default:
        return "UNKNOWN_ERROR";
    }
}

} // namespace

CppSQLite3Exception::CppSQLite3Exception(int code, const char* text)
    : m_code(code)
    , m_message(std::string(codeName(code)) + '[' + std::to_string(code) + "]: " + text)
{}

// Create this before another call on the connection replaces its last error.
CppSQLite3Exception::CppSQLite3Exception(sqlite3* connection)
    : CppSQLite3Exception(sqlite::errcode(connection), sqlite::errmsg(connection))
{}
