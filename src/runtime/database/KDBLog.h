#pragma once

#include <QByteArray>

class CppSQLite3Exception;

namespace corvane {

// Logs what the database layer doesn't pass on: "KDB::close failed!" and the error's code and message.
void logDatabaseFailure(const QByteArray& failure, const CppSQLite3Exception& error);

} // namespace corvane
