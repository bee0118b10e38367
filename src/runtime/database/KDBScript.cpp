#include "runtime/database/KDBScript.h"

#include "platform/sqlite/CppSQLite3DB.h"
#include "platform/sqlite/CppSQLite3Exception.h"

#include "platform/sqlite/Sqlite.h"

namespace corvane {

KDBScript::KDBScript(CppSQLite3DB& database, const QByteArray& text, const QVariantList& values)
    : m_database(database)
    , m_text(text)
    , m_values(values)
    , m_next(m_text.constData())
{}

void KDBScript::run()
{
    while (*m_next)
        runStatement();
}

void KDBScript::runStatement()
{
    const bool wasInTransaction = isInTransaction();
    const int changesBefore = sqlite::total_changes(m_database.handle());
    const char* rest = nullptr;
    try {
        CppSQLite3Statement statement = m_database.compileStatement(m_next, &rest);
        if (!statement.isEmpty()) {
            statement.bindValues(m_values);
            while (statement.step()) {
            }
        }
    } catch (const CppSQLite3Exception&) {
        if (wasInTransaction && !isInTransaction()) {
            m_next = m_transactionStart;
            m_transactionStart = nullptr;
        } else if (sqlite::total_changes(m_database.handle()) != changesBefore) {
            // A statement with "OR FAIL" keeps the rows before the one that has failed.
            m_next = nullptr;
        }
        throw;
    }
    if (!isInTransaction())
        m_transactionStart = nullptr;
    else if (!wasInTransaction)
        m_transactionStart = m_next;
    m_next = rest;
}

void KDBScript::abandon()
{
    if (m_transactionStart && isInTransaction())
        sqlite::exec(m_database.handle(), "ROLLBACK", nullptr, nullptr, nullptr);
}

bool KDBScript::isInTransaction() const
{
    return !sqlite::get_autocommit(m_database.handle());
}

} // namespace corvane
