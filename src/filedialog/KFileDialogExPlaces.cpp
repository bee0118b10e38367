#include "filedialog/DialogCloud.h"
#include "filedialog/DialogReports.h"
#include "filedialog/DriveAnswer.h"
#include "filedialog/IFileDialogHostEx.h"
#include "filedialog/KFileDialogEx.h"
#include "filedialog/cloudpage/KCloudCtrl.h"
#include "filedialog/othercloud/KThirdCloudCtrl.h"
#include "platform/krt/kcmc.h"

#include <algorithm>
#include <tuple>

// Opening a place of the list.

namespace {

// Returns whether the program may open the place itself, by nseClickCallback.
bool isForNseCallback(int id)
{
    return id == NavigationId::TeamCircle || id == NavigationId::ShareFolder ||
           id == NavigationId::MyCompanyDocuments || id == NavigationId::TeamDocuments;
}

} // namespace

bool KFileDialogEx::canOpenInCloud(const NavigationEntry& entry) const
{
    if (m_options.nseClickCallback && isForNseCallback(entry.id))
        return true;
    if (!m_cloudCtrl || entry.id == NavigationId::PersonalCloud)
        return m_cloudCtrl;
    // A document that must be saved in this place needs it, even if the page can't open locations.
    const bool isLocked = entry.id == m_cloud->known().lockedId;
    return m_cloudCtrl->hasOwnPage() &&
           (entry.recordName.isEmpty() || isLocked || m_cloudCtrl->opensLocations());
}

void KFileDialogEx::onNavItemActivated(int id)
{
    const NavigationEntries entries = buildNavigationList();
    const int index = indexOfId(entries, id);
    const int lockedId = m_cloud->known().lockedId;
    if (index < 0 || entries[index].isForbidden || (lockedId != NavigationId::None && id != lockedId))
        return;
    const NavigationEntry& entry = entries[index];
    const bool isCloud = !entry.location.isValid();
    fileDialogSendEvent("openfiledialog_side",
                        {{"dlgfrom", m_options.infoColFrom}, {"click", fileDialogLocationTypeName(id)}});
    if (id != NavigationId::MyCompanyDocuments)
        m_cloud->forgetWantedPlaces();
    const auto shown = [this] {
        return std::make_tuple(m_face->currentPageKind(), m_face->currentPlace(), m_cloudPlaceId);
    };
    const auto before = shown();
    if (id == NavigationId::Pictures) {
        closeFor(&FileDialogResults::lumioPictureTriggered);
    } else if (id == NavigationId::Education) {
        m_options.host->pageValue("Education");
        m_face->end(false);
    } else if (!isCloud) {
        showPlace(entry);
    } else if (m_options.nseClickCallback && isForNseCallback(id)) {
        m_options.nseClickCallback(this, dialogWindow());
    } else {
        showCloudPage(entry);
    }
    // Choosing the same place again doesn't leave its team.
    if (m_face && shown() != before)
        m_cloud->leaveTeam(!isCloud);
}

void KFileDialogEx::showCloudPage(const NavigationEntry& entry)
{
    m_face->switchPage(DialogPage::Cloud);
    m_cloudPlaceId = entry.id;
    const int views[] = {NavigationId::PersonalCloud, NavigationId::GroupSpace, NavigationId::ReceivedShares};
    const auto view = std::find(std::begin(views), std::end(views), entry.id);
    if (m_cloudCtrl && view != std::end(views))
        m_cloudCtrl->setViewIndex(int(view - std::begin(views)), krt::kcmc::support("ThirdCloudDisk"));
    else if (m_cloudCtrl)
        m_cloudCtrl->openLocation(entry.recordId, entry.recordName);
    m_face->selectNavigationItem(entry.id);
}

void KFileDialogEx::showPlace(const NavigationEntry& entry)
{
    const bool isFolder = entry.location.kind() == DialogPlace::Folder;
    if (isFolder && !m_face->awaitDrive(entry.location.path())) {
        syncNavigationToFolder(false);
        return;
    }
    if (isFolder && existingFolders({entry.location.path()}).isEmpty()) {
        m_face->showMessage(tr("Folder is not exist") + '\n' + entry.location.path(), tr("Notice"));
        syncNavigationToFolder(false);
        return;
    }
    // The folder can belong to several places. The chosen one stays marked.
    m_face->selectNavigationItem(entry.id);
    if (!showFiles(entry.location))
        syncNavigationToFolder(false);
}

bool KFileDialogEx::showFiles(const DialogPlace& place)
{
    const DialogPage page = m_face->currentPageKind();
    if (page != DialogPage::Files && page != DialogPage::Notice)
        m_face->switchPage(DialogPage::Files);
    const bool isShown = m_face->browseTo(place);
    // The window doesn't do so if it shows the place already.
    m_face->updateNotice();
    return isShown;
}

void KFileDialogEx::acceptCloudFile(const QString& fileId, const QString& path)
{
    m_isPageChoiceRefused = refusesLeavingCompany(path);
    if (m_isPageChoiceRefused)
        return;
    m_results.openFromCloudWebview = true;
    m_pageFilterIndex = m_cloudCtrl ? m_cloudCtrl->filterIndex() : 0;
    m_locationReportPending = 1;
    m_results.cloudFileId = fileId;
    if (m_options.returnCloudMetaData && !m_options.isOpenDirDialog)
        m_results.cloudMetaData.append(fileId.isEmpty()       ? NoCloudMetaData
                                       : fileId.contains('|') ? fileId
                                                              : fileId + '|');
    if (path.isEmpty())
        return;
    const bool isFolder = m_options.isOpenDirDialog || m_options.isOpenSaveFileDialog;
    (isFolder ? m_results.openDirResults : m_chosenPaths) = QStringList{path};
}

// Reports an opened file by its name, because its ID identifies it, and a saved one by its full path.
void KFileDialogEx::acceptOtherCloudFile(const ThirdCloudChoice& choice)
{
    if (m_options.returnCloudMetaData)
        m_results.cloudMetaData.append(NoCloudMetaData);
    m_results.openFromThirdCloud = true;
    m_pageFilterIndex = choice.filterIndex;
    m_results.cloudFileId = choice.fileId;
    m_results.thirdCloudFileSize = choice.size;
    m_results.thirdCloudServerId = choice.svrId;
    m_results.thirdCloudCachePath = choice.path;
    m_chosenPaths = QStringList{m_request.isOpenDialog ? choice.name : choice.path};
}
