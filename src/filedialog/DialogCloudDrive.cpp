#include "filedialog/DialogCloud.h"

#include "core/CloudUser.h"
#include "filedialog/CloudDriveRoots.h"
#include "filedialog/KFileDialogEx.h"
#include "platform/PathInside.h"
#include "platform/krt/product.h"
#include "services/cloud/vekdrivert.h"

#include <QDir>

// Rules of the cloud drive and of companies for the folder that is shown.

void DialogCloud::openFirstCompany()
{
    m_known.isFirstCompanyWanted = indexOfId(m_dialog.buildNavigationList(), NavigationId::FirstCompany) < 0;
    if (!m_known.isFirstCompanyWanted)
        m_dialog.onNavItemActivated(NavigationId::FirstCompany);
}

void DialogCloud::openCompanyDocuments()
{
    const bool isKnown = indexOfId(m_dialog.buildNavigationList(), NavigationId::MyCompanyDocuments) >= 0;
    m_known.isCompanyDocumentsWanted = !isKnown && isCompanyAccount();
    if (isKnown)
        m_dialog.openPlace(NavigationId::MyCompanyDocuments);
}

bool DialogCloud::findForeignAccount(FileDialogAccount& account) const
{
    const QString path = m_dialog.currentFolderPath();
    if (path.isEmpty() || m_known.accounts.isEmpty() || !hasSeveralAccounts())
        return false;
    const QString owner = cloudDriveRootLookup(path);
    const QString space = cloudDriveSpaceOfPath(path);
    if (owner.isEmpty() || space.isEmpty() || owner == corvane::cloudUserId())
        return false;
    for (const FileDialogAccount& other : m_known.accounts) {
        const bool isOwner = other.userId == owner &&
                             (space == "个人文档" ? other.companyId == "0" : other.companyName == space);
        if (isOwner) {
            account = other;
            return !other.isCurrent;
        }
    }
    return false;
}

FileDialogDriveNotice DialogCloud::driveNotice() const
{
    if (!face() || !krt::product::isWin10VekDriveModeOn() || !hasService() ||
        !cloudDriveIsUnderRoot(m_dialog.currentFolderPath()))
        return {};
    if (!vekdrivert::isSystemEnvCompatibleVekDrive())
        return {FileDialogDriveNotice::Reinstall};
    if (!isSignedIn())
        return {FileDialogDriveNotice::NotLoggedIn};
    FileDialogDriveNotice notice{FileDialogDriveNotice::NoAccess};
    return findForeignAccount(notice.account) ? notice : FileDialogDriveNotice();
}

QString DialogCloud::problemOfSavingIn(const QString& folder) const
{
    if (!krt::product::isWin10VekDriveModeOn())
        return {};
    const QString special = m_known.specialLocations.value(QDir::cleanPath(folder).toLower());
    switch (driveNotice().reason) {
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

QString DialogCloud::lockedFolder() const
{
    const NavigationEntries entries = m_dialog.buildNavigationList();
    const int locked = indexOfId(entries, m_known.lockedId);
    return locked < 0 ? QString() : entries[locked].location.path();
}

bool DialogCloud::leavesCompany(const QString& path) const
{
    if (m_known.lockedId == NavigationId::None)
        return false;
    const QString folder = lockedFolder();
    return folder.isEmpty() || !platform::liesInside(path, folder);
}

bool DialogCloud::leavesCompanyOnPage(const QString& path) const
{
    if (m_known.lockedId == NavigationId::None)
        return false;
    return lockedFolder().isEmpty() ? m_dialog.selectedNavigationId() != m_known.lockedId
                                    : leavesCompany(path);
}
