#include "filedialog/FileDialogWindowPrivate.h"
#include "filedialog/FilesPane.h"
#include "ui/controls/KSeparatorLine.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoCheckBox.h"
#include "ui/draw/DesignPixels.h"
#include "ui/editors/NuvoComboBox.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QListWidget>
#include <QStackedWidget>

bool FileDialogWindow::isOpenSavedFileChecked() const
{
    return d->openSaved && d->openSaved->isChecked();
}

bool FileDialogWindow::isMaintainCompatibilityChecked() const
{
    return d->maintainCompat && d->maintainCompat->isChecked();
}

// What the dialog's rules ask of its window.

DialogPlace FileDialogWindow::currentPlace() const
{
    return d->files->place();
}

bool FileDialogWindow::browseTo(const DialogPlace& place)
{
    const QString problem = d->files->browseTo(place);
    if (problem.isEmpty())
        return true;
    showMessage(problem, windowTitle());
    return false;
}

QStringList FileDialogWindow::selectedPaths() const
{
    return d->files->selectedPaths();
}

void FileDialogWindow::setNameFilter(const QString& pattern)
{
    d->files->setNameFilters(pattern.split(';', Qt::SkipEmptyParts));
}

void FileDialogWindow::addPage(DialogPage page, QWidget* pane)
{
    d->panes[page] = pane;
    d->pages->addWidget(pane);
}

DialogPage FileDialogWindow::currentPage() const
{
    return d->page;
}

void FileDialogWindow::switchPage(DialogPage page)
{
    QWidget* const pane = d->panes.value(page);
    if (!pane || page == d->page)
        return;
    d->page = page;
    d->pages->setCurrentWidget(pane);
    updateControls();
    pane->setFocus();
}

// Found files are chosen with the dialog's own buttons. The clouds bring all that they need.
void FileDialogWindow::updateControls()
{
    const bool isOfFiles = d->page == DialogPage::Files || d->page == DialogPage::Notice;
    const bool isSearch = d->page == DialogPage::Search;
    d->tools->setVisible(isOfFiles || isSearch);
    d->form->setVisible(isOfFiles || isSearch);
    for (QWidget* const control : QWidgetList{d->name, d->type})
        control->setEnabled(!isSearch);
    d->viewMode->setEnabled(!isSearch && currentPlace() != DialogPlace::recent());
    const bool canLeave = !isSearch && d->dialog.lockedNavigationId() == NavigationId::None;
    d->location->setEnabled(canLeave && !d->dialog.options().hideLocalTab);
    d->back->setEnabled(canLeave && d->files->canGoBack());
    d->up->setEnabled(canLeave && currentPlace().parent().isValid());
    d->newFolder->setEnabled(!isSearch && d->files->canCreateFolder());
    d->confirm->setEnabled(!isSearch || d->dialog.isOpenDialog());
}

int FileDialogWindow::selectedNavigationId() const
{
    const int row = d->places->currentRow();
    return row >= 0 ? d->entries.value(row).id : NavigationId::None;
}

void FileDialogWindow::selectNavigationItem(int id)
{
    d->places->setCurrentRow(indexOfId(d->entries, id));
}

void FileDialogWindow::updateNavigation()
{
    const int selected = selectedNavigationId();
    d->entries = d->dialog.buildNavigationList();
    const auto leadsNowhere = [this](const NavigationEntry& entry) {
        return entry.kind != NavigationEntry::Separator &&
               (!entry.location.isValid() || (entry.location == DialogPlace::recent() && !d->recent)) &&
               entry.id != NavigationId::Pictures && entry.id != NavigationId::Education;
    };
    d->entries.erase(std::remove_if(d->entries.begin(), d->entries.end(), leadsNowhere), d->entries.end());
    d->entries = withoutEmptyGroups(d->entries);
    d->places->clear();
    for (const NavigationEntry& entry : qAsConst(d->entries)) {
        auto* const item = new QListWidgetItem(entry.text, d->places);
        if (entry.kind == NavigationEntry::Separator) {
            item->setFlags(Qt::NoItemFlags);
            item->setSizeHint({0, scaled(9)});
            d->places->setItemWidget(item, new KSeparatorLine(d->places, Qt::Horizontal));
            continue;
        }
        item->setIcon(KDrawHelper::loadIcon(entry.icon));
        if (entry.isForbidden) {
            item->setFlags(Qt::NoItemFlags);
            item->setToolTip(entry.forbiddenReason);
        }
    }
    if (d->dialog.lockedNavigationId() != NavigationId::None)
        lockNavigation(d->dialog.lockedNavigationId());
    selectNavigationItem(selected);
}

QString FileDialogWindow::fileNameText() const
{
    return d->name->text();
}

void FileDialogWindow::setFileNameText(const QString& text)
{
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
    d->filters = filters;
    const QStringList parts = filters.split('|');
    d->type->clear();
    for (int part = 0; part + 1 < parts.size(); part += 2)
        d->type->addItem(parts[part]);
    d->type->setCurrentIndex(index >= 0 && index < d->type->count() ? index : 0);
    onTypeShown();
}

void FileDialogWindow::removePathButton()
{
    delete std::exchange(d->path, nullptr);
}

bool FileDialogWindow::isAccountEncryptionChecked() const
{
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
    d->dialog.acceptPlainly();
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
    message.setContent(text);
    message.setOnlyButton(NuvoContentDlg::LeftButton);
    message.exec();
}

bool FileDialogWindow::ask(const QString& question, const QString& caption)
{
    NuvoContentDlg message(this, NuvoContentDlg::QuestionIcon);
    message.setTitle(caption);
    message.setContent(question);
    message.setButtonVisible(NuvoContentDlg::MiddleButton, false);
    return message.exec() == 1;
}

void FileDialogWindow::end(bool isConfirmed)
{
    done(isConfirmed ? Accepted : Rejected);
}
