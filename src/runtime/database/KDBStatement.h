#pragma once

#include "platform/sqlite/CppSQLite3Statement.h"

#include <utility>

namespace corvane {

// A prepared statement that can be run several times with different parameters. If an operation fails, it
// throws CppSQLite3Exception, unlike the other classes for databases.
class CORVANE_EXPORT KDBStatement : public CppSQLite3Statement
{
public:
    KDBStatement() = default;
    explicit KDBStatement(CppSQLite3Statement&& statement)
        : CppSQLite3Statement(std::move(statement))
    {}
};

} // namespace corvane
