#pragma once

#include <QByteArray>
#include <QVariantList>

class CppSQLite3DB;

namespace corvane {

// A text of one or more statements that can be run again after a failure and then goes on where it has to:
// with the failed statement, or with the start of its transaction when that was rolled back. What stands
// isn't done twice.
class KDBScript
{
public:
    // The values are for the parameters of a text with a single statement.
    KDBScript(CppSQLite3DB& database, const QByteArray& text, const QVariantList& values = {});

    // Throws CppSQLite3Exception when a statement fails.
    void run();
    // False when a failure left something behind, or took back more than this text did.
    bool canGoOn() const { return m_next; }
    // Rolls back a transaction that the text began and didn't end, so that later changes don't end up in it.
    void abandon();

private:
    void runStatement();
    bool isInTransaction() const;

    CppSQLite3DB& m_database;
    const QByteArray m_text;
    const QVariantList m_values;
    const char* m_next;
    // Where the text began the transaction that is open.
    const char* m_transactionStart = nullptr;
};

} // namespace corvane
