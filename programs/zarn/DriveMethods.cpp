/*
 * Answers the file dialog's requests by looking up places and files in the drive and copying what
 * is found into reply messages. The handlers are plain functions that compute their results at
 * once, and they are registered by name to run on the main thread. They keep no state, so answers
 * change with the account, the settings and the folders. A failed lookup shows as an empty path or
 * ID, which becomes NotFound in the replies that report it.
 */
#include "CloudService.h"
#include "Drive.h"

#include "platform/PathInside.h"
#include "platform/krt/settings.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"

#include <QDateTime>
#include <QDir>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

// Methods for the file dialog, about the places of the cloud and the files in them.

using namespace vek::zarn;

namespace {

// The order matters, because clients take 0 as success and other codes as failure.
enum Code { Success, NotFound };

// Returns whether the company has switched a rule on. Its administrators decide this.
bool companyWants(const QString& companyId, const char* rule)
{
    // A rule that was never stored reads as false, so it is off. For company 17, a key is
    // "companies/17/onlyOwnNetwork".
    return krt::KVEKCloudSettings().value("companies/" + companyId + '/' + rule).toBool();
}

std::string text(const QString& value)
{
    return value.toStdString();
}

// Turns a function that returns its result into a method that hands it to a callback. The inner
// call has to name both types, because they can't be deduced from a lambda.
template<typename Argument, typename Result>
void add(CloudService& service, const char* name, Result (*answerTo)(const Argument& argument))
{
    service.methods.add<Argument, Result>(
        name,
        [=](const Argument& argument, const Methods::Answer<Result>& answer) { answer(answerTo(argument)); });
}

GetCompanyInfoListResult companyList(const GetCompanyInfoListArg&)
{
    GetCompanyInfoListResult result;
    for (const DriveCompany& company : drive::companies()) {
        result.companies.emplace_back();
        result.companies.back().id = text(company.id);
        result.companies.back().name = text(company.name);
    }
    return result;
}

GetWorkspaceStatusResult workspaceStatus(const GetWorkspaceStatusArg&)
{
    GetWorkspaceStatusResult result;
    result.companyId = "0";
    for (const DriveCompany& company : drive::companies()) {
        const bool isForbidden = companyWants(company.id, "onlyOwnNetwork");
        result.workspaces.emplace_back();
        result.workspaces.back().companyId = text(company.id);
        // The value is a JSON array in a string. Without the rule it is an empty array rather than
        // an empty string, so it can still be parsed.
        result.workspaces.back().extraParam["viewStatus"] =
            isForbidden ? R"([{"status":"ip_forbidden","reason":"The company's network only"}])" : "[]";
    }
    return result;
}

GetCorpSpecialResult companyGroups(const GetCorpSpecialArg& argument)
{
    GetCorpSpecialResult result;
    const DriveItem documents = drive::companyDocuments(QString::fromStdString(argument.companyId));
    // An unknown company gives a list without groups, and so does "0", the ID for the user's own
    // files.
    if (documents.path.isEmpty())
        return result;
    result.groups.emplace_back();
    result.groups.back().id = text(documents.groupId);
    result.groups.back().type = "corpspecial";
    result.groups.back().companyId = argument.companyId;
    return result;
}

GetFileIdByFilePathResult fileIdOfPath(const GetFileIdByFilePathArg& argument)
{
    GetFileIdByFilePathResult result;
    result.fileId = text(drive::itemAt(QString::fromStdString(argument.currentFilePath)).fileId);
    result.code = result.fileId.empty() ? NotFound : Success;
    return result;
}

GetCloudFileInfoResult fileInformation(const GetCloudFileInfoArg& argument)
{
    GetCloudFileInfoResult result;
    result.companyId = text(drive::itemOf(QString::fromStdString(argument.fileId)).companyId);
    // The user's own files have the company ID "0", which isn't empty, so they count as found.
    // Whether the file exists is a separate question, which verify() answers.
    result.code = result.companyId.empty() ? NotFound : Success;
    return result;
}

GetSpreadControlResult spreadControl(const GetSpreadControlArg& argument)
{
    GetSpreadControlResult result;
    // The answer has one entry for each requested ID, in the same order, even if the user doesn't
    // belong to that company.
    for (const std::string& companyId : argument.companyIdList) {
        result.companies.emplace_back();
        result.companies.back().companyId = companyId;
        result.companies.back().isOn = companyWants(QString::fromStdString(companyId), "spreadControl");
    }
    return result;
}

GetCloudItemByPathResult itemOfPath(const GetCloudItemByPathArg& argument)
{
    GetCloudItemByPathResult result;
    const DriveItem item = drive::itemAt(QString::fromStdString(argument.path));
    if (item.path.isEmpty()) {
        result.code = NotFound;
        return result;
    }
    // Group IDs are compared, not names. For "Acme/My Company Doc/a.txt" they agree, so the type
    // is "corpspecial". For the user's own files, no company has the ID "0", so the documents'
    // group ID is empty and the type is "team".
    const DriveItem documents = drive::companyDocuments(item.companyId);
    result.groupId = text(item.groupId);
    result.extraParam = {{"companyId", text(item.companyId)},
                         {"groupName", text(item.groupName)},
                         {"groupType", item.groupId == documents.groupId ? "corpspecial" : "team"}};
    if (item.isPersonal())
        result.extraParam["privateGroupId"] = result.groupId;
    return result;
}

GetMultiAccountListResult accountList(const GetMultiAccountListArg&)
{
    GetMultiAccountListResult result;
    kacctoutsdk::IAccount* const account = CloudService::account();
    if (!account) {
        result.code = NotFound;
        return result;
    }
    for (const kacctoutsdk::AccountListItem& item : account->accountList()) {
        if (!item.isLogined)
            continue;
        result.accounts.emplace_back();
        MultiAccountItem& answer = result.accounts.back();
        answer.bIsCurrent = item.isCurrent;
        answer.bIsCompanyAccount = item.isCompanyAccount;
        answer.userId = text(item.userId);
        answer.nickName = text(item.nickName);
        answer.companyId = text(item.companyId.isEmpty() ? QString("0") : item.companyId);
        answer.companyName = text(item.companyName);
        answer.avatarUrl = text(item.avatarUrl);
    }
    return result;
}

GetVekDriveSpecialLocationResult specialLocations(const GetVekDriveSpecialLocationArg&)
{
    GetVekDriveSpecialLocationResult result;
    // Locations are keyed by path, so a company whose name and folder are equal gets one entry,
    // although roots() lists it twice.
    for (const DriveItem& root : drive::roots())
        result.locations[text(root.path)] = text(root.cloudPath);
    return result;
}

GetNseIdPathResult idPaths(const GetNseIdPathArg& argument)
{
    GetNseIdPathResult result;
    for (const std::string& fileId : argument.fileIds) {
        const DriveItem item = drive::itemOf(QString::fromStdString(fileId));
        // IDs that lead nowhere are left out, so the answer can be shorter than the request.
        // Callers can match entries by the file ID after the '@', since the group ID before it
        // consists of digits.
        if (item.path.isEmpty())
            continue;
        result.paths.emplace_back();
        result.paths.back().id = text(item.groupId + '@' + item.fileId);
        result.paths.back().name = text(item.cloudPath.section('/', -1));
    }
    result.code = result.paths.empty() ? NotFound : Success;
    return result;
}

VerifyItemResult verify(const VerifyItemArg& argument)
{
    VerifyItemResult result;
    result.code =
        QFileInfo::exists(drive::itemOf(QString::fromStdString(argument.id)).path) ? Success : NotFound;
    return result;
}

// Downloads nothing, because the drive's folders are on this machine.
ZarnIpcResult updateFolder(const UpdateVekDriveInfoListArg& argument)
{
    return result(drive::itemAt(QString::fromStdString(argument.path)).path.isEmpty() ? NotFound : Success);
}

// The argument is the bare path, not a serialized message. If nothing is found, the item's fields
// are empty but folderType is still "company", so callers have to look at the code first.
CloudItemResult itemOfCachePath(const std::string& path)
{
    CloudItemResult result;
    const DriveItem item = drive::itemAt(QString::fromStdString(path));
    result.code = item.path.isEmpty() ? NotFound : Success;
    result.cloudPath = text(item.cloudPath);
    result.locationPath = path;
    result.ids = result.fileId = text(item.fileId);
    result.groupId = text(item.groupId);
    result.folderType = item.isPersonal() ? "personal" : "company";
    result.companyId = text(item.companyId);
    return result;
}

// Returns the content of a folder of the user's own files, for the file dialog's page.
ZarnIpcResult filesIn(const QStringList& texts)
{
    // Without an argument, value(0) is an empty string, which means the root. A path that leads
    // out of the root comes back empty, and an empty path isn't a folder.
    const DriveItem folder = drive::personalItem(texts.value(0));
    if (!QFileInfo(folder.path).isDir())
        return result(NotFound);
    QJsonArray files;
    const QDir::Filters wanted = QDir::AllEntries | QDir::NoDotAndDotDot;
    for (const QFileInfo& file :
         QDir(folder.path).entryInfoList(wanted, QDir::DirsFirst | QDir::LocaleAware)) {
        // Looks the file up by its local path, so the IDs are the ones that the other methods
        // accept. The page can send "place" back as the argument to list a subfolder.
        const DriveItem item = drive::itemAt(file.filePath());
        files.append(QJsonObject{{"id", item.fileId},
                                 {"groupId", item.groupId},
                                 {"name", file.fileName()},
                                 {"place", item.cloudPath},
                                 {"path", file.filePath()},
                                 {"isFolder", file.isDir()},
                                 {"size", file.size()},
                                 {"time", file.lastModified().toMSecsSinceEpoch()}});
    }
    return result(Success,
                  {{"path", folder.path},
                   {"files", QString::fromUtf8(QJsonDocument(files).toJson(QJsonDocument::Compact))}});
}

// Returns the local path for a file in the user's own files, for the file dialog's page.
ZarnIpcResult placeFor(const QStringList& texts)
{
    const DriveItem item = drive::personalItem(texts.value(0));
    const QFileInfo file(item.path);
    // A bad name or an existing folder is refused before the parent folder is considered. The
    // check after this one has to test for an empty path itself, because the parent of an empty
    // path is the current folder, which exists.
    if (!platform::isPlainFileName(texts.value(0).section('/', -1)) || file.isDir())
        return result(NotFound);
    if (item.path.isEmpty() || !file.dir().exists())
        return result(NotFound, {{"isFolderMissing", "true"}});
    // Success doesn't mean that the file exists: the path for a new file is returned as well.
    return result(Success, {{"path", item.path}, {"exists", file.exists() ? "true" : "false"}});
}

} // namespace

void addDriveMethods(CloudService& service)
{
    // These two take a list of strings and are reached through Methods::call(). The others take
    // one message, or a plain string, through Methods::callWith(). Clients send these names, so a
    // name can't be changed here alone.
    service.methods.add("getDriveFiles", filesIn);
    service.methods.add("getDrivePlaceFor", placeFor);
    add(service, "getCompanyInfoList", companyList);
    add(service, "getWorkspaceStatus", workspaceStatus);
    add(service, "getCorpSpecial", companyGroups);
    add(service, "getFileIdByFilePath", fileIdOfPath);
    add(service, "getCloudFileInfo", fileInformation);
    add(service, "getSpreadControl", spreadControl);
    add(service, "getCloudItemByPath", itemOfPath);
    add(service, "getMultiAccountList", accountList);
    add(service, "getVekDriveSpecialLocation", specialLocations);
    add(service, "getNseIdPath", idPaths);
    add(service, "verifyItemExist", verify);
    add(service, "updateVekDriveInfoList", updateFolder);
    add(service, "getCloudItemInfoByCachePath", itemOfCachePath);
}
