/*
 * Checks labels that act like links, and the rows that combine an icon with a text. Events are
 * mostly sent straight to a widget, so many tests need neither a visible window nor a real
 * pointer. Signals are collected in lists or counters to check their order and number, and grabbed
 * pictures show whether hovering, focus and colours reach the screen. Only the keyboard test needs
 * an active window, because focus depends on it.
 */
#include "ui/controls/NuvoClickableLabel.h"

#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/controls/NuvoClickableContentLabel.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/controls/NuvoProgressRing.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QAccessible>
#include <QDialog>
#include <QLineEdit>
#include <QPushButton>
#include <QVBoxLayout>

namespace {

using support::click;
using support::press;
using support::sendMouse;

class ClickableLabelTest : public support::GuiTest
{
protected:
    static void sendKey(QWidget* widget, QEvent::Type type, int key, bool repeats = false)
    {
        // Holding a key down produces release and press pairs marked as repeats, which the flag
        // imitates.
        QKeyEvent event(type, key, Qt::NoModifier, QString(), repeats);
        QApplication::sendEvent(widget, &event);
    }
    static void send(QWidget& widget, QEvent::Type type)
    {
        QEvent event(type);
        QApplication::sendEvent(&widget, &event);
    }
    static int countColor(QWidget& widget, const QColor& color)
    {
        const QImage image = widget.grab().toImage();
        int count = 0;
        // Only exact matches count, so the blended pixels at the edges of letters are left out.
        for (int y = 0; y < image.height(); ++y)
            for (int x = 0; x < image.width(); ++x)
                count += image.pixelColor(x, y) == color;
        return count;
    }

    support::ShippedSkin skin;
};

TEST_F(ClickableLabelTest, OnlyAClickThatBeganHereCounts)
{
    NuvoClickableLabel label;
    label.setText("Open");
    label.resize(60, 30);
    QStringList heard;
    QObject::connect(&label, &NuvoClickableLabel::labelPressed, [&] { heard << "pressed"; });
    QObject::connect(&label, &NuvoClickableLabel::labelClicked, [&] { heard << "clicked"; });
    QObject::connect(&label, &NuvoClickableLabel::labelClickFinished, [&] { heard << "finished"; });

    sendMouse(&label, QEvent::MouseButtonPress, {5, 5});
    EXPECT_TRUE(label.isMouseDown());
    sendMouse(&label, QEvent::MouseButtonRelease, {5, 5});
    EXPECT_FALSE(label.isMouseDown());
    // The order matters to listeners: the press is heard at once, the other two only after the
    // release.
    EXPECT_EQ(heard, QStringList({"pressed", "clicked", "finished"}));
    heard.clear();
    sendMouse(&label, QEvent::MouseButtonPress, {5, 5});
    // Row 50 is below the label, which is 30 high. That release ends the press without a click, so
    // the next release inside has no press to complete and is ignored.
    sendMouse(&label, QEvent::MouseButtonRelease, {5, 50});
    EXPECT_FALSE(label.isMouseDown());
    sendMouse(&label, QEvent::MouseButtonRelease, {5, 5});
    EXPECT_EQ(heard, QStringList("pressed"));

    heard.clear();
    // A release without a press can come from a key that went down in another widget, so it must
    // not click.
    sendKey(&label, QEvent::KeyRelease, Qt::Key_Return);
    sendKey(&label, QEvent::KeyPress, Qt::Key_Return);
    for (int i = 0; i < 3; ++i) {
        // Repeats must neither click nor end the key press. Only the real release below clicks,
        // and the keyboard sends labelClicked alone, without the other two signals.
        sendKey(&label, QEvent::KeyRelease, Qt::Key_Return, true);
        sendKey(&label, QEvent::KeyPress, Qt::Key_Return, true);
    }
    EXPECT_TRUE(heard.isEmpty());
    sendKey(&label, QEvent::KeyRelease, Qt::Key_Return);
    EXPECT_EQ(heard, QStringList("clicked"));

    heard.clear();
    label.setLeftButtonClickOnly(true);
    click(&label, {5, 5}, Qt::RightButton);
    EXPECT_TRUE(heard.isEmpty());
    label.setLeftButtonClickOnly(false);
    click(&label, {5, 5}, Qt::RightButton);
    // With any button allowed, the right one sends the same three signals.
    EXPECT_EQ(heard.size(), 3);
}

TEST_F(ClickableLabelTest, WhoHearsOfAClickMayDeleteTheLabel)
{
    // The label disappears while it is still handling the event, so it must not touch its members
    // or emit another signal after such a call. The QPointer turns null on deletion, which proves
    // that the slot ran.
    for (const auto signal : {&NuvoClickableLabel::labelClicked, &NuvoClickableLabel::labelClickFinished}) {
        QPointer<NuvoClickableLabel> label = new NuvoClickableLabel;
        QObject::connect(label, signal, [&] { delete label; });
        click(label, {5, 5});
        EXPECT_FALSE(label);
    }
    QPointer<NuvoClickableLabel> label = new NuvoClickableLabel;
    QObject::connect(label, &NuvoClickableLabel::labelPressed, [&] { delete label; });
    // Sends the press alone, since no label is left to receive a release.
    sendMouse(label, QEvent::MouseButtonPress, {5, 5});
    EXPECT_FALSE(label);
    label = new NuvoClickableLabel;
    QObject::connect(label, &NuvoClickableLabel::labelClicked, [&] { delete label; });
    // The keyboard reaches labelClicked on a path of its own, so it needs the same check.
    press(label, Qt::Key_Space);
    EXPECT_FALSE(label);
}

TEST_F(ClickableLabelTest, KeyboardAndScreenReader)
{
    QDialog dialog;
    auto* const layout = new QVBoxLayout(&dialog);
    auto* const edit = new QLineEdit;
    auto* const link = new NuvoClickableLabel;
    link->setText("<b>Forgot</b> it?");
    auto* const row = new NuvoClickableContentLabel;
    row->setText("Help");
    auto* const accept = new QPushButton("OK");
    // Return in a dialog presses the default button unless the focused widget handles the key. The
    // count of accepted must therefore stay 0.
    accept->setDefault(true);
    for (QWidget* widget : std::initializer_list<QWidget*>{edit, link, row, accept})
        layout->addWidget(widget);
    int accepted = 0;
    QObject::connect(accept, &QPushButton::clicked, [&] { ++accepted; });
    dialog.show();
    dialog.activateWindow();
    // Without an active window no widget has the focus, and the Tab key below would have no
    // receiver.
    ASSERT_TRUE(waitFor([&] { return dialog.isActiveWindow(); }));

    edit->setFocus();
    // In the row, the focus belongs to the outer widget while the signal comes from the label
    // inside it, so both are listed. The accessible name of the first is its text without the
    // markup.
    const struct
    {
        QWidget* widget;
        NuvoClickableLabel* label;
        const char* name;
    } cases[] = {{link, link, "Forgot it?"},
                 {row, qobject_cast<NuvoClickableLabel*>(row->textLabel()), "Help"}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const QImage unfocused = c.widget->grab().toImage();
        // Each round continues where the last one left the focus: from the edit to the link, then
        // from the link to the row. The cases must therefore stay in the order of the layout.
        press(QApplication::focusWidget(), Qt::Key_Tab);
        ASSERT_TRUE(c.widget->hasFocus());
        // The focus must be visible, not just set.
        EXPECT_NE(c.widget->grab().toImage(), unfocused);

        int clicks = 0;
        QObject::connect(c.label, &NuvoClickableLabel::labelClicked, [&] { ++clicks; });
        press(c.widget, Qt::Key_Return);
        press(c.widget, Qt::Key_Space);
        EXPECT_EQ(clicks, 2);
        EXPECT_EQ(accepted, 0);

        QAccessibleInterface* const accessible = QAccessible::queryAccessibleInterface(c.widget);
        EXPECT_EQ(accessible->role(), QAccessible::Link);
        EXPECT_EQ(accessible->text(QAccessible::Name), c.name);
        // A screen reader's press action must count as a click like the two keys before it.
        accessible->actionInterface()->doAction(QAccessibleActionInterface::pressAction());
        EXPECT_EQ(clicks, 3);
        // The lambda refers to clicks, which ends with this round.
        c.label->disconnect();
    }
}

TEST_F(ClickableLabelTest, TextFollowsTheMouseInTheColoursSetOrTheThemes)
{
    NuvoClickableLabel label;
    // Solid blocks give large areas of a single colour, so that more than 20 pixels match exactly.
    label.setText("██");
    label.setUnderlineMode(NuvoClickableLabel::StyleOnWhenHover);
    label.resize(60, 30);
    const QImage normal = label.grab().toImage();
    send(label, QEvent::Enter);
    EXPECT_TRUE(label.hasUnderline());
    EXPECT_NE(label.grab().toImage(), normal);
    // If the theme's font or the style changes while the mouse is over the label, it remains underlined.
    label.applyThemeClass(label.getThemeClassName(), true);
    EXPECT_TRUE(label.hasUnderline());
    send(label, QEvent::StyleChange);
    EXPECT_TRUE(label.hasUnderline());
    send(label, QEvent::Leave);
    EXPECT_FALSE(label.hasUnderline());
    // Equality of the whole picture shows that hovering leaves nothing behind.
    EXPECT_EQ(label.grab().toImage(), normal);

    label.setNormalColor(Qt::red);
    label.setHoverColor(Qt::green);
    label.setActiveColor(Qt::blue);
    label.setDisableColor(Qt::magenta);
    EXPECT_GT(countColor(label, Qt::red), 20);
    // Each state has its own colour, so the count tells which one is drawn: green under the mouse,
    // blue while pressed, magenta when disabled.
    send(label, QEvent::Enter);
    EXPECT_GT(countColor(label, Qt::green), 20);
    sendMouse(&label, QEvent::MouseButtonPress, {5, 5});
    EXPECT_GT(countColor(label, Qt::blue), 20);
    sendMouse(&label, QEvent::MouseButtonRelease, {5, 5});
    EXPECT_EQ(label.hoverColor(), QColor(Qt::green));
    send(label, QEvent::Leave);
    label.setEnabled(false);
    EXPECT_GT(countColor(label, Qt::magenta), 20);

    // A label that is disabled by its click isn't underlined when it is enabled again.
    label.setEnabled(true);
    QObject::connect(&label, &NuvoClickableLabel::labelClicked, [&] { label.setEnabled(false); });
    send(label, QEvent::Enter);
    click(&label, {5, 5});
    // The label is disabled when the mouse leaves, yet it must forget the hovering all the same.
    send(label, QEvent::Leave);
    label.setEnabled(true);
    EXPECT_FALSE(label.hasUnderline());
    EXPECT_GT(countColor(label, Qt::red), 20);
}

TEST_F(ClickableLabelTest, ContentLabelShowsWhatItHas)
{
    NuvoContentLabel row;
    // The row isn't shown yet, so isVisible() would be false in any case. isHidden() tells whether
    // the label itself was hidden.
    EXPECT_TRUE(row.textLabel()->isHidden());
    row.setText("A text that needs much room");
    EXPECT_FALSE(row.textLabel()->isHidden());
    row.setIcon(QIcon());
    EXPECT_TRUE(row.iconWidget()->isHidden());
    const int textOnly = row.sizeHint().width();
    row.setIconVisible(true);
    // A visible icon area takes its room even without a picture, and the gap counts only when both
    // parts are there.
    EXPECT_EQ(row.sizeHint().width(), textOnly + row.spacing() + row.iconSize().width());

    row.setTextAreaWidth(60);
    EXPECT_TRUE(row.wordWrap());
    // A text that wraps can't also shrink, so the request is refused while a text width is set. A
    // width of 0 ends the wrapping and brings back the former size hint.
    row.setShrinkable(true);
    EXPECT_FALSE(row.shrinkable());
    row.setTextAreaWidth(0);
    EXPECT_FALSE(row.wordWrap());
    EXPECT_EQ(row.sizeHint().width(), textOnly + row.spacing() + row.iconSize().width());
    row.setShrinkable(true);
    row.resize(80, 30);
    row.show();
    // The row must accept less room than its text needs, and the text is then shortened with an
    // ellipsis.
    EXPECT_EQ(row.width(), 80);
    EXPECT_TRUE(row.textLabel()->property("textElided").toBool());

    row.setIcon(QIcon());
    row.setIconLoading(true);
    auto* const ring = row.findChild<NuvoProgressRing*>();
    // Stops the test if there is no ring, because the pointer is used below.
    ASSERT_TRUE(ring && ring->isVisible());
    EXPECT_EQ(ring->size(), row.iconSize());
    // Progress above 0 shows that the ring really turns and isn't only displayed.
    EXPECT_TRUE(waitFor([&] { return ring->roamingProgress() > 0; }));
    row.setIconLoading(false);
    EXPECT_FALSE(ring->isVisible());

    row.setProperty("themeClassName", "NuvoClickableLabel");
    EXPECT_EQ(row.getThemeClassName(), "NuvoClickableLabel");
    // Others can delete the children, since the row hands out pointers to them. The setters must
    // then do nothing, and the text reads as empty.
    delete row.textLabel();
    delete row.iconWidget();
    row.setText("Gone");
    row.setIcon(QIcon());
    EXPECT_EQ(row.text(), QString());
}

} // namespace
