#include "filedialog/DialogReports.h"
#include "filedialog/KFileDialogEx.h"
#include "filedialog/cloudpage/KCloudCtrl.h"
#include "filedialog/othercloud/KThirdCloudCtrl.h"
#include "platform/krt/kcmc.h"

#include <QFileInfo>

// Going to a place of the list.

void KFileDialogEx::onNavItemActivated(int id, int)
{
    const NavigationEntries entries = buildNavigationList();
    const int index = indexOfId(entries, id);
    if (index < 0 || entries[index].isForbidden ||
        (m_cloud.lockedId != NavigationId::None && id != m_cloud.lockedId))
        return;
    const NavigationEntry& entry = entries[index];
    const bool isCloud = !entry.location.isValid();
    fileDialogSendEvent("openfiledialog_side",
                        {{"dlgfrom", m_options.infoColFrom}, {"click", fileDialogLocationTypeName(id)}});
    if (id != NavigationId::MyCompanyDocuments)
        m_cloud.isCompanyDocumentsWanted = false;
    if (id == NavigationId::Pictures) {
        closeFor(&FileDialogResults::lumioPictureTriggered);
    } else if (id == NavigationId::Education) {
        m_options.host->pageValue("Education");
        m_face->end(false);
    } else if (!isCloud) {
        showPlace(entry);
    } else if (m_options.nseClickCallback && id != NavigationId::PersonalCloud) {
        m_options.nseClickCallback(this, dialogWindow());
    } else {
        m_face->switchPage(DialogPage::Cloud);
        const int views[] = {NavigationId::PersonalCloud, NavigationId::GroupSpace,
                             NavigationId::ReceivedShares};
        const auto view = std::find(std::begin(views), std::end(views), id);
        if (m_cloudCtrl && view != std::end(views))
            m_cloudCtrl->setViewIndex(int(view - std::begin(views)), krt::kcmc::support("ThirdCloudDisk"));
        m_face->selectNavigationItem(id);
    }
    if (m_face)
        leaveTeam(isCloud ? -1 : -2);
}

void KFileDialogEx::acceptCloudFile(const QString& fileId, const QString& path)
{
    m_results.openFromCloudWebview = true;
    m_locationReportPending = 1;
    m_results.cloudFileId = fileId;
    if (path.isEmpty())
        return;
    const bool isFolder = m_options.isOpenDirDialog || m_options.isOpenSaveFileDialog;
    (isFolder ? m_results.openDirResults : m_chosenPaths) = QStringList{path};
}

// Who opens such a file finds it in the provider's folder and has to know which one it is. Who saves one only
// needs the place.
void KFileDialogEx::acceptOtherCloudFile(const ThirdCloudChoice& choice)
{
    m_results.openFromThirdCloud = true;
    m_results.cloudFileId = choice.fileId;
    m_results.thirdCloudFileSize = choice.size;
    m_results.thirdCloudServerId = choice.svrId;
    m_results.thirdCloudCachePath = choice.path;
    m_chosenPaths = QStringList{m_request.isOpenDialog ? choice.name : choice.path};
}

void KFileDialogEx::showPlace(const NavigationEntry& entry)
{
    const bool isFolder = entry.location.kind() == DialogPlace::Folder;
    if (isFolder && !QFileInfo(entry.location.path()).isDir()) {
        m_face->showMessage(tr("Folder is not exist") + '\n' + entry.location.path(), tr("Notice"));
        syncNavigationToFolder(false);
        return;
    }
    if (m_face->currentPageKind() != DialogPage::Files)
        m_face->switchPage(DialogPage::Files);
    // Of several places in which the folder lies, the chosen one stays marked.
    m_face->selectNavigationItem(entry.id);
    if (!m_face->browseTo(entry.location))
        syncNavigationToFolder(false);
}
