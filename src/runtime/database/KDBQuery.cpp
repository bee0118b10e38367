#include "runtime/database/KDBQuery.h"

#include "platform/sqlite/CppSQLite3Exception.h"
#include "runtime/database/KDBLog.h"

#include <utility>

namespace corvane {

namespace {

int indexOf(const CppSQLite3Query&, int index)
{
    return index;
}

int indexOf(const CppSQLite3Query& query, const QString& name)
{
    return query.fieldIndex(name.toUtf8().constData());
}

QByteArray describe(int index)
{
    return "fieldIndex=" + QByteArray::number(index);
}

QByteArray describe(const QString& name)
{
    return "fieldName=" + name.toUtf8();
}

// Returns a field of the current row. At the end of the rows, for NULL and after an error, returns the
// default value.
template<typename Value, typename Field, typename Getter>
Value fieldOr(const Value& defaultValue, const CppSQLite3Query& query, const Field& field, Getter getter,
              const char* failure)
{
    try {
        if (query.eof())
            return defaultValue;
        const int index = indexOf(query, field);
        return query.isNull(index) ? defaultValue : Value((query.*getter)(index));
    } catch (const CppSQLite3Exception& error) {
        logDatabaseFailure(failure + describe(field), error);
        return defaultValue;
    }
}

constexpr char IntFailure[] = "KDBQuery::getIntField failed!, ";
constexpr char Int64Failure[] = "KDBQuery::getInt64Field failed!, ";
constexpr char FloatFailure[] = "KDBQuery::getFloatField failed!, ";
constexpr char StringFailure[] = "KDBQuery::getStringField failed!, ";
constexpr char StringFastFailure[] = "KDBQuery::getStringField failed!,";

} // namespace

KDBQuery::KDBQuery(CppSQLite3Query&& query)
    : CppSQLite3Query(std::move(query))
{}

bool KDBQuery::eof() const
{
    try {
        return CppSQLite3Query::eof();
    } catch (const CppSQLite3Exception& error) {
        logDatabaseFailure("KDBQuery::eof() failed!", error);
        return true;
    }
}

bool KDBQuery::nextRow()
{
    try {
        CppSQLite3Query::nextRow();
        return true;
    } catch (const CppSQLite3Exception& error) {
        logDatabaseFailure("KDBQuery::nextRow() failed!", error);
        return false;
    }
}

void KDBQuery::finalize()
{
    try {
        CppSQLite3Query::finalize();
    } catch (const CppSQLite3Exception& error) {
        logDatabaseFailure("KDBQuery::finalize() failed!", error);
    }
}

int KDBQuery::getIntField(const QString& name, int defaultValue) const
{
    return fieldOr(defaultValue, *this, name, &CppSQLite3Query::intField, IntFailure);
}

int KDBQuery::getIntField(int index, int defaultValue) const
{
    return fieldOr(defaultValue, *this, index, &CppSQLite3Query::intField, IntFailure);
}

long long KDBQuery::getInt64Field(const QString& name, long long defaultValue) const
{
    return fieldOr(defaultValue, *this, name, &CppSQLite3Query::int64Field, Int64Failure);
}

long long KDBQuery::getInt64Field(int index, long long defaultValue) const
{
    return fieldOr(defaultValue, *this, index, &CppSQLite3Query::int64Field, Int64Failure);
}

double KDBQuery::getFloatField(const QString& name, double defaultValue) const
{
    return fieldOr(defaultValue, *this, name, &CppSQLite3Query::floatField, FloatFailure);
}

double KDBQuery::getFloatField(int index, double defaultValue) const
{
    return fieldOr(defaultValue, *this, index, &CppSQLite3Query::floatField, FloatFailure);
}

QString KDBQuery::getStringField(const QString& name, const QString& defaultValue) const
{
    return fieldOr(defaultValue, *this, name, &CppSQLite3Query::textField, StringFailure);
}

QString KDBQuery::getStringField(int index, const QString& defaultValue) const
{
    return fieldOr(defaultValue, *this, index, &CppSQLite3Query::textField, StringFailure);
}

QString KDBQuery::getStringFieldFast(int index) const
{
    return fieldOr(QString(), *this, index, &CppSQLite3Query::textField, StringFastFailure);
}

QByteArray KDBQuery::getUtf8StringFieldFast(int index) const
{
    return fieldOr(QByteArray(), *this, index, &CppSQLite3Query::textField, StringFailure);
}

} // namespace corvane
