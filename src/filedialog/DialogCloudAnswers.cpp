/*
 * Takes in the cloud service's answers and notifications, stores them in m_known and brings the
 * dialog up to date. The rule for the document's company is found in a chain: file ID, file info,
 * then spread control, preceded by the company list for an account that isn't a company's. Each
 * step sets m_companyRule from its answer before the next request can make it pending again. A
 * change of the sign-in empties the lists and, if the user is signed in, requests them anew.
 * Company navigation IDs are positions in m_known.companies, so they hold only until that list
 * changes.
 */
#include "filedialog/DialogCloud.h"

#include "core/CloudUser.h"
#include "filedialog/CloudDriveRoots.h"
#include "filedialog/CloudText.h"
#include "filedialog/DialogRecords.h"
#include "filedialog/KFileDialogEx.h"
#include "filedialog/cloudpage/KCloudCtrl.h"
#include "platform/krt/product.h"
#include "runtime/JsonHelper.h"
#include "runtime/KxLoggerLite.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/messages/CloudMessages.h"

#include <QDir>
#include <QJsonArray>
#include <QJsonObject>

// The cloud service's answers and notifications.

using namespace vek::zarn;

void DialogCloud::onGetCompanyInfoList(bool ok, const QString&, const GetCompanyInfoListResult& result)
{
    // Set before any return, because awaitRules() may be waiting for this answer and would
    // otherwise still see Pending.
    m_companyRule = ok && result.code == 0 ? CompanyRule::Known : CompanyRule::Failed;
    if (!face())
        return;
    if (m_companyRule == CompanyRule::Failed) {
        KxLoggerLite::writeInfo("KFileDialogEx", "onGetCompanyInfoList fail");
        return;
    }
    // awaitRules() falls back on DialogRecords when the service gives no answer about the
    // document.
    DialogRecords::saveCompanyMembership(!result.companies.empty());
    m_known.companies.clear();
    for (const CompanyItem& company : result.companies)
        m_known.companies.append({text(company.id), text(company.name)});
    if (m_known.lockedId != NavigationId::None) {
        // If the user isn't in that company any more, no place can be chosen.
        const int id = navigationIdOf(m_known.lockedCompany);
        // The new list may have shifted the locked company. If it was third of three and the first
        // is gone, FirstCompany + 2 becomes FirstCompany + 1. If the locked company itself is gone
        // and two remain, the ID becomes FirstCompany + 2, one past the last company, so it
        // matches none of them while the lock stays on.
        m_known.lockedId =
            id == NavigationId::None ? NavigationId::FirstCompany + m_known.companies.size() : id;
    }
    face()->updateNavigation();
    if (!m_known.companies.isEmpty()) {
        // Companies are known but the navigation doesn't offer them. isFirstCompanyWanted isn't
        // cleared on this way out, so a later list can still fulfil it.
        if (indexOfId(m_dialog.buildNavigationList(), NavigationId::FirstCompany) < 0)
            return;
        requestWorkspaceStatus();
        if (m_known.isFirstCompanyWanted)
            m_dialog.onNavItemActivated(NavigationId::FirstCompany);
    }
    // Also reached with an empty list: a user without companies has no first company to wait for.
    m_known.isFirstCompanyWanted = false;
    // The rule is Known at this point only as far as the list goes; for a document in the cloud
    // this request makes it Pending again.
    requestFileIdByFilePath();
    if (krt::product::isWin10VekDriveModeOn())
        m_dialog.syncNavigationToFolder(false);
}

void DialogCloud::refreshCompanyItems(bool isReloaded)
{
    // A reload leaves the old items visible until the answers replace them. Otherwise they are
    // dropped at once and nothing is requested, which suits a change of user.
    if (isReloaded) {
        requestCompanies();
        return;
    }
    m_known.companies.clear();
    m_known.forbiddenCompanies.clear();
    m_known.companyDocumentsGroup.clear();
    face()->updateNavigation();
}

void DialogCloud::onGetWorkspaceStatus(bool ok, const QString&, const GetWorkspaceStatusResult& result)
{
    if (!ok || result.code != 0 || !face())
        return;
    // Starting from an empty map removes companies that are no longer forbidden.
    m_known.forbiddenCompanies.clear();
    for (const WorkspaceStatus& workspace : result.workspaces) {
        // The value is itself JSON text, an array of states. With [{"status": "ip_forbidden",
        // "reason": "x"}] the company is stored with the reason "x"; other states are skipped. If
        // several match, the last reason stays.
        const QByteArray states = valueOf(workspace.extraParam, "viewStatus").toUtf8();
        for (const QJsonValue& state : JsonHelper::convertByteArrayToQJsonArray(states)) {
            if (state["status"].toString() == "ip_forbidden")
                m_known.forbiddenCompanies[text(workspace.companyId)] = state["reason"].toString();
        }
    }
    face()->updateNavigation();
    // Built again after the map has changed, so that isForbidden reflects this answer. The dialog
    // moves to the company named in the result only if the selected place is forbidden.
    const NavigationEntries entries = m_dialog.buildNavigationList();
    const int selected = indexOfId(entries, face()->selectedNavigationId());
    if (selected < 0 || !entries[selected].isForbidden)
        return;
    const int id = navigationIdOf(text(result.companyId));
    if (id != NavigationId::None)
        m_dialog.onNavItemActivated(id);
}

int DialogCloud::navigationIdOf(const QString& companyId) const
{
    // The ID "0" stands for the user's own files and is never looked up in the list. Otherwise the
    // position counts: the company at index 2 gets FirstCompany + 2.
    if (companyId == "0")
        return NavigationId::PersonalCloud;
    for (int index = 0; index < m_known.companies.size(); ++index) {
        if (m_known.companies[index].id == companyId)
            return NavigationId::FirstCompany + index;
    }
    return NavigationId::None;
}

void DialogCloud::onGetCorpSpecialInfo(bool, const QString&, const GetCorpSpecialResult& result)
{
    const auto group = std::find_if(result.groups.begin(), result.groups.end(),
                                    [](const CorpGroup& group) { return group.type == "corpspecial"; });
    if (!face() || result.code != 0 || group == result.groups.end() || group->id.empty())
        return;
    m_known.companyDocumentsGroup = text(group->id);
    face()->updateNavigation();
    // Tries the waiting request again. openCompanyDocuments() clears the wish if the navigation
    // now has the entry, and otherwise keeps it for the next attempt in a company account.
    if (m_known.isCompanyDocumentsWanted)
        openCompanyDocuments();
    if (krt::product::isWin10VekDriveModeOn())
        m_dialog.syncNavigationToFolder(false);
}

// The next three answers find out whether the document must stay in its company. A document that isn't in the
// cloud any more belongs to no company, unlike one about which the service can't tell anything.

DialogCloud::CompanyRule DialogCloud::ruleAfter(bool ok, int code)
{
    // With ok set, code 1 gives Known and code 2 gives Failed; without ok the result is Failed
    // whatever the code.
    constexpr int success = 0;
    constexpr int notFound = 1;
    return ok && (code == success || code == notFound) ? CompanyRule::Known : CompanyRule::Failed;
}

void DialogCloud::onGetFileIdByFilePath(bool ok, const QString&, const GetFileIdByFilePathResult& result)
{
    m_companyRule = ruleAfter(ok, result.code);
    // A document that wasn't found ends the chain here with the rule Known. If the next request is
    // sent, the rule is Pending again before this slot returns, so awaitRules() doesn't stop
    // between the steps.
    if (!ok || result.code != 0 || result.fileId.empty())
        return;
    GetCloudFileInfoArg argument;
    argument.fileId = result.fileId;
    askForRule("getCloudFileInfo", Q_ARG(GetCloudFileInfoArg, argument), "onGetCloudFileInfo");
}

void DialogCloud::onGetCloudFileInfo(bool ok, const QString&, const GetCloudFileInfoResult& result)
{
    m_companyRule = ruleAfter(ok, result.code);
    // The ID of the user's own files is 0.
    if (!ok || result.code != 0 || result.companyId.empty() || result.companyId == "0")
        return;
    GetSpreadControlArg argument;
    argument.companyIdList = {result.companyId};
    askForRule("getSpreadControl", Q_ARG(GetSpreadControlArg, argument), "onGetSpreadControl");
}

void DialogCloud::onGetSpreadControl(bool ok, const QString&, const GetSpreadControlResult& result)
{
    // Stricter than ruleAfter(): code 1 counts as a failure here, since the company is already
    // known to exist and only its setting is asked for.
    m_companyRule = ok && result.code == 0 ? CompanyRule::Known : CompanyRule::Failed;
    if (m_companyRule == CompanyRule::Failed || !face() || result.companies.empty() ||
        !result.companies.back().isOn)
        return;
    const QString company = text(result.companies.back().companyId);
    const int id = navigationIdOf(company);
    // For a personal account the lock needs a company from the list. One that is locked already
    // isn't handled again, so a repeated answer doesn't move the user away from the folder shown.
    if (!isCompanyAccount() && (id < NavigationId::FirstCompany || id == m_known.lockedId))
        return;
    // From here on leavesCompany() checks paths, even if the navigation can't be locked below.
    m_known.lockedCompany = company;
    // A company account has several places in its company and none for all of it, and some dialogs can't open
    // companies. Only saving is limited there.
    if (!isCompanyAccount() && canOpenCompany(id)) {
        m_known.lockedId = id;
        face()->lockNavigation(id);
        face()->selectNavigationItem(id);
        // A folder inside the company stays open; it isn't replaced by the company's top folder.
        if (!isInside(id))
            m_dialog.onNavItemActivated(id);
    }
    if (QWidget* const window = face()->widget())
        window->setProperty("RestrictedCorpDoc", 1);
}

void DialogCloud::onGetMultiAccountList(bool, const QString&, const GetMultiAccountListResult& result)
{
    // A failed or empty answer keeps the accounts known so far.
    if (!face() || result.code != 0 || result.accounts.empty())
        return;
    m_known.accounts.clear();
    for (const MultiAccountItem& item : result.accounts) {
        m_known.accounts.append({item.bIsCurrent, item.bIsCompanyAccount, text(item.userId),
                                 text(item.nickName), text(item.companyId), text(item.companyName),
                                 text(item.avatarUrl)});
    }
    face()->updateNotice();
}

void DialogCloud::onGetVekDriveSpecialLocation(bool ok, const QString&,
                                               const GetVekDriveSpecialLocationResult& result)
{
    if (!ok || result.code != 0 || result.locations.empty())
        return;
    m_known.specialLocations.clear();
    // problemOfSavingIn() builds its key in the same way, and both must stay alike.
    // "D:/Drive/Team/" is stored as "d:/drive/team", so case and a trailing slash don't matter.
    for (const auto& [path, name] : result.locations)
        m_known.specialLocations[QDir::cleanPath(text(path)).toLower()] = text(name);
}

// Returns whether the company has a folder in the cloud drive or the program has a page that can show it.
bool DialogCloud::canOpenCompany(int id) const
{
    const NavigationEntries entries = m_dialog.buildNavigationList();
    const int index = indexOfId(entries, id);
    const KCloudCtrl* const page = m_dialog.cloudCtrl();
    return index >= 0 && (entries[index].location.isValid() || (page && page->hasOwnPage()));
}

// Returns whether the dialog shows a folder of the place, in which the user may want to save.
bool DialogCloud::isInside(int id) const
{
    const NavigationEntries entries = m_dialog.buildNavigationList();
    const int index = indexOfId(entries, id);
    return index >= 0 && entries[index].location.contains(face()->currentPlace());
}

void DialogCloud::onLoginStateChanged()
{
    if (!face() || !hasService())
        return;
    const bool isIn = isSignedIn();
    if (!isIn) {
        m_known.accounts.clear();
        m_known.specialLocations.clear();
    }
    if (isIn && m_isSyncWanted) {
        // The sign-in that onSyncClicked() asked for has happened. The choice is saved before the
        // check box is set from isSyncInitiallyOn() below.
        m_isSyncWanted = false;
        saveSyncFlag(true);
    }
    face()->setCloudSyncChecked(isSyncInitiallyOn());
    // Read before refreshCompanyItems() rebuilds the navigation, which could change the selection.
    const int selected = face()->selectedNavigationId();
    const bool wasInCloud = selected == NavigationId::PersonalCloud || selected == NavigationId::ShareFolder;
    refreshCompanyItems(false);
    // The selected cloud place gives way to the company's documents, which may not be known yet;
    // onGetCorpSpecialInfo() opens them when they are.
    if (isIn && wasInCloud && isCompanyAccount())
        m_known.isCompanyDocumentsWanted = true;
    m_areRoamingFilesOld = true;
    updateRoamingFiles();
    if (krt::product::isWin10VekDriveModeOn()) {
        // After a sign-in the place selected before counts. After a sign-out it is derived from
        // the folder that is still shown.
        const int id = isIn ? selected : cloudDriveFolderType(m_dialog.currentFolderPath());
        const bool isDrivePlace = id == NavigationId::PersonalCloud || id == NavigationId::ShareFolder;
        // Nothing is opened if the company's documents are about to be, or if the dialog already
        // shows a folder of the place.
        if (isDrivePlace && !m_known.isCompanyDocumentsWanted && !isInside(id))
            m_dialog.onNavItemActivated(id);
        requestMultiAccountList();
        requestVekDriveSpecialLocation();
    }
    // Fills the lists emptied above. After a sign-out they stay empty.
    if (isIn)
        refreshCompanyItems(true);
    face()->updateNotice();
}

void DialogCloud::onUserInfoChanged()
{
    if (!face() || !isSignedIn())
        return;
    refreshCompanyItems(true);
    if (!krt::product::isWin10VekDriveModeOn())
        return;
    m_dialog.syncNavigationToFolder(false);
    face()->updateNotice();
    requestMultiAccountList();
}

void DialogCloud::onNotifyActionsMapDefault(const QMap<QString, QString>& actions)
{
    if (!face() || actions["type"] != "driveCompanyFrameworkReady" || !krt::product::isWin10VekDriveModeOn())
        return;
    // The drive's company folders may only now have entries in the navigation, so a wish for the
    // company's documents is tried once more.
    face()->updateNavigation();
    if (m_known.isCompanyDocumentsWanted)
        openCompanyDocuments();
}
