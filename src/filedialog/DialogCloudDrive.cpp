/*
 * Decides whether the dialog can save in a folder, from its owner in the cloud drive, the user's
 * accounts and the company the document must stay in. driveNotice() finds the reason and
 * problemOfSavingIn() words it, while leavesCompany() and leavesCompanyOnPage() compare a path
 * with the locked company. They read what the service's answers have stored in m_known, so call
 * awaitRules() before relying on the company checks. The functions that open a company's places
 * set a flag there if the place isn't known yet, and the answers act on it later.
 */
#include "filedialog/DialogCloud.h"

#include "core/CloudUser.h"
#include "core/FileKinds.h"
#include "core/PathHelpers.h"
#include "filedialog/CloudDriveRoots.h"
#include "filedialog/DialogRecords.h"
#include "filedialog/KFileDialogEx.h"
#include "platform/PathInside.h"
#include "platform/krt/product.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/vekdrivert.h"

#include <QCoreApplication>
#include <QDir>
#include <QTimer>

// Rules of the cloud drive and of companies for folders.

void DialogCloud::openFirstCompany()
{
    m_known.isFirstCompanyWanted = indexOfId(m_dialog.buildNavigationList(), NavigationId::FirstCompany) < 0;
    if (!m_known.isFirstCompanyWanted)
        m_dialog.onNavItemActivated(NavigationId::FirstCompany);
}

void DialogCloud::openCompanyDocuments()
{
    const bool isKnown = indexOfId(m_dialog.buildNavigationList(), NavigationId::MyCompanyDocuments) >= 0;
    // Only a company account waits for this place. For other accounts the call also cancels an
    // earlier wish.
    m_known.isCompanyDocumentsWanted = !isKnown && isCompanyAccount();
    if (isKnown)
        m_dialog.openPlace(NavigationId::MyCompanyDocuments);
}

bool DialogCloud::findForeignAccount(const QString& folder, FileDialogAccount& account) const
{
    if (folder.isEmpty() || m_known.accounts.isEmpty() || !hasSeveralAccounts())
        return false;
    const QString owner = cloudDriveRootLookup(folder);
    const QString space = cloudDriveSpaceOfPath(folder);
    if (owner.isEmpty() || space.isEmpty() || owner == corvane::cloudUserId())
        return false;
    for (const FileDialogAccount& other : m_known.accounts) {
        // The owner alone isn't enough, as one user ID can appear with several companies. The
        // space for personal documents matches the entry with company ID "0"; any other space must
        // equal the company's name.
        const bool isOwner = other.userId == owner &&
                             (space == "个人文档" ? other.companyId == "0" : other.companyName == space);
        if (isOwner) {
            account = other;
            // The account is filled in even when it is the current one and the result is false, so
            // callers must go by the result.
            return !other.isCurrent;
        }
    }
    return false;
}

FileDialogDriveNotice DialogCloud::driveNotice(const QString& folder) const
{
    if (!face() || !krt::product::isWin10VekDriveModeOn() || !hasService() || !cloudDriveIsUnderRoot(folder))
        return {};
    // The order matters: a drive that doesn't work on this system is reported before a missing
    // sign-in, and only a signed-in user can have the wrong account.
    if (!vekdrivert::isSystemEnvCompatibleVekDrive())
        return {FileDialogDriveNotice::Reinstall};
    if (!isSignedIn())
        return {FileDialogDriveNotice::NotLoggedIn};
    FileDialogDriveNotice notice{FileDialogDriveNotice::NoAccess};
    return findForeignAccount(folder, notice.account) ? notice : FileDialogDriveNotice();
}

QString DialogCloud::problemOfSavingIn(const QString& folder) const
{
    if (!krt::product::isWin10VekDriveModeOn())
        return {};
    // Only the special folder itself is found, not those below it: "d:/drive/team" matches,
    // "d:/drive/team/a" doesn't. It is reported last, after any problem with the drive or account.
    const QString special = m_known.specialLocations.value(QDir::cleanPath(folder).toLower());
    switch (driveNotice(folder).reason) {
    case FileDialogDriveNotice::NotLoggedIn:
        return KFileDialogEx::tr("Cannot save to %1 without logging in. Please log in and try again")
            .arg(krt::product::getVEKDriveDisplayName());
    case FileDialogDriveNotice::NoAccess:
        return KFileDialogEx::tr(
            "The current directory does not support saving. Please change the account and try again.");
    case FileDialogDriveNotice::Reinstall:
        return KFileDialogEx::tr("Failed to save. Please check the operation instructions.");
    case FileDialogDriveNotice::None:
        break;
    }
    return special.isEmpty()
               ? QString()
               : KFileDialogEx::tr(
                     "%1 root directory does not support saving files. Please select another directory")
                     .arg(special);
}

// Returns whether the document is in the cloud and not among the user's own files.
bool DialogCloud::canBeCompanys(const QString& document) const
{
    if (document.isEmpty() || !corvane::checkIsCloudFile(document))
        return false;
    const QString space = cloudDriveSpaceOfPath(document);
    // In drive mode a cloud document whose space is unknown gives an empty string here and thus
    // true: it is treated as possibly a company's, and awaitRules() waits for the rule.
    if (!space.isEmpty() || krt::product::isWin10VekDriveModeOn())
        return space != "个人文档";
    return !corvane::isInsideFolder(document, corvane::cloudLogin().syncFileRootPath);
}

bool DialogCloud::awaitRules()
{
    const bool isRuleNeeded = canBeCompanys(m_dialog.request().originalFullName);
    // Starts the chain of requests again; the rule becomes Pending and the time limit starts anew
    // if a request is sent.
    if (isRuleNeeded && m_companyRule == CompanyRule::Failed)
        requestCompanies();
    const auto isCompanyRuleKnown = [&] {
        // A locked company is enough of an answer, even while a repeated request is pending or has
        // failed.
        return !isRuleNeeded || !m_known.lockedCompany.isEmpty() || m_companyRule == CompanyRule::Known;
    };
    const auto isWaiting = [&] {
        return !m_teamCall.isEmpty() || (!isCompanyRuleKnown() && m_companyRule == CompanyRule::Pending);
    };
    QTimer limit;
    limit.setSingleShot(true);
    // Counts from the latest request: if that was sent 1 s ago, 2000 ms are left. An expired limit
    // gives 0. The timer is also what wakes the loop below when no other event arrives.
    limit.start(int(m_answerLimit.remainingTime()));
    // The answers arrive as events, so the slots run inside this loop and change the members
    // tested here. User input is held back meanwhile, so nobody can operate the dialog halfway
    // through saving.
    while (isWaiting() && limit.isActive())
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents | QEventLoop::WaitForMoreEvents);
    // Who has no company can save everywhere, also if the cloud service doesn't answer.
    return isCompanyRuleKnown() || (!isCompanyAccount() && DialogRecords::hadNoCompany());
}

// Returns whether the place belongs to the company that the document must not leave.
bool DialogCloud::isInLockedCompany(int id) const
{
    // While nothing is locked, lockedId is None as well; without the first test an unknown place
    // would count as locked.
    if (!isCompanyAccount())
        return id != NavigationId::None && id == m_known.lockedId;
    KCompanyInfoCache company;
    corvane::cloudService()->getUserCompanyInfo(&company);
    return company.companyId == m_known.lockedCompany &&
           (id == NavigationId::MyCompanyDocuments || id == NavigationId::TeamDocuments);
}

QString DialogCloud::lockedFolder() const
{
    const bool isAccountOfCompany = isCompanyAccount();
    const int id = isAccountOfCompany ? int(NavigationId::TeamDocuments) : m_known.lockedId;
    const NavigationEntries entries = m_dialog.buildNavigationList();
    const int locked = indexOfId(entries, id);
    if (locked < 0 || !isInLockedCompany(id))
        return {};
    const DialogPlace& place = entries[locked].location;
    // A company account has no entry for the whole company, so the parent of its team documents
    // stands for it: "X/Teams" gives "X", which also covers folders beside "Teams".
    return (isAccountOfCompany ? place.parent() : place).path();
}

bool DialogCloud::leavesCompany(const QString& path) const
{
    if (m_known.lockedCompany.isEmpty())
        return false;
    // Without a folder of the company, a document "D:/A/B/x.doc" can be saved in "D:/A/B" and
    // below, but not in "D:/A".
    const QString folder = lockedFolder();
    // If the company has no folder here, only that of the document is known to belong to it.
    return !platform::liesInside(
        path, folder.isEmpty() ? QFileInfo(m_dialog.request().originalFullName).path() : folder);
}

bool DialogCloud::leavesCompanyOnPage(const QString& path) const
{
    // If the company has no folder here but its place is selected, the path can't prove anything,
    // so the selection decides. Otherwise the path is checked as usual.
    const bool isCompanyOpen = lockedFolder().isEmpty() && isInLockedCompany(m_dialog.selectedNavigationId());
    return !isCompanyOpen && leavesCompany(path);
}
