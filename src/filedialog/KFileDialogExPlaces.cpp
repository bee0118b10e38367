#include "filedialog/KFileDialogEx.h"

#include "filedialog/CloudDriveRoots.h"
#include "filedialog/DialogCloud.h"
#include "filedialog/DialogReports.h"
#include "filedialog/DriveAnswer.h"
#include "filedialog/IFileDialogHostEx.h"
#include "filedialog/cloudpage/KCloudCtrl.h"
#include "platform/krt/kcmc.h"

#include <QScopedValueRollback>

#include <algorithm>
#include <tuple>

// Opening places and marking them in the list.

namespace {

// Returns whether the program may open the place itself, by nseClickCallback.
bool isForNseCallback(int id)
{
    return id == NavigationId::TeamCircle || id == NavigationId::ShareFolder ||
           id == NavigationId::MyCompanyDocuments || id == NavigationId::TeamDocuments;
}

} // namespace

bool KFileDialogEx::isLayoutAdjusted()
{
    return krt::kcmc::boolValue("FileDialogEx", "adjustLayout");
}

QString KFileDialogEx::currentFolderPath() const
{
    return m_face ? m_face->currentPlace().path() : QString();
}

void KFileDialogEx::onFolderChange()
{
    if (!m_options.ignoreCloudItemLogic) {
        const QScopedValueRollback<bool> starting(m_isStarting, true);
        onFirstFolderChange();
    } else {
        // If a place becomes known late, it must not replace the folder that the user has opened.
        if (!m_isStarting)
            m_cloud->forgetWantedPlaces();
        syncNavigationToFolder(false);
    }
    m_face->updateNotice();
}

void KFileDialogEx::syncNavigationToFolder(bool storeLastPath)
{
    const DialogPlace place = m_face->currentPlace();
    const QString path = place.path();
    m_cloud->onFolderShown(path);
    if (storeLastPath && m_request.initialDir.isEmpty())
        m_request.initialDir = path;

    // Only the pages with files show the folder. Others mark their place themselves.
    const DialogPage page = m_face->currentPageKind();
    if (page != DialogPage::Files && page != DialogPage::Notice)
        return;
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
    } else {
        const int driveId = path.isEmpty() ? int(NavigationId::None) : cloudDriveFolderType(path);
        const bool isElsewhere = driveId == NavigationId::None && !path.isEmpty();
        m_face->selectNavigationItem(isElsewhere ? int(NavigationId::Computer) : driveId);
    }
}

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

void KFileDialogEx::openPlace(int id)
{
    onNavItemActivated(id);
    m_face->selectNavigationItem(id);
}

void KFileDialogEx::showPlace(const NavigationEntry& entry)
{
    if (entry.location.kind() == DialogPlace::Folder &&
        folderState(entry.location.path()) == FolderState::Missing) {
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
