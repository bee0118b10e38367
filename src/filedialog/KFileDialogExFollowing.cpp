/*
 * Keeps the selected entry in the list of places in step with the folder that is shown. The
 * current selection stays if it still covers the folder. Otherwise the entries are searched by ID,
 * and the cloud drive or Computer serves as the fallback.
 */
#include "filedialog/CloudDriveRoots.h"
#include "filedialog/DialogCloud.h"
#include "filedialog/KFileDialogEx.h"

// Marks in the list of places where the folder belongs.

QString KFileDialogEx::currentFolderPath() const
{
    return m_face ? m_face->currentPlace().path() : QString();
}

void KFileDialogEx::syncNavigationToFolder(bool storeLastPath)
{
    const DialogPlace place = m_face->currentPlace();
    const QString path = place.path();
    m_cloud->onFolderShown(path);
    // Only the first folder is stored, and only if the request named none. A mere rebuild of the
    // list passes false and leaves the request alone.
    if (storeLastPath && m_request.initialDir.isEmpty())
        m_request.initialDir = path;

    // Only the pages with files show the folder. Others mark their place themselves.
    const DialogPage page = m_face->currentPageKind();
    if (page != DialogPage::Files && page != DialogPage::Notice)
        return;
    NavigationEntries entries = buildNavigationList();
    const int selected = indexOfId(entries, m_face->selectedNavigationId());
    // A folder can lie in several places. Keeping the user's selection prevents a jump to another
    // entry while they go deeper.
    if (selected >= 0 && entries[selected].matchDescendants && entries[selected].location.contains(place))
        return;
    // If several entries match, the lowest ID wins. Sorting changes just this local copy, not the
    // order on screen.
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
        // No entry fits, so the type of cloud folder is used as the ID. Any other path counts as
        // part of Computer, and an empty path selects nothing.
        const int driveId = path.isEmpty() ? int(NavigationId::None) : cloudDriveFolderType(path);
        const bool isElsewhere = driveId == NavigationId::None && !path.isEmpty();
        m_face->selectNavigationItem(isElsewhere ? int(NavigationId::Computer) : driveId);
    }
}
