#include "services/cloud/KDriveRootChecker.h"

#include "platform/sqlite/CppSQLite3Exception.h"
#include "runtime/database/KDB.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/cloud/CloudFolders.h"

#include <QFile>

#include <filesystem>
#include <set>
#include <vector>

using namespace KCachePathMakerHelper;

namespace {

// The table with one row for each file or folder of the drive.
constexpr char Table[] = "fs_metadata_table";
constexpr int LocalPathField = 4;

DriveRootCheckResult fail(const QString& message, int line = __builtin_LINE())
{
    writeLog("KDriveRootChecker::_checkSyncRoot", message, line);
    return DriveRootError;
}

// Returns the result for a folder that isn't in the database: it can be used only if it is empty.
DriveRootCheckResult unknown(DriveRootCheckResult state, const QString& message, int line = __builtin_LINE())
{
    if (state == DriveRootEmpty)
        return DriveRootOk;
    writeLog("KDriveRootChecker::_checkSyncRoot", message, line);
    return DriveRootSwitch;
}

} // namespace

DriveRootCheckResult KDriveRootChecker::check(const QString& personalRoot, const QString& enterpriseRoot,
                                              const QString& databasePath) const
{
    if (!_isCompanyAccount()) {
        const DriveRootCheckResult result = _checkSyncRoot(personalRoot, "CLOUD_ROOT_FILE_ID", databasePath);
        if (result != DriveRootOk)
            return result;
    }
    return _checkSyncRoot(enterpriseRoot, "COMPANY_ROOT_FILE_ID", databasePath);
}

bool KDriveRootChecker::_isCompanyAccount()
{
    kacctoutsdk::IAccount* const account = corvane::currentAccount();
    return account && account->isCompanyAccount();
}

DriveRootCheckResult KDriveRootChecker::_isDirEmpty(const QString& folder)
{
    if (folder.isEmpty())
        return DriveRootError;
    if (!pathExists(folder))
        return DriveRootEmpty;
    namespace fs = std::filesystem;
    std::error_code error;
    std::vector<fs::path> waiting{fs::canonical(QFile::encodeName(folder).toStdString(), error)};
    // Links can form circles.
    std::set<fs::path> seen(waiting.begin(), waiting.end());
    while (!error && !waiting.empty()) {
        fs::directory_iterator entry(waiting.back(), error);
        waiting.pop_back();
        for (; !error && entry != fs::directory_iterator(); entry.increment(error)) {
            if (entry->path().filename().native().front() == '.')
                continue;
            std::error_code noTarget;
            if (!fs::is_directory(entry->path(), noTarget))
                return DriveRootNotEmpty;
            const fs::path real = fs::canonical(entry->path(), error);
            if (!error && seen.insert(real).second)
                waiting.push_back(real);
        }
    }
    // A folder that can't be read may contain files.
    return error ? DriveRootError : DriveRootEmpty;
}

DriveRootCheckResult KDriveRootChecker::_checkSyncRoot(const QString& root, const QString& rootKey,
                                                       const QString& databasePath)
{
    const DriveRootCheckResult state = _isDirEmpty(root);
    if (state == DriveRootError)
        return fail("_isDirEmpty return exception result");
    if (!pathExists(databasePath))
        return unknown(state, databasePath + " not found, try SwitchRoot");
    corvane::KDB database;
    if (!database.open(databasePath, true))
        return fail(QString("open db %1 failed").arg(databasePath));
    bool exists = false;
    if (!database.isTableExist(Table, exists))
        return fail(QString("check table %1 in %2 failed").arg(Table, databasePath));
    if (!exists)
        return unknown(state, "table not exist");
    corvane::KDBQuery row;
    if (!database.getItem(Table, row, "cloudFileId = ?", {rootKey}))
        return fail("get item from db failed");
    if (row.eof())
        return unknown(state, QString("rootNode %1 not found, try SwitchRoot").arg(rootKey));
    const QString nodeId = row.getStringField("id");
    const QString path = row.getStringField(LocalPathField);
    row.finalize();
    if (path == root)
        return DriveRootOk;
    if (_cleanDbByRootId(nodeId, database) != DriveRootOk)
        return DriveRootError;
    return unknown(state, QString("path not match, folder=%1, db node=%2, try SwitchRoot").arg(root, path));
}

DriveRootCheckResult KDriveRootChecker::_cleanDbByRootId(const QString& nodeId, corvane::KDB& database)
{
    try {
        corvane::KDBStatement statement;
        database.compileStatement("WITH RECURSIVE tree(id) AS ("
                                  "SELECT id FROM fs_metadata_table WHERE id = ? UNION "
                                  "SELECT child.id FROM fs_metadata_table child JOIN tree "
                                  "ON child.parentid = tree.id) "
                                  "DELETE FROM fs_metadata_table WHERE id IN (SELECT id FROM tree)",
                                  statement);
        statement.bindValues({nodeId});
        statement.execDML();
        return DriveRootOk;
    } catch (const CppSQLite3Exception&) {
        writeLog("KDriveRootChecker::_cleanDbByRootId", "db execDML error : id=" + nodeId);
        return DriveRootError;
    }
}
