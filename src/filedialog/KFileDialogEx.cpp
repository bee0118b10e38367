/*
 * Runs a file dialog from the caller's request to the chosen paths. prepare() turns the request
 * into the state that the window works with, runDialog() shows the window and collects the results
 * while it still exists, and noteResults() then stores what later dialogs start from. The smaller
 * methods pass calls on to the window through `m_face`, which is set only while there is one.
 * Dialogs can be nested, so the current dialog and the native handle are put back when an inner
 * one ends.
 */
#include "filedialog/KFileDialogEx.h"

#include "core/Capabilities.h"
#include "core/FileKinds.h"
#include "core/KCoreApplication.h"
#include "filedialog/ChoiceReports.h"
#include "filedialog/DialogCloud.h"
#include "filedialog/DialogRecords.h"
#include "filedialog/DialogReports.h"
#include "filedialog/FileDialogWindow.h"
#include "filedialog/SaveFormats.h"
#include "filedialog/TypedNames.h"
#include "filedialog/cloudpage/KCloudCtrl.h"
#include "platform/krt/product.h"

#include <QDir>
#include <QFileInfo>

namespace {

// The innermost dialog, or null. Each dialog keeps the one before it and puts it back when
// destroyed, so nested dialogs must be destroyed in reverse order.
KFileDialogEx* s_currentFileDialog = nullptr;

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
    // Must be declared before `m_previous`, whose initial value is read through it.
    KCoreApplication* const m_application;
    const quint64 m_previous;
};

} // namespace

KFileDialogEx::KFileDialogEx()
    : m_previous(s_currentFileDialog)
    , m_isIntranetDeployment(corvane::isSupported(corvane::IntranetOutsideItsVersion))
    , m_wasLastInCloud(DialogRecords::wasLastInCloud())
    , m_cloud(std::make_unique<DialogCloud>(*this))
{
    s_currentFileDialog = this;
}

KFileDialogEx::~KFileDialogEx()
{
    s_currentFileDialog = m_previous;
}

KFileDialogEx* KFileDialogEx::current()
{
    return s_currentFileDialog;
}

// Must run before the window is created. Clears the results and paths of an earlier run, so that
// the same object can show a dialog again.
void KFileDialogEx::prepare(const FileDialogRequest& request)
{
    m_request = request;
    m_results = {};
    m_chosenPaths.clear();
    m_requestedFilterIndex = request.filterIndex;
    m_firstSecurityFilterIndex = -1;
    m_allFilters = request.filters;
    if (!m_options.securityFilters.isEmpty()) {
        // Filters are pairs of a name and a pattern, counted from 1. "Text|*.txt|All|*.*" has 4
        // parts, so the first security filter is number 3; a "|" at the end makes 5 parts and
        // still gives 3. An empty string counts as one part and gives 1.
        m_firstSecurityFilterIndex = request.filters.split('|').size() / 2 + 1;
        if (!m_allFilters.isEmpty() && !m_allFilters.endsWith('|'))
            m_allFilters += '|';
        m_allFilters += m_options.securityFilters;
    }
    chooseInitialPlace();
    fitNameToExtensionData();
    // Needs the complete `m_allFilters`. A requested index of 0 or less counts as the first
    // filter.
    if (!request.isOpenDialog)
        m_initialName = proposedName(m_initialName, m_allFilters, qMax(1, m_requestedFilterIndex));
    m_recentFolders = recentFolders();
    m_startId = DialogRecords(*this).lastRecordItem();
    m_firstOfferedFilter = 0;
    m_cloud->forgetTeam();
}

// Appends to `paths` without clearing it, and noteResults() takes the first entry as the chosen
// file. Returns whether the user confirmed the window; `paths` can get entries even if not, when
// the cloud's page has saved or opened the document.
bool KFileDialogEx::runDialog(QWidget* owner, const FileDialogRequest& request, QStringList& paths)
{
    prepare(request);
    bool isConfirmed = false;
    {
        // The window lives only in this block. Whatever is read from it must be read before the
        // end, and `native`, declared later, puts the former handle back while the window still
        // exists.
        FileDialogWindow window(*this, owner);
        const NativeDialog native(window.winId());
        const ChoiceReports reports(*this);
        reports.reportShown();
        followServices();
        isConfirmed = window.exec() == QDialog::Accepted;
        if (m_cloudCtrl)
            m_cloudCtrl->closeWebPage();
        readNeedSendInfoProperty();
        // Must come before the filter is chosen, which can depend on the first path.
        if (!isConfirmed)
            acceptSavedCloudFile();
        m_selectedFilterIndex = chosenFilterIndex();
        // The field for the type isn't the one on the cloud's page.
        if (m_results.openFromCloudWebview || m_results.openFromThirdCloud)
            m_selectedFilterIndex =
                filterOfName(m_chosenPaths.value(0), m_allFilters,
                             m_pageFilterIndex > 0 ? m_pageFilterIndex : m_selectedFilterIndex);
        // Uses the final filter index, so it can't move above the correction for the cloud's
        // pages.
        m_results.keepsExtensionData =
            SaveFormats(*this).checkSaveExtensionWithExtObjects(m_selectedFilterIndex);
        if (isConfirmed || m_results.openFromCloudWebview)
            DialogRecords(*this).saveRecordSettings();
        // A pending report is sent even after cancelling. The value 1 is passed on as true, other
        // values as false.
        if (isConfirmed || m_locationReportPending != 0)
            reports.reportClosed(m_chosenPaths, m_locationReportPending == 1,
                                 !m_isRoamingPending  ? ""
                                 : m_isRoamingChecked ? "yes"
                                                      : "no");
        setFace(nullptr);
    }
    // In this mode, names that end in ".vekonline" are returned apart from the paths. Otherwise
    // they are treated like other paths.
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
    // A value that is already set wins over the property. A missing property reads as 0, which
    // leaves nothing pending.
    if (m_locationReportPending == 0)
        m_locationReportPending = dialogWindow()->property("NeedSendInfoByDialog").toInt();
}

// Returns the document's first path if the cloud's page has saved the new document itself.
void KFileDialogEx::acceptSavedCloudFile()
{
    // With the initial folder "/docs" and the name "Plan.docx", this gives "/docs/Plan.docx". A
    // path that was already chosen is kept.
    if (m_chosenPaths.isEmpty() && dialogWindow()->property("NewCloudFileSaveAsSameName").toBool())
        m_chosenPaths.append(QDir(m_initialPlace.path()).filePath(m_initialName));
}

// Does nothing without paths, as after cancelling. The order matters: the choice is reported for
// documents in the cloud too, before the early return that keeps their folders out of the records
// below.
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
    // For a cloud folder, the result stays empty as prepare() left it, though the folder is still
    // recorded.
    if (!corvane::checkIsCloudFile(folder))
        m_results.lastFolder = folder;
    DialogRecords::saveLastFolder(folder);
}

void KFileDialogEx::reportTopAction(const char* kind, const char* action) const
{
    fileDialogSendEvent("openfiledialog_top", {{"dlgfrom", m_options.infoColFrom}, {kind, action}});
}

bool KFileDialogEx::isOpenTitle() const
{
    return m_request.title.contains("打开") || m_request.title.contains("Open", Qt::CaseInsensitive);
}

bool KFileDialogEx::isSaveTitle() const
{
    const QString& title = m_request.title;
    // "另存为" doesn't contain "保存", so it needs its own test. A title such as "另存为图片" matches
    // neither, and titleText() then shows it unchanged.
    return title.contains("保存") || (title.contains("另存为") && !title.startsWith("另存为图片"));
}

QString KFileDialogEx::titleText() const
{
    // Opening is tested first, so a title with words for both counts as opening.
    return isOpenTitle() ? tr("Open File") : isSaveTitle() ? tr("Save File") : m_request.title;
}

QWidget* KFileDialogEx::dialogWindow() const
{
    return m_face ? m_face->widget() : nullptr;
}

int KFileDialogEx::selectedNavigationId() const
{
    return m_face ? m_face->selectedNavigationId() : NavigationId::None;
}

// Needs a window, as do confirm() and cancel() below; `m_face` isn't tested here.
void KFileDialogEx::setFileNameText(const QString& name)
{
    m_face->setFileNameText(name);
}

void KFileDialogEx::confirm()
{
    m_face->confirm();
}

void KFileDialogEx::cancel()
{
    m_face->cancel();
}

// After a refused choice, the next call only clears the mark and returns. The call after that
// closes the dialog.
void KFileDialogEx::finishDialog(bool saveMainPage)
{
    // The page stays open, so that the user can choose another place there.
    if (std::exchange(m_isPageChoiceRefused, false))
        return;
    if (saveMainPage)
        DialogRecords(*this).saveDefaultMainPageIndex();
    m_face->end(false);
}

bool KFileDialogEx::allowsSaving(const QString& path)
{
    return !refusesLeavingCompany(path);
}

void KFileDialogEx::showSearchPage()
{
    // A second search must not overwrite the saved page, or relayoutWithSavedPage() would lead
    // back to the search itself.
    if (m_face->currentPageKind() != DialogPage::Search)
        m_savedPage = m_face->currentPageKind();
    m_face->switchPage(DialogPage::Search);
}

void KFileDialogEx::relayoutWithSavedPage()
{
    m_face->switchPage(m_savedPage);
    // The account may have changed during the search.
    m_face->updateNotice();
}

#include "moc_KFileDialogEx.cpp"
