/*
 * Builds a page with one row for each dialog: a button that runs the dialog, and a picture of it
 * that is drawn without showing a window. Both use the same creating function from the Dialogs
 * table, so the picture can't differ from what the button opens. A picture is taken when the page
 * is created and again after each change of skin. Dialogs are made anew for every click and every
 * picture, and are deleted right afterwards.
 */
#include "Pages.h"
#include "pages/WindowPictures.h"

#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/windows/NuvoContentDlg.h"
#include "ui/windows/NuvoDialogButtonBox.h"

#include <QGridLayout>
#include <QLineEdit>

// Shows an image of each dialog, and a button that opens it.

namespace {

class NameDialog : public NuvoDialog
{
public:
    explicit NameDialog(QWidget* parent)
        : NuvoDialog(parent, Qt::FramelessWindowHint)
    {
        setWindowTitle("New folder");
        setBorderRadius(scaled(8));
        setFrameSize(QSize(scaledForText(420), scaledForText(170)));
    }

protected:
    void init() override
    {
        auto* label = new NuvoLabel("&Name of the folder");
        auto* name = new QLineEdit("Letters");
        // The buddy lets the label's mnemonic, the N after the ampersand, move the focus to the
        // field.
        label->setBuddy(name);
        auto* buttons = new NuvoDialogButtonBox;
        buttons->setStandardButtons(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
        connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
        connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);

        auto* layout = new QVBoxLayout(this);
        // The layout covers the whole frameless window, including the border in which the shadow
        // is drawn. The shadow's margins are therefore added to the 24 design pixels of the inset.
        layout->setContentsMargins(shadowContentsMargins() + scaled(24));
        layout->addWidget(label);
        layout->addWidget(name);
        layout->addStretch();
        layout->addWidget(buttons);
        name->setFocus();
        // With the suggested name selected, typing replaces it at once.
        name->selectAll();
    }
};

NuvoDialog* question(QWidget* parent)
{
    auto* dialog = new NuvoContentDlg(parent, NuvoContentDlg::QuestionIcon);
    dialog->setTitle("Save the changes?");
    dialog->setContent("\"Letter to the council\" has changes that aren't saved. They are lost if you don't "
                       "save them.");
    dialog->setButtonText(NuvoContentDlg::LeftButton, "&Save");
    dialog->setButtonText(NuvoContentDlg::MiddleButton, "&Don't save");
    dialog->setCheckBoxText("&Always save");
    dialog->setTitleHitTest(true);
    return dialog;
}

NuvoDialog* message(QWidget* parent)
{
    auto* dialog = new NuvoContentDlg(parent, NuvoContentDlg::SuccessIcon);
    dialog->setTitle("The letter was sent");
    dialog->setContent("It will arrive within a few minutes. <a href='https://example.org'>Track it</a>");
    dialog->setContentLabelLinkClickable(true);
    dialog->setOnlyButton(NuvoContentDlg::LeftButton);
    dialog->setTitleHitTest(true);
    return dialog;
}

NuvoDialog* longMessage(QWidget* parent)
{
    auto* dialog = new NuvoContentDlg(parent, NuvoContentDlg::ErrorIcon);
    dialog->setTitle("Some files can't be opened");
    dialog->setMainTitleText("12 of 40 files");
    QStringList files;
    // The 12 lines match the number in the main title above, so change both together.
    for (int number = 1; number <= 12; ++number)
        files.append(QString("Minutes %1.vorn is damaged.").arg(number));
    dialog->setContent(files.join('\n'));
    dialog->setFixedHeight(scaledForText(260));
    dialog->setOnlyButton(NuvoContentDlg::LeftButton);
    dialog->setTitleHitTest(true);
    return dialog;
}

NuvoDialog* nameDialog(QWidget* parent)
{
    return new NameDialog(parent);
}

// Holds functions instead of finished dialogs, because each click and each picture needs a new
// one. Another entry here is enough to get another row on the page.
const struct
{
    const char* title;
    NuvoDialog* (*create)(QWidget* parent);
} Dialogs[] = {{"Question", question},
               {"Message", message},
               {"Long message", longMessage},
               {"Your own dialog", nameDialog}};

// Lays out and renders a dialog that never appears: with WA_DontShowOnScreen, show() does its
// usual work, but no window is visible. The attribute must be set before show(). The dialog has no
// parent, so the unique_ptr is its only owner.
QPixmap pictureOf(NuvoDialog* (*create)(QWidget*))
{
    const std::unique_ptr<NuvoDialog> dialog(create(nullptr));
    dialog->setAttribute(Qt::WA_DontShowOnScreen);
    // A modal dialog would block the gallery's other windows while its picture is taken.
    dialog->setModal(false);
    dialog->show();
    return grabShape(*dialog);
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    int place = 0;
    for (const auto& [title, create] : Dialogs) {
        auto* open = new NuvoButton(title);
        open->getThemeSupports()->setFocusFrameEnabled(true);
        // Structured bindings can't be captured by name in C++17, hence create = create. The
        // gallery's window becomes the dialog's parent, and exec() returns when the dialog is
        // closed, after which the unique_ptr deletes it.
        QObject::connect(open, &NuvoButton::clicked, page, [page, create = create] {
            const std::unique_ptr<NuvoDialog> dialog(create(page->window()));
            dialog->exec();
        });
        auto* picture = new WindowPicture(title, open);
        const auto paint = [picture, create = create] { picture->setPixmap(pictureOf(create)); };
        paint();
        QObject::connect(KDrawHelper::currentSkin(), &NuvoSkin::skinChanged, picture, paint);

        layout->addWidget(open, place, 0, Qt::AlignTop);
        layout->addWidget(picture, place, 1, Qt::AlignTop | Qt::AlignLeft);
        ++place;
    }
    // After the loop, place is the number of the first empty row, 4 for the four dialogs in rows 0
    // to 3. It takes the spare height, so the rows above stay together.
    layout->setRowStretch(place, 1);
    layout->setColumnStretch(1, 1);
    return page;
}

// Constructed during static initialization, before a QApplication exists. It therefore gets a
// pointer to createPage and must not create widgets itself.
const Page page(PageGroup::Windows, "dialogs", "Dialogs",
                "Message boxes, questions, errors and dialogs of your own",
                "NuvoContentDlg, NuvoDialog, NuvoDialogButtonBox", createPage);

} // namespace
