#include "core/FileKinds.h"
#include "core/KCoreApplication.h"
#include "filedialog/FileDialogWindow.h"
#include "filedialog/KFileDialogEx.h"
#include "filedialog/KslInputBox.h"
#include "filedialog/TypedNames.h"
#include "filedialog/cloudpage/KCloudCtrl.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"

#include <QDir>
#include <QStandardPaths>

// From the request to the window, and from there to the results.

namespace {

constexpr char SettingsGroup[] = "FileDialog";

// The handle of this dialog's window, as long as it is open.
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

QString KFileDialogEx::lastFolderKey() const
{
    return QCoreApplication::applicationName() + "_lastFolder";
}

void KFileDialogEx::prepare(const FileDialogRequest& request)
{
    m_request = request;
    m_results = {};
    m_chosenPaths.clear();
    m_requestedFilterIndex = request.filterIndex;
    m_firstSecurityFilterIndex = -1;
    m_allFilters = request.filters.isEmpty() ? request.filterList : request.filters;
    if (!m_options.securityFilters.isEmpty()) {
        m_firstSecurityFilterIndex = request.filters.split('|').size() / 2 + 1;
        if (!m_allFilters.isEmpty() && !m_allFilters.endsWith('|'))
            m_allFilters += '|';
        m_allFilters += m_options.securityFilters;
    }
    chooseInitialPlace();
    fitNameToExtensionData();
    m_recentFolders = recentFolders();
    m_startId = lastRecordItem();
    prepareTeamSecurityFilters();
}

// A document that holds more than its format keeps gets another one.
void KFileDialogEx::fitNameToExtensionData()
{
    int index = m_requestedFilterIndex;
    if (m_initialName.isEmpty() ||
        !chooseSaveFormat(m_options.extObjects, m_request.filters, index, m_request.defaultExtension))
        return;
    m_requestedFilterIndex = index;
    if (hasKnownExtension(m_initialName, m_allFilters))
        m_initialName.truncate(m_initialName.lastIndexOf('.'));
    m_initialName += '.' + m_request.defaultExtension;
}

int KFileDialogEx::chosenFilterIndex() const
{
    const QString secure = m_team.isSecurityOn ? m_team.filters.section('|', 0, 0) : QString();
    return secure.isEmpty() ? m_face->fileTypeIndex() + 1 : m_allFilters.split('|').indexOf(secure) / 2 + 1;
}

void KFileDialogEx::chooseInitialPlace()
{
    m_initialName = m_request.fileName;
    QString folder = m_request.initialDir;
    // A name can bring its folder along.
    if (QDir::isAbsolutePath(m_initialName)) {
        const QFileInfo file(m_initialName);
        m_initialName = file.fileName();
        if (file.dir().exists())
            folder = file.path();
    }
    if (folder == KslInputBox::localComputerRootDirIdentifier()) {
        m_initialPlace = DialogPlace::computer();
        return;
    }
    const bool isGiven = !folder.isEmpty();
    if (!isGiven) {
        krt::KCommonSettings settings;
        settings.beginGroup(SettingsGroup);
        folder = settings.value(lastFolderKey()).toString();
    }
    if (folder.isEmpty() || !QFileInfo(folder).isDir())
        folder = QStandardPaths::writableLocation(isGiven && isLastRecordEnabled()
                                                      ? QStandardPaths::DesktopLocation
                                                      : QStandardPaths::DocumentsLocation);
    m_initialPlace = DialogPlace(QFileInfo(folder).isDir() ? folder : QDir::homePath());
    // What another account has in the cloud drive can't be opened.
    KCoreApplication* const application = corvane::application();
    const bool hasRecentFiles = m_options.showRecentTab && application && application->recentFileProxy();
    if (m_request.isOpenDialog && hasRecentFiles && isForeignDrive(folder, "vekDriveOpenLocationLogic"))
        m_initialPlace = DialogPlace::recent();
}

bool KFileDialogEx::runDialog(QWidget* owner, const FileDialogRequest& request, QStringList& paths)
{
    prepare(request);
    bool isConfirmed = false;
    {
        FileDialogWindow window(*this, owner);
        const NativeDialog native(window.winId());
        reportOpenSaveShow();
        followServices();
        isConfirmed = window.exec() == QDialog::Accepted;
        if (m_cloudCtrl)
            m_cloudCtrl->closeWebPage();
        readNeedSendInfoProperty();
        if (!isConfirmed)
            acceptSavedCloudFile();
        m_selectedFilterIndex = chosenFilterIndex();
        m_results.keepsExtensionData = checkSaveExtensionWithExtObjects();
        if (isConfirmed || m_results.openFromCloudWebview)
            saveRecordSettings();
        if (isConfirmed || m_locationReportPending != 0)
            reportOpenSaveClick(m_chosenPaths);
        m_results.openSavedFileChecked = window.isOpenSavedFileChecked();
        m_results.maintainCompatibilityChecked = window.isMaintainCompatibilityChecked();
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

// Not 0: the choice is to be reported, although the dialog was cancelled.
void KFileDialogEx::readNeedSendInfoProperty()
{
    if (m_locationReportPending == 0)
        m_locationReportPending = dialogWindow()->property("NeedSendInfoByDialog").toInt();
}

// A new document of the cloud was saved there under the name that it had.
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
        writeRoamingRecord(paths.first());
    if (!m_request.isOpenDialog)
        noteNewSaveLogicShown();
    reportChosenFiles(paths);
    // Documents of the clouds lie where only their services keep them, or nowhere on this machine.
    if (m_results.openFromCloudWebview || m_results.openFromThirdCloud ||
        !QDir::isAbsolutePath(paths.first()))
        return;
    const QString folder = QFileInfo(paths.first()).path();
    saveLastSaveFolder(folder, paths);
    if (!corvane::checkIsCloudFile(folder))
        m_results.lastFolder = folder;
    krt::KCommonSettings settings;
    settings.beginGroup(SettingsGroup);
    settings.setValue(lastFolderKey(), folder);
}

int KFileDialogEx::fileExtendSelection() const
{
    const bool isRequestedOne = m_results.needCacheStateInfo && m_requestedFilterIndex != -1 &&
                                m_selectedFilterIndex == m_firstSecurityFilterIndex;
    return isRequestedOne ? m_requestedFilterIndex : m_selectedFilterIndex;
}
