#pragma once

#include "platform/sqlite/CppSQLite3Query.h"

// A connection to a database file. If an operation fails, it throws CppSQLite3Exception. If the file is
// locked, it waits up to a minute.
class CORVANE_EXPORT CppSQLite3DB
{
public:
    CppSQLite3DB() = default;
    virtual ~CppSQLite3DB();
    CppSQLite3DB(const CppSQLite3DB&) = delete;
    CppSQLite3DB& operator=(const CppSQLite3DB&) = delete;

    void open(const QString& path);
    // Opens the file with SQLite's flags and the name of a file system, which can be null.
    void open_v2(const QString& path, int flags, const char* vfs);
    // Closes the connection. Fails if it still has unfinished statements.
    void close();

    // Prepares the first statement in `text`. If there are only white space and comments, the result is
    // empty. Sets `rest` to the end of the statement.
    CppSQLite3Statement compileStatement(const char* text, const char** rest = nullptr);
    bool tableExists(const char* name);

    // Returns SQLite's handle. Throws an exception if the connection isn't open.
    sqlite3* handle() const;

private:
    void adopt(sqlite3* connection, int result);

    sqlite3* m_connection = nullptr;
};
