#pragma once

#include <QByteArray>
#include <QVariantList>

class CppSQLite3DB;

namespace corvane {

// Runs a text with one or more statements. After a failure, run() can be called again and continues with the
// failed statement or, if the transaction was rolled back, with its beginning. Other statements aren't
// repeated.
class KDBScript
{
public:
    // `values` contains the parameters of a text with a single statement.
    KDBScript(CppSQLite3DB& database, const QByteArray& text, const QVariantList& values = {});

    // Runs the statements. If one fails, throws CppSQLite3Exception.
    void run();
    // Returns false if the script can't be continued after a failure: partial changes are left, or changes
    // other than its own were rolled back.
    bool canGoOn() const { return m_next; }
    // Rolls back a transaction that the text has begun but not ended, so that later changes don't become part
    // of it.
    void abandon();

private:
    void runStatement();
    bool isInTransaction() const;

    CppSQLite3DB& m_database;
    const QByteArray m_text;
    const QVariantList m_values;
    const char* m_next;
    // The position at which the open transaction was begun.
    const char* m_transactionStart = nullptr;
};

} // namespace corvane
