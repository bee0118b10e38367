#pragma once

#include "platform/sqlite/CppSQLite3Query.h"

// One connection to a database file. Operations throw CppSQLite3Exception. A locked file is waited for, up to
// a minute.
class CORVANE_EXPORT CppSQLite3DB
{
public:
    CppSQLite3DB() = default;
    virtual ~CppSQLite3DB();
    CppSQLite3DB(const CppSQLite3DB&) = delete;
    CppSQLite3DB& operator=(const CppSQLite3DB&) = delete;

    void open(const QString& path);
    // Flags and file-system name are SQLite's.
    void open_v2(const QString& path, int flags, const char* vfs);
    // Fails while statements of the connection are unfinished.
    void close();

    // Prepares the first statement of a text; it is empty when there is only white space or a comment. The
    // rest receives where the text goes on.
    CppSQLite3Statement compileStatement(const char* text, const char** rest = nullptr);
    bool tableExists(const char* name);

    // SQLite's own; throws when the connection isn't open.
    sqlite3* handle() const;

private:
    void adopt(sqlite3* connection, int result);

    sqlite3* m_connection = nullptr;
};
