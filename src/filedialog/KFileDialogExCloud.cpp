/*
 * Sends questions to the cloud service and turns the answers into changes of the places, the shown
 * folder and the file types. followServices() connects the signals and starts the first requests.
 * Requests go out through ask() with the name of a slot, which typically stores the answer in
 * m_cloud or m_team and then updates m_face. Some answers start further requests: the list of
 * companies leads to the workspace status and to the questions that can lock the dialog to one
 * company. A company's navigation id depends on its position in m_cloud.companies, so ids change
 * with that list.
 */
#include "apps/services/KRecentFileProxy.h"
#include "core/Capabilities.h"
#include "core/CloudUser.h"
#include "core/FileKinds.h"
#include "core/KCoreApplication.h"
#include "filedialog/CloudDriveRoots.h"
#include "filedialog/KFileDialogEx.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "runtime/JsonHelper.h"
#include "runtime/KxLoggerLite.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/messages/CloudMessages.h"

#include <QDir>
#include <QJsonArray>
#include <QJsonObject>

// What the dialog asks the cloud service, and what the answers change. They may come after the dialog is
// closed, and don't count then.

using namespace vek::zarn;

namespace {

constexpr int ClosedTeam = -2; // the settings of no group at all

QString text(const std::string& value)
{
    return QString::fromStdString(value);
}

// A missing key gives an empty string, which toLongLong() turns into 0; followTeamSecurity()
// doesn't accept 0 as a group.
QString valueOf(const std::map<std::string, std::string>& values, const char* key)
{
    const auto found = values.find(key);
    return found == values.end() ? QString() : text(found->second);
}

// Returns a default record if there is no service or nobody is signed in, so callers needn't test
// for either. The record is fetched anew at each call, because the login can change while the
// dialog is open.
KZarnIpcLoginCache login()
{
    KZarnIpcLoginCache record;
    if (KCloudSvrProxy* const cloud = corvane::cloudService(); cloud && cloud->isLogined())
        cloud->getUserLoginInfo(&record);
    return record;
}

bool hasCloudDocuments()
{
    return corvane::isSupported(corvane::CloudDocuments);
}

} // namespace

// Who is signed in.

bool KFileDialogEx::hasCloudService()
{
    return corvane::cloudService() != nullptr;
}

bool KFileDialogEx::isCloudLogined()
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    return cloud && cloud->isLogined();
}

QString KFileDialogEx::currentCloudUserId()
{
    return corvane::cloudUserId();
}

bool KFileDialogEx::isMultiAccountLogin()
{
    return login().isMultiAccount;
}

bool KFileDialogEx::isMultiUserIdLogin()
{
    return login().isMultiUserId;
}

bool KFileDialogEx::isCompanyAccountInMultiAccount()
{
    return login().isCompanyAccountInMultiAccount;
}

bool KFileDialogEx::isRoamingNotAutomatic()
{
    // Without a service this is false; with a service but nobody signed in it is true, whatever
    // the roaming mode.
    return hasCloudService() && (!isCloudLogined() || login().roamingMode != "auto");
}

bool KFileDialogEx::isIPAccessRestrictionSupported()
{
    // The switch is read once per process, so a later change has no effect until the program
    // restarts.
    static const bool isSupported = [] {
        krt::product::KRTRegInfo place;
        place.application = "VEKCloud";
        place.groupNames = QStringList{"usercenter"};
        return krt::product::getFuncSwitchState("isSupportIPAccessRestriction", true, place);
    }();
    return isSupported;
}

// The requests.

void KFileDialogEx::ask(const char* method, const QGenericArgument& argument, const char* answerSlot)
{
    // Without a service the request is dropped and the slot isn't called, so callers can't count
    // on an answer. A null slot also passes no receiver, for requests whose outcome isn't needed.
    if (KCloudSvrProxy* const cloud = corvane::cloudService())
        cloud->asynCallEx(method, argument, answerSlot ? this : nullptr, answerSlot);
}

void KFileDialogEx::followServices()
{
    KCoreApplication* const application = corvane::application();
    if (KRecentFileProxy* const recent = application ? application->recentFileProxy() : nullptr) {
        connect(recent, &KRecentFileProxy::sigRecentFoldersListChanged, this,
                &KFileDialogEx::onSigRecentFoldersListChanged);
        if (!recent->isRecordLoaded(FolderRecord))
            recent->loadRecentRecords(FolderRecord);
    }
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return;
    connect(cloud, &KCloudSvrProxy::loginStatusChanged, this, &KFileDialogEx::onLoginStateChanged);
    connect(cloud, &KCloudSvrProxy::userInfoChanged, this, &KFileDialogEx::onUserInfoChanged);
    // The event object is known only as a QObject here, so the connection goes by the text of the
    // signatures, which is checked at run time and not by the compiler.
    if (QObject* const events = cloud->zarnEventObject())
        connect(events, SIGNAL(signal_notifyActionsMapDefault(QMap<QString, QString>)), this,
                SLOT(onNotifyActionsMapDefault(QMap<QString, QString>)));
    requestMultiAccountList();
    requestVekDriveSpecialLocation();
    requestCompanies();
}

void KFileDialogEx::requestCompanies()
{
    if (!krt::kcmc::support("FileDialogTeam") &&
        !corvane::isSupported(corvane::CloudDocuments | corvane::CompanyUser))
        return;
    // A company account in a multi-account login skips the list and asks for the groups of its own
    // company, so m_cloud.companies isn't filled on this path.
    if (!isCompanyAccountInMultiAccount()) {
        requestCompanyInfoList();
        return;
    }
    KCompanyInfoCache company;
    corvane::cloudService()->getUserCompanyInfo(&company);
    requestCorpSpecial(company.companyId);
}

void KFileDialogEx::requestCompanyInfoList()
{
    const QString userId = currentCloudUserId();
    if (!hasCloudDocuments() || !isCloudLogined() || userId.isEmpty())
        return;
    GetCompanyInfoListArg argument;
    argument.userId = userId.toStdString();
    // The same status makes onGetCompanyInfoList() open the first company when the answer comes.
    if (m_options.statusAfterCreateCompany == 1)
        argument.extraParam["forceGetNewest"] = "1";
    ask("getCompanyInfoList", Q_ARG(GetCompanyInfoListArg, argument), "onGetCompanyInfoList");
}

void KFileDialogEx::requestWorkspaceStatus()
{
    if (m_request.isOpenDialog || !isIPAccessRestrictionSupported() || !hasCloudDocuments() ||
        !isCloudLogined() || currentCloudUserId().isEmpty())
        return;
    GetWorkspaceStatusArg argument;
    argument.statusList = {"active"};
    argument.fields = "name,role_id,logo,file_corp_icon";
    argument.extraParam = {{"forceGetFromServer", "true"}, {"onlyCache", "true"}, {"withPrivate", "true"}};
    ask("getWorkspaceStatus", Q_ARG(GetWorkspaceStatusArg, argument), "onGetWorkspaceStatus");
}

void KFileDialogEx::requestCorpSpecial(const QString& companyId)
{
    if (companyId.isEmpty() || !hasCloudDocuments())
        return;
    GetCorpSpecialArg argument;
    argument.companyId = companyId.toStdString();
    ask("getCorpSpecial", Q_ARG(GetCorpSpecialArg, argument), "onGetCorpSpecialInfo");
}

void KFileDialogEx::requestFileIdByFilePath()
{
    // Starts the chain that can end in lockNavigation(). A document without a path, or one that
    // isn't a cloud file, is never locked this way.
    const QString& path = m_request.originalFullName;
    if (path.isEmpty() || !corvane::checkIsCloudFile(path))
        return;
    GetFileIdByFilePathArg argument;
    argument.currentFilePath = path.toStdString();
    ask("getFileIdByFilePath", Q_ARG(GetFileIdByFilePathArg, argument), "onGetFileIdByFilePath");
}

bool KFileDialogEx::isInOwnDrive(const QString& path) const
{
    const QString userId = currentCloudUserId();
    // Being in a cloud drive isn't enough: the lookup must give the current user's id, so another
    // account's drive doesn't count.
    return !path.isEmpty() && krt::product::isWin10VekDriveModeOn() && isCloudLogined() &&
           !userId.isEmpty() && cloudDriveRootLookup(path) == userId;
}

void KFileDialogEx::requestCloudItemByPath(const QString& path)
{
    if (m_request.isOpenDialog || !isTeamSecuritySupported() || path == m_cloud.lastSyncedFolder)
        return;
    // Outside the user's own drive no answer is needed, so the team is left at once.
    if (!isInOwnDrive(path)) {
        leaveTeam(ClosedTeam);
        return;
    }
    GetCloudItemByPathArg argument;
    argument.path = path.toStdString();
    ask("getCloudItemByPath", Q_ARG(GetCloudItemByPathArg, argument), "onGetCloudItemByPath");
}

void KFileDialogEx::requestDriveInfoListUpdate(const QString& path)
{
    if (!isInOwnDrive(path))
        return;
    UpdateVekDriveInfoListArg argument;
    argument.path = path.toStdString();
    ask("updateVekDriveInfoList", Q_ARG(UpdateVekDriveInfoListArg, argument), nullptr);
}

void KFileDialogEx::requestMultiAccountList()
{
    const QString userId = currentCloudUserId();
    if (!krt::product::isWin10VekDriveModeOn() || userId.isEmpty() ||
        !(isMultiAccountLogin() || isMultiUserIdLogin()))
        return;
    GetMultiAccountListArg argument;
    argument.userId = userId.toStdString();
    ask("getMultiAccountList", Q_ARG(GetMultiAccountListArg, argument), "onGetMultiAccountList");
}

void KFileDialogEx::requestVekDriveSpecialLocation()
{
    const QString userId = currentCloudUserId();
    if (m_request.isOpenDialog || !krt::product::isWin10VekDriveModeOn() || !isCloudLogined() ||
        userId.isEmpty())
        return;
    GetVekDriveSpecialLocationArg argument;
    argument.userId = userId.toStdString();
    ask("getVekDriveSpecialLocation", Q_ARG(GetVekDriveSpecialLocationArg, argument),
        "onGetVekDriveSpecialLocation");
}

void KFileDialogEx::requestNseIdPath(const QString& cloudFileId)
{
    if (cloudFileId.isEmpty() || krt::product::isWin10VekDriveModeOn() || !isLastRecordEnabled())
        return;
    GetNseIdPathArg argument;
    argument.fileIds = {cloudFileId.toStdString()};
    ask("getNseIdPath", Q_ARG(GetNseIdPathArg, argument), "onGetNseIdPath");
}

// The answers.

void KFileDialogEx::onGetCompanyInfoList(bool ok, const QString&, const GetCompanyInfoListResult& result)
{
    if (!m_face)
        return;
    if (!ok || result.code != 0) {
        KxLoggerLite::writeInfo("KFileDialogEx", "onGetCompanyInfoList fail");
        return;
    }
    m_cloud.companies.clear();
    for (const CompanyItem& company : result.companies)
        m_cloud.companies.append({text(company.id), text(company.name)});
    // The lock holds a position, and the new list may order the companies differently. If the
    // locked company moves from index 2 to index 0, its id changes from FirstCompany + 2 to
    // FirstCompany. If it is missing from a list of three, the lock becomes FirstCompany + 3, one
    // past the last company.
    if (m_cloud.lockedId != NavigationId::None) {
        // Without that company there is no place left.
        const int id = navigationIdOf(m_cloud.lockedCompany);
        m_cloud.lockedId =
            id == NavigationId::None ? NavigationId::FirstCompany + m_cloud.companies.size() : id;
    }
    m_face->updateNavigation();
    // On this return isFirstCompanyWanted stays set, so a later answer can still fulfil the wish.
    if (companiesAnchor(buildNavigationList()) < 0)
        return;
    if (!m_cloud.companies.isEmpty()) {
        requestWorkspaceStatus();
        if (m_cloud.isFirstCompanyWanted || m_options.statusAfterCreateCompany == 1)
            onNavItemActivated(NavigationId::FirstCompany, 2);
    }
    m_cloud.isFirstCompanyWanted = false;
    // This has to follow the filling of m_cloud.companies: onGetSpreadControl() looks up the
    // company there and gives up if it is missing.
    requestFileIdByFilePath();
    if (krt::product::isWin10VekDriveModeOn())
        syncNavigationToFolder(false);
}

// With true, the present entries stay until an answer replaces them; with false, they are emptied
// at once and nothing is requested. onLoginStateChanged() uses both in turn after a sign-in, so
// that the companies of the previous login vanish before new ones are requested.
void KFileDialogEx::refreshCompanyItems(bool isReloaded)
{
    if (isReloaded) {
        requestCompanies();
        return;
    }
    m_cloud.companies.clear();
    m_cloud.forbiddenCompanies.clear();
    m_cloud.companyDocumentsGroup.clear();
    m_face->updateNavigation();
}

void KFileDialogEx::onGetWorkspaceStatus(bool ok, const QString&, const GetWorkspaceStatusResult& result)
{
    if (!ok || result.code != 0 || !m_face)
        return;
    // Starting from an empty map lifts the ban from companies that are no longer reported as
    // forbidden.
    m_cloud.forbiddenCompanies.clear();
    for (const WorkspaceStatus& workspace : result.workspaces) {
        // The value is a JSON array as text. For company "7",
        // [{"status":"ip_forbidden","reason":"x"}] stores "x" under "7". Other states are passed
        // over, and of several matching ones the last reason stays.
        const QByteArray states = valueOf(workspace.extraParam, "viewStatus").toUtf8();
        for (const QJsonValue& state : JsonHelper::convertByteArrayToQJsonArray(states)) {
            if (state["status"].toString() == "ip_forbidden")
                m_cloud.forbiddenCompanies[text(workspace.companyId)] = state["reason"].toString();
        }
    }
    m_face->updateNavigation();
    const NavigationEntries entries = buildNavigationList();
    const int selected = indexOfId(entries, m_face->selectedNavigationId());
    // The user is moved only if the selected place is itself forbidden, and then to the company
    // that the answer names.
    if (selected < 0 || !entries[selected].isForbidden)
        return;
    const int id = navigationIdOf(text(result.companyId));
    if (id != NavigationId::None)
        onNavItemActivated(id, 1);
}

int KFileDialogEx::navigationIdOf(const QString& companyId) const
{
    // The id "0" means the personal cloud and isn't looked up in the list. For the others the
    // position counts: the third company, at index 2, gets FirstCompany + 2.
    if (companyId == "0")
        return NavigationId::PersonalCloud;
    for (int index = 0; index < m_cloud.companies.size(); ++index) {
        if (m_cloud.companies[index].id == companyId)
            return NavigationId::FirstCompany + index;
    }
    return NavigationId::None;
}

void KFileDialogEx::onGetCorpSpecialInfo(bool, const QString&, const GetCorpSpecialResult& result)
{
    // Only the first group of type "corpspecial" counts. Without one, or if its id is empty, the
    // group that was known before is kept.
    const auto group = std::find_if(result.groups.begin(), result.groups.end(),
                                    [](const CorpGroup& group) { return group.type == "corpspecial"; });
    if (!m_face || result.code != 0 || group == result.groups.end() || group->id.empty())
        return;
    m_cloud.companyDocumentsGroup = text(group->id);
    m_face->updateNavigation();
    // onLoginStateChanged() may have set this wish before the group was known;
    // companyDocumentsGroup has its value only now.
    if (m_cloud.isCompanyDocumentsWanted)
        openMyCompanyDoc();
    if (krt::product::isWin10VekDriveModeOn())
        syncNavigationToFolder(false);
}

// Three questions tell whether the document that is saved has to stay in its company.

void KFileDialogEx::onGetFileIdByFilePath(bool ok, const QString&, const GetFileIdByFilePathResult& result)
{
    // A failed or empty answer ends the chain, and the dialog stays unlocked.
    if (!ok || result.code != 0 || result.fileId.empty())
        return;
    GetCloudFileInfoArg argument;
    argument.fileId = result.fileId;
    ask("getCloudFileInfo", Q_ARG(GetCloudFileInfoArg, argument), "onGetCloudFileInfo");
}

void KFileDialogEx::onGetCloudFileInfo(bool ok, const QString&, const GetCloudFileInfoResult& result)
{
    if (!ok || result.code != 0 || result.companyId.empty())
        return;
    GetSpreadControlArg argument;
    argument.companyIdList = {result.companyId};
    ask("getSpreadControl", Q_ARG(GetSpreadControlArg, argument), "onGetSpreadControl");
}

void KFileDialogEx::onGetSpreadControl(bool ok, const QString&, const GetSpreadControlResult& result)
{
    // The question named a single company, so the last entry of the answer is taken for it.
    if (!ok || result.code != 0 || !m_face || result.companies.empty() || !result.companies.back().isOn)
        return;
    const int id = navigationIdOf(text(result.companies.back().companyId));
    if (id < NavigationId::FirstCompany)
        return;
    // The service's id is kept beside the position, because onGetCompanyInfoList() needs it to
    // find the company again in a new list.
    m_cloud.lockedId = id;
    m_cloud.lockedCompany = text(result.companies.back().companyId);
    m_face->lockNavigation(id);
    m_face->selectNavigationItem(id);
    onNavItemActivated(id, 2);
    if (QWidget* const window = m_face->widget())
        window->setProperty("RestrictedCorpDoc", 1);
}

void KFileDialogEx::onGetMultiAccountList(bool, const QString&, const GetMultiAccountListResult& result)
{
    if (!m_face || result.code != 0 || result.accounts.empty())
        return;
    m_cloud.accounts.clear();
    for (const MultiAccountItem& item : result.accounts) {
        m_cloud.accounts.append({item.bIsCurrent, item.bIsCompanyAccount, text(item.userId),
                                 text(item.nickName), text(item.companyId), text(item.companyName),
                                 text(item.avatarUrl)});
    }
    m_face->updateNotice();
}

void KFileDialogEx::onGetVekDriveSpecialLocation(bool ok, const QString&,
                                                 const GetVekDriveSpecialLocationResult& result)
{
    if (!ok || result.code != 0 || result.locations.empty())
        return;
    // Keys are cleaned and in lower case: "/Drive/Team//A" becomes "/drive/team/a". A lookup
    // succeeds only with a path that is treated the same way.
    m_cloud.specialLocations.clear();
    for (const auto& [path, name] : result.locations)
        m_cloud.specialLocations[QDir::cleanPath(text(path)).toLower()] = text(name);
}

void KFileDialogEx::onGetNseIdPath(bool ok, const QString&, const GetNseIdPathResult& result)
{
    // The answer goes to the settings and not to the window, so m_face isn't needed. The user is
    // the one at the time of the answer, and without one nothing is stored.
    const QString userId = currentCloudUserId();
    if (!ok || result.code != 0 || result.paths.empty() || userId.isEmpty())
        return;
    krt::KVEKCloudSettings settings;
    settings.beginGroup("nse");
    settings.setValues({{"VekLastRecordId", text(result.paths.front().id)},
                        {"VekLastRecordName", text(result.paths.front().name)},
                        {"VekLastRecordUserId", userId}});
}

// Teams whose documents have to be secured.

void KFileDialogEx::onGetCloudItemByPath(bool ok, const QString&, const GetCloudItemByPathResult& result)
{
    if (!m_face || m_request.isOpenDialog || !isTeamSecuritySupported())
        return;
    // The person's own folders belong to no team.
    if (!ok || result.code != 0 || valueOf(result.extraParam, "privateGroupId") == text(result.groupId)) {
        // A failed answer counts like an own folder, so a team's types don't stay for a folder of
        // which nothing is known. If the answer has neither group id, both sides are empty and
        // compare equal, which leads here too.
        leaveTeam(ClosedTeam);
        return;
    }
    m_team.groupId = text(result.groupId).toLongLong();
    m_team.companyId = valueOf(result.extraParam, "companyId").toLongLong();
    m_team.isCorpSpecial = valueOf(result.extraParam, "groupType") == "corpspecial";
    if (result.extraParam.count("groupName"))
        m_team.groupName = valueOf(result.extraParam, "groupName");
    followTeamSecurity();
}

// Takes text such as "12@34@1": group 12, company 34, and a number that is nonzero for a
// "corpspecial" group. Returns 0 if the settings of a new team were fetched and applied, and -1
// otherwise, also if the team is the same as before.
int KFileDialogEx::onTeamFolderEntered(const QString& team)
{
    if (!m_face || m_request.isOpenDialog || !isTeamSecuritySupported())
        return -1;
    // The page may still tell of the folder that the person has just left.
    if (m_team.lastGroupId == ClosedTeam) {
        // Only one such message is swallowed: -2 becomes -1, so the next one is handled normally.
        m_team.lastGroupId = -1;
        return -1;
    }
    // The types stay until another team wants others.
    FileDialogTeam unknown;
    // This flag tells which types are shown now. If it were lost, applyTeamSecurity(false) for the
    // next team could see no change and leave the secured types in place.
    unknown.isSecurityOn = m_team.isSecurityOn;
    static_cast<FileDialogTeam&>(m_team) = unknown;
    const QStringList parts = team.split('@');
    if (parts.size() < 3)
        return -1;
    m_team.groupId = parts[0].toLongLong();
    m_team.companyId = parts[1].toLongLong();
    m_team.isCorpSpecial = parts[2].toInt();
    return followTeamSecurity() ? 0 : -1;
}

bool KFileDialogEx::followTeamSecurity()
{
    // The tests run from left to right, so the host is asked only about a positive id that differs
    // from the last one. If the query fails, lastGroupId keeps its value, and entering the same
    // folder again repeats the query.
    if (m_team.groupId == m_team.lastGroupId || m_team.groupId <= 0 || !m_options.host ||
        !m_options.host->queryPageState(m_team.groupId, &m_team.settings))
        return false;
    m_team.lastGroupId = m_team.groupId;
    applyTeamSecurity(m_team.settings.value("switch_state") == 1);
    return true;
}

void KFileDialogEx::applyTeamSecurity(bool isOn)
{
    // The window asks for it as soon as it shows other types.
    const bool wasOn = std::exchange(m_team.isSecurityOn, isOn);
    // Some programs have no secured format.
    if (isOn == wasOn || m_team.filters.isEmpty())
        return;
    if (isOn) {
        // The index has to be read before the list is replaced. If it is 3, turning security on
        // selects index 0 of the team's filters, and turning it off selects 3 of the usual ones
        // again.
        m_team.normalFilterIndex = m_face->fileTypeIndex();
        m_face->setFileTypes(m_team.filters, 0);
    } else {
        m_face->setFileTypes(m_allFilters, m_team.normalFilterIndex);
    }
    applyFilterExtension();
}

void KFileDialogEx::leaveTeam(qint64 lastGroupId)
{
    // This goes before the reset below, which overwrites isSecurityOn, the value by which
    // applyTeamSecurity() decides whether to bring the usual types back. lastGroupId changes only
    // if security was on, so a repeated call doesn't disturb it.
    if (m_team.isSecurityOn) {
        applyTeamSecurity(false);
        m_team.lastGroupId = lastGroupId;
    }
    static_cast<FileDialogTeam&>(m_team) = FileDialogTeam();
}

// What the services tell by themselves.

void KFileDialogEx::onSigRecentFoldersListChanged()
{
    if (!m_face)
        return;
    m_recentFolders = recentFolders();
    m_face->updateNavigation();
    syncNavigationToFolder(false);
}

void KFileDialogEx::onLoginStateChanged()
{
    if (!m_face || !hasCloudService())
        return;
    const bool isLogined = isCloudLogined();
    if (!isLogined) {
        m_cloud.accounts.clear();
        m_cloud.specialLocations.clear();
    }
    // A wish for synchronization that was waiting for the sign-in is carried out once, and before
    // cloudSyncInitialState() is read for the check box.
    if (isLogined && m_isCloudSyncWanted) {
        m_isCloudSyncWanted = false;
        saveCloudSyncFlag(true);
    }
    m_face->setCloudSyncChecked(cloudSyncInitialState());
    // The selection is read before refreshCompanyItems() updates the list, which might change it.
    const int selected = m_face->selectedNavigationId();
    const bool wasInCloud = selected == NavigationId::PersonalCloud || selected == NavigationId::ShareFolder;
    refreshCompanyItems(false);
    // The company's group has yet to be requested, so opening it is left to onGetCorpSpecialInfo()
    // or onNotifyActionsMapDefault().
    if (isLogined && wasInCloud && isCompanyAccountInMultiAccount())
        m_cloud.isCompanyDocumentsWanted = true;
    if (krt::product::isWin10VekDriveModeOn()) {
        // After a sign-in the selected place is opened again; after a sign-out the shown folder
        // tells which place it belongs to. Neither happens if the company's documents are about to
        // be opened instead.
        const int id = isLogined ? selected : cloudDriveFolderType(currentFolderPath());
        const bool isDrivePlace = id == NavigationId::PersonalCloud || id == NavigationId::ShareFolder;
        if (isDrivePlace && !m_cloud.isCompanyDocumentsWanted)
            onNavItemActivated(id, 0);
        requestMultiAccountList();
        requestVekDriveSpecialLocation();
    }
    if (isLogined)
        refreshCompanyItems(true);
    m_face->updateNotice();
}

void KFileDialogEx::onUserInfoChanged()
{
    if (!m_face || !isCloudLogined())
        return;
    refreshCompanyItems(true);
    if (!krt::product::isWin10VekDriveModeOn())
        return;
    // The personal cloud is opened again only if it is already shown, so a user who is elsewhere
    // isn't moved.
    if (cloudDrivePersonalPlace().contains(m_face->currentPlace()) && !isCompanyAccountInMultiAccount())
        onNavItemActivated(NavigationId::PersonalCloud, 0);
    requestMultiAccountList();
}

void KFileDialogEx::onNotifyActionsMapDefault(const QMap<QString, QString>& actions)
{
    // The same signal carries other actions too, which are ignored here.
    if (!m_face || actions["type"] != "driveCompanyFrameworkReady" || !krt::product::isWin10VekDriveModeOn())
        return;
    m_face->updateNavigation();
    if (m_cloud.isCompanyDocumentsWanted)
        openMyCompanyDoc();
}
