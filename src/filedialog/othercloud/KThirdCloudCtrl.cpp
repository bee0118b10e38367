/*
 * Shows one provider's drive on one of three pages: waiting, a status text with a button, or the
 * file list. Choosing a drive sets m_source, and the signals of the shared KThirdCloudIpc then
 * decide which page comes next; answers that name another source are ignored. The list page asks
 * for folders and reports what the user chose. The choice is turned into a path inside the
 * account's cache folder, emitted as chosen, and only then is the dialog finished.
 */
#include "filedialog/othercloud/KThirdCloudCtrl.h"

#include "filedialog/PaneDialog.h"
#include "filedialog/othercloud/KThirdCloudFileListPage.h"
#include "filedialog/othercloud/KThirdCloudLeftbar.h"
#include "platform/PathInside.h"
#include "platform/UserFolder.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "ui/composite/NuvoEmptyStateWidget.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/controls/NuvoWaitingWidget.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QDir>
#include <QStackedWidget>
#include <QVBoxLayout>

using namespace K3rdCloud;

// Members are initialised in the order of their declaration, so m_pages must stay declared before
// m_waiting, which takes it as an argument.
KThirdCloudCtrl::KThirdCloudCtrl(PaneDialog* dialog, QWidget* parent)
    : QWidget(parent)
    , m_dialog(dialog)
    , m_title(new NuvoLabel)
    , m_up(new NuvoButton(KDrawHelper::loadIcon("filedialog_up"), QString(), nullptr,
                          NuvoThemeSupports::ST_Small))
    , m_pages(new QStackedWidget)
    , m_waiting(new NuvoWaitingWidget(m_pages, WaitingTextBelow32, WaitingPlain, false,
                                      tr("Loading the file list for you...")))
    , m_status(new NuvoEmptyStateWidget)
    , m_files(new KThirdCloudFileListPage)
{
    // The title contains folder names from the provider, which must not be interpreted as markup.
    m_title->setTextFormat(Qt::PlainText);
    m_title->setTextAutoElide(true);
    // In a dialog, Return can press an auto-default button. Here Return has to open a row or
    // confirm the name.
    m_up->setAutoDefault(false);
    m_up->applyThemeClass("NuvoButton_Status");
    m_up->setFixedSize(scaled(28), scaled(24));
    m_up->setToolTip(tr("Parent folder"));
    m_up->setAccessibleName(m_up->toolTip());
    m_status->setPlaceholderIcon(KDrawHelper::loadIcon("filedialog_place_cloud"));
    m_status->setPlaceholderIconSize({scaled(48), scaled(48)});
    m_status->setDetailedLabelMaxSizeFlag(true);
    // This theme class has the dialog's own background.
    m_status->applyThemeClass("NuvoSkeletonLoadWidget");
    m_status->setPrimaryTextVisible(false);
    m_status->setAssistBtnVisible(false);
    m_files->setDownloadMode(dialog->isOpenDialog());
    for (QWidget* const page : QWidgetList{m_waiting, m_status, m_files})
        m_pages->addWidget(page);

    auto* const heading = new QHBoxLayout;
    heading->setContentsMargins(scaled(16), scaled(8), scaled(16), scaled(8));
    heading->addWidget(m_title, 1);
    heading->addWidget(m_up);
    auto* const layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    layout->addLayout(heading);
    layout->addWidget(m_pages, 1);

    // Going up only changes the list page's folder path. The request for the files comes back
    // through sig_openFolder below, as it does when a folder is opened.
    connect(m_up, &NuvoButton::clicked, m_files, &KThirdCloudFileListPage::onOpenParentFolder);
    connect(m_status, &NuvoEmptyStateWidget::sigMajorButtonClicked, this, &KThirdCloudCtrl::onStatusButton);
    connect(m_files, &KThirdCloudFileListPage::sig_cancelBtnClicked, this, [this] { m_dialog->cancel(); });
    // The list page has already changed its folder path when it emits this, so the title is right
    // at once, before the files arrive.
    connect(m_files, &KThirdCloudFileListPage::sig_openFolder, this, [this](const QString& folderId) {
        KThirdCloudIpc::instance()->loadOtherCloudFiles(m_source, folderId);
        updatePathTitle();
    });
    connect(m_files, &KThirdCloudFileListPage::fileChosen, this, &KThirdCloudCtrl::onFileChosen);
    connect(m_files, &KThirdCloudFileListPage::placeChosen, this, &KThirdCloudCtrl::onPlaceChosen);
    follow();
}

void KThirdCloudCtrl::follow()
{
    KThirdCloudIpc* const clouds = KThirdCloudIpc::instance();
    connect(clouds, &KThirdCloudIpc::notifyGetFileList, this,
            [this](const QString& source, const QList<KCloudFileItemInfo>& items) {
                // The user may have switched to another drive while this answer was on its way.
                if (source != m_source)
                    return;
                m_files->setItems(items);
                m_pages->setCurrentWidget(m_files);
                // The control got the focus before there was anything to choose.
                if (hasFocus())
                    m_files->takeFocus();
            });
    // Chooses the drive again now that the accounts are known, which leads from the waiting page
    // either to the files or to the request for authorization.
    connect(clouds, &KThirdCloudIpc::notifyAuthAccounts, this, [this] {
        // The folder that the user has opened stays.
        if (!m_source.isEmpty() && m_pages->currentWidget() != m_files)
            onShowThirdCloudPage(m_source);
    });
    connect(clouds, &KThirdCloudIpc::notifyGetFileListFailed, this,
            [this](const QString& source, ErrorPageType reason) {
                if (source == m_source)
                    showProblem(reason);
            });
    connect(clouds, &KThirdCloudIpc::thirdCloudLogin, this, [this](const QString& source) {
        if (source == m_source)
            loadRoot();
    });
    connect(clouds, &KThirdCloudIpc::thirdCloudLogout, this, [this](const QString& source) {
        if (source == m_source)
            askForAuthorization();
    });
    connect(clouds, &KThirdCloudIpc::authFailed, this, [this] { showProblem(AuthorizationInvalid); });
    // It is unknown now whether the user has authorised the drive.
    connect(clouds, &KThirdCloudIpc::authAccountsFailed, this, [this] {
        if (m_pages->currentWidget() == m_waiting)
            showProblem(LoadFailed);
    });
    // A status that is already shown stays. During loading, the button offers another try; with
    // files on show, it offers to authorize again.
    connect(clouds, &KThirdCloudIpc::disconnected, this, [this] {
        if (m_pages->currentWidget() != m_status)
            showProblem(m_pages->currentWidget() == m_waiting ? LoadFailed : AuthorizationInvalid);
    });
}

void KThirdCloudCtrl::setFilter(const QString& filters, int index, const QString& defaultExtension)
{
    m_files->setFilter(filters, index, defaultExtension);
}

void KThirdCloudCtrl::setFileName(const QString& name)
{
    m_files->setFileName(name);
}

// Without known accounts, the waiting page stays until notifyAuthAccounts or authAccountsFailed
// arrives, unless the service can't be asked at all. With known accounts, an empty svrId means
// that the user hasn't authorized this drive.
void KThirdCloudCtrl::onShowThirdCloudPage(const QString& source)
{
    m_source = source;
    setAccessibleName(KThirdCloudLeftbar::driveNameOf(source));
    if (!KThirdCloudIpc::instance()->areAccountsKnown()) {
        showWaiting();
        if (!KThirdCloudIpc::instance()->getOtherCloudService())
            askForAuthorization();
    } else if (KThirdCloudIpc::instance()->accountOf(source).svrId.isEmpty())
        askForAuthorization();
    else
        loadRoot();
}

void KThirdCloudCtrl::showWaiting()
{
    // The button for signing in disappears with its page.
    if (m_status->isAncestorOf(window()->focusWidget()))
        setFocus();
    // Empties the folder path and the rows, so that the title set below names only the drive and
    // no row of an earlier drive remains.
    m_files->resetNavigation();
    m_pages->setCurrentWidget(m_waiting);
    m_waiting->startPlay();
    updatePathTitle();
}

void KThirdCloudCtrl::loadRoot()
{
    showWaiting();
    KThirdCloudIpc::instance()->loadOtherCloudFiles(m_source, {});
}

void KThirdCloudCtrl::updatePathTitle()
{
    // In the folder "Plans/Old", the title is the drive's name followed by "/Plans/Old". In the
    // drive itself it ends with the slash, and the button for the parent folder is disabled.
    m_title->setText(KThirdCloudLeftbar::driveNameOf(m_source) + '/' + m_files->currentPath());
    m_up->setEnabled(!m_files->historyEmpty());
}

void KThirdCloudCtrl::showStatus(const QString& text, const QString& button)
{
    m_status->setDetailedTitleText(text);
    m_status->setMajorBtnText(button);
    // Must come before updatePathTitle(), which reads the folder path that is cleared here.
    m_files->resetNavigation();
    updatePathTitle();
    m_pages->setCurrentWidget(m_status);
}

void KThirdCloudCtrl::showProblem(ErrorPageType reason)
{
    // onStatusButton() reads this flag, so it has to change together with the button's text.
    m_isAuthorizationWanted = reason == AuthorizationInvalid;
    if (m_isAuthorizationWanted)
        showStatus(tr("Authorized sign-in is invalid."), tr("Authorize again"));
    else
        showStatus(tr("Failed to load the file list."), tr("Try again"));
}

void KThirdCloudCtrl::askForAuthorization()
{
    m_isAuthorizationWanted = true;
    showStatus(tr("Authorize the cloud storage to operate the files in the cloud disk."), tr("Authorize"));
}

void KThirdCloudCtrl::onStatusButton()
{
    // The service can be null, and then the button for signing in does nothing. After a successful
    // login, the page changes through the thirdCloudLogin signal, not from here.
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!m_isAuthorizationWanted)
        onShowThirdCloudPage(m_source);
    else if (cloud)
        cloud->loginOtherCloud(m_source, "drive", m_dialog->isOpenDialog() ? "open_file" : "save_as");
}

// The provider's path is made relative before it is joined to the cache folder: "/Plans//a.docx"
// is cleaned to "/Plans/a.docx" and then becomes "Plans/a.docx".
void KThirdCloudCtrl::onFileChosen(const KCloudFileItemInfo& file)
{
    const Account account = KThirdCloudIpc::instance()->accountOf(m_source);
    // The path is from the provider, so it must not lead out of the drive.
    const QString path =
        platform::pathInside(account.cachePath, QDir::cleanPath(file.path).remove(QRegExp("^/+")));
    if (path.isEmpty())
        showProblem(LoadFailed);
    else
        finish({file.fileId, file.name, file.size, account.svrId, path, m_files->filterIndex()});
}

// Here the path is built from the opened folders and the name: "Old" and "a.docx" give
// "Old/a.docx" below the cache folder. The checks run in order: a usable path, then permission to
// save there, then the folder on disk.
void KThirdCloudCtrl::onPlaceChosen(const QString& folderId, const QString& name)
{
    const Account account = KThirdCloudIpc::instance()->accountOf(m_source);
    const QString folder = m_files->currentPath();
    const QString path =
        platform::pathInside(account.cachePath, folder.isEmpty() ? name : folder + '/' + name);
    // An empty path skips these checks and is reported below. If saving is refused, the dialog
    // stays open with its list, so the user can choose another name.
    if (!path.isEmpty() && (!m_dialog->allowsSaving(path) || !m_files->mayWrite(path)))
        return;
    // The local folder may not exist yet, because the user has only browsed it in the drive.
    if (path.isEmpty() || !platform::makeUserFolder(QFileInfo(path).path())) {
        showProblem(LoadFailed);
        return;
    }
    // The service gets the path and its cloud folder before chosen is emitted, so receivers can
    // rely on this call having been made.
    KThirdCloudIpc::instance()->assoOtherCloudFile(account.svrId, path, folderId);
    // The id is empty and the size 0, because this names a place to save and not a file taken from
    // the list.
    finish({{}, name, 0, account.svrId, path, m_files->filterIndex()});
}

void KThirdCloudCtrl::finish(const ThirdCloudChoice& choice)
{
    // The choice goes out before the dialog finishes, so directly connected receivers have it when
    // the dialog returns.
    Q_EMIT chosen(choice);
    m_dialog->finishDialog(true);
}

#include "moc_KThirdCloudCtrl.cpp"
