#pragma once

#include "runtime/database/KDB.h"

#include <mutex>

namespace KIC {

// Writes down what a process does with its switches, for those who look for a mistake. A file of its own for each process.
class SqliteLogger
{
public:
    explicit SqliteLogger(const QString& path);

    static QString usualPath();

    void log(const QString& line);

private:
    std::mutex m_mutex;
    corvane::KDB m_database;
};

} // namespace KIC
