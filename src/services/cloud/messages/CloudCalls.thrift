// What the cloud service is asked with arguments of its own, and what it answers. A struct's name is that of its type in
// KCloudSvrProxy::asynCallEx. Fields may be added at the end; their numbers never change.

namespace cpp vek.zarn

// Any operation by its name: the method "zarnIpcCall".
struct ZarnIpcArg {
    1: required string nameSpace;
    2: required string method;
    3: required map<string, string> argMap;
}

// 0 is success.
struct ZarnIpcResult {
    1: i32 code;
    2: map<string, string> resultMap;
    3: string result;
}

struct ChangeContentSearchStatusArg {
    1: required i32 status; // 1 is on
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
    6: required i64 lastModifyTime; // seconds since 1970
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

// 0 is success; then "config_data" of the map is the configuration, as JSON.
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

// What the file dialog is told about the places of the cloud. 0 is success in all of these.
struct CompanyItem {
    1: string id;
    2: string name;
}

struct GetCompanyInfoListResult {
    1: i32 code;
    2: list<CompanyItem> companies;
}

// "viewStatus" of the map is a JSON array with "status" and "reason".
struct WorkspaceStatus {
    1: string companyId;
    2: map<string, string> extraParam;
}

// The company is the one to go to when the person may not be where they are.
struct GetWorkspaceStatusResult {
    1: i32 code;
    2: string companyId;
    3: list<WorkspaceStatus> workspaces;
}

struct CorpGroup {
    1: string id;
    2: string type; // "corpspecial" is the folder of the company's own documents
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

// Whether the company's documents may only be saved within it.
struct SpreadControl {
    1: string companyId;
    2: bool isOn;
}

struct GetSpreadControlResult {
    1: i32 code;
    2: list<SpreadControl> companies;
}

// The map has "privateGroupId", "companyId", "groupType" and "groupName".
struct GetCloudItemByPathResult {
    1: i32 code;
    2: string groupId;
    3: map<string, string> extraParam;
}

struct GetVekDriveSpecialLocationResult {
    1: i32 code;
    2: map<string, string> locations; // folders and what they are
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

// What the cloud knows of a folder; the method "getCloudItemInfoByCachePath" takes its path as a plain text.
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

// A download: with a task it goes on, and what comes of it is told to everybody. Status 8 without a task: the file
// opens without a copy on this machine.
struct DownloadCloudFileResult {
    1: i32 code;
    2: string fileId;
    3: string taskId;
    4: i32 status;
    5: string message;
}

// How far a file is: 2 on its way, 5 failed, 6 here, 13 given up.
struct CloudItem {
    1: string fileId;
    2: i32 status;
    3: i32 progress;
    4: string folder; // where the copy is
}

// A company has changed what its people may do.
struct NotifyCompanyConfigChangedArg {
    1: string group;
    2: string key;
    3: map<string, string> values;
}
