#include "core/PathHelpers.h"
#include "filedialog/CloudDriveRoots.h"
#include "filedialog/KFileDialogEx.h"
#include "platform/krt/product.h"
#include "services/cloud/vekdrivert.h"

#include <QDir>

// How the list of places goes with the folder that is shown, and what the cloud drive says of that folder.

QString KFileDialogEx::currentFolderPath() const
{
    return m_face ? m_face->currentPlace().path() : QString();
}

void KFileDialogEx::syncNavigationToFolder(bool storeLastPath)
{
    if (!m_isSyncEnabled)
        return;
    const DialogPlace place = m_face->currentPlace();
    const QString path = place.path();
    requestDriveInfoListUpdate(path);
    requestCloudItemByPath(path);
    m_cloud.lastSyncedFolder = path;
    if (storeLastPath && m_request.initialDir.isEmpty())
        m_request.initialDir = path;

    NavigationEntries entries = buildNavigationList();
    const int selected = indexOfId(entries, m_face->selectedNavigationId());
    if (selected >= 0 && entries[selected].matchDescendants && entries[selected].location.contains(place))
        return;
    std::stable_sort(
        entries.begin(), entries.end(),
        [](const NavigationEntry& first, const NavigationEntry& second) { return first.id < second.id; });
    const auto found = std::find_if(entries.begin(), entries.end(), [&](const NavigationEntry& entry) {
        return entry.location.isValid() &&
               (entry.location == place || (entry.matchDescendants && entry.location.contains(place)));
    });
    if (found != entries.end()) {
        m_face->selectNavigationItem(found->id);
    } else if (m_face->currentPageKind() == DialogPage::Files) {
        const int driveId = path.isEmpty() ? int(NavigationId::None) : cloudDriveFolderType(path);
        const bool isElsewhere = driveId == NavigationId::None && !path.isEmpty();
        m_face->selectNavigationItem(isElsewhere ? int(NavigationId::Computer) : driveId);
    }
}

void KFileDialogEx::openMyCompanyDoc()
{
    if (indexOfId(buildNavigationList(), NavigationId::MyCompanyDocuments) >= 0) {
        m_cloud.isCompanyDocumentsWanted = false;
        openPlace(NavigationId::MyCompanyDocuments);
    } else {
        m_cloud.isCompanyDocumentsWanted = isCompanyAccountInMultiAccount();
    }
}

bool KFileDialogEx::foreignAccountOfCurrentFolder(FileDialogAccount& account) const
{
    const QString path = currentFolderPath();
    if (path.isEmpty() || m_cloud.accounts.isEmpty() || !(isMultiAccountLogin() || isMultiUserIdLogin()))
        return false;
    const QString owner = cloudDriveRootLookup(path);
    const QString space = cloudDriveSpaceOfPath(path);
    if (owner.isEmpty() || space.isEmpty() || owner == currentCloudUserId())
        return false;
    for (const FileDialogAccount& other : m_cloud.accounts) {
        const bool isOwner = other.userId == owner &&
                             (space == "个人文档" ? other.companyId == "0" : other.companyName == space);
        if (isOwner) {
            account = other;
            return !other.isCurrent;
        }
    }
    return false;
}

FileDialogDriveNotice KFileDialogEx::driveNotice() const
{
    if (!m_face || !krt::product::isWin10VekDriveModeOn() || !hasCloudService() ||
        !cloudDriveIsUnderRoot(currentFolderPath()))
        return FileDialogDriveNotice::None;
    if (!vekdrivert::isSystemEnvCompatibleVekDrive())
        return FileDialogDriveNotice::Reinstall;
    FileDialogAccount account;
    if (!isCloudLogined())
        return FileDialogDriveNotice::NotLoggedIn;
    return foreignAccountOfCurrentFolder(account) ? FileDialogDriveNotice::NoAccess
                                                  : FileDialogDriveNotice::None;
}

bool KFileDialogEx::checkDriveSaveLocation(const QString& folder)
{
    if (!krt::product::isWin10VekDriveModeOn())
        return false;
    const QString drive = krt::product::getVEKDriveDisplayName();
    const QString special = m_cloud.specialLocations.value(QDir::cleanPath(folder).toLower());
    QString problem;
    switch (driveNotice()) {
    case FileDialogDriveNotice::NotLoggedIn:
        problem = tr("Cannot save to %1 without logging in. Please log in and try again").arg(drive);
        break;
    case FileDialogDriveNotice::NoAccess:
        problem =
            tr("The current directory does not support saving. Please change the account and try again.");
        break;
    case FileDialogDriveNotice::Reinstall:
        problem = tr("Failed to save. Please check the operation instructions.");
        break;
    case FileDialogDriveNotice::None:
        if (!special.isEmpty())
            problem = tr("%1 root directory does not support saving files. Please select another directory")
                          .arg(special);
    }
    if (problem.isEmpty())
        return false;
    m_face->showMessage(problem, drive);
    return true;
}
