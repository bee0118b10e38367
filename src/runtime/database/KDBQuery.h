#pragma once

#include "platform/sqlite/CppSQLite3Query.h"

namespace corvane {

// The cursor over the rows that a query of KDB found. It has one owner: copying hands the rows over. Failures
// are logged and read as the end of the rows or as the default; so does a field that is NULL.
class CORVANE_EXPORT KDBQuery : public CppSQLite3Query
{
public:
    KDBQuery() = default;
    explicit KDBQuery(CppSQLite3Query&& query);

    bool eof() const;
    // False when the step failed; at the end eof says so.
    bool nextRow();
    void finalize();

    int getIntField(const QString& name, int defaultValue = 0) const;
    int getIntField(int index, int defaultValue = 0) const;
    long long getInt64Field(const QString& name, long long defaultValue = 0) const;
    long long getInt64Field(int index, long long defaultValue = 0) const;
    double getFloatField(const QString& name, double defaultValue = 0) const;
    double getFloatField(int index, double defaultValue = 0) const;
    QString getStringField(const QString& name, const QString& defaultValue = QString()) const;
    QString getStringField(int index, const QString& defaultValue = QString()) const;
    QString getStringFieldFast(int index) const;
    QByteArray getUtf8StringFieldFast(int index) const;
};

} // namespace corvane
