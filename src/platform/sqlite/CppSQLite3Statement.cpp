/*
 * Owns a prepared statement from construction to finalization, while the connection is only
 * borrowed for error messages and change counts. Values are bound first, then step() or execDML()
 * runs the statement, and a reset makes it ready for the next run. Functions that need the
 * statement get it through handle(), which throws if it was transferred or finalized. SQLite's
 * result codes become exceptions, except in the destructor and in assignments.
 */
#include "platform/sqlite/CppSQLite3Statement.h"

#include "platform/sqlite/CppSQLite3Exception.h"

#include "platform/sqlite/Sqlite.h"

#include <utility>

CppSQLite3Statement::CppSQLite3Statement(sqlite3* connection, sqlite3_stmt* statement)
    : m_connection(connection)
    , m_statement(statement)
{}

// Takes a reference that isn't const because the source loses its statement. With two owners, the
// statement would be finalized twice.
CppSQLite3Statement::CppSQLite3Statement(CppSQLite3Statement& other)
    : CppSQLite3Statement(std::move(other))
{}

CppSQLite3Statement::CppSQLite3Statement(CppSQLite3Statement&& other) noexcept
    : m_connection(other.m_connection)
    , m_statement(other.release())
{}

CppSQLite3Statement& CppSQLite3Statement::operator=(CppSQLite3Statement& other)
{
    return *this = std::move(other);
}

CppSQLite3Statement& CppSQLite3Statement::operator=(CppSQLite3Statement&& other) noexcept
{
    // Without this check, assigning a statement to itself would finalize it and then keep the dead
    // pointer.
    if (this != &other) {
        // The result is ignored because this function can't throw. Call finalize() first if an
        // error matters.
        sqlite::finalize(m_statement);
        m_connection = other.m_connection;
        m_statement = other.release();
    }
    return *this;
}

CppSQLite3Statement::~CppSQLite3Statement()
{
    sqlite::finalize(m_statement);
}

void CppSQLite3Statement::bind(int index, int value)
{
    requireBound(sqlite::bind_int(handle(), index, value), "Error binding int param");
}

void CppSQLite3Statement::bind(int index, long long value)
{
    requireBound(sqlite::bind_int64(handle(), index, value), "Error binding int64 param");
}

void CppSQLite3Statement::bind(int index, double value)
{
    requireBound(sqlite::bind_double(handle(), index, value), "Error binding double param");
}

void CppSQLite3Statement::bind(int index, const char* text)
{
    // With the length -1, SQLite reads up to the terminating zero. SQLITE_TRANSIENT makes it copy
    // the text, so the caller's buffer may end before the statement runs.
    requireBound(sqlite::bind_text(handle(), index, text, -1, SQLITE_TRANSIENT),
                 "Error binding string param");
}

void CppSQLite3Statement::bind(int index, const unsigned char* bytes, int length)
{
    requireBound(sqlite::bind_blob(handle(), index, bytes, length, SQLITE_TRANSIENT),
                 "Error binding blob param");
}

void CppSQLite3Statement::bindNull(int index)
{
    requireBound(sqlite::bind_null(handle(), index), "Error binding NULL param");
}

void CppSQLite3Statement::bindValues(const QVariantList& values)
{
    // A parameter without a value would be NULL without an error.
    if (sqlite::bind_parameter_count(handle()) != values.size())
        throw CppSQLite3Exception(SQLITE_RANGE, "The statement has another number of parameters");
    // SQLite counts parameters from 1, so values[0] belongs to parameter 1.
    for (int i = 0; i < values.size(); ++i)
        bindValue(i + 1, values[i]);
}

void CppSQLite3Statement::bindValue(int index, const QVariant& value)
{
    // The cast allows the labels of QMetaType, which has types that the enumeration of QVariant
    // lacks, such as Long and Short.
    switch (int(value.type())) {
    case QMetaType::UnknownType:
    case QMetaType::Nullptr:
        return bindNull(index);
    case QMetaType::Bool:
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
    case QMetaType::ULongLong:
    case QMetaType::Long:
    case QMetaType::ULong:
    case QMetaType::Short:
    case QMetaType::UShort:
        return bind(index, value.toLongLong());
    case QMetaType::Float:
    case QMetaType::Double:
        return bind(index, value.toDouble());
    case QMetaType::QByteArray: {
        const QByteArray bytes = value.toByteArray();
        // An empty array still has a pointer that isn't null, so it is stored as a blob of length
        // 0 and not as NULL.
        return bind(index, reinterpret_cast<const unsigned char*>(bytes.constData()), bytes.size());
    }
    default:
        const QByteArray text = value.toString().toUtf8();
        // The explicit length keeps zeros within the text. A null string is bound as an empty one,
        // not as NULL.
        requireBound(sqlite::bind_text(handle(), index, text.constData(), text.size(), SQLITE_TRANSIENT),
                     "Error binding string param");
    }
}

int CppSQLite3Statement::execDML()
{
    if (step()) {
        // Reset before throwing, so that the statement doesn't stay in the middle of its result
        // and can be run again.
        sqlite::reset(m_statement);
        throw CppSQLite3Exception(SQLITE_ROW, "The statement has rows");
    }
    const int changes = sqlite::changes(m_connection);
    // A reset keeps the bound values, so the next run needs new values only for parameters that
    // change.
    reset();
    return changes;
}

bool CppSQLite3Statement::step()
{
    const int result = sqlite::step(handle());
    if (result == SQLITE_ROW || result == SQLITE_DONE)
        return result == SQLITE_ROW;
    // Copy the error before anything else is called on the connection. The reset below calls
    // SQLite directly, because it returns the error of the failed step again, and reset() would
    // throw there.
    const CppSQLite3Exception error(m_connection);
    sqlite::reset(m_statement);
    throw error;
}

void CppSQLite3Statement::reset()
{
    // An empty statement has nothing to reset, so this isn't an error.
    if (m_statement && sqlite::reset(m_statement) != SQLITE_OK)
        throw CppSQLite3Exception(m_connection);
}

void CppSQLite3Statement::finalize()
{
    // The connection may be closed with its last statement, so its error message can't be read.
    if (const int result = sqlite::finalize(release()); result != SQLITE_OK)
        throw CppSQLite3Exception(result & 0xff, sqlite::errstr(result));
}

// Gives up the statement without finalizing it; the caller must do that or store it. As the member
// is null afterwards, finalize() leaves the object empty even if it throws.
sqlite3_stmt* CppSQLite3Statement::release()
{
    return std::exchange(m_statement, nullptr);
}

sqlite3_stmt* CppSQLite3Statement::handle() const
{
    if (!m_statement)
        throw CppSQLite3Exception(CppSQLite3Exception::WrapperError, "Null Virtual Machine pointer");
    return m_statement;
}

void CppSQLite3Statement::requireBound(int result, const char* message) const
{
    // Reduces an extended code to its primary one, which the exception can name.
    if (result != SQLITE_OK)
        throw CppSQLite3Exception(result & 0xff, message);
}
