#pragma once

#include "platform/Export.h"

#include <QVariant>

struct sqlite3;
struct sqlite3_stmt;

// A prepared statement. Copying and assigning it transfers the statement and leaves the source empty. If an
// operation fails, it throws CppSQLite3Exception. The first parameter has the index 1. Strings and bytes are
// copied when they are bound.
class CORVANE_EXPORT CppSQLite3Statement
{
public:
    CppSQLite3Statement() = default;
    CppSQLite3Statement(sqlite3* connection, sqlite3_stmt* statement);
    CppSQLite3Statement(CppSQLite3Statement& other);
    CppSQLite3Statement(CppSQLite3Statement&& other) noexcept;
    CppSQLite3Statement& operator=(CppSQLite3Statement& other);
    CppSQLite3Statement& operator=(CppSQLite3Statement&& other) noexcept;
    ~CppSQLite3Statement();

    void bind(int index, int value);
    void bind(int index, long long value);
    void bind(int index, double value);
    // Binds a string in UTF-8, which ends with a zero.
    void bind(int index, const char* text);
    void bind(int index, const unsigned char* bytes, int length);
    void bindNull(int index);
    // Binds one value for each parameter. Integers, real numbers, byte arrays and strings keep their type, an
    // invalid value becomes NULL, and everything else a string.
    void bindValues(const QVariantList& values);

    // Runs a statement without a result, and prepares it for the next values. Returns the number of changed
    // rows.
    int execDML();
    // Moves to the next row. Returns false if there is none.
    bool step();
    void reset();
    void finalize();

    bool isEmpty() const { return !m_statement; }
    // Returns SQLite's handle. Throws an exception if there is none.
    sqlite3_stmt* handle() const;

private:
    sqlite3_stmt* release();
    void bindValue(int index, const QVariant& value);
    void requireBound(int result, const char* message) const;

    sqlite3* m_connection = nullptr;
    sqlite3_stmt* m_statement = nullptr;
};
