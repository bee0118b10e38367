/*
 * Turns a press of the confirming button into a result, or into a message that leaves the dialog
 * open. acceptChoice picks the way by page: search results go straight to acceptFiles, while the
 * file pages pass onOkCommand and then acceptFolderResult or acceptTypedNames. Typed names lead to
 * acceptFiles or acceptSaving, and both end in finish, which stores the paths and closes the
 * dialog. A method named refuses... returns true if the caller must stop, and has by then shown
 * any message itself, so callers add none.
 */
#include "filedialog/KFileDialogEx.h"

#include "core/PathHelpers.h"
#include "filedialog/DialogCloud.h"
#include "filedialog/DialogRecords.h"
#include "filedialog/DialogReports.h"
#include "filedialog/IFileDialogHostEx.h"
#include "filedialog/RecentChoice.h"
#include "filedialog/TypedNames.h"
#include "platform/PathInside.h"
#include "platform/krt/product.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"

#include <QCoreApplication>
#include <QDir>
#include <QFileInfo>
#include <QScopedValueRollback>
#include <QSet>

#include <algorithm>

namespace {

QString cannotBeFound(const QString& path)
{
    return KFileDialogEx::tr("%1\nThis file doesn't exist. Check its name.").arg(path);
}

QString cannotBeSaved(const QString& path)
{
    return KFileDialogEx::tr("%1\nYou don't have permission to save here. Choose another folder.").arg(path);
}

QString isNoFolder(const QString& path)
{
    return KFileDialogEx::tr("%1\nThis folder doesn't exist.").arg(path);
}

} // namespace

void KFileDialogEx::acceptChoice()
{
    switch (m_face->currentPageKind()) {
    case DialogPage::Cloud:
    case DialogPage::OtherCloud:
        // These pages have buttons of their own. Files behind them must not be chosen.
        return;
    case DialogPage::Search:
        // Search results need not lie in the shown folder, so the drive of the first selected path
        // is awaited, not that of the current place.
        if (m_face->selectedPaths().isEmpty() || !m_face->awaitDrive(m_face->selectedPaths().first()))
            return;
        if (!enterSelectedFolder())
            acceptFiles(m_face->selectedPaths());
        return;
    case DialogPage::Files:
    case DialogPage::Notice:
        break;
    }
    // The drive is awaited before the checks below, which read file information from it.
    if (!m_face->awaitDrive(pathOfName(m_face->fileNameText().trimmed(), currentFolderPath())))
        return;
    const bool isOfFolders = m_options.isOpenDirDialog || m_options.isOpenSaveFileDialog;
    // In a dialog for folders the selected folder is itself the choice, so it must not be entered
    // here. In other dialogs, entering it comes before reading the name field.
    if ((!isOfFolders && enterSelectedFolder()) || onOkCommand())
        return;
    if (isOfFolders)
        acceptFolderResult();
    else
        acceptTypedNames();
}

bool KFileDialogEx::enterSelectedFolder()
{
    const QString folder = m_face->folderToEnter();
    if (folder.isEmpty())
        return false;
    showFiles(DialogPlace(folder));
    return true;
}

// Returns true if the press has been dealt with, be it by a refusal, a login or a recent choice.
// With false, acceptChoice goes on to the names or folders.
bool KFileDialogEx::onOkCommand()
{
    const QString name = m_face->fileNameText().trimmed();
    if (m_options.isUploadDialog && corvane::isNetworkAddress(name)) {
        refuse(tr("can't find the file.Please check that the file name is correct").replace("\\n", "\n"));
        return true;
    }
    // In the list of recent files a name stands for a recent entry, but a text with '/' is a path
    // and takes the ordinary way.
    if (m_recentChoices && m_face->currentPlace() == DialogPlace::recent())
        return !name.contains('/') && acceptRecentChoice(name);
    return !m_request.isOpenDialog && refusesSaving(name);
}

// Checks that must pass before a name is saved. It can return true without a message, after it has
// started a login, and the user then has to confirm again.
bool KFileDialogEx::refusesSaving(const QString& name)
{
    // The place is kept for comparison, because waiting for the rules can change what the dialog
    // shows.
    const DialogPlace place = m_face->currentPlace();
    m_cloud->awaitRules();
    // An answer can open another folder, in which the user hasn't asked to save.
    if (m_face->currentPlace() != place) {
        // Called for its message about the earlier folder. Its answer doesn't matter, as this
        // attempt ends either way.
        refusesLeavingCompany(place.path(), false);
        return true;
    }
    if (IFileDialogHostEx* const host = m_options.host) {
        const FileDialogTeamSecurity& team = m_cloud->team();
        if (DialogCloud::isTeamSecuritySupported() && team.isSecurityOn)
            host->pageHasItem(team.settings);
        else
            host->refreshPage();
        host->notifyPage(team);
    }
    if (m_face->isAccountEncryptionChecked() && DialogCloud::hasService() && !DialogCloud::isSignedIn()) {
        corvane::cloudService()->login(KCloudSvrProxy::DefaultAd, {}, {});
        return true;
    }
    // A dialog that saves into a folder has no file name to check. Its folders are checked later
    // in acceptFolderResult.
    if (m_options.isOpenSaveFileDialog)
        return false;
    const TypedNames typed = TypedNames::read(name, currentFolderPath(), true);
    const QString path = typed.paths.value(0);
    const bool isFolder = QFileInfo(path).isDir();
    // A name whose last dot comes first has nothing before the extension: ".docx" is refused, also
    // as "/tmp/.docx", while ".a.docx" passes because its last dot is at position 2.
    if (!isFolder && typed.pattern.isEmpty() && name.section('/', -1).lastIndexOf('.') == 0) {
        m_face->showMessage(tr("Invalid file name, please enter the correct file name"), tr("Title Save"));
        return true;
    }
    // Not a refusal, because acceptTypedNames opens a typed folder and handles an empty name
    // itself.
    if (isFolder || path.isEmpty())
        return false;
    // The typed path can lead out of the shown folder, so the folder of the resulting file is
    // checked.
    if (refusesSavingIn(QFileInfo(path).path()))
        return true;
    // Replaces what an earlier attempt has set, which was refused in another folder.
    m_isRoamingPending = m_cloud->isSyncOffered();
    // A tick counts only while syncing is offered, so a box that was ticked elsewhere has no
    // effect here.
    m_isRoamingChecked = m_isRoamingPending && m_face->isCloudSyncChecked();
    return false;
}

// Shows why the cloud drive or a company forbids saving in the folder. Returns false if they allow it.
bool KFileDialogEx::refusesSavingIn(const QString& folder)
{
    const QString problem = m_cloud->problemOfSavingIn(folder);
    if (!problem.isEmpty())
        m_face->showMessage(problem, krt::product::getVEKDriveDisplayName());
    // The company is asked only if the drive has no objection, so the user sees one message and
    // not two.
    return !problem.isEmpty() || refusesLeavingCompany(folder, false);
}

// Opening never moves a file out of a company, so only saving is checked. isOnPage chooses between
// the rule for places on the cloud page and the one for folders.
bool KFileDialogEx::refusesLeavingCompany(const QString& path, bool isOnPage)
{
    if (m_request.isOpenDialog)
        return false;
    if (!m_cloud->awaitRules()) {
        // If the rules can't be fetched, saving beside the original stays possible: a file from
        // "/a/b" may be saved inside "/a/b", and other places are refused.
        if (platform::liesInside(path, QFileInfo(m_request.originalFullName).path()))
            return false;
        refuse(tr("Couldn't check whether this file may leave its company. Save it in its current folder, or "
                  "try again."));
        return true;
    }
    if (!(isOnPage ? m_cloud->leavesCompanyOnPage(path) : m_cloud->leavesCompany(path)))
        return false;
    refuse(tr("The company's files can only be saved to that company"));
    return true;
}

// Says that the cloud drive's files can't be used if a notice hides those in the folder. Returns false if
// they are visible.
bool KFileDialogEx::refusesOpeningIn(const QString& folder)
{
    if (m_cloud->driveNotice(folder).reason == FileDialogDriveNotice::None)
        return false;
    refuse(tr("%1\nThe files in this folder can't be used now. The folder shows why.").arg(folder));
    return true;
}

bool KFileDialogEx::refusesFolder(const QString& folder)
{
    return m_request.isOpenDialog ? refusesOpeningIn(folder) : refusesSavingIn(folder);
}

void KFileDialogEx::refuse(const QString& message)
{
    m_face->showMessage(message, m_request.title);
}

// Interprets the name field. The order of the branches matters, as each one relies on the earlier
// ones having ruled out their case.
void KFileDialogEx::acceptTypedNames()
{
    const QStringList named = m_face->namedPaths();
    const QString text = m_face->fileNameText().trimmed();
    // When opening, the paths that the dialog has already matched to the text take precedence over
    // parsing the text again.
    if (m_request.isOpenDialog && !named.isEmpty()) {
        acceptFiles(named);
        return;
    }
    if (text.isEmpty())
        return;
    if (corvane::isNetworkAddress(text)) {
        refuse(cannotBeFound(text));
        return;
    }
    const TypedNames names =
        TypedNames::read(m_face->fileNameText(), currentFolderPath(), !m_request.isOpenDialog);
    // A relative path here means that no folder could be put before the name. It has to be caught
    // first, because QFileInfo would resolve it against the program's working directory.
    if (std::any_of(names.paths.begin(), names.paths.end(), QDir::isRelativePath)) {
        refuse(m_request.isOpenDialog ? cannotBeFound(text) : cannotBeSaved(text));
    } else if (!names.pattern.isEmpty()) {
        // A text with a pattern, such as "*.txt", filters the shown files and doesn't end the
        // dialog.
        m_face->setNameFilter(names.pattern);
    } else if (names.paths.size() == 1 && QFileInfo(names.paths.first()).isDir()) {
        // The name field held the folder's path, so a name is proposed again once the folder is
        // shown.
        if (showFiles(DialogPlace(names.paths.first())))
            proposeName();
    } else if (m_request.isOpenDialog) {
        acceptFiles(names.paths);
    } else if (names.paths.size() > 1) {
        refuse(tr("Invalid file name, please enter the correct file name"));
    } else if (text.endsWith('/')) {
        // A trailing slash asks for a folder, and existing folders have been handled above, so
        // this one is missing.
        refuse(isNoFolder(names.paths.first()));
    } else if (!names.paths.isEmpty()) {
        acceptSaving(names.paths.first(), names.isQuoted);
    }
}

// Accepts the files together or not at all: the first unusable one ends the attempt with a
// message, and nothing has been stored by then.
void KFileDialogEx::acceptFiles(const QStringList& paths)
{
    QSet<QString> folders;
    for (const QString& path : paths) {
        const QFileInfo file(path);
        const QString folder = file.path();
        // Each folder is checked once, however many files it holds. The wait comes before the
        // first call on the file that reads the disk.
        if (!folders.contains(folder) && (refusesOpeningIn(folder) || !m_face->awaitDrive(folder)))
            return;
        folders.insert(folder);
        // A link can lead to another drive.
        if (file.isSymLink() && !m_face->awaitDrive(path))
            return;
        if (!file.exists()) {
            refuse(cannotBeFound(path));
            return;
        }
        if (file.isDir()) {
            refuse(tr("%1\nThis is a folder. Choose files only.").arg(path));
            return;
        }
        if (!file.isReadable()) {
            refuse(tr("%1\nYou don't have permission to open this file.").arg(path));
            return;
        }
    }
    // A length of -1 makes mid return the whole list, while 1 keeps just the first file.
    finish(paths.mid(0, m_options.allowMultiSelect ? -1 : 1));
}

// Checks the final path and asks about replacing last, so that the user isn't asked about a file
// that couldn't be written anyway.
void KFileDialogEx::acceptSaving(const QString& typedPath, bool isQuoted)
{
    // Quotes mean that the name is wanted exactly as typed, so no extension is added. The checks
    // below use the completed path, since that is the file which would be replaced.
    const QString path =
        isQuoted ? typedPath
                 : withExtension(typedPath, m_allFilters, chosenFilterIndex(), m_request.defaultExtension);
    const QFileInfo file(path);
    const QFileInfo folder(file.path());
    if (!folder.isDir()) {
        refuse(isNoFolder(file.path()));
    } else if (isNameTooLong(path)) {
        refuse(tr("%1\nThis name is too long. Choose a shorter one.").arg(file.fileName()));
    } else if (file.isDir()) {
        // An existing file must be writable itself. For a new one the folder decides, and it needs
        // the right to enter as well as to write.
        refuse(tr("%1\nA folder with this name already exists.").arg(path));
    } else if (file.exists() ? !file.isWritable() : !folder.isWritable() || !folder.isExecutable()) {
        refuse(cannotBeSaved(path));
    } else if (!m_request.confirmsOverwriting || !file.exists() || m_face->askToReplace(file.fileName())) {
        m_results.fileNameHasQuotes = isQuoted;
        finish({path});
    }
}

// Collects the selected folders, or takes the shown one if the selection has none. Files in the
// selection are skipped.
void KFileDialogEx::acceptFolderResult()
{
    QStringList folders;
    // If the selected folder has been removed, the folder that is shown must not replace it.
    if (m_face->selectedPaths().isEmpty() && enterSelectedFolder())
        return;
    for (const QString& path : m_face->selectedPaths()) {
        if (!QFileInfo(path).isDir())
            continue;
        // A volume that can't be chosen is opened.
        if (path == "/" && !m_options.allowSelectRoot) {
            showFiles(DialogPlace(path));
            return;
        }
        folders.append(path);
    }
    const QString shown = currentFolderPath();
    if (folders.isEmpty() && !shown.isEmpty()) {
        // The shown folder can have been removed since it was opened, so it is checked again.
        if (!QFileInfo(shown).isDir())
            return refuse(isNoFolder(shown));
        folders.append(shown);
    }
    // refusesFolder shows the reason itself, and any_of stops at the first refused folder, so one
    // message appears at most.
    if (folders.isEmpty() || std::any_of(folders.begin(), folders.end(),
                                         [this](const QString& folder) { return refusesFolder(folder); }))
        return;
    m_results.openDirResults = folders;
    // Several folders are remembered by the parent of the first: "/a/b" and "/a/c" store "/a",
    // while "/a/b" alone stores itself.
    DialogRecords::saveLastFolder(folders.size() == 1 ? folders.first() : QFileInfo(folders.first()).path());
    m_face->end(true);
}

// The common end of opening and saving files. Callers must have finished their checks, because the
// dialog closes here.
void KFileDialogEx::finish(const QStringList& paths)
{
    // A caller that wants cloud metadata gets the marker for none and no local paths, and the
    // dialog ends with false.
    if (m_options.returnCloudMetaData) {
        m_results.cloudMetaData.append(NoCloudMetaData);
        m_face->end(false);
        return;
    }
    m_chosenPaths.clear();
    for (const QString& path : paths) {
        const QFileInfo file(path);
        // For a link, exists() looks at the target. Without that test, a broken link would give an
        // empty canonical path.
        const bool isFollowed = m_options.dereferenceLinks && file.isSymLink() && file.exists();
        m_chosenPaths.append(isFollowed ? file.canonicalFilePath() : path);
    }
    m_results.setPicEffectTriggered = m_isPictureEffectWanted;
    m_face->end(true);
}

void KFileDialogEx::acceptWithPictureEffect()
{
    corvane::postUsageEvent("vas_insertpics_base", {{"activity", "set_effect"}});
    // finish copies this flag into the results while acceptChoice runs. Afterwards the earlier
    // value returns, even if the choice was refused.
    const QScopedValueRollback<bool> wanted(m_isPictureEffectWanted, true);
    acceptChoice();
}

void KFileDialogEx::closeFor(bool FileDialogResults::*wish)
{
    m_results.*wish = true;
    m_face->end(false);
}

void KFileDialogEx::onEncryptCommand()
{
    m_requestedFilterIndex = chosenFilterIndex();
    if (!letHostEncrypt())
        return;
    // Turns an index that counts from 1 into one from 0. A negative result means that there are no
    // secure formats to narrow the list to.
    const int secured = m_firstSecurityFilterIndex - 1;
    if (!m_request.isOpenDialog && secured >= 0 && m_options.host && m_options.host->pageCondition()) {
        offerFilters(secured, m_allFilters.split('|').size() / 2 - secured, secured);
        applyFilterExtension();
    }
    // The program reads the name for its own dialog.
    qApp->setProperty("KxDocPermissionCommand_OnlyAddPermissionName", m_face->fileNameText());
}

bool KFileDialogEx::letHostEncrypt()
{
    if (!m_options.host)
        return true;
    const QString selected = m_face->folderToEnter();
    const QString shown = selected.isEmpty() ? currentFolderPath() : selected;
    const QString path =
        pathOfName(m_face->fileNameText().trimmed(), shown.isEmpty() ? m_initialPlace.path() : shown);
    const bool isOnPage = m_face->currentPageKind() == DialogPage::Cloud;
    // On the cloud page the path belongs to no local folder, so only the company's rule applies.
    // Elsewhere the drive is awaited before the folder is examined.
    if (!m_request.isOpenDialog &&
        (isOnPage ? refusesLeavingCompany(path)
                  : !m_face->awaitDrive(path) || refusesSavingIn(QFileInfo(path).path())))
        return false;
    int isSavedByHost = 0;
    m_options.host->onEncryptFile(&isSavedByHost);
    // The host has written the file itself, so its path goes into the field for cached files and
    // the dialog ends as confirmed.
    if (isSavedByHost) {
        m_results.cachedFilePathName = path;
        m_results.needCacheStateInfo = true;
        finishDialog(true);
    }
    return true;
}

int KFileDialogEx::onReturnFilePath(const QString& path)
{
    if (m_options.quillShelllessMode)
        return 3;
    if (!m_options.returnFilePath && QCoreApplication::applicationName() == "vekoffice")
        return 1;
    // Refusal and the case above share the result 1, and in both the path isn't added.
    if (refusesLeavingCompany(path))
        return 1;
    if (!QFileInfo::exists(path) && path.startsWith("Q:/"))
        m_chosenPaths += path.split('|');
    else
        m_chosenPaths.append(path);
    return 2;
}
