/*
 * Tests a question dialog whose exec() returns the role of the button that ended it. Further tests
 * cover how it breaks its text into lines, the order of Tab, its growth up to the height of the
 * screen, and the colours that a skin gives its buttons. The answers are given from inside the
 * running dialog through run(), and one dialog is run several times in a row.
 */
#include "ui/windows/NuvoConfirmDlg.h"

#include "DialogTest.h"
#include "support/ThemedTest.h"
#include "ui/popups/KFrameAction.h"
#include "ui/windows/KFrameTitleBar.h"

#include <QPushButton>
#include <QScreen>
#include <QScrollArea>

namespace {

// Asks its question in the constructor and makes buttons() callable from the tests.
class Confirm : public NuvoConfirmDlg
{
public:
    explicit Confirm(StandardButtons flags = Yes | No | Cancel, const QString& text = "Really?")
    {
        information("Title", text, flags, QIcon());
    }
    using NuvoConfirmDlg::buttons;
};

class NuvoConfirmDlgTest : public DialogTest
{};

TEST_F(NuvoConfirmDlgTest, ReturnsTheRoleOfTheButtonThatWasPressed)
{
    Confirm dialog;
    int accepted = 0;
    QObject::connect(&dialog, &QDialog::accepted, [&] { ++accepted; });
    QStringList texts;
    for (const QAbstractButton* button : dialog.buttons())
        texts.append(button->text());
    EXPECT_EQ(texts, QStringList({"Yes", "No", "Cancel"}));
    // The buttons are in the order checked above, so index 1 is "No".
    EXPECT_EQ(run(dialog, [&] { dialog.buttons().at(1)->click(); }), NuvoConfirmDlg::NoRole);
    EXPECT_EQ(run(dialog, [&] { support::press(&dialog, Qt::Key_Return); }), NuvoConfirmDlg::YesRole);
    // Escape returns 0, which differs from what the title bar's button returns below.
    EXPECT_EQ(run(dialog, [&] { support::press(&dialog, Qt::Key_Escape); }), 0);
    EXPECT_EQ(run(dialog,
                  [&] {
                      KFrameTitleBar* bar = dialog.titleBar();
                      support::click(bar, bar->action(KFrame::Close)->rect().center());
                  }),
              NuvoConfirmDlg::TitleBarRole);
    // The accepted signal isn't emitted even for Yes, so callers have to look at the result of
    // exec().
    EXPECT_EQ(accepted, 0);
    // A number that isn't accepted as a role gives a null pointer instead of a button.
    EXPECT_EQ(dialog.addButton("None", NuvoConfirmDlg::ButtonRole(8), NuvoConfirmDlg::NormalStyle, false),
              nullptr);
}

TEST_F(NuvoConfirmDlgTest, BreaksItsTextAtSpacesElseBetweenCharacters)
{
    Confirm dialog;
    dialog.setText("a\r\nb");
    // The carriage return and line feed count as one break, which is an entry of its own holding a
    // space.
    EXPECT_EQ(dialog.contents(), QStringList({"a", " ", "b"}));
    dialog.setText(QString("word ").repeated(40));
    ASSERT_GT(dialog.contents().size(), 1);
    EXPECT_TRUE(dialog.contents().first().trimmed().endsWith("word"));
    // This character needs two UTF-16 units. A line with an odd size would have cut one of the 100
    // in half.
    const QString face = QString::fromUcs4(U"\U0001F600", 1);
    dialog.setText(face.repeated(100));
    ASSERT_GT(dialog.contents().size(), 1);
    for (const QString& line : dialog.contents())
        EXPECT_EQ(line.size() % face.size(), 0);
}

TEST_F(NuvoConfirmDlgTest, TabGoesFromButtonToButtonAsTheyLie)
{
    Confirm dialog;
    dialog.show();
    ASSERT_TRUE(waitFor([&] { return dialog.isActiveWindow(); }));
    const QList<QAbstractButton*> buttons = dialog.buttons();
    for (QAbstractButton* button : buttons) {
        // The focus begins at the first button, and each Tab must lead to the next one in the
        // list.
        EXPECT_EQ(dialog.focusWidget(), button);
        support::press(button, Qt::Key_Tab);
    }
}

TEST_F(NuvoConfirmDlgTest, GrowsWithALongText)
{
    Confirm small;
    Confirm large(NuvoConfirmDlg::Yes, QString("line\n").repeated(12));
    small.show();
    large.show();
    EXPECT_EQ(large.width(), small.width());
    // Twelve lines instead of one would add eleven. Asking for more than eight allows for spare
    // room in the small dialog.
    EXPECT_GT(large.height(), small.height() + 8 * large.fontMetrics().lineSpacing());
}

using NuvoConfirmDlgThemeTest = support::ThemedTest;

TEST_F(NuvoConfirmDlgThemeTest, SkinsCanGiveItsButtonsALookOfTheirOwn)
{
    setTheme("<style class='NuvoConfirmDlg-Major'><color name='background' value='#102030'/>"
             "<color name='background-major-down' value='#405060'/></style>"
             "<style class='NuvoConfirmDlg-Normal'><color name='border' value='#708090'/></style>");
    Confirm dialog(NuvoConfirmDlg::Yes | NuvoConfirmDlg::No);
    const auto colorAtEdge = [&](int button) {
        QWidget* const widget = dialog.buttons().at(button);
        // The topmost row shows a button's border if it has one, else its background.
        return widget->grab().toImage().pixelColor(widget->width() / 2, 0).name();
    };
    // Yes has the major style and shows the background, No the normal style and shows the border.
    EXPECT_EQ(colorAtEdge(0), "#102030");
    dialog.buttons().at(0)->setDown(true);
    EXPECT_EQ(colorAtEdge(0), "#405060");
    EXPECT_EQ(colorAtEdge(1), "#708090");
}

TEST_F(NuvoConfirmDlgTest, ALongTextScrollsAndFollowsTheSkin)
{
    NuvoConfirmDlg dialog;
    dialog.setText(QString("line\n").repeated(200));
    QPushButton* const ok = dialog.addButton("OK", NuvoConfirmDlg::YesRole, NuvoConfirmDlg::MajorStyle, true);
    dialog.show();
    EXPECT_LE(dialog.height(), dialog.screen()->availableGeometry().height());
    // The height is limited by the screen, so the text must scroll rather than push the button
    // out.
    EXPECT_TRUE(dialog.rect().contains(ok->mapTo(&dialog, ok->rect().bottomRight())));
    const auto* const text = dialog.findChild<QScrollArea*>()->widget();
    const QColor before = text->palette().color(QPalette::WindowText);
    skin.switchSkin("2018white_dark", false);
    // rgb() leaves out the alpha value, so a change of opacity alone wouldn't count.
    EXPECT_TRUE(waitFor([&] { return text->palette().color(QPalette::WindowText).rgb() != before.rgb(); }));
}

} // namespace
