/*
 * Moves through the rows of a statement that it owns. The constructor already fetches the first
 * row, so callers check eof(), read fields and then call nextRow(). Fields are read directly from
 * the statement's current row, after rowWith() has checked the index.
 */
#include "platform/sqlite/CppSQLite3Query.h"

#include "platform/sqlite/CppSQLite3Exception.h"

#include "platform/sqlite/Sqlite.h"

#include <cstring>
#include <utility>

CppSQLite3Query::CppSQLite3Query(CppSQLite3Statement&& statement)
    : m_statement(std::move(statement))
    , m_isAtEnd(!m_statement.step())
{}

bool CppSQLite3Query::eof() const
{
    // Throws if there is no statement, so a default or finalized query reports an error instead of
    // an end.
    m_statement.handle();
    return m_isAtEnd;
}

void CppSQLite3Query::nextRow()
{
    // SQLite would run a finished statement again.
    if (eof())
        return;
    try {
        m_isAtEnd = !m_statement.step();
    } catch (const CppSQLite3Exception&) {
        // Drop the failed statement, so that later calls throw instead of running it again from
        // the start.
        m_statement = CppSQLite3Statement();
        m_isAtEnd = true;
        throw;
    }
}

void CppSQLite3Query::finalize()
{
    // Set this first, because finalizing can throw.
    m_isAtEnd = true;
    m_statement.finalize();
}

int CppSQLite3Query::fieldCount() const
{
    return sqlite::column_count(m_statement.handle());
}

int CppSQLite3Query::fieldIndex(const char* name) const
{
    for (int field = 0; field < fieldCount(); ++field) {
        // The comparison is case-sensitive, and if two columns have the same name, the first one
        // wins.
        if (std::strcmp(sqlite::column_name(m_statement.handle(), field), name) == 0)
            return field;
    }
    throw CppSQLite3Exception(CppSQLite3Exception::WrapperError, "Invalid field name requested");
}

bool CppSQLite3Query::isNull(int field) const
{
    return sqlite::column_type(rowWith(field), field) == SQLITE_NULL;
}

int CppSQLite3Query::intField(int field) const
{
    return sqlite::column_int(rowWith(field), field);
}

long long CppSQLite3Query::int64Field(int field) const
{
    return sqlite::column_int64(rowWith(field), field);
}

double CppSQLite3Query::floatField(int field) const
{
    return sqlite::column_double(rowWith(field), field);
}

QByteArray CppSQLite3Query::textField(int field) const
{
    sqlite3_stmt* row = rowWith(field);
    // If bytes were read as text, SQLite would convert them from the file's encoding.
    const void* bytes = sqlite::column_type(row, field) == SQLITE_BLOB ? sqlite::column_blob(row, field)
                                                                       : sqlite::column_text(row, field);
    // Ask for the length only after the text, because converting it to UTF-8 can change the number
    // of bytes. For NULL, the pointer is null and the length 0, which gives a null array.
    return QByteArray(static_cast<const char*>(bytes), sqlite::column_bytes(row, field));
}

// Checks only the index, not whether there is a current row. Callers must check eof() before they
// read a field.
sqlite3_stmt* CppSQLite3Query::rowWith(int field) const
{
    if (field < 0 || field >= fieldCount())
        throw CppSQLite3Exception(CppSQLite3Exception::WrapperError, "Invalid field index requested");
    return m_statement.handle();
}
