#pragma once

#include "platform/Export.h"

#include <QVariant>

struct sqlite3;
struct sqlite3_stmt;

// A prepared statement. It has one owner: copying and assigning hand it over and leave the source empty.
// Operations throw CppSQLite3Exception. Parameters count from 1; bound text and bytes are copied.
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
    // UTF-8 up to the terminating zero.
    void bind(int index, const char* text);
    void bind(int index, const unsigned char* bytes, int length);
    void bindNull(int index);
    // One value for every parameter: whole numbers, reals, byte arrays and text as what they are, an invalid
    // value as NULL, everything else as text.
    void bindValues(const QVariantList& values);

    // Runs a statement that has no rows, and makes it ready for the next bindings. Returns how many rows it
    // changed.
    int execDML();
    // Moves to the next row; false when there is none left.
    bool step();
    void reset();
    void finalize();

    bool isEmpty() const { return !m_statement; }
    // SQLite's own; throws when there is none.
    sqlite3_stmt* handle() const;

private:
    sqlite3_stmt* release();
    void bindValue(int index, const QVariant& value);
    void requireBound(int result, const char* message) const;

    sqlite3* m_connection = nullptr;
    sqlite3_stmt* m_statement = nullptr;
};
