#pragma once

#include "platform/sqlite/CppSQLite3Query.h"

namespace corvane {

// A cursor that moves through the rows of a query of KDB. Copying it transfers the rows. Errors are logged
// and treated like the end of the rows. If a field can't be read or is NULL, the default value is returned.
//
// Until the cursor has reached the end of the rows or finalize() was called, nobody else can write to the
// file. Other programs and connections wait for up to a minute.
class CORVANE_EXPORT KDBQuery : public CppSQLite3Query
{
public:
    KDBQuery() = default;
    explicit KDBQuery(CppSQLite3Query&& query);

    bool eof() const;
    // Moves to the next row. Returns false if that has failed. At the end of the rows, returns true and eof()
    // is true.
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
