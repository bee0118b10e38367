#pragma once

#include <QByteArray>

class CppSQLite3Exception;

namespace corvane {

// Logs an error that the database classes don't return, with its code and message. `failure` is for example
// "KDB::close failed!".
void logDatabaseFailure(const QByteArray& failure, const CppSQLite3Exception& error);

} // namespace corvane
