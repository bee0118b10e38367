#pragma once

#include "platform/Export.h"

#include <exception>
#include <string>

struct sqlite3;

// The error of a database operation. It has SQLite's result code, or 1000 for errors of the wrapper.
class CORVANE_EXPORT CppSQLite3Exception : public std::exception
{
public:
    static constexpr int WrapperError = 1000;

    CppSQLite3Exception(int code, const char* text);
    // Describes the connection's last error.
    explicit CppSQLite3Exception(sqlite3* connection);

    int code() const { return m_code; }
    // Returns a text such as "KDB_BUSY[5]: database is locked".
    const char* what() const noexcept override { return m_message.c_str(); }

private:
    int m_code;
    std::string m_message;
};
