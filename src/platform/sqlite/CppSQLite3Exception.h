#pragma once

#include "platform/Export.h"

#include <exception>
#include <string>

struct sqlite3;

// What a database operation failed with: SQLite's result code, or 1000 for what the wrapper finds itself.
class CORVANE_EXPORT CppSQLite3Exception : public std::exception
{
public:
    static constexpr int WrapperError = 1000;

    CppSQLite3Exception(int code, const char* text);
    // The connection's last error.
    explicit CppSQLite3Exception(sqlite3* connection);

    int code() const { return m_code; }
    // "KDB_BUSY[5]: database is locked"
    const char* what() const noexcept override { return m_message.c_str(); }

private:
    int m_code;
    std::string m_message;
};
