/*
 * Connects the dialog's logic to its window: it reports the current place and what is chosen,
 * switches between pages and opens messages. Pages and controls are reached through d, decisions
 * are left to d->dialog. What counts as chosen, and which controls are shown or enabled, depends
 * on d->page, so switchPage clears the old page first, then sets d->page, and only then refreshes
 * the location and the controls. A page or control that was not built is null, and the methods
 * that need such a part test for it.
 */
#include "filedialog/DialogCloud.h"
#include "filedialog/DriveAnswer.h"
#include "filedialog/FileDialogWindowPrivate.h"
#include "filedialog/FilesPane.h"
#include "filedialog/TypedNames.h"
#include "filedialog/cloudpage/KCloudCtrl.h"
#include "filedialog/controls/KDrawButton.h"
#include "filedialog/controls/KDrawCheckBox.h"
#include "filedialog/controls/KFileExtendCombo.h"
#include "filedialog/controls/KFileNameCombo.h"
#include "filedialog/controls/KFolderSelCombo.h"
#include "filedialog/controls/KNameSpaceList.h"
#include "filedialog/othercloud/KThirdCloudCtrl.h"
#include "filedialog/othercloud/KThirdCloudLeftbar.h"
#include "filedialog/panes/KDrawSearchListCtrl.h"
#include "filedialog/panes/KSearchEngine.h"
#include "ui/draw/PlainText.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QStackedWidget>

// The functions of FileDialogFace.

DialogPlace FileDialogWindow::currentPlace() const
{
    return d->files->place();
}

bool FileDialogWindow::browseTo(const DialogPlace& place)
{
    // An empty text means that the pane reported no problem. Even then the result is true only if
    // the pane now stands at the place that was asked for.
    const QString problem = d->files->browseTo(place);
    if (problem.isEmpty())
        return currentPlace() == place;
    // Otherwise folderToEnter would still return the remembered folder while nothing is selected
    // on the page of files.
    d->latestFolder.clear();
    showMessage(problem, windowTitle());
    return false;
}

bool FileDialogWindow::awaitDrive(const QString& path)
{
    // Without the leading colons, the name would find this method itself, which hides the free
    // function with two arguments.
    return ::awaitDrive(path, this);
}

QStringList FileDialogWindow::selectedPaths() const
{
    if (d->page == DialogPage::Search)
        return d->search->resultList()->selectedPaths();
    return d->page == DialogPage::Files ? d->files->selectedPaths() : QStringList();
}

QStringList FileDialogWindow::namedPaths() const
{
    // The selection counts only while the name field still names the same files. If a.txt is
    // selected and the user then types b.txt, the names differ and the result is empty, so the
    // typed name is not overruled.
    const QStringList files = d->page == DialogPage::Files ? d->files->selectedFiles() : QStringList();
    // The name can also be that of a file that was opened without being selected.
    return namesOf(files) == d->name->names() ? files : QStringList();
}

QString FileDialogWindow::folderToEnter() const
{
    const QStringList selected = selectedPaths();
    // A folder that another program removes is no longer selected, but the user still means it.
    if (d->page == DialogPage::Files && selected.isEmpty())
        return d->latestFolder;
    // A selected folder gives way to a typed name: with no remembered folder and "report" in the
    // name field, isLatest is false and no folder is returned. A field with nothing but spaces
    // counts as empty.
    const bool isLatest = !d->latestFolder.isEmpty() || d->name->text().trimmed().isEmpty();
    const bool isFolder = d->page == DialogPage::Search ? folderState(selected.value(0)) == FolderState::Open
                                                        : isLatest && d->files->selectedFiles().isEmpty();
    // With several paths selected there is no single folder to enter. Pages other than files and
    // search select nothing, so they also end here with an empty string.
    return isFolder && selected.size() == 1 ? selected.first() : QString();
}

void FileDialogWindow::setNameFilter(const QString& pattern)
{
    // "*.a;;*.b" gives two patterns, because the empty part between the semicolons is skipped.
    d->files->setNameFilters(pattern.split(';', Qt::SkipEmptyParts));
}

void FileDialogWindow::addPage(DialogPage page, QWidget* pane)
{
    // The map lets switchPage find the pane by its kind, while the stack becomes its parent and
    // shows it. A kind that was never added cannot be switched to.
    d->panes[page] = pane;
    d->pages->addWidget(pane);
}

DialogPage FileDialogWindow::currentPageKind() const
{
    return d->page;
}

void FileDialogWindow::switchPage(DialogPage page)
{
    QWidget* const pane = d->panes.value(page);
    if (!pane || page == d->page)
        return;
    // The page that is left is cleaned up while d->page still names it.
    if (d->page == DialogPage::Search)
        d->search->reset();
    if (d->page == DialogPage::OtherCloud)
        d->otherClouds->uncheckAll();
    // This must precede showing the new page, so that a cloud's own fields already hold the name
    // and type from here.
    if (!d->dialog.isOpenDialog())
        handOnChoice(page);
    d->page = page;
    d->pages->setCurrentWidget(pane);
    if (page == DialogPage::Search)
        d->location->setAlternateText(KFileDialogEx::tr("Search Title"));
    else
        updateLocation();
    // Reads d->page, so it has to follow the assignment above.
    updateControls();
    if (page != DialogPage::Files)
        pane->setFocus();
    else if (!focusNameToSave())
        d->files->setFocus();
}

// When saving, the user types a name after choosing a place with the mouse. In the list of files, those
// letters would choose a file. Returns false if there is no name to type.
bool FileDialogWindow::focusNameToSave()
{
    // Asks isHidden instead of isVisible, which would also be false for every control while the
    // window itself is not shown yet.
    if (d->dialog.isOpenDialog() || d->name->isHidden() || d->page != DialogPage::Files)
        return false;
    // If the user is in the middle of a name, focus and cursor are left alone.
    const bool isTyping = d->name->isAncestorOf(focusWidget()) && d->name->isModified();
    if (!isTyping) {
        d->name->setFocus();
        prepareTyping();
    }
    return true;
}

// Selects a proposed name, which the user replaces by typing. Continues one that the user has typed.
void FileDialogWindow::prepareTyping()
{
    // A typed name with a known extension is continued before the dot: for "report.txt" the cursor
    // goes to position 6. Without a known extension the cursor is not moved.
    const QString name = d->name->text();
    if (!d->name->isModified())
        d->name->selectAll();
    else if (hasKnownExtension(name, d->dialog.allFilters()))
        d->name->setCursorPosition(name.lastIndexOf('.'));
}

// Hands on what the user has typed and chosen to a cloud's page, which has fields of its own. If nothing has
// changed since the last time, those fields stay. An empty name never replaces the one there.
void FileDialogWindow::handOnChoice(DialogPage page)
{
    const QString name = d->name->text();
    const int type = d->dialog.chosenFilterIndex();
    if (page == DialogPage::Cloud) {
        QVariantMap inputs{{"FilterIndex", type}, {"IsNameTyped", d->name->isModified()}};
        if (!name.isEmpty())
            inputs["saveFileName"] = name;
        d->dialog.cloudCtrl()->setInputs(inputs);
    } else if (page == DialogPage::OtherCloud && d->otherCloudsChoice != qMakePair(name, type)) {
        // Remembering the pair keeps the user's changes on the cloud's page: coming back with the
        // same name and type sends nothing, while a change of either one sends the type again, and
        // the name if it is not empty.
        d->otherCloudsChoice = {name, type};
        // The cast relies on addOtherClouds, which registers a KThirdCloudCtrl for this kind of
        // page.
        auto* const pane = static_cast<KThirdCloudCtrl*>(d->panes[page]);
        pane->setFilter(d->dialog.allFilters(), type, d->dialog.request().defaultExtension);
        if (!name.isEmpty())
            pane->setFileName(name);
    }
}

// Shows the controls that the page needs. The clouds' pages have controls of their own.
void FileDialogWindow::updateControls()
{
    const bool isOfFiles = d->page == DialogPage::Files || d->page == DialogPage::Notice;
    const bool isSearch = d->page == DialogPage::Search;
    for (QWidget* const part : {d->tools, d->toolsLine, d->form, d->formLine})
        part->setVisible(isOfFiles || isSearch);
    for (QWidget* const control : QWidgetList{d->name, d->type})
        control->setEnabled(!isSearch);
    d->viewMode->setEnabled(!isSearch && currentPlace() != DialogPlace::recent());
    // A locked navigation item holds the user where he is, so the ways to another folder are
    // disabled along with the location.
    const bool canLeave = !isSearch && d->dialog.cloud().known().lockedId == NavigationId::None;
    const bool isLocalShown = !d->dialog.options().hideLocalTab;
    d->location->setEnabled(canLeave && isLocalShown);
    d->back->setEnabled(canLeave && d->files->canGoBack());
    d->up->setEnabled(canLeave && isLocalShown && currentPlace().parent().isValid());
    d->newFolder->setEnabled(d->page == DialogPage::Files && isLocalShown && d->files->canCreateFolder());
    d->confirm->setEnabled(!isSearch || d->dialog.isOpenDialog());
}

int FileDialogWindow::selectedNavigationId() const
{
    return d->places->currentItemId();
}

void FileDialogWindow::selectNavigationItem(int id)
{
    d->places->selectItemById(id);
}

void FileDialogWindow::updateNavigation()
{
    NavigationEntries entries = d->dialog.buildNavigationList();
    // An entry is dropped if choosing it could show nothing: other clouds without their bar, a
    // place with neither a location nor a way to open it in the cloud, or recent files without
    // their list. Pictures and Education are kept even without a location.
    const auto leadsNowhere = [this](const NavigationEntry& entry) {
        if (entry.kind == NavigationEntry::EmbeddedWidget)
            return !d->otherClouds;
        if (entry.kind != NavigationEntry::Place || entry.id == NavigationId::Pictures ||
            entry.id == NavigationId::Education)
            return false;
        if (!entry.location.isValid())
            return !d->dialog.canOpenInCloud(entry);
        return entry.location == DialogPlace::recent() && !d->recent;
    };
    entries.erase(std::remove_if(entries.begin(), entries.end(), leadsNowhere), entries.end());
    // Groups can lose their last entry above, so empty ones are removed only now. The width is
    // fitted afterwards, because it depends on the entries.
    d->places->setEntries(withoutEmptyGroups(entries));
    fitPlaces();
    const int lockedId = d->dialog.cloud().known().lockedId;
    if (lockedId != NavigationId::None)
        lockNavigation(lockedId);
}

QString FileDialogWindow::fileNameText() const
{
    return d->name->text();
}

void FileDialogWindow::setFileNameText(const QString& text)
{
    // Only panes call this in an open dialog, with the name of a file.
    if (d->dialog.isOpenDialog() && !text.isEmpty())
        d->name->setNames({text});
    else
        d->name->setText(text);
}

int FileDialogWindow::fileTypeIndex() const
{
    return d->type->currentIndex();
}

QString FileDialogWindow::fileTypeText() const
{
    return d->type->currentText();
}

void FileDialogWindow::setFileTypes(const QString& filters, int index)
{
    d->type->setFilterItems(filters, index);
    onTypeShown();
}

void FileDialogWindow::removePathButton()
{
    // The member is null before the button is destroyed, and a second call deletes null, which
    // does nothing.
    delete std::exchange(d->path, nullptr);
}

bool FileDialogWindow::isAccountEncryptionChecked() const
{
    // Without the check box, the answer is that encryption is not wanted.
    return d->accountEncrypt && d->accountEncrypt->isChecked();
}

bool FileDialogWindow::isCloudSyncChecked() const
{
    return d->cloudSync && d->cloudSync->isChecked();
}

void FileDialogWindow::setCloudSyncChecked(bool isChecked)
{
    if (d->cloudSync)
        d->cloudSync->setChecked(isChecked);
}

void FileDialogWindow::confirm()
{
    d->dialog.acceptChoice();
}

void FileDialogWindow::cancel()
{
    d->dialog.reportTopAction("close", "esc");
    end(false);
}

void FileDialogWindow::showMessage(const QString& text, const QString& caption)
{
    NuvoContentDlg message(this, NuvoContentDlg::WarningIcon);
    message.setTitle(caption);
    message.setContent(plainToolTip(text));
    message.setOnlyButton(NuvoContentDlg::LeftButton);
    message.exec();
}

bool FileDialogWindow::askToReplace(const QString& name)
{
    NuvoContentDlg message(this, NuvoContentDlg::QuestionIcon);
    message.setTitle(windowTitle());
    message.setContent(
        plainToolTip(name + '\n' + KFileDialogEx::tr("The file already exists. Is it replaced?")));
    message.setButtonVisible(NuvoContentDlg::MiddleButton, false);
    message.setButtonText(NuvoContentDlg::LeftButton, KFileDialogEx::tr("Replace"));
    // Pressing Return twice must not replace a file.
    message.setDefaultButton(NuvoContentDlg::RightButton);
    // Any other result counts as a refusal.
    return message.exec() == 1;
}

void FileDialogWindow::end(bool isConfirmed)
{
    done(isConfirmed ? Accepted : Rejected);
}
