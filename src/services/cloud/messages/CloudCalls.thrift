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

// A company has changed what its people may do.
struct NotifyCompanyConfigChangedArg {
    1: string group;
    2: string key;
    3: map<string, string> values;
}
