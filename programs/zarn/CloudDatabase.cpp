#include "CloudDatabase.h"

#include "runtime/database/KDB.h"

namespace {

constexpr char Table[] = "fs_metadata_table";

} // namespace

bool CloudDatabase::setRoots(const QString& personalRoot, const QString& enterpriseRoot) const
{
    corvane::KDB database;
    bool exists = false;
    if (!database.open(m_path, true) || !database.isTableExist(Table, exists))
        return false;
    if (!exists && !database.createTable(Table, "id TEXT PRIMARY KEY, parentid TEXT, cloudFileId TEXT, "
                                                "name TEXT, localPath TEXT"))
        return false;
    const auto setRoot = [&database](const char* id, const char* cloudId, const QString& path) {
        return path.isEmpty() || database.replaceItem(Table, "id, parentid, cloudFileId, name, localPath",
                                                      {id, "", cloudId, path.section('/', -1), path});
    };
    return setRoot("personal", "CLOUD_ROOT_FILE_ID", personalRoot) &&
           setRoot("company", "COMPANY_ROOT_FILE_ID", enterpriseRoot);
}
