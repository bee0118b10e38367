/*
 * Sends the dialog's requests to the cloud service and decides which of them apply to the current
 * account, mode and kind of dialog. follow() connects the service's signals and then starts the
 * requests for the user's places, while onFolderShown() starts those for one folder. ask() names
 * the slot that receives an answer, so results arrive later through the event loop. Requests that
 * find out whether the document must stay in its company go through askForRule(), which marks that
 * rule as pending so that awaitRules() knows to wait.
 */
#include "filedialog/DialogCloud.h"

#include "apps/services/KRecentFileProxy.h"
#include "core/Capabilities.h"
#include "core/CloudUser.h"
#include "core/FileKinds.h"
#include "core/KCoreApplication.h"
#include "filedialog/CloudDriveRoots.h"
#include "filedialog/KFileDialogEx.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/messages/CloudMessages.h"

// The user, and the requests to the cloud service.

using namespace vek::zarn;

namespace {

// Gives a default-constructed cache if there is no service or nobody is signed in, so callers can
// read its flags without checking either first.
KZarnIpcLoginCache login()
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    return cloud && cloud->isLogined() ? corvane::cloudLogin() : KZarnIpcLoginCache();
}

constexpr int Patience = 3000; // in milliseconds

bool hasCloudDocuments()
{
    return corvane::isSupported(corvane::CloudDocuments);
}

} // namespace

DialogCloud::DialogCloud(KFileDialogEx& dialog)
    : m_dialog(dialog)
{}

FileDialogFace* DialogCloud::face() const
{
    return m_dialog.face();
}

void DialogCloud::onFolderShown(const QString& path)
{
    requestDriveInfoListUpdate(path);
    requestCloudItemByPath(path);
    // Must come after requestCloudItemByPath(), which skips a path equal to this one. Set earlier,
    // it would make every folder look as if it had been handled already.
    m_known.lastSyncedFolder = path;
    updateRoamingFiles();
}

void DialogCloud::updateRoamingFiles()
{
    // If the user isn't signed in or looks at another place, the flag stays set, and a later call
    // makes up for the update. onLoginStateChanged() sets it again, so recent files are updated at
    // most once per change of the sign-in.
    if (!m_areRoamingFilesOld || !isSignedIn() || face()->currentPlace() != DialogPlace::recent())
        return;
    m_areRoamingFilesOld = false;
    KRecentFileProxy* const recent = corvane::application()->recentFileProxy();
    if (recent)
        recent->updateRecentRoamingFiles(true, {}, false);
}

bool DialogCloud::hasService()
{
    return corvane::cloudService() != nullptr;
}

bool DialogCloud::isSignedIn()
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    return cloud && cloud->isLogined();
}

bool DialogCloud::hasSeveralAccounts()
{
    return login().isMultiAccount || login().isMultiUserId;
}

bool DialogCloud::isCompanyAccount()
{
    return login().isCompanyAccountInMultiAccount;
}

bool DialogCloud::isIPAccessRestrictionSupported()
{
    // The switch is read once per process, on the first call. A later change of it has no effect
    // until the program starts again.
    static const bool isSupported = [] {
        krt::product::KRTRegInfo place;
        place.application = "VEKCloud";
        place.groupNames = QStringList{"usercenter"};
        return krt::product::getFuncSwitchState("isSupportIPAccessRestriction", true, place);
    }();
    return isSupported;
}

QString DialogCloud::ask(const char* method, const QGenericArgument& argument, const char* answerSlot)
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return {};
    // Each request restarts the limit, also one without an answer slot. With requests at 0 s and 2
    // s, the limit ends at 5 s. awaitRules() waits no longer than what is left of it when it
    // begins.
    m_answerLimit.setRemainingTime(Patience);
    // Without a slot name no receiver is passed either; updateVekDriveInfoList is called like this
    // because its answer isn't used.
    return cloud->asynCallEx(method, argument, answerSlot ? this : nullptr, answerSlot);
}

void DialogCloud::follow()
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return;
    connect(cloud, &KCloudSvrProxy::loginStatusChanged, this, &DialogCloud::onLoginStateChanged);
    connect(cloud, &KCloudSvrProxy::userInfoChanged, this, &DialogCloud::onUserInfoChanged);
    // The events are available only as a plain QObject, so signal and slot are matched by their
    // written signatures. A wrong spelling would still compile, and the connection would fail at
    // run time.
    if (QObject* const events = cloud->zarnEventObject())
        connect(events, SIGNAL(signal_notifyActionsMapDefault(QMap<QString, QString>)), this,
                SLOT(onNotifyActionsMapDefault(QMap<QString, QString>)));
    // Set before the requests below, as onGetCompanyInfoList() reads it to open the first company.
    if (m_dialog.options().statusAfterCreateCompany == 1)
        m_known.isFirstCompanyWanted = true;
    requestMultiAccountList();
    requestVekDriveSpecialLocation();
    requestCompanies();
}

void DialogCloud::askForRule(const char* method, const QGenericArgument& argument, const char* answerSlot)
{
    // An empty ID means that nothing was sent. The rule then keeps its state: if it became
    // Pending, no answer would ever end that, and awaitRules() would use up its whole time limit.
    if (!ask(method, argument, answerSlot).isEmpty())
        m_companyRule = CompanyRule::Pending;
}

void DialogCloud::requestCompanies()
{
    if (!krt::kcmc::support("FileDialogTeam") &&
        !corvane::isSupported(corvane::CloudDocuments | corvane::CompanyUser))
        return;
    // Both branches lead to the rule for the document, by different ways. Here
    // onGetCompanyInfoList() goes on with requestFileIdByFilePath() once the list is there; a
    // company account needs no list and asks for the file at once.
    if (!isCompanyAccount()) {
        requestCompanyInfoList();
        return;
    }
    KCompanyInfoCache company;
    corvane::cloudService()->getUserCompanyInfo(&company);
    requestCorpSpecial(company.companyId);
    requestFileIdByFilePath();
}

void DialogCloud::requestCompanyInfoList()
{
    const QString userId = corvane::cloudUserId();
    if (!hasCloudDocuments() || !isSignedIn() || userId.isEmpty())
        return;
    GetCompanyInfoListArg argument;
    argument.userId = userId.toStdString();
    if (m_dialog.options().statusAfterCreateCompany == 1)
        argument.extraParam["forceGetNewest"] = "1";
    askForRule("getCompanyInfoList", Q_ARG(GetCompanyInfoListArg, argument), "onGetCompanyInfoList");
}

void DialogCloud::requestWorkspaceStatus()
{
    if (m_dialog.request().isOpenDialog || !isIPAccessRestrictionSupported() || !hasCloudDocuments() ||
        !isSignedIn() || corvane::cloudUserId().isEmpty())
        return;
    GetWorkspaceStatusArg argument;
    argument.statusList = {"active"};
    argument.fields = "name,role_id,logo,file_corp_icon";
    argument.extraParam = {{"forceGetFromServer", "true"}, {"onlyCache", "true"}, {"withPrivate", "true"}};
    ask("getWorkspaceStatus", Q_ARG(GetWorkspaceStatusArg, argument), "onGetWorkspaceStatus");
}

void DialogCloud::requestCorpSpecial(const QString& companyId)
{
    if (companyId.isEmpty() || !hasCloudDocuments())
        return;
    GetCorpSpecialArg argument;
    argument.companyId = companyId.toStdString();
    ask("getCorpSpecial", Q_ARG(GetCorpSpecialArg, argument), "onGetCorpSpecialInfo");
}

void DialogCloud::requestFileIdByFilePath()
{
    const QString& path = m_dialog.request().originalFullName;
    // For a document that is new or not in the cloud nothing is asked, and m_companyRule stays as
    // the last answer left it, or Known if there was none.
    if (path.isEmpty() || !corvane::checkIsCloudFile(path))
        return;
    GetFileIdByFilePathArg argument;
    argument.currentFilePath = path.toStdString();
    askForRule("getFileIdByFilePath", Q_ARG(GetFileIdByFilePathArg, argument), "onGetFileIdByFilePath");
}

bool DialogCloud::isInOwnDrive(const QString& path) const
{
    // The owner found for the path must be the current user. A folder of the same drive that
    // belongs to user 8 gives false while user 7 is signed in.
    const QString userId = corvane::cloudUserId();
    return !path.isEmpty() && krt::product::isWin10VekDriveModeOn() && isSignedIn() && !userId.isEmpty() &&
           cloudDriveRootLookup(path) == userId;
}

void DialogCloud::requestCloudItemByPath(const QString& path)
{
    // Showing the same folder again keeps its team and any call that is still pending for it.
    if (m_dialog.request().isOpenDialog || !isTeamSecuritySupported() || path == m_known.lastSyncedFolder)
        return;
    if (!isInOwnDrive(path)) {
        // Outside the user's own drive there is no team to wait for. Clearing the ID ends the wait
        // in awaitRules() even if an earlier call is still unanswered.
        m_teamCall.clear();
        leaveTeam(true);
        return;
    }
    GetCloudItemByPathArg argument;
    argument.path = path.toStdString();
    // The new ID replaces that of the previous folder. It is empty if nothing was sent, which
    // counts as nothing pending.
    m_teamCall = ask("getCloudItemByPath", Q_ARG(GetCloudItemByPathArg, argument), "onGetCloudItemByPath");
}

void DialogCloud::requestDriveInfoListUpdate(const QString& path)
{
    if (!isInOwnDrive(path))
        return;
    UpdateVekDriveInfoListArg argument;
    argument.path = path.toStdString();
    ask("updateVekDriveInfoList", Q_ARG(UpdateVekDriveInfoListArg, argument), nullptr);
}

void DialogCloud::requestMultiAccountList()
{
    const QString userId = corvane::cloudUserId();
    if (!krt::product::isWin10VekDriveModeOn() || userId.isEmpty() || !hasSeveralAccounts())
        return;
    GetMultiAccountListArg argument;
    argument.userId = userId.toStdString();
    ask("getMultiAccountList", Q_ARG(GetMultiAccountListArg, argument), "onGetMultiAccountList");
}

void DialogCloud::requestVekDriveSpecialLocation()
{
    const QString userId = corvane::cloudUserId();
    // problemOfSavingIn() is what uses these locations, so a dialog for opening files doesn't
    // request them.
    if (m_dialog.request().isOpenDialog || !krt::product::isWin10VekDriveModeOn() || !isSignedIn() ||
        userId.isEmpty())
        return;
    GetVekDriveSpecialLocationArg argument;
    argument.userId = userId.toStdString();
    ask("getVekDriveSpecialLocation", Q_ARG(GetVekDriveSpecialLocationArg, argument),
        "onGetVekDriveSpecialLocation");
}

#include "moc_DialogCloud.cpp"
