#include "filedialog/FileDialogWindowPrivate.h"
#include "filedialog/FilesPane.h"
#include "filedialog/panes/KNoAccessWidget.h"
#include "filedialog/panes/KNotLoginWidget.h"
#include "filedialog/panes/KReinstallGuideWidget.h"
#include "ui/controls/NuvoButton.h"
#include "ui/editors/NuvoComboBox.h"

#include <QListWidget>
#include <QStackedWidget>

// What else can be where the files are, and what can't be reached.

namespace {

template<typename Page>
Page* pageIn(QStackedWidget* pages)
{
    auto* page = pages->findChild<Page*>(QString(), Qt::FindDirectChildrenOnly);
    if (!page) {
        page = new Page;
        pages->addWidget(page);
    }
    return page;
}

} // namespace

DialogPage FileDialogWindow::currentPage() const
{
    return d->pages->currentWidget() == d->files ? DialogPage::Files : DialogPage::Notice;
}

void FileDialogWindow::switchPage(DialogPage page)
{
    if (page == DialogPage::Files)
        d->pages->setCurrentWidget(d->files);
}

void FileDialogWindow::updateNotice()
{
    QWidget* page = d->files;
    FileDialogAccount account;
    switch (d->dialog.driveNotice()) {
    case FileDialogDriveNotice::NotLoggedIn:
        page = pageIn<KNotLoginWidget>(d->pages);
        break;
    case FileDialogDriveNotice::Reinstall:
        page = pageIn<KReinstallGuideWidget>(d->pages);
        break;
    case FileDialogDriveNotice::NoAccess:
        d->dialog.foreignAccountOfCurrentFolder(account);
        pageIn<KNoAccessWidget>(d->pages)->setAccount(account);
        page = pageIn<KNoAccessWidget>(d->pages);
        break;
    case FileDialogDriveNotice::None:
        break;
    }
    d->pages->setCurrentWidget(page);
}

void FileDialogWindow::lockNavigation(int id)
{
    for (int row = 0; row < d->entries.size(); ++row) {
        if (d->entries[row].id != id)
            d->places->item(row)->setFlags(Qt::NoItemFlags);
    }
    d->location->setEnabled(false);
    d->back->setEnabled(false);
    d->up->setEnabled(false);
}
