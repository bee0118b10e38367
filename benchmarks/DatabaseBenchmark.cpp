/*
 * Compares inserting and reading single rows through KDB with direct calls of SQLite. Each
 * benchmark fills a database of its own before its timed loop. The direct calls use the connection
 * that KDB has opened, so both sides work under the same settings. Inserting benchmarks open a
 * transaction first and continue with the ids after the existing ones.
 */
#include "Beside.h"
#include "runtime/database/KDB.h"

#include <benchmark/benchmark.h>

#include <QTemporaryDir>

#include <sqlite3.h>

// Inserts rows in one transaction and reads single rows, through this library and through SQLite's own
// interface.

namespace {

constexpr int rowCount = 10'000;
// The order matters: rows are read with SELECT *, and the readers take the name as column 1,
// counted from 0.
constexpr char definitions[] = "id INTEGER PRIMARY KEY, name TEXT, weight REAL";

QString nameOf(int id)
{
    return "entry number " + QString::number(id);
}

struct Database
{
    Database()
    {
        database.open(path, false);
        database.createTable("t", definitions);
        QVector<QVariantList> rows;
        for (int id = 0; id < rowCount; ++id)
            rows.append({id, nameOf(id), id * 0.5});
        database.insertItems("t", "id, name, weight", rows);
    }

    // The order of these members matters: the path needs the folder, and the database is destroyed
    // before the folder is removed.
    QTemporaryDir folder;
    const QString path = folder.filePath("local.db");
    corvane::KDB database;
};

// Ties a prepared statement to a scope. As a temporary in a call it lives until the call has
// returned, so preparing and finalizing are timed along with it.
struct RawStatement
{
    RawStatement(sqlite3* connection, const char* text)
    {
        sqlite3_prepare_v2(connection, text, -1, &handle, nullptr);
    }
    ~RawStatement() { sqlite3_finalize(handle); }

    sqlite3_stmt* handle = nullptr;
};

constexpr char insertText[] = "INSERT INTO t (id, name, weight) VALUES (?, ?, ?)";
constexpr char readText[] = "SELECT * FROM t WHERE id = ?";

void rawInsert(sqlite3_stmt* insert, int id)
{
    const QByteArray name = nameOf(id).toUtf8();
    sqlite3_bind_int(insert, 1, id);
    // SQLite makes its own copy of the text, so the statement doesn't depend on the local array
    // afterwards. The length is in bytes of UTF-8, not in characters.
    sqlite3_bind_text(insert, 2, name.constData(), name.size(), SQLITE_TRANSIENT);
    sqlite3_bind_double(insert, 3, id * 0.5);
    sqlite3_step(insert);
    // A statement that has been stepped must be reset before new values can be bound, and this one
    // may be used again.
    sqlite3_reset(insert);
}

QString rawRead(sqlite3_stmt* read, int id)
{
    sqlite3_bind_int(read, 1, id);
    sqlite3_step(read);
    // SQLite's text is valid only until the statement is reset, so it is copied into the QString
    // first.
    const QString name = QString::fromUtf8(reinterpret_cast<const char*>(sqlite3_column_text(read, 1)));
    sqlite3_reset(read);
    return name;
}

} // namespace

static void InsertItem(benchmark::State& state)
{
    Database data;
    // Without a transaction each insert would commit by itself, and the time would mostly show the
    // disk.
    data.database.beginTransaction();
    // The ids 0 to 9,999 are taken, and the primary key refuses duplicates.
    int id = rowCount;
    for (auto _ : state) {
        data.database.insertItem("t", "id, name, weight", {id, nameOf(id), id * 0.5});
        ++id;
    }
}
BENCHMARK(InsertItem);

static void InsertCompiled(benchmark::State& state)
{
    Database data;
    data.database.beginTransaction();
    corvane::KDBStatement insert;
    // Compiled once before the loop; each pass only binds new values and runs it. That makes
    // SqliteInsertPreparedOnce its counterpart.
    data.database.compileStatement(insertText, insert);
    int id = rowCount;
    for (auto _ : state) {
        insert.bind(1, id);
        insert.bind(2, nameOf(id).toUtf8().constData());
        insert.bind(3, id * 0.5);
        insert.execDML();
        ++id;
    }
}
BENCHMARK(InsertCompiled);

static void SqliteInsertPreparedEachTime(benchmark::State& state)
{
    Database data;
    data.database.beginTransaction();
    int id = rowCount;
    for (auto _ : state)
        rawInsert(RawStatement(data.database.handle(), insertText).handle, id++);
}
BENCHMARK(SqliteInsertPreparedEachTime);

static void SqliteInsertPreparedOnce(benchmark::State& state)
{
    Database data;
    data.database.beginTransaction();
    const RawStatement insert(data.database.handle(), insertText);
    int id = rowCount;
    for (auto _ : state)
        rawInsert(insert.handle, id++);
}
BENCHMARK(SqliteInsertPreparedOnce);

static void GetItem(benchmark::State& state)
{
    Database data;
    int id = 0;
    for (auto _ : state) {
        corvane::KDBQuery row;
        // The remainder keeps to existing rows: ids run from 1 to 9,999, then on from 0.
        data.database.getItem("t", row, "id = ?", {++id % rowCount});
        benchmark::DoNotOptimize(row.getStringFieldFast(1));
    }
}
BENCHMARK(GetItem);

static void SqliteReadPreparedEachTime(benchmark::State& state)
{
    Database data;
    int id = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(
            rawRead(RawStatement(data.database.handle(), readText).handle, ++id % rowCount));
}
BENCHMARK(SqliteReadPreparedEachTime);

static const Beside besides[] = {
    {"Insert a row", "InsertItem", "SQLite, prepared each time", "SqliteInsertPreparedEachTime"},
    {"Insert a row, prepared once", "InsertCompiled", "SQLite, prepared once", "SqliteInsertPreparedOnce"},
    {"Read a row", "GetItem", "SQLite, prepared each time", "SqliteReadPreparedEachTime"},
};
