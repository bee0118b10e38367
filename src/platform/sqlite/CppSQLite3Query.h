#pragma once

#include "platform/sqlite/CppSQLite3Statement.h"

// A cursor that moves through the rows of a result. Copying and assigning it transfers the result and leaves
// the source empty. If an operation fails, it throws CppSQLite3Exception.
class CORVANE_EXPORT CppSQLite3Query
{
public:
    CppSQLite3Query() = default;
    // Runs the statement up to its first row.
    explicit CppSQLite3Query(CppSQLite3Statement&& statement);

    bool eof() const;
    void nextRow();
    void finalize();

    int fieldCount() const;
    // Returns the index of the first field with exactly this name.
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
