/*
 * Records where a user's personal and company drives are, as one row each in a table of file
 * metadata. setRoots() opens the database for each call and creates the table if needed.
 */
#include "CloudDatabase.h"

#include "runtime/database/KDB.h"

namespace {

constexpr char Table[] = "fs_metadata_table";

} // namespace

bool CloudDatabase::setRoots(const QString& personalRoot, const QString& enterpriseRoot,
                             StoredRoots stored) const
{
    corvane::KDB database;
    bool exists = false;
    if (!database.open(m_path, true) || !database.isTableExist(Table, exists))
        return false;
    if (!exists && !database.createTable(Table, "id TEXT PRIMARY KEY, parentid TEXT, cloudFileId TEXT, "
                                                "name TEXT, localPath TEXT"))
        return false;
    // Both store a missing row. They differ if the ID exists: Keep leaves the old row, Replace
    // overwrites it.
    const auto insert =
        stored == StoredRoots::Keep ? &corvane::KDB::insertOrIgnoreItem : &corvane::KDB::replaceItem;
    // The name is the last part of the path: "/home/a/Drive" gives "Drive". An empty path counts
    // as success. If the personal root fails, the company's isn't tried.
    const auto setRoot = [&](const char* id, const char* cloudId, const QString& path) {
        return path.isEmpty() || (database.*insert)(Table, "id, parentid, cloudFileId, name, localPath",
                                                    {id, "", cloudId, path.section('/', -1), path});
    };
    return setRoot("personal", "CLOUD_ROOT_FILE_ID", personalRoot) &&
           setRoot("company", "COMPANY_ROOT_FILE_ID", enterpriseRoot);
}
