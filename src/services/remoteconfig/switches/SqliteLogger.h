#pragma once

#include "runtime/database/KDB.h"

#include <mutex>

namespace KIC {

// Logs how a process uses its switches, for debugging. Each process has its own file.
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
