#include "core/FileKinds.h"
#include "core/KCoreApplication.h"
#include "filedialog/ChoiceReports.h"
#include "filedialog/DialogCloud.h"
#include "filedialog/DialogRecords.h"
#include "filedialog/DriveAnswer.h"
#include "filedialog/FileDialogWindow.h"
#include "filedialog/KFileDialogEx.h"
#include "filedialog/KslInputBox.h"
#include "filedialog/SaveFormats.h"
#include "filedialog/TypedNames.h"
#include "filedialog/cloudpage/KCloudCtrl.h"
#include "platform/krt/product.h"

#include <QDir>
#include <QStandardPaths>

// Running the dialog: from the request to the window and its results.

namespace {

// Tells the application object the handle of the dialog's window while the dialog is open.
class NativeDialog
{
public:
    explicit NativeDialog(quint64 handle)
        : m_application(corvane::application())
        , m_previous(m_application ? m_application->currentNativeDialog() : 0)
    {
        if (m_application)
            m_application->setCurrentNativeDialog(handle);
    }
    ~NativeDialog()
    {
        if (m_application)
            m_application->setCurrentNativeDialog(m_previous);
    }
    Q_DISABLE_COPY(NativeDialog)

private:
    KCoreApplication* const m_application;
    const quint64 m_previous;
};

} // namespace

void KFileDialogEx::prepare(const FileDialogRequest& request)
{
    m_request = request;
    m_results = {};
    m_chosenPaths.clear();
    m_requestedFilterIndex = request.filterIndex;
    m_firstSecurityFilterIndex = -1;
    m_allFilters = request.filters;
    if (!m_options.securityFilters.isEmpty()) {
        m_firstSecurityFilterIndex = request.filters.split('|').size() / 2 + 1;
        if (!m_allFilters.isEmpty() && !m_allFilters.endsWith('|'))
            m_allFilters += '|';
        m_allFilters += m_options.securityFilters;
    }
    chooseInitialPlace();
    fitNameToExtensionData();
    m_recentFolders = recentFolders();
    m_startId = DialogRecords(*this).lastRecordItem();
    m_firstOfferedFilter = 0;
    m_cloud->forgetTeam();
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

int KFileDialogEx::chosenFilterIndex() const
{
    return m_firstOfferedFilter + m_face->fileTypeIndex() + 1;
}

void KFileDialogEx::offerFilters(int first, int count, int chosen)
{
    m_firstOfferedFilter = first;
    m_face->setFileTypes(m_allFilters.split('|').mid(2 * first, 2 * count).join('|'), chosen - first);
}

void KFileDialogEx::offerAllFilters(int chosen)
{
    m_firstOfferedFilter = 0;
    m_face->setFileTypes(m_allFilters, chosen);
}

QString KFileDialogEx::usualFolder() const
{
    const bool isDesktop = !m_request.initialDir.isEmpty() && DialogRecords(*this).isLastRecordEnabled();
    const QString folder = QStandardPaths::writableLocation(isDesktop ? QStandardPaths::DesktopLocation
                                                                      : QStandardPaths::DocumentsLocation);
    return canLookInto(folder) ? folder : QDir::homePath();
}

void KFileDialogEx::chooseInitialPlace()
{
    FolderState state = FolderState::Missing;
    m_isInitialPlaceSilent = false;
    m_initialName = m_request.fileName;
    QString folder = m_request.initialDir;
    // The name may be a full path.
    if (QDir::isAbsolutePath(m_initialName)) {
        const QFileInfo file(m_initialName);
        m_initialName = file.fileName();
        state = folderState(file.path());
        if (isUsable(state))
            folder = file.path();
    }
    if (folder == KslInputBox::localComputerRootDirIdentifier()) {
        m_initialPlace = DialogPlace::computer();
        return;
    }
    if (folder.isEmpty())
        folder = DialogRecords::lastFolder();
    if (!isUsable(state))
        state = folderState(folder);
    if (!isUsable(state))
        folder = usualFolder();
    m_initialPlace = DialogPlace(folder);
    // A folder in another account's cloud drive can't be opened.
    KCoreApplication* const application = corvane::application();
    const bool hasRecentFiles = m_options.showRecentTab && !m_options.isOpenDirDialog && application &&
                                application->recentFileProxy();
    if (m_request.isOpenDialog && hasRecentFiles && isForeignDrive(folder, "vekDriveOpenLocationLogic"))
        m_initialPlace = DialogPlace::recent();
    else
        m_isInitialPlaceSilent = state == FolderState::Silent;
}

bool KFileDialogEx::runDialog(QWidget* owner, const FileDialogRequest& request, QStringList& paths)
{
    prepare(request);
    bool isConfirmed = false;
    {
        FileDialogWindow window(*this, owner);
        const NativeDialog native(window.winId());
        const ChoiceReports reports(*this);
        reports.reportShown();
        followServices();
        isConfirmed = window.exec() == QDialog::Accepted;
        if (m_cloudCtrl)
            m_cloudCtrl->closeWebPage();
        readNeedSendInfoProperty();
        if (!isConfirmed)
            acceptSavedCloudFile();
        m_selectedFilterIndex = chosenFilterIndex();
        // The field for the type isn't the one on the cloud's page.
        if (m_results.openFromCloudWebview || m_results.openFromThirdCloud)
            m_selectedFilterIndex =
                filterOfName(m_chosenPaths.value(0), m_allFilters,
                             m_pageFilterIndex > 0 ? m_pageFilterIndex : m_selectedFilterIndex);
        m_results.keepsExtensionData =
            SaveFormats(*this).checkSaveExtensionWithExtObjects(m_selectedFilterIndex);
        if (isConfirmed || m_results.openFromCloudWebview)
            DialogRecords(*this).saveRecordSettings();
        if (isConfirmed || m_locationReportPending != 0)
            reports.reportClosed(m_chosenPaths, m_locationReportPending == 1,
                                 !m_isRoamingPending  ? ""
                                 : m_isRoamingChecked ? "yes"
                                                      : "no");
        setFace(nullptr);
    }
    const bool isDriveOn = krt::product::isWin10VekDriveModeOn();
    for (const QString& path : qAsConst(m_chosenPaths)) {
        if (isDriveOn && path.endsWith(".vekonline", Qt::CaseInsensitive))
            m_results.onlineFileNames.append(path);
        else if (!path.isEmpty())
            paths.append(path);
    }
    noteResults(paths);
    return isConfirmed;
}

// Another part of the suite can set this property to have the choice reported even if the dialog is
// cancelled.
void KFileDialogEx::readNeedSendInfoProperty()
{
    if (m_locationReportPending == 0)
        m_locationReportPending = dialogWindow()->property("NeedSendInfoByDialog").toInt();
}

// Returns the document's first path if the cloud's page has saved the new document itself.
void KFileDialogEx::acceptSavedCloudFile()
{
    if (m_chosenPaths.isEmpty() && dialogWindow()->property("NewCloudFileSaveAsSameName").toBool())
        m_chosenPaths.append(QDir(m_initialPlace.path()).filePath(m_initialName));
}

void KFileDialogEx::noteResults(const QStringList& paths)
{
    if (paths.isEmpty())
        return;
    if (m_isRoamingPending)
        DialogRecords::saveCloudSync(paths.first(), m_isRoamingChecked);
    if (!m_request.isOpenDialog)
        DialogRecords::noteSaving();
    ChoiceReports(*this).reportChosen(paths);
    // An empty folder lets the next document start in the cloud, too.
    if (m_results.openFromCloudWebview)
        DialogRecords(*this).saveLastSaveFolder({}, paths);
    // These documents are in folders of the cloud service, or not on this machine.
    if (m_results.openFromCloudWebview || m_results.openFromThirdCloud ||
        !QDir::isAbsolutePath(paths.first()))
        return;
    const QString folder = QFileInfo(paths.first()).path();
    DialogRecords(*this).saveLastSaveFolder(folder, paths);
    if (!corvane::checkIsCloudFile(folder))
        m_results.lastFolder = folder;
    DialogRecords::saveLastFolder(folder);
}

int KFileDialogEx::fileExtendSelection() const
{
    const bool isRequestedOne = m_results.needCacheStateInfo && m_requestedFilterIndex != -1 &&
                                m_selectedFilterIndex == m_firstSecurityFilterIndex;
    return isRequestedOne ? m_requestedFilterIndex : m_selectedFilterIndex;
}
