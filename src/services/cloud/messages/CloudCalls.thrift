// The arguments and results of the cloud service's methods. A struct has the name of its type in
// KCloudSvrProxy::asynCallEx(). Fields may only be added at the end, and their numbers may not change.

namespace cpp vek.zarn

// The argument of "zarnIpcCall", which calls any operation by its name.
struct ZarnIpcArg {
    1: required string nameSpace;
    2: required string method;
    3: required map<string, string> argMap;
}

// The result of an operation. code is 0 on success.
struct ZarnIpcResult {
    1: i32 code;
    2: map<string, string> resultMap;
    3: string result;
}

struct ChangeContentSearchStatusArg {
    1: required i32 status; // 1 if it is on
    2: map<string, string> extraParam;
}

struct GetContentSearchStatusArg {
}

struct GetWorkspaceStatusArg {
    1: required list<string> statusList;
    2: required string fields;
    3: map<string, string> extraParam;
}

struct CloudItemsSaveAsArg {
    1: required string userId;
    2: required string groupId;
    3: required list<string> fileIds;
    4: required bool openItemAfterSave;
    5: map<string, string> extraParam;
}

struct ShowFileShareDlgArg {
    1: required string fileId;
    2: required string appName;
    3: required string filePath;
    4: required string fileName;
    5: required i64 fileSize;
    6: required i64 lastModifyTime; // in seconds since 1970
    7: required bool firstShowSetting;
    8: required i64 tabId;
    9: map<string, string> extraParam;
    10: string groupId;
}

struct DownloadCloudFileArg {
    1: required string fileid;
    2: required string groupid;
    3: required string pid;
    4: required string displayName;
    5: required string historyid;
    6: required string roamingid;
    7: map<string, string> extraParam;
}

struct GetCloudFileInfoArg {
    1: required string groudId;
    2: required string fileId;
    3: bool cacheOnly = false;
    4: bool subFileInfo = false;
    5: map<string, string> extraParam;
}

struct GetCompanyInfoListArg {
    1: required string userId;
    2: bool needSync = true;
    3: bool forceUpdate = false;
    4: list<string> uids;
    5: map<string, string> extraParam;
}

struct GetCloudItemByPathArg {
    1: required string path;
    2: map<string, string> extraParam;
}

struct UpdateVekDriveInfoListArg {
    1: required string path;
    2: map<string, string> extraParam;
}

struct GetCorpSpecialArg {
    1: required string companyId;
    2: map<string, string> extraParam;
}

struct GetFileIdByFilePathArg {
    1: required string currentFilePath;
    2: map<string, string> extraParam;
}

struct GetMultiAccountListArg {
    1: required string userId;
    2: map<string, string> extraParam;
}

struct GetVekDriveSpecialLocationArg {
    1: required string userId;
    2: map<string, string> extraParam;
}

struct GetNseIdPathArg {
    1: required list<string> fileIds;
    2: map<string, string> extraParam;
}

struct GetSpreadControlArg {
    1: required list<string> companyIdList;
    2: map<string, string> extraParam;
}

struct VerifyItemArg {
    1: required string userId;
    2: required string groupId;
    3: required string id;
    4: required string selectedId;
    5: map<string, string> extraParam;
}

struct WelkinConfigGetDataArg {
    1: required string configKey;
    2: string version;
    3: map<string, string> extraParam;
}

struct WelkinConfigSetDataArg {
    1: required string configKey;
    2: string version;
    3: string tempVersion;
    4: string configValue; // JSON
    5: map<string, string> extraParam;
}

// The result for a configuration. code is 0 on success. Then "config_data" in the map is the configuration as
// JSON.
struct WelkinConfigResult {
    1: i32 code;
    2: map<string, string> resultMap;
}

// One of the accounts that are signed in.
struct MultiAccountItem {
    1: required bool bIsCurrent;
    2: required bool bIsCompanyAccount;
    3: required string userId;
    4: required string nickName;
    5: required string companyId;
    6: required string companyName;
    7: required string avatarUrl;
    8: map<string, string> extraParam;
}

// A company that has files in the cloud.
struct CompanyItem {
    1: string id;
    2: string name;
}

struct GetCompanyInfoListResult {
    1: i32 code;
    2: list<CompanyItem> companies;
}

// The status of a workspace. "viewStatus" in the map is a JSON array with "status" and "reason".
struct WorkspaceStatus {
    1: string companyId;
    2: map<string, string> extraParam;
}

// The status of the user's workspaces. If the user may not open the current one, it names the company to open
// instead.
struct GetWorkspaceStatusResult {
    1: i32 code;
    2: string companyId;
    3: list<WorkspaceStatus> workspaces;
}

struct CorpGroup {
    1: string id;
    2: string type; // "corpspecial" for the folder with the company's own documents
    3: string companyId;
}

struct GetCorpSpecialResult {
    1: i32 code;
    2: list<CorpGroup> groups;
}

struct GetFileIdByFilePathResult {
    1: i32 code;
    2: string fileId;
}

struct GetCloudFileInfoResult {
    1: i32 code;
    2: string companyId;
}

// Whether the company's documents may only be saved in its own cloud.
struct SpreadControl {
    1: string companyId;
    2: bool isOn;
}

struct GetSpreadControlResult {
    1: i32 code;
    2: list<SpreadControl> companies;
}

// The item of a path in the cloud. The map has "privateGroupId", "companyId", "groupType" and "groupName".
struct GetCloudItemByPathResult {
    1: i32 code;
    2: string groupId;
    3: map<string, string> extraParam;
}

struct GetVekDriveSpecialLocationResult {
    1: i32 code;
    2: map<string, string> locations; // the types of folders, keyed by path
}

struct NseIdPath {
    1: string id;
    2: string name;
}

struct GetNseIdPathResult {
    1: i32 code;
    2: list<NseIdPath> paths;
}

struct GetMultiAccountListResult {
    1: i32 code;
    2: list<MultiAccountItem> accounts;
}

struct VerifyItemResult {
    1: i32 code;
}

// The cloud's information about a folder. The method "getCloudItemInfoByCachePath" gets the folder's path as
// a string.
struct CloudItemResult {
    1: i32 code;
    2: string cloudPath;
    3: string locationPath;
    4: string ids;
    5: string groupId;
    6: string fileId;
    7: string linkGroupId;
    8: string folderType;
    9: string companyId;
}

// The result of starting a download. If it has a task, the download continues, and all clients are notified
// of its progress. If the status is 8 and there is no task, the file can be opened without a local copy.
struct DownloadCloudFileResult {
    1: i32 code;
    2: string fileId;
    3: string taskId;
    4: i32 status;
    5: string message;
}

// A file and the state of its download: 2 running, 5 failed, 6 finished, 13 cancelled.
struct CloudItem {
    1: string fileId;
    2: i32 status;
    3: i32 progress;
    4: string folder; // the folder in which the file can be opened
}

// Sent when a company has changed its rules for users.
struct NotifyCompanyConfigChangedArg {
    1: string group;
    2: string key;
    3: map<string, string> values;
}
