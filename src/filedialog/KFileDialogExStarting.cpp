#include "filedialog/KFileDialogEx.h"

#include "apps/services/KRecentFileProxy.h"
#include "core/CloudUser.h"
#include "core/FileKinds.h"
#include "core/KCoreApplication.h"
#include "filedialog/CloudDriveRoots.h"
#include "filedialog/DialogCloud.h"
#include "filedialog/DialogRecords.h"
#include "filedialog/DriveAnswer.h"
#include "filedialog/KslInputBox.h"
#include "filedialog/SaveFormats.h"
#include "filedialog/TypedNames.h"
#include "filedialog/cloudpage/KCloudCtrl.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"

#include <QDir>
#include <QFileInfo>
#include <QStandardPaths>

#include <algorithm>

// The place with which the dialog starts: the cloud, the last place, or the caller's folder.

void KFileDialogEx::chooseInitialPlace()
{
    m_initialName = m_request.fileName;
    QString folder = m_request.initialDir;
    // The name may be a full path.
    if (QDir::isAbsolutePath(m_initialName)) {
        const QFileInfo file(m_initialName);
        m_initialName = file.fileName();
        if (isUsable(folderState(file.path())))
            folder = file.path();
    }
    if (folder == KslInputBox::localComputerRootDirIdentifier()) {
        m_initialPlace = DialogPlace::computer();
        return;
    }
    if (folder.isEmpty())
        folder = DialogRecords::lastFolder();
    if (!isUsable(folderState(folder)))
        folder = usualFolder();
    m_initialPlace = DialogPlace(folder);
    // A folder in another account's cloud drive can't be opened.
    KCoreApplication* const application = corvane::application();
    const bool hasRecentFiles = m_options.showRecentTab && !m_options.isOpenDirDialog && application &&
                                application->recentFileProxy();
    if (m_request.isOpenDialog && hasRecentFiles && isForeignDrive(folder, "vekDriveOpenLocationLogic"))
        m_initialPlace = DialogPlace::recent();
}

// Changes the name's format if the document would lose data in it.
void KFileDialogEx::fitNameToExtensionData()
{
    int index = m_requestedFilterIndex;
    if (m_initialName.isEmpty() || !SaveFormats(*this).chooseSaveFormat(index, m_request.defaultExtension))
        return;
    m_requestedFilterIndex = index;
    if (hasKnownExtension(m_initialName, m_allFilters))
        m_initialName.truncate(m_initialName.lastIndexOf('.'));
    m_initialName += '.' + m_request.defaultExtension;
}

QString KFileDialogEx::usualFolder() const
{
    const bool isDesktop = !m_request.initialDir.isEmpty() && DialogRecords(*this).isLastRecordEnabled();
    const QString folder = QStandardPaths::writableLocation(isDesktop ? QStandardPaths::DesktopLocation
                                                                      : QStandardPaths::DocumentsLocation);
    return isUsable(folderState(folder)) ? folder : QDir::homePath();
}

void KFileDialogEx::onFirstFolderChange()
{
    m_options.ignoreCloudItemLogic = true;
    if (m_request.isCloudCommand) {
        startInCloud();
        return;
    }
    if (m_options.hideLocalTab && DialogCloud::isSignedIn()) {
        if (!DialogCloud::isCompanyAccount()) {
            openPlace(NavigationId::PersonalCloud);
            return;
        }
        m_cloud->openCompanyDocuments();
    }
    bool usesLastRecord = m_startId != 0;
    if (!m_request.isOpenDialog && !m_options.isOpenSaveFileDialog) {
        if (!isLayoutAdjusted() && openFusionSaveLocation())
            return;
        if (!DialogRecords::hasSaved() && DialogRecords::isCloudNewSaveDue()) {
            if (!m_options.isSaveAs) {
                startForNewDocument();
                return;
            }
            usesLastRecord = false;
        }
    }
    if (usesLastRecord) {
        openLastRecord();
        return;
    }
    syncNavigationToFolder(true);
    if (isLayoutAdjusted() && m_wasLastInCloud && DialogCloud::isSignedIn())
        openPlace(NavigationId::PersonalCloud);
}

void KFileDialogEx::startInCloud()
{
    if (!m_isIntranetDeployment)
        openPlace(NavigationId::PersonalCloud);
    else
        m_cloud->openFirstCompany();
}

void KFileDialogEx::startForNewDocument()
{
    m_face->removePathButton();
    const bool isInCloud = DialogCloud::isSignedIn() && (m_wasLastInCloud || !isLayoutAdjusted());
    if (isInCloud) {
        openPlace(NavigationId::PersonalCloud);
    } else if (isLayoutAdjusted()) {
        const DialogPlace shown = m_face->currentPlace();
        const NavigationEntries entries = buildNavigationList();
        const auto entry = std::find_if(entries.begin(), entries.end(), [&](const NavigationEntry& entry) {
            return entry.location.isValid() && entry.location == shown;
        });
        m_face->selectNavigationItem(entry == entries.end() ? int(NavigationId::Computer) : entry->id);
    }
}

void KFileDialogEx::openLastRecord()
{
    const NavigationEntries entries = buildNavigationList();
    const int index = indexOfId(entries, m_startId);
    if (m_startId == NavigationId::PersonalCloud)
        openPlace(m_startId);
    else if (m_startId == NavigationId::MyCompanyDocuments)
        m_cloud->openCompanyDocuments();
    else if (index >= 0 && entries[index].location.isValid() && m_face->browseTo(entries[index].location))
        m_face->selectNavigationItem(m_startId);
    const bool isFolderGiven = m_options.cloudAsInitialDir && !m_options.recordPathId.isEmpty();
    if (isFolderGiven && m_cloudCtrl && m_face->currentPageKind() == DialogPage::Cloud)
        m_cloudCtrl->openLocation(m_options.recordPathId, m_options.recordFolderName);
}

bool KFileDialogEx::openFusionSaveLocation()
{
    if (!isFusionSaveLogic() || SaveFormats(*this).isTemplateTypeSelected())
        return false;
    const QString folder = DialogRecords::lastSaveFolder();
    if (folder.isEmpty()) {
        openPersonalCloudOrSync();
        return true;
    }
    if (!isUsable(folderState(folder)))
        return false;
    if (isForeignDrive(folder, "vekDriveSaveLocationLogic")) {
        openPersonalCloudOrSync();
        return true;
    }
    return m_face->browseTo(DialogPlace(folder));
}

bool KFileDialogEx::isForeignDrive(const QString& folder, const char* switchName)
{
    if (!krt::product::isWin10VekDriveModeOn() ||
        !krt::product::getFuncSwitchState(switchName, true, krt::product::KRTRegInfo()))
        return false;
    const QString owner = cloudDriveRootLookup(folder);
    return !owner.isEmpty() && owner != corvane::cloudUserId();
}

void KFileDialogEx::openPersonalCloudOrSync()
{
    if (!DialogCloud::isSignedIn())
        syncNavigationToFolder(false);
    else if (DialogCloud::isCompanyAccount())
        m_cloud->openCompanyDocuments();
    else
        onNavItemActivated(NavigationId::PersonalCloud);
}

bool KFileDialogEx::offersOriginalPath() const
{
    const QString original = m_request.initialDir;
    if (!isFusionSaveLogic() || !(m_options.isSaveAs || isPdfSaveDialog()) || original.isEmpty() ||
        corvane::checkIsCloudFile(original))
        return false;
    const QString last = DialogRecords::lastSaveFolder();
    return last.isEmpty() ? DialogCloud::isSignedIn()
                          : isUsable(folderState(last)) && DialogPlace(last) != DialogPlace(original);
}

QString KFileDialogEx::pathButtonText() const
{
    if (offersOriginalPath())
        return tr("Original file path");
    if (m_request.isOpenDialog || !DialogRecords::isCloudNewSaveDue() || !DialogCloud::isSignedIn())
        return {};
    if (m_options.isSaveAs)
        return tr("Original file path");
    return DialogRecords::hasSaved() ? tr("Last open path") : QString();
}

void KFileDialogEx::openCallersFolder()
{
    showFiles(m_initialPlace);
    syncNavigationToFolder(false);
}

bool KFileDialogEx::isFusionSaveLogic() const
{
    return m_options.quillMode &&
           krt::KCommonSettings().value("FileDialog/SupportFusionSaveLogic", true).toBool() &&
           krt::kcmc::support("FusionSaveLogic");
}

bool KFileDialogEx::isPdfSaveDialog() const
{
    return m_options.appName.compare("pdf", Qt::CaseInsensitive) == 0 && !m_request.isOpenDialog &&
           !m_options.isOpenSaveFileDialog && !m_options.isOpenDirDialog;
}
