#include "Pages.h"

#include "ui/controls/NuvoButton.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/windows/KFrameClientWidget.h"
#include "ui/windows/KFrameMenu.h"
#include "ui/windows/KFrameMenuAction.h"
#include "ui/windows/KFrameTitleBar.h"
#include "ui/windows/KFrameWindow.h"
#include "ui/windows/KLinkMessageBox.h"
#include "ui/windows/NuvoBoxShadow.h"
#include "ui/windows/NuvoConfirmDlg.h"

#include <QGridLayout>
#include <QLabel>
#include <QPlainTextEdit>

// Each window as a picture, and a button that opens it.

namespace {

class NotesWindow : public KFrameWindow
{
public:
    explicit NotesWindow(QWidget* parent)
        : KFrameWindow(parent, KFrame::Close | KFrame::Maximize | KFrame::Minimize)
    {
        setWindowTitle("Notes of a meeting with a title that may be longer than the window is wide");
        setWindowIcon(KDrawHelper::loadIcon("reminder_surface_information"));
        setClientSize(NuvoStyle::dpiScaledSize(400, 220));
        setHasBorder(true);
        setResizeEnabled(true);
        setShadow(new NuvoBoxShadow(this, 0, scaled(6), scaled(20), QColor(0, 0, 0, 51), 0), true);
    }

protected:
    KFrameTitleBar* createTitleBar() override
    {
        KFrameTitleBar* bar = KFrameWindow::createTitleBar();
        bar->setContentsMargins(NuvoStyle::dpiScaledMargins(16, 6, 12, 6));
        return bar;
    }
    KFrameClientWidget* createClientWidget() override
    {
        auto* client = new KFrameClientWidget(this, this);
        auto* layout = new QVBoxLayout(client);
        layout->setContentsMargins(NuvoStyle::dpiScaledMargins(24, 6, 24, 24));
        auto* notes = new QPlainTextEdit("Bring the plans.");
        notes->setAccessibleName("Notes");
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
                    "\"Letters\" holds 12 files. They can't be brought back once the folder is deleted.",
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
    auto* print = new KFrameMenuAction("Print", menu);
    print->setAdditionalText("Ctrl+P");
    menu->addAction(print);
    menu->addSeparator();
    menu->addAction("Share")->setEnabled(false);
    menu->addAction("Close the document");
    menu->shadow();
    return menu;
}

const struct
{
    const char* title;
    QWidget* (*create)(QWidget* parent);
} windows[] = {{"Frame window", frameWindow},
               {"Confirm dialog", confirmDialog},
               {"Message with a link", linkBox},
               {"Frame menu", frameMenu}};

QPixmap pictureOf(QWidget* (*create)(QWidget*))
{
    const std::unique_ptr<QWidget> window(create(nullptr));
    window->setAttribute(Qt::WA_DontShowOnScreen);
    window->show();
    return window->grab();
}

void open(QWidget* (*create)(QWidget*), QWidget* button)
{
    QWidget* const window = create(button->window());
    window->setAttribute(Qt::WA_DeleteOnClose);
    if (auto* const menu = qobject_cast<KFrameMenu*>(window))
        menu->popup(button->mapToGlobal({0, button->height()}));
    else
        window->show();
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    int place = 0;
    for (const auto& [title, create] : windows) {
        auto* button = new NuvoButton(title);
        button->getThemeSupports()->setFocusFrameEnabled(true);
        QObject::connect(button, &NuvoButton::clicked, button,
                         [button, create = create] { open(create, button); });
        auto* picture = new QLabel;
        picture->setAccessibleName(QString("Picture: ") + title);
        picture->setAlignment(Qt::AlignTop | Qt::AlignLeft);
        const auto paint = [picture, create = create] { picture->setPixmap(pictureOf(create)); };
        paint();
        QObject::connect(KDrawHelper::currentSkin(), &NuvoSkin::skinChanged, picture, paint);

        layout->addWidget(button, place, 0, Qt::AlignTop);
        layout->addWidget(picture, place, 1);
        ++place;
    }
    layout->setRowStretch(place, 1);
    layout->setColumnStretch(1, 1);
    return page;
}

const Page page(PageGroup::Windows, "frames", "Frames",
                "KFrameWindow, NuvoConfirmDlg, KLinkMessageBox, KFrameMenu", createPage);

} // namespace
