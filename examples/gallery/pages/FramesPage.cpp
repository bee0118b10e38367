/*
 * Builds four samples of windows with their own frames and hands them to pageOfWindows as pairs of
 * a title and a function. Each function takes a parent, creates its widget and returns it without
 * calling show(). Two samples are subclasses: NotesWindow supplies its own title bar margins and
 * content by overriding functions of KFrameWindow, and Question fills its dialog in the
 * constructor. The other two set up library classes from outside.
 */
#include "Pages.h"
#include "pages/WindowPictures.h"

#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/windows/KFrameClientWidget.h"
#include "ui/windows/KFrameMenuAction.h"
#include "ui/windows/KFrameTitleBar.h"
#include "ui/windows/KFrameWindow.h"
#include "ui/windows/KLinkMessageBox.h"
#include "ui/windows/NuvoBoxShadow.h"
#include "ui/windows/NuvoConfirmDlg.h"

#include <QPlainTextEdit>

namespace {

class NotesWindow : public KFrameWindow
{
public:
    explicit NotesWindow(QWidget* parent)
        : KFrameWindow(parent, KFrame::Close | KFrame::Maximize | KFrame::Minimize)
    {
        setWindowTitle("Notes of a meeting with a title that may be longer than the window is wide");
        setWindowIcon(KDrawHelper::loadIcon("reminder_surface_information"));
        setClientSize(Scaling::dpiScaledSize(400, 220));
        setHasBorder(true);
        setResizeEnabled(true);
        // An alpha of 51 out of 255 makes the black 20 % opaque.
        setShadow(new NuvoBoxShadow(this, 0, scaled(6), scaled(20), QColor(0, 0, 0, 51), 0), true);
    }

protected:
    KFrameTitleBar* createTitleBar() override
    {
        // The base class builds the bar; the override changes its margins and passes it on. Calls
        // from the constructor of KFrameWindow wouldn't get here, because the object isn't a
        // NotesWindow yet at that time.
        KFrameTitleBar* bar = KFrameWindow::createTitleBar();
        bar->setContentsMargins(Scaling::dpiScaledMargins(16, 6, 12, 6));
        return bar;
    }
    KFrameClientWidget* createClientWidget() override
    {
        auto* client = new KFrameClientWidget(this, this);
        auto* layout = new QVBoxLayout(client);
        layout->setContentsMargins(Scaling::dpiScaledMargins(24, 6, 24, 24));
        auto* notes = new QPlainTextEdit("Bring the plans.");
        // The field has no visible label, so a screen reader needs this name.
        notes->setAccessibleName("Notes");
        // The layout belongs to client, which thereby becomes the parent of the text field.
        layout->addWidget(notes);
        return client;
    }
};

QWidget* frameWindow(QWidget* parent)
{
    return new NotesWindow(parent);
}

class Question : public NuvoConfirmDlg
{
public:
    explicit Question(QWidget* parent)
        : NuvoConfirmDlg(parent)
    {
        information("Delete the folder?",
                    "\"Letters\" contains 12 files. They can't be restored after the folder is deleted.",
                    Yes | No | Cancel, QIcon());
    }
};

QWidget* confirmDialog(QWidget* parent)
{
    return new Question(parent);
}

QWidget* linkBox(QWidget* parent)
{
    auto* box = new KLinkMessageBox(QMessageBox::Information, "Fonts",
                                    "Some fonts of this document aren't installed.", "https://example.org", 0,
                                    parent, QMessageBox::Ok | QMessageBox::Cancel);
    box->setLinkText("Which fonts?");
    return box;
}

QWidget* frameMenu(QWidget* parent)
{
    auto* menu = new KFrameMenu(parent);
    menu->addAction(KDrawHelper::loadIcon("combobox_stroke_search"), "Find");
    // QWidget::addAction doesn't take ownership, so the action is also given the menu when it is
    // created.
    auto* print = new KFrameMenuAction("Print", menu);
    print->setAdditionalText("Ctrl+P");
    menu->addAction(print);
    menu->addSeparator();
    menu->addAction("Share")->setEnabled(false);
    menu->addAction("Close the document");
    menu->shadow();
    return menu;
}

QWidget* createPage()
{
    // Another window needs a function of the same signature and a pair here.
    return pageOfWindows({{"Frame window", frameWindow},
                          {"Confirm dialog", confirmDialog},
                          {"Message with a link", linkBox},
                          {"Frame menu", frameMenu}});
}

const Page page(PageGroup::Windows, "frames", "Frames",
                "Windows, confirmations and menus that draw their own frame",
                "KFrameWindow, NuvoConfirmDlg, KLinkMessageBox, KFrameMenu", createPage);

} // namespace
