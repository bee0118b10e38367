#pragma once

#include "platform/sqlite/CppSQLite3Statement.h"

#include <utility>

namespace corvane {

// A compiled statement whose parameters are bound anew for each run. Its operations are the one place of the
// database layer that lets CppSQLite3Exception through.
class CORVANE_EXPORT KDBStatement : public CppSQLite3Statement
{
public:
    KDBStatement() = default;
    explicit KDBStatement(CppSQLite3Statement&& statement)
        : CppSQLite3Statement(std::move(statement))
    {}
};

} // namespace corvane
