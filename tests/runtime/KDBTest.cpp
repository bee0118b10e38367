/*
 * Tests a wrapper of SQLite on real files in a temporary folder, where each test begins with an
 * open database and an empty table t. KDB methods mostly report failure by returning false and
 * hand results out through parameters, while a KDBStatement throws. The second argument of open()
 * decides whether a damaged file is replaced: it is then moved aside under a name with
 * ".damaged-", and an empty database takes its place. Other connections, child processes and a
 * full disk provide the conflicts that transactions, repairs and backups have to survive.
 */
#include "runtime/database/KDB.h"

#include "platform/sqlite/CppSQLite3Exception.h"
#include "support/ChildProcess.h"
#include "support/Files.h"
#include "support/FullDisk.h"

#include <QDir>
#include <QTemporaryDir>

#include <sqlite3.h>

using corvane::KDB;
using corvane::KDBQuery;
using corvane::KDBStatement;

namespace {

class KDBTest : public ::testing::Test
{
protected:
    KDBTest()
    {
        // EXPECT is used because ASSERT returns from its function, which a constructor doesn't
        // allow.
        EXPECT_TRUE(database.open(path, true));
        EXPECT_TRUE(database.createTable("t", "id INTEGER PRIMARY KEY, name TEXT, weight REAL, data BLOB"));
    }

    int count(const QString& where = QString(), const QVariantList& values = {})
    {
        // Starting at -1 tells a count that was never written from that of an empty table.
        int rows = -1;
        EXPECT_TRUE(database.getCount("t", rows, where, values));
        return rows;
    }

    void write(const QByteArray& content) { support::writeFile(path, content); }

    QStringList movedAside() const { return QDir(folder.path()).entryList({"*.damaged-*"}); }

    QTemporaryDir folder;
    const QString path = folder.filePath("local.db");
    // Declared after the folder, so it is destroyed first and the file is closed before the folder
    // is removed.
    KDB database;
};

} // namespace

TEST_F(KDBTest, StoresValuesAsTheyAre)
{
    const QString name = QString::fromUtf8("O'Brien '); DROP TABLE t; -- \xc3\xa4\xf0\x9f\x98\x80");
    // The length is given because the data begins with a zero byte, at which it would otherwise
    // end.
    const QByteArray data("\0\xff'", 3);
    EXPECT_FALSE(QFile::permissions(path) & (QFile::ReadGroup | QFile::ReadOther));
    ASSERT_TRUE(database.insertItem("t", "id, name, weight, data", {1, name, 0.5, data}));
    ASSERT_TRUE(database.insertItem("t", "id, name", {5'000'000'000LL, QVariant()}));

    KDBQuery row;
    ASSERT_TRUE(database.getItem("t", row, "name = ?", {name}));
    EXPECT_EQ(row.getIntField("id"), 1);
    EXPECT_EQ(row.getStringField("name"), name);
    EXPECT_EQ(row.getStringFieldFast(1), name);
    EXPECT_EQ(row.getFloatField(2), 0.5);
    EXPECT_EQ(row.getUtf8StringFieldFast(3), data);
    // An unknown name and an index past the last column both give the default: the four columns
    // have the indexes 0 to 3.
    EXPECT_EQ(row.getIntField("missing", 7), 7);
    EXPECT_EQ(row.getIntField(4, 7), 7);

    ASSERT_TRUE(database.getItems("t", row, "", {}, "ORDER BY id DESC"));
    EXPECT_EQ(row.getInt64Field(0), 5'000'000'000);
    EXPECT_EQ(row.getStringField("name", "none"), "none");
    // The getter already stands on the first row, so this moves to the second and then past it.
    // Reaching the end still returns true; false is left for errors, so loops must test eof().
    EXPECT_TRUE(row.nextRow() && !row.eof() && row.nextRow());
    EXPECT_TRUE(row.eof());
    EXPECT_TRUE(row.nextRow()) << "a finished query doesn't start again";
    EXPECT_TRUE(row.eof());
    EXPECT_EQ(row.getIntField(0, -3), -3);
}

TEST_F(KDBTest, IsTheUsersIfRootCreatesIt)
{
    if (::chown(QFile::encodeName(folder.path()).constData(), support::Nobody, support::Nobody) != 0)
        GTEST_SKIP() << "Only root can do this, and not in each container.";
    // A new name is needed, since the fixture created local.db before the folder changed hands.
    // The new file has to take over the folder's owner.
    const QString created = folder.filePath("new.db");
    EXPECT_TRUE(KDB().open(created, false));
    EXPECT_EQ(QFileInfo(created).ownerId(), support::Nobody);
}

TEST_F(KDBTest, ChangesAndCountsRows)
{
    EXPECT_EQ(count(), 0);
    EXPECT_TRUE(database.insertItems("t", "id, name", {{1, "a"}, {2, "b"}, {3, "c"}}));
    EXPECT_FALSE(database.insertItems("t", "id, name", {}));
    // Row 4 is fine by itself but must vanish when the duplicate 1 fails. In the next line, {5}
    // has one value for two columns. The count therefore stays at 3, whereas insertOrIgnoreItems()
    // below keeps row 4 and skips just the duplicate.
    EXPECT_FALSE(database.insertItems("t", "id, name", {{4, "d"}, {1, "again"}})) << "all or none";
    EXPECT_FALSE(database.insertItems("t", "id, name", {{4, "d"}, {5}}));
    EXPECT_EQ(count(), 3);
    EXPECT_TRUE(database.insertOrIgnoreItems("t", "id, name", {{4, "d"}, {1, "again"}}));
    EXPECT_TRUE(database.insertOrIgnoreItem("t", "id, name", {1, "again"}));
    EXPECT_EQ(count("name = ?", {"again"}), 0);
    EXPECT_TRUE(database.replaceItem("t", "id, name", {1, "again"}));
    // The values follow the order of the question marks, first those to set, then those of the
    // condition. Rows 3 and 4 match.
    EXPECT_TRUE(database.updateItem("t", "name = ?", "id > ?", {"x", 2}));
    EXPECT_EQ(count("name = ?", {"x"}), 2);
    EXPECT_FALSE(database.deleteItem("t", "id = ?", {})) << "a value is missing";
    EXPECT_TRUE(database.deleteItem("t", "id = ?", {4}));
    EXPECT_EQ(count(), 3);
    EXPECT_TRUE(database.deleteItem("t"));
    EXPECT_EQ(count(), 0);

    // More values than one statement may have.
    QVector<QVariantList> rows;
    // Makes 60,000 values, while SQLite's default limit is 32,766 for one statement.
    for (int i = 0; i < 20'000; ++i)
        rows.append({i, "row", i * 0.5});
    EXPECT_TRUE(database.insertItems("t", "id, name, weight", rows));
    EXPECT_EQ(count(), 20'000);
}

TEST_F(KDBTest, ARepeatedTextDoesNothingTwice)
{
    EXPECT_FALSE(database.execDML("INSERT INTO t (name) VALUES ('a'); INSERT INTO missing VALUES (1)"));
    EXPECT_EQ(count(), 1);
    // OR FAIL keeps the rows stored before the conflict, so 8 comes from the first statement and 9
    // from the second. A repeat from the start would fail at once on 8.
    EXPECT_FALSE(
        database.execDML("INSERT INTO t (id) VALUES (8); INSERT OR FAIL INTO t (id) VALUES (9), (8)"));
    EXPECT_EQ(count("id > 7"), 2);

    EXPECT_FALSE(
        database.execDML("BEGIN; INSERT INTO t (name) VALUES ('b'); INSERT INTO missing VALUES (1); COMMIT"));
    EXPECT_EQ(count("name = 'b'"), 0) << "the transaction of a failed text is rolled back";
    // OR ROLLBACK ends the transaction itself and takes the first 20 with it. If the last
    // statement were then repeated, it would succeed and store 20 after all.
    EXPECT_FALSE(database.execDML(
        "BEGIN; INSERT INTO t (id) VALUES (20); INSERT OR ROLLBACK INTO t (id) VALUES (20)"));
    EXPECT_EQ(count("id = 20"), 0);

    // The failed statement ends the caller's transaction and removes the first row, so the next rows must not
    // be stored alone.
    database.beginTransaction();
    EXPECT_TRUE(database.insertItem("t", "id", {30}));
    EXPECT_FALSE(database.execDML("INSERT OR ROLLBACK INTO t (id) VALUES (31), (30)"));
    EXPECT_EQ(count("id >= 30"), 0);
    // Here the table itself asks for the rollback, so insertItems() meets the same case without
    // any such words in its own statement.
    ASSERT_TRUE(database.createTable("strict", "id INTEGER PRIMARY KEY ON CONFLICT ROLLBACK"));
    database.beginTransaction();
    EXPECT_TRUE(database.insertItem("strict", "id", {30}));
    EXPECT_FALSE(database.insertItems("strict", "id", {{31}, {30}}));
    int rows = -1;
    EXPECT_TRUE(database.getCount("strict", rows));
    EXPECT_EQ(rows, 0);
}

TEST_F(KDBTest, OthersSeeATransactionOnceItHasEnded)
{
    KDB other;
    ASSERT_TRUE(other.open(path, false));
    database.beginTransaction();
    EXPECT_TRUE(database.insertItem("t", "id", {1}));
    int rows = -1;
    EXPECT_TRUE(other.getCount("t", rows));
    EXPECT_EQ(rows, 0);
    database.endTransaction();
    EXPECT_TRUE(other.getCount("t", rows));
    EXPECT_EQ(rows, 1);
}

TEST_F(KDBTest, ReportsATransactionThatCantBeStored)
{
    EXPECT_TRUE(database.beginTransaction());
    EXPECT_TRUE(database.insertItem("t", "name", {QString(100'000, 'n')}));
    {
        // The row of 100,000 characters fits in memory but not on this disk, so the failure shows
        // only when the transaction ends. The disk is released before count(), which finds that
        // the row was rolled back.
        const support::FullDisk disk(50'000);
        EXPECT_FALSE(database.endTransaction());
    }
    EXPECT_EQ(count(), 0);

    KDB other;
    KDBQuery reader;
    ASSERT_TRUE(other.open(path, false));
    ASSERT_TRUE(database.insertItems("t", "id", {{1}, {2}}));
    // With two rows, the reader stands on the first and isn't finished, so it keeps its lock on
    // the file and the commit below has to fail. Unlike on the full disk, the transaction stays
    // open and can be ended again once the reader is gone.
    ASSERT_TRUE(other.getItems("t", reader));
    // Lets the commit give up after 1 ms instead of waiting for a reader that this same thread has
    // to finish.
    EXPECT_TRUE(database.execDML("PRAGMA busy_timeout = 1"));
    EXPECT_TRUE(database.beginTransaction());
    EXPECT_TRUE(database.insertItem("t", "id", {3}));
    EXPECT_FALSE(database.endTransaction()) << "the other connection is still reading";
    reader.finalize();
    EXPECT_TRUE(database.endTransaction());
    EXPECT_EQ(count(), 3);
}

TEST_F(KDBTest, AnswersQuestionsAboutTheSchema)
{
    bool exists = false;
    // The result says whether the question could be answered, and exists holds the answer. The
    // order around && matters, because the call sets exists first.
    EXPECT_TRUE(database.isTableExist("t", exists) && exists);
    EXPECT_TRUE(database.isTableExist("t' OR '1'='1", exists) && !exists);
    EXPECT_TRUE(database.isFieldExists("t", "NAME", exists) && exists);
    EXPECT_TRUE(database.isFieldExists("t", "colour", exists) && !exists);
    // Names of columns ignore case, so this finds the existing name and succeeds without adding
    // anything. The default in the next line is SQL text, hence its own quotes.
    EXPECT_TRUE(database.addFieldToTable("t", "Name", "TEXT"));
    EXPECT_TRUE(database.addFieldToTable("t", "colour", "TEXT", "'red'"));
    EXPECT_TRUE(database.insertItem("t", "id", {1}));
    EXPECT_EQ(count("colour = 'red'"), 1);
    EXPECT_TRUE(database.dropTable("t"));
    EXPECT_TRUE(database.isTableExist("t", exists) && !exists);
    EXPECT_EQ(KDB::toSQLSafeStr("it's"), "it''s");
    // Wildcards and the backslash get a backslash, and the quote is doubled. SQLite has no escape
    // character by default, so a LIKE with this text needs ESCAPE '\\'.
    EXPECT_EQ(KDB::toSafeLikeKeyword("5%_\\'"), "5\\%\\_\\\\''");
}

TEST_F(KDBTest, CompiledStatementsRunAgainAndThrow)
{
    KDBStatement statement;
    database.compileStatement("INSERT INTO t (name, weight) VALUES (?, ?)", statement);
    for (const char* name : {"a", "b"}) {
        // Positions count from 1, so 3 below is out of range. The statement takes new values right
        // after execDML(), with no reset by the caller.
        statement.bind(1, name);
        statement.bind(2, 1.5);
        EXPECT_EQ(statement.execDML(), 1);
    }
    EXPECT_EQ(count("weight = 1.5"), 2);
    EXPECT_THROW(statement.bind(3, 1), CppSQLite3Exception);
    EXPECT_THROW(database.compileStatement("INSERT INTO missing VALUES (1)", statement), CppSQLite3Exception);
    statement.finalize();
    database.close();
    try {
        database.compileStatement("SELECT 1", statement);
        statement.execDML();
        FAIL();
    } catch (const CppSQLite3Exception& error) {
        EXPECT_STREQ(error.what(), "CPPSQLITE_ERROR[1000]: Null Virtual Machine pointer");
    }
    EXPECT_FALSE(database.insertItem("t", "id", {1}));
}

TEST_F(KDBTest, OpensWithFlags)
{
    database.close();
    // Without the flag to create files, a missing one is an error, and none may appear. The failed
    // call also leaves no connection, so the next statement fails too.
    EXPECT_FALSE(database.open_v2(folder.filePath("missing.db"), SQLITE_OPEN_READONLY, nullptr, true));
    EXPECT_FALSE(QFile::exists(folder.filePath("missing.db")));
    EXPECT_FALSE(database.execDML("CREATE TABLE other (id)"));
    EXPECT_TRUE(database.open_v2(path, SQLITE_OPEN_READONLY, nullptr, false));
    EXPECT_EQ(count(), 0);
    EXPECT_FALSE(database.insertItem("t", "id", {1}));
    EXPECT_FALSE(database.open(folder.path(), true)) << "a folder";
}

TEST_F(KDBTest, CopyingAQueryHandsItOver)
{
    ASSERT_TRUE(database.insertItem("t", "id", {4}));
    KDBQuery query;
    ASSERT_TRUE(database.getItems("t", query));
    // The copy takes over the row and the query itself, and the source is left at its end. Code
    // that passes a KDBQuery by value must go on with the copy.
    KDBQuery copy = query;
    EXPECT_TRUE(query.eof());
    EXPECT_EQ(copy.getIntField(0), 4);
    database.close();
    EXPECT_TRUE(database.execDML("DELETE FROM t")) << "an unfinished query keeps the connection open";
    copy.finalize();
    database.close();
    EXPECT_FALSE(database.execDML("DELETE FROM t"));
}

TEST_F(KDBTest, RebuildsADamagedFileAndKeepsItBesideTheNewOne)
{
    ASSERT_TRUE(database.insertItem("t", "id", {1}));
    database.close();
    const QByteArray foreign = QByteArray("a letter, and no database\n").repeated(100);
    write(foreign);

    // SQLite reads a file only when it needs to, so opening this one succeeds and the damage shows
    // at the first question. There, false means that no answer was possible, not that the table is
    // missing.
    EXPECT_TRUE(database.open(path, false));
    bool exists = false;
    EXPECT_FALSE(database.isTableExist("t", exists));
    EXPECT_TRUE(movedAside().isEmpty());

    EXPECT_TRUE(database.open(path, true));
    EXPECT_TRUE(database.isTableExist("t", exists) && !exists);
    EXPECT_TRUE(database.createTable("t", "id"));
    const QStringList aside = movedAside();
    ASSERT_EQ(aside.size(), 1);
    EXPECT_EQ(support::contentOf(folder.filePath(aside[0])), foreign);

    EXPECT_TRUE(database.open(path, true));
    EXPECT_TRUE(database.isTableExist("t", exists) && exists) << "a sound file stays";
    EXPECT_EQ(movedAside().size(), 1);
}

TEST_F(KDBTest, LeavesAFileThatSomebodyElseUses)
{
    KDB other;
    ASSERT_TRUE(other.open(path, true));
    // An open connection elsewhere is enough to prevent the repair, even if it is neither reading
    // nor writing.
    database.repairDB(path, true);
    EXPECT_TRUE(movedAside().isEmpty());
    other.close();
    // A killed process's journal belongs to the old file and is moved with it.
    support::writeFile(path + "-journal", "half a transaction");
    database.repairDB(path, true);
    // The database and its journal. If the journal stayed behind, SQLite could play it back into
    // the new file that gets the old name.
    EXPECT_EQ(movedAside().size(), 2);
    EXPECT_FALSE(database.execDML("CREATE TABLE t (id)")) << "has to be opened again first";
    EXPECT_TRUE(database.open(path, true));
    EXPECT_TRUE(database.createTable("t", "id"));
}

TEST_F(KDBTest, ManyProcessesRebuildOnlyOnce)
{
    // Closed before the children start, because an SQLite connection must not be carried into
    // another process.
    database.close();
    write(QByteArray(4096, 'x'));
    constexpr int processes = 8;
    std::vector<pid_t> programs;
    for (int i = 0; i < processes; ++i) {
        programs.push_back(support::inProcess([&] {
            KDB own;
            // Repeated, because on a busy machine the others may lock the file for longer than one call
            // waits.
            for (int attempt = 0; attempt < 100; ++attempt) {
                if (own.open(path, true) && own.execDML("CREATE TABLE IF NOT EXISTS t (id)") &&
                    own.insertItem("t", "id", {i}))
                    return 0;
            }
            return 1;
        }));
    }
    for (const pid_t program : programs)
        EXPECT_EQ(support::wait(program), 0);
    // One file aside means that one process rebuilt the database and the others used the result. A
    // second rebuild would also have taken away rows already stored, and the count below would be
    // less than 8.
    EXPECT_EQ(movedAside().size(), 1);
    ASSERT_TRUE(database.open(path, true));
    EXPECT_EQ(count(), processes);
}

TEST_F(KDBTest, BacksUpASoundDatabaseOnly)
{
    ASSERT_TRUE(database.insertItem("t", "id, name", {1, QString(100'000, 'n')}));
    const QString copy = folder.filePath("copy.db");
    EXPECT_FALSE(database.backup(QString()));
    EXPECT_TRUE(database.backup(copy));
    EXPECT_FALSE(QFile::permissions(copy) & (QFile::ReadGroup | QFile::ReadOther));
    {
        // The long name makes the database larger than this disk. A failed backup must neither
        // spoil the earlier copy nor leave a partial or temporary file, which the pattern half.db*
        // would find.
        const support::FullDisk disk(50'000);
        EXPECT_FALSE(database.backup(copy)) << "the earlier copy stays";
        EXPECT_FALSE(database.backup(folder.filePath("half.db")));
    }
    EXPECT_EQ(QDir(folder.path()).entryList({"half.db*"}), QStringList());
    KDB restored;
    int rows = 0;
    EXPECT_TRUE(restored.open(copy, false) && restored.getCount("t", rows));
    EXPECT_EQ(rows, 1);
    restored.close();
    support::writeFile(copy, QByteArray(8192, '\x55'));
    EXPECT_TRUE(database.backup(copy)) << "the earlier copy is damaged";

    database.close();
    QFile file(path);
    ASSERT_TRUE(file.open(QIODevice::ReadWrite));
    // With SQLite's usual pages of 4096 bytes this overwrites the fourth and leaves the header
    // whole. Opening still works, so backup() has to check the content itself before it leaves a
    // copy.
    file.seek(3 * 4096);
    file.write(QByteArray(4096, '\x55'));
    file.close();
    ASSERT_TRUE(database.open(path, false));
    EXPECT_FALSE(database.backup(folder.filePath("second.db")));
    EXPECT_FALSE(QFile::exists(folder.filePath("second.db")));
}
