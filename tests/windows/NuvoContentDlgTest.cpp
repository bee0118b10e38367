/*
 * Tests a dialog with a title, a main title, a text or custom content, a check box and up to three
 * buttons. Much of it is about layout: the dialog adapts its size to what it holds, within the
 * screen, and its window is larger than the visible frame by the margins of the shadow. Other
 * tests cover the results of exec(), focus, links and accessibility. Many settings are made both
 * before and after show(), because both orders have to work.
 */
#include "ui/windows/NuvoContentDlg.h"

#include "DialogTest.h"
#include "ui/controls/NuvoCheckBox.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/windows/NuvoContentDlgButton.h"

#include <QComboBox>
#include <QDesktopServices>
#include <QFormLayout>
#include <QFrame>
#include <QLabel>
#include <QLineEdit>
#include <QScreen>
#include <QScrollArea>
#include <QScrollBar>
#include <QUrl>
#include <QVBoxLayout>

namespace {

using support::press;
using support::sendMouse;

class NuvoContentDlgTest : public DialogTest
{
protected:
    NuvoContentDlgTest() { dialog.setTitle("Title"); }

    // The button must exist, because getButton() returns null for one that the dialog doesn't
    // have.
    int runAndClick(NuvoContentDlg::BtnType type)
    {
        return run(dialog, [=] { dialog.getButton(type)->click(); });
    }

    NuvoContentDlg dialog;
};

TEST_F(NuvoContentDlgTest, TellsWhatEndedIt)
{
    // Starts with a button that isn't pressed first, so the check can't pass on an untouched
    // value.
    NuvoContentDlg::BtnType done = NuvoContentDlg::MiddleButton;
    EXPECT_EQ(runAndClick(NuvoContentDlg::LeftButton), 1);
    EXPECT_TRUE(dialog.gainDoneBtnType(done));
    EXPECT_EQ(done, NuvoContentDlg::LeftButton);
    EXPECT_EQ(runAndClick(NuvoContentDlg::RightButton), 0);
    EXPECT_TRUE(dialog.gainDoneBtnType(done));
    EXPECT_EQ(done, NuvoContentDlg::RightButton);

    const std::function<void()> closings[] = {[&] { press(&dialog, Qt::Key_Escape); },
                                              [&] { dialog.getCloseButton()->click(); },
                                              [&] { dialog.close(); }}; // as the window system does
    for (const auto& close : closings) {
        // Closing without a button gives 2, which differs from the 0 of the right button. The
        // button remembered from an earlier run must be forgotten.
        EXPECT_EQ(run(dialog, close), 2);
        EXPECT_FALSE(dialog.gainDoneBtnType(done));
    }
    dialog.setButtonText(NuvoContentDlg::MiddleButton, "Later");
    // The result of a button can be chosen: 7 comes back from exec().
    dialog.setButtonResult(NuvoContentDlg::MiddleButton, 7);
    EXPECT_EQ(runAndClick(NuvoContentDlg::MiddleButton), 7);
}

TEST_F(NuvoContentDlgTest, ReturnPressesTheFocusedButtonElseTheDefaultOne)
{
    // The left button is the default at first and gives 1. After the change below, the same key
    // gives the 0 of the right one.
    EXPECT_EQ(run(dialog, [&] { press(&dialog, Qt::Key_Return); }), 1);
    dialog.setDefaultButton(NuvoContentDlg::RightButton);
    EXPECT_EQ(run(dialog, [&] { press(&dialog, Qt::Key_Return); }), 0);
    dialog.show();
    dialog.setOnlyButton(NuvoContentDlg::LeftButton);
    // The right button was the default, but a button that remains alone takes over that part.
    EXPECT_TRUE(dialog.getButton(NuvoContentDlg::LeftButton)->isDefault());
    // With -1 no button is the default.
    dialog.setDefaultButton(-1);
    EXPECT_FALSE(dialog.getButton(NuvoContentDlg::LeftButton)->isDefault());
}

TEST_F(NuvoContentDlgTest, ANewSkinLeavesTheFocusWhereItIs)
{
    auto* editor = new QLineEdit;
    dialog.setCustomContentWidget(editor);
    dialog.show();
    editor->setFocus();
    skin.switchSkin("2018white_dark", false);
    EXPECT_EQ(dialog.focusWidget(), editor);
}

TEST_F(NuvoContentDlgTest, ShowsTheWholeMainTitle)
{
    dialog.setMainTitleText(QString("Save the changes? ").repeated(10));
    dialog.show();
    const QList<NuvoLabel*> labels = dialog.findChildren<NuvoLabel*>();
    // The label is found by its text, which has to be the same as the main title.
    const auto title = std::find_if(labels.begin(), labels.end(), [this](const NuvoLabel* label) {
        return label->text() == dialog.mainTitleText();
    });
    ASSERT_NE(title, labels.end());
    EXPECT_TRUE(dialog.getFrame()->rect().contains((*title)->geometry()));
    // A label that is lower than heightForWidth() cuts off lines. The next check makes sure that
    // the title really wraps, to more than two lines.
    EXPECT_GE((*title)->height(), (*title)->heightForWidth((*title)->width()));
    EXPECT_GT((*title)->height(), 2 * (*title)->fontMetrics().height());
}

TEST_F(NuvoContentDlgTest, AMainTitleTakesTheRoomOfItsLinesFromTheText)
{
    const auto textHeight = [](const QString& mainTitle) {
        // A dialog of its own for each title, with a fixed size, so that the scroll area shows
        // what room the title has left.
        NuvoContentDlg dialog;
        dialog.setFixedSize(420, 240);
        dialog.setContent("Text");
        dialog.setMainTitleText(mainTitle);
        dialog.show();
        return dialog.findChild<QScrollArea*>()->height();
    };
    // Both titles fit on one line, so they must take the same room.
    EXPECT_EQ(textHeight("Do you want to save the changes?"), textHeight("Save?"));

    dialog.setFixedSize(420, 240);
    dialog.setContent(QString("Line\n").repeated(8));
    dialog.show();
    dialog.setMainTitleText(QString("Save the changes? ").repeated(10));
    QApplication::processEvents();
    // The title was set in an open dialog of fixed size. The text has to give way, and not slide
    // under the buttons.
    EXPECT_LT(dialog.findChild<QScrollArea*>()->geometry().bottom(),
              dialog.getButton(NuvoContentDlg::LeftButton)->y());
}

TEST_F(NuvoContentDlgTest, BeginsAtTheFieldThatTheProgramChose)
{
    auto* editor = new QLineEdit;
    dialog.setCustomContentWidget(editor);
    // Set before the dialog is shown. Showing it mustn't pass the focus on to a button.
    editor->setFocus();
    dialog.show();
    EXPECT_EQ(dialog.focusWidget(), editor);
}

TEST_F(NuvoContentDlgTest, SettingsCountInAnyOrder)
{
    dialog.setTitleFontBold(false);
    dialog.setContentLabelLinkClickable(true);
    // Comes after the call for links and mustn't clear the flag that the former has set.
    dialog.setContentSelectable(true);
    dialog.show();
    // The title was made normal before the dialog was shown, so no label with its text may be
    // bold.
    for (const NuvoLabel* label : dialog.findChildren<NuvoLabel*>())
        EXPECT_FALSE(label->text() == "Title" && label->bold());
    EXPECT_TRUE(dialog.getContentLabel()->textInteractionFlags().testFlag(Qt::LinksAccessibleByMouse));
}

TEST_F(NuvoContentDlgTest, GrowsWithItsTextUnlessItsHeightIsFixed)
{
    dialog.show();
    const int empty = dialog.height();
    dialog.setContent("One line");
    const int oneLine = dialog.height();
    EXPECT_GT(oneLine, empty);
    const QString longText = QString("A text of many words. ").repeated(40);
    dialog.setContent(longText);
    EXPECT_GT(dialog.height(), oneLine + 100);
    // The window is as high as the frame plus the shadow above and below it.
    EXPECT_EQ(dialog.height(), dialog.getFrame()->height() + dialog.shadowContentsMargins().top() +
                                   dialog.shadowContentsMargins().bottom());
    const NuvoLabel* label = dialog.getContentLabel();
    EXPECT_GE(label->height(), label->heightForWidth(label->width()));
    dialog.setContent("One line");
    // After a long text the dialog goes back to exactly the height it had with this one.
    EXPECT_EQ(dialog.height(), oneLine);

    dialog.setContent(longText);
    dialog.setFixedHeight(240);
    // The fixed height is meant for the visible frame, without the shadow.
    EXPECT_EQ(dialog.getFrame()->height(), 240);
    const auto* scroller = dialog.findChild<QScrollArea*>();
    EXPECT_GT(scroller->verticalScrollBar()->maximum(), 0);
    EXPECT_TRUE(dialog.getFrame()->rect().contains(dialog.getButton(NuvoContentDlg::LeftButton)->geometry()));
    // Qt makes no window higher than two thirds of the screen by itself.
    const int high = dialog.screen()->availableGeometry().height() * 4 / 5;
    // From 2/5 of the screen's height, a dialog of 4/5 would end at 6/5, so it has to move up when
    // it grows.
    dialog.move(0, high / 2);
    dialog.setFixedHeight(high);
    EXPECT_EQ(dialog.getFrame()->height(), high);
    EXPECT_TRUE(dialog.rect().contains(dialog.getFrame()->geometry()));
    // The frame's geometry is relative to the dialog, so the dialog's position is added before
    // comparing with the screen.
    EXPECT_TRUE(dialog.screen()->availableGeometry().contains(
        dialog.getFrame()->geometry().translated(dialog.pos())));
}

TEST_F(NuvoContentDlgTest, LongTextsLeaveTheButtonsOnTheScreen)
{
    dialog.setContent(QString("A file that can't be read\n").repeated(300));
    dialog.setOnlyButton(NuvoContentDlg::LeftButton);
    run(dialog, [this] {
        const QRect screen = dialog.screen()->availableGeometry();
        EXPECT_LE(dialog.height(), screen.height());
        const QScrollBar* const bar = dialog.findChild<QScrollArea*>()->verticalScrollBar();
        // The key goes to the button, which has no use for it, and must still scroll the text.
        press(dialog.getButton(NuvoContentDlg::LeftButton), Qt::Key_PageDown);
        EXPECT_GT(bar->value(), 0);
        const NuvoLabel* const label = dialog.getContentLabel();
        EXPECT_GE(label->height(), label->heightForWidth(label->width()));
        // Also if the text grows in a dialog that is open.
        const QString text = dialog.getContent();
        dialog.setContent("Short");
        dialog.move(0, screen.height() / 2);
        // move() has set this flag, by which Qt knows that the program chose the place. It is
        // cleared to see whether the dialog's own shift sets it again.
        dialog.setAttribute(Qt::WA_Moved, false);
        dialog.setContent(text);
        EXPECT_TRUE(screen.contains(dialog.getFrame()->geometry().translated(dialog.pos())));
        EXPECT_FALSE(dialog.testAttribute(Qt::WA_Moved)) << "next time, it would open at this place";
        // Ends exec(), without which run() wouldn't return.
        dialog.reject();
    });
}

TEST_F(NuvoContentDlgTest, ScreenReadersHearItsTextWhateverThatNames)
{
    // The style sheet named here is a device that yields bytes without end, so reading it would
    // hang the test. The description holds the bare text without markup.
    dialog.setContent(
        "<head><link rel='stylesheet' type='text/css' href='/dev/zero'></head>Delete <b>it</b>?");
    dialog.show();
    EXPECT_EQ(dialog.accessibleDescription(), "Delete it?");
}

TEST_F(NuvoContentDlgTest, EmptyTextsHideTheirParts)
{
    dialog.setContent("Text");
    dialog.setCheckBoxText("Again");
    dialog.setButtonText(NuvoContentDlg::MiddleButton, "Later");
    dialog.setAutosaveMode(true);
    dialog.show();
    // In autosave mode there is no middle button, although it was given a text.
    EXPECT_EQ(dialog.getButton(NuvoContentDlg::MiddleButton), nullptr);
    auto* checkBox = dialog.findChild<NuvoCheckBox*>();
    auto* scroller = dialog.findChild<QScrollArea*>();
    EXPECT_TRUE(checkBox->isVisible() && scroller->isVisible() && dialog.getCloseButton()->isVisible());
    dialog.setContent("");
    dialog.setCheckBoxText("");
    dialog.setButtonText(NuvoContentDlg::RightButton, "");
    EXPECT_FALSE(checkBox->isVisible() || scroller->isVisible() ||
                 dialog.getButton(NuvoContentDlg::RightButton)->isVisible());
    dialog.setTitle("");
    // With neither title nor icon the whole row disappears, and the close button with it.
    dialog.setTitleIcon(QIcon());
    EXPECT_FALSE(dialog.getCloseButton()->isVisible()) << "there is no row for it";
}

TEST_F(NuvoContentDlgTest, PartsCanBeAddedWhenTheDialogStands)
{
    dialog.setButtonText(NuvoContentDlg::LeftButton, "");
    dialog.setButtonText(NuvoContentDlg::RightButton, "");
    dialog.setAutosaveMode(true);
    dialog.show();
    dialog.setCheckBoxText("Again");
    // The buttons get their texts from right to left, but have to lie, and be reached by Tab, from
    // left to right.
    dialog.setButtonText(NuvoContentDlg::RightButton, "No");
    dialog.setButtonText(NuvoContentDlg::MiddleButton, "Later");
    dialog.setButtonText(NuvoContentDlg::LeftButton, "Yes");
    // Computes the layout now, rather than when its event is processed, so the geometry below is
    // current.
    dialog.getFrame()->layout()->activate();
    const auto* checkBox = dialog.findChild<NuvoCheckBox*>();
    const auto* left = dialog.getButton(NuvoContentDlg::LeftButton);
    const auto* right = dialog.getButton(NuvoContentDlg::RightButton);
    ASSERT_TRUE(checkBox && left && right);
    EXPECT_TRUE(checkBox->isVisible());
    EXPECT_LT(checkBox->geometry().right(), left->x());
    EXPECT_LT(left->geometry().right(), right->x());
    EXPECT_TRUE(dialog.getFrame()->rect().contains(right->geometry()));
    EXPECT_EQ(left->nextInFocusChain(), right);
    EXPECT_EQ(dialog.getButton(NuvoContentDlg::MiddleButton), nullptr);
}

TEST_F(NuvoContentDlgTest, TheCheckBoxTellsItsStateAndPlace)
{
    dialog.setCheckBoxText("Again");
    dialog.show();
    auto* checkBox = dialog.findChild<NuvoCheckBox*>();
    QRect place;
    QObject::connect(&dialog, &NuvoContentDlg::checkerToggled,
                     [&](bool, const QRect& rect) { place = rect; });
    checkBox->click();
    EXPECT_TRUE(dialog.isChecked());
    // The signal gives the place of the check box in screen coordinates.
    EXPECT_EQ(place, QRect(checkBox->mapToGlobal(QPoint()), checkBox->size()));
}

class LinkOpener : public QObject
{
    Q_OBJECT

public:
    QList<QUrl> opened;

public Q_SLOTS:
    void open(const QUrl& url) { opened.append(url); }
};

TEST_F(NuvoContentDlgTest, OpensOnlyLinksThatABrowserMayGet)
{
    LinkOpener opener;
    // The "file" scheme gets the handler too, so an attempt to open such a link would be recorded
    // instead of reaching the desktop.
    for (const char* scheme : {"https", "file"})
        QDesktopServices::setUrlHandler(scheme, &opener, "open");
    dialog.setContent("<a href='https://example.org'>link</a>");
    dialog.setContentLabelLinkClickable(true);
    dialog.show();
    // Emits what the label would emit for a click, which also allows an address that the text
    // doesn't contain.
    Q_EMIT dialog.getContentLabel()->linkActivated("https://example.org");
    Q_EMIT dialog.getContentLabel()->linkActivated("file:///etc/passwd");
    EXPECT_EQ(opener.opened, QList<QUrl>({QUrl("https://example.org")}));
}

TEST_F(NuvoContentDlgTest, IsMovedByItsTitle)
{
    dialog.setTitleHitTest(true);
    dialog.setContent("Text");
    dialog.move(100, 100);
    dialog.show();
    // A point in the row of the title, measured from the frame because the shadow lies around it.
    const QPoint title = dialog.getFrame()->pos() + QPoint(150, 30);
    sendMouse(&dialog, QEvent::MouseButtonPress, title);
    sendMouse(&dialog, QEvent::MouseMove, title + QPoint(30, 20));
    // The dialog has moved by (30, 20) under the pointer, which is therefore at its first local
    // position again.
    sendMouse(&dialog, QEvent::MouseButtonRelease, title);
    EXPECT_EQ(dialog.pos(), QPoint(130, 120));
}

TEST_F(NuvoContentDlgTest, FitsCustomContentThatChangesItsSize)
{
    auto* const content = new QWidget;
    auto* const rows = new QVBoxLayout(content);
    auto* const text = new QLabel(QString("Some words ").repeated(30));
    text->setWordWrap(true);
    rows->addWidget(text);
    auto* const details = new QWidget;
    details->setFixedHeight(150);
    rows->addWidget(details);
    details->hide();
    dialog.setCustomContentWidget(content);
    dialog.show();
    // Two conditions: the wrapped text has all its lines, and the buttons begin below the content.
    const auto fits = [&] {
        return text->height() >= text->heightForWidth(text->width()) &&
               dialog.getButton(NuvoContentDlg::LeftButton)->mapTo(&dialog, QPoint()).y() >=
                   content->mapTo(&dialog, QPoint(0, content->height())).y();
    };
    EXPECT_TRUE(waitFor(fits));
    const int height = dialog.height();
    details->show();
    // The details add 150 and perhaps some spacing, so growth by more than 140 is asked for,
    // without squeezing them.
    EXPECT_TRUE(
        waitFor([&] { return dialog.height() > height + 140 && details->height() == 150 && fits(); }));
    details->hide();
    // Hiding the details gives back the whole height that they had taken.
    EXPECT_TRUE(waitFor([&] { return dialog.height() == height; }));
    content->hide();
    EXPECT_TRUE(waitFor([&] { return dialog.height() < height - 50; }));
}

TEST_F(NuvoContentDlgTest, IsAsWideAsCustomContentNeeds)
{
    auto* const form = new QWidget;
    auto* const rows = new QVBoxLayout(form);
    auto* const field = new QLineEdit;
    field->setMinimumWidth(550);
    rows->addWidget(field);
    dialog.setCustomContentWidget(form);
    dialog.setContent(QString("Some words ").repeated(10));
    dialog.show();
    const NuvoLabel* const text = dialog.getContentLabel();
    EXPECT_GE(field->width(), 550);
    // The field widens the frame, and the dialog's own text has to use that width too.
    EXPECT_GT(text->width(), 550);
    // The buttons stay on the screen when the content grows.
    const int right = dialog.screen()->availableGeometry().right();
    const int width = dialog.getFrame()->width();
    // The frame now ends at the right edge of the screen, so any growth would push the buttons out
    // unless the dialog moves left.
    dialog.moveFrame(QPoint(right - width, 100));
    field->setMinimumSize(600, 400);
    EXPECT_TRUE(waitFor([&] { return dialog.getFrame()->width() > width; }));
    EXPECT_TRUE(dialog.rect().contains(dialog.getFrame()->geometry()));
    EXPECT_LE(dialog.getFrame()->mapToGlobal(dialog.getFrame()->rect().bottomRight()).x(), right);
    form->hide();
    // Hidden content no longer counts, so the frame and its text become narrow again and the text
    // wraps into more lines.
    EXPECT_TRUE(waitFor([&] { return dialog.getFrame()->width() < 550 && text->width() < 550; }));
    EXPECT_GE(text->height(), text->heightForWidth(text->width()));
    EXPECT_EQ(dialog.size(), dialog.getFrame()->size().grownBy(dialog.shadowContentsMargins()));
}

TEST_F(NuvoContentDlgTest, LongItemsOfAComboBoxDontMakeItWider)
{
    dialog.show();
    const int usual = dialog.getFrame()->width();
    // The widgets end up in the local dialog and are deleted with it, so each call needs new ones.
    const auto widthWith = [](QComboBox* box, QWidget* below) {
        NuvoContentDlg dialog;
        auto* const content = new QWidget;
        auto* const rows = new QFormLayout(content);
        box->addItem(QString("Some words ").repeated(20));
        rows->addRow("Type:", box);
        rows->addRow(below);
        dialog.setCustomContentWidget(content);
        dialog.show();
        return dialog.getFrame()->width();
    };
    // The long item may be cut off in the box, so the dialog stays below one and a half times its
    // usual width.
    EXPECT_LT(widthWith(new QComboBox, new QLabel("Text")), 1.5 * usual);
    auto* const wide = new QComboBox;
    wide->setMinimumWidth(usual);
    // A minimum width set by the program does count: the box alone is as wide as the usual frame,
    // and its caption comes on top.
    EXPECT_GT(widthWith(wide, new QLabel("Text")), usual);
    // A long label beside the box still widens the dialog, so the limit applies to the box alone.
    EXPECT_GT(widthWith(new QComboBox, new QLabel(QString("Some words ").repeated(10))), usual);
}

TEST_F(NuvoContentDlgTest, AComboBoxOutsideOfLayoutsKeepsItsPlace)
{
    auto* const content = new QWidget;
    content->setFixedHeight(32);
    auto* const box = new QComboBox(content);
    box->addItem(QString("Some words ").repeated(20));
    // No layout manages this box, so the dialog's handling of wide boxes must leave its place and
    // size alone.
    box->setGeometry(80, 4, 120, 24);
    dialog.setCustomContentWidget(content);
    dialog.show();
    EXPECT_EQ(box->geometry(), QRect(80, 4, 120, 24));
}

TEST_F(NuvoContentDlgTest, ComboBoxesInARowDontOverlap)
{
    auto* const content = new QWidget;
    auto* const row = new QHBoxLayout(content);
    QList<QComboBox*> boxes;
    // Enough boxes that 300 pixels for each would exceed the screen: with a width of 1920 there
    // are 2 + 6 = 8, which would need 2400.
    for (int i = 0; i < 2 + dialog.screen()->availableGeometry().width() / 300; ++i) {
        boxes.append(new QComboBox);
        boxes.last()->addItem(QString("Some words ").repeated(20));
        row->addWidget(boxes.last());
    }
    dialog.setCustomContentWidget(content);
    dialog.show();
    for (int i = 1; i < boxes.size(); ++i)
        EXPECT_LT(boxes[i - 1]->geometry().right(), boxes[i]->x());
}

TEST_F(NuvoContentDlgTest, StaysWhenItRefusesToBeClosed)
{
    struct Stubborn : public NuvoContentDlg
    {
        // close() asks this method, so an override that does nothing keeps the dialog open and
        // makes close() return false.
        void onCloseButtonClicked() override {}
    } stubborn;
    stubborn.show();
    EXPECT_FALSE(stubborn.close());
    EXPECT_TRUE(stubborn.isVisible());
}

TEST_F(NuvoContentDlgTest, CanBeDeletedAsSoonAsItHasFinished)
{
    const QPointer<NuvoContentDlg> closed = new NuvoContentDlg;
    // Deletes the dialog while close() is still running, so it mustn't touch its members after it
    // has emitted finished. The QPointer then turns null.
    QObject::connect(closed, &QDialog::finished, [&] { delete closed; });
    closed->show();
    closed->close();
    EXPECT_FALSE(closed);
}

TEST_F(NuvoContentDlgTest, WidgetsWithTheContentsLookFollowTheSkin)
{
    QLabel label;
    // The label isn't part of the dialog, yet its colour must follow the skin once it has been
    // given this style.
    dialog.setStyleByDefaultContentStyle(&label);
    const QColor before = label.palette().color(QPalette::WindowText);
    skin.switchSkin("2018white_dark", false);
    EXPECT_NE(label.palette().color(QPalette::WindowText), before);
}

} // namespace

#include "NuvoContentDlgTest.moc"
