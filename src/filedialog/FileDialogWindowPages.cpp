/*
 * Chooses whether the cloud drive's files or a notice fills the dialog at the current place. The
 * cloud gives the reason, the matching widget is prepared in the page stack, and switchPage()
 * completes the change in both directions. Navigation can be locked to one item here too, which
 * also disables the list of other clouds.
 */
#include "filedialog/CloudDriveRoots.h"
#include "filedialog/DialogCloud.h"
#include "filedialog/FileDialogWindowPrivate.h"
#include "filedialog/FilesPane.h"
#include "filedialog/controls/KNameSpaceList.h"
#include "filedialog/othercloud/KThirdCloudLeftbar.h"
#include "filedialog/panes/KNoAccessWidget.h"
#include "filedialog/panes/KNotLoginWidget.h"
#include "filedialog/panes/KReinstallGuideWidget.h"

#include <QStackedWidget>

// The notices that replace the files of the cloud drive.

namespace {

// Finds the page by its type, so the stack holds one widget for each notice class. It is created
// at first use, and the stack owns it from then on.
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

void FileDialogWindow::updateNotice()
{
    // Another page stays as it is, whatever the drive reports.
    if (d->page != DialogPage::Files && d->page != DialogPage::Notice)
        return;
    QWidget* page = nullptr;
    const FileDialogDriveNotice notice = d->dialog.cloud().driveNotice(currentPlace().path());
    switch (notice.reason) {
    case FileDialogDriveNotice::NotLoggedIn:
        page = pageIn<KNotLoginWidget>(d->pages);
        break;
    case FileDialogDriveNotice::Reinstall:
        pageIn<KReinstallGuideWidget>(d->pages)->setPersonalDrive(
            cloudDriveSpaceOfPath(currentPlace().path()) == "个人文档");
        page = pageIn<KReinstallGuideWidget>(d->pages);
        break;
    case FileDialogDriveNotice::NoAccess:
        pageIn<KNoAccessWidget>(d->pages)->setAccount(notice.account);
        page = pageIn<KNoAccessWidget>(d->pages);
        break;
    case FileDialogDriveNotice::None:
        break;
    }
    if (!page) {
        switchPage(DialogPage::Files);
        return;
    }
    // All notices share this one entry, so it has to name the current widget before the switch.
    d->panes[DialogPage::Notice] = page;
    d->pages->setCurrentWidget(page);
    switchPage(DialogPage::Notice);
}

void FileDialogWindow::lockNavigation(int id)
{
    d->places->setLockedItem(id);
    if (d->otherClouds)
        d->otherClouds->setEnabled(id == NavigationId::None);
    updateControls();
}
