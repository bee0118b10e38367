#pragma once

#include "platform/sqlite/CppSQLite3Statement.h"

// A cursor over the rows of one result. It has one owner: copying and assigning hand the result over and
// leave the source without one. Operations throw CppSQLite3Exception.
class CORVANE_EXPORT CppSQLite3Query
{
public:
    CppSQLite3Query() = default;
    // Runs the statement as far as its first row.
    explicit CppSQLite3Query(CppSQLite3Statement&& statement);

    bool eof() const;
    void nextRow();
    void finalize();

    int fieldCount() const;
    // Compares the names exactly; the first match wins.
    int fieldIndex(const char* name) const;
    bool isNull(int field) const;
    int intField(int field) const;
    long long int64Field(int field) const;
    double floatField(int field) const;
    QByteArray textField(int field) const;

private:
    sqlite3_stmt* rowWith(int field) const;

    CppSQLite3Statement m_statement;
    bool m_isAtEnd = true;
};
