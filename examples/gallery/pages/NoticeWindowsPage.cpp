/*
 * Offers four sample notice windows. Small functions create a window for a given parent, and
 * pageOfWindows gets them as pointers together with their captions, so the page decides when a
 * window is created.
 */
#include "Pages.h"
#include "pages/WindowPictures.h"

#include "ui/composite/KAfterSalesArrowWidget.h"
#include "ui/composite/KNotFoundFileDlgBase.h"
#include "ui/composite/NuvoCustomerServiceDlg.h"
#include "ui/composite/loading/KLoadingTipsLiteUI.h"

// Shows notices in windows of their own.

namespace {

// Supplies the reactions that the base class leaves to its subclasses, without touching a file.
// Closing rejects the dialog. Viewing a backup and recovering the file both accept it, so the
// dialog's result doesn't tell them apart. openFilePath does nothing, which leaves the window
// open.
class NotFound : public KNotFoundFileDlgBase
{
public:
    explicit NotFound(QWidget* parent)
        : KNotFoundFileDlgBase("Letter to the council.vorn",
                               "The file \"Letter to the council.vorn\" can't be found.\n"
                               "It was moved, renamed or deleted.",
                               QString(), 0, parent)
    {
        setBackupEnable(true);
    }

protected:
    void doClose() override { reject(); }
    void openFilePath() override {}
    void viewBackup() override { accept(); }
    void recoverFile() override { accept(); }
};

QWidget* notFound(QWidget* parent)
{
    return new NotFound(parent);
}

QWidget* customerService(QWidget* parent)
{
    auto* dialog = new NuvoCustomerServiceDlg(parent);
    dialog->setTitle("Your trial ends tomorrow");
    // The three strings form one sentence, with the words to stress in the middle. The space at
    // the end of the first one separates it from "customer service".
    dialog->setContentDetails(
        "After that, you can still read your documents, but not edit them. If you have questions, "
        "ask our ",
        "customer service", ".");
    return dialog;
}

QWidget* loadingTip(QWidget* parent)
{
    return new KLoadingTipsLiteUI(parent);
}

QWidget* help(QWidget* parent)
{
    return new KAfterSalesArrowWidget(parent);
}

const Page page(PageGroup::Windows, "notice-windows", "Notices",
                "A missing file, support contacts and other news in windows",
                "KNotFoundFileDlgBase, NuvoCustomerServiceDlg, KAfterSalesArrowWidget", [] {
                    return pageOfWindows({{"A file is missing", notFound},
                                          {"Customer service", customerService},
                                          {"Where to get help", help},
                                          {"A tool is loaded", loadingTip}});
                });

} // namespace
