/*
 * Checks where NuvoPopupWidget places itself, when it hides or comes back, and how it reacts to
 * new content, with real widgets and a running event loop. The fixture holds a window with an
 * anchor button in it; a test sets up a popup, opens it at that anchor and compares panel() with
 * place(), both in global coordinates. Popups are opened both as windows of their own and as
 * children of the window. A popup that has just been hidden refuses to open again, so reopening
 * goes through reopen() or clears that state first. Changes that arrive only through the event
 * loop are awaited with waitFor().
 */
#include "ui/popups/NuvoPopupWidget.h"

#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/draw/KDrawHelperTheme.h"

#include <QAbstractItemView>
#include <QComboBox>
#include <QCompleter>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QScreen>
#include <QVBoxLayout>

#include <qpa/qwindowsysteminterface.h>

namespace {

using support::press;

class Popup : public NuvoPopupWidget
{
public:
    using NuvoPopupWidget::contentRectHint;
    using NuvoPopupWidget::getArrowOffset;
    using NuvoPopupWidget::NuvoPopupWidget;

    // The visible panel without the margins round it, in global coordinates. Mapping the widget's
    // origin works for a window and for a child alike: a content rectangle at (10, 10) in a popup
    // whose origin is at (300, 240) gives a panel at (310, 250).
    QRect panel() const { return contentRectHint().translated(mapToGlobal(QPoint())); }
};

// Distances in pixels that the expectations below are built from: a panel with an arrow stands 4 +
// 8 = 12 away from its anchor, one without an arrow 4. They repeat the popup's own measures and
// must change with them.
constexpr int arrowHeight = 8;
constexpr int gap = 4;

class NuvoPopupWidgetTest : public support::GuiTest
{
protected:
    NuvoPopupWidgetTest()
    {
        // The popup measures the time in which it refuses to reopen by this interval, so a long
        // one would keep the popups here closed after a hide. APressElsewhereHidesIt raises it on
        // purpose.
        QApplication::setDoubleClickInterval(0);
        window.setGeometry(0, 0, 700, 500);
        anchor.setGeometry(300, 200, 100, 30);
        window.show();
    }

    // The right() and bottom() of a QRect are its last pixels, not the first ones outside. An
    // anchor at x = 300 with a width of 100 has right() = 399, hence the + 1 and - 1 in the
    // expectations.
    QRect place() const { return QRect(anchor.mapToGlobal(QPoint()), anchor.size()); }

    // Even with an interval of 0, a popup that was hidden in this very millisecond stays hidden.
    static void reopen(Popup& popup, QWidget* anchor, bool centred = false)
    {
        // The order matters: hiding is what starts the time in which the popup stays closed, and
        // the next call ends it. The other way round, popup() would do nothing.
        popup.hidePopup();
        popup.invalidateHiddenTimeDetection();
        popup.popup(anchor, centred);
    }

    support::ShippedSkin skin;
    QWidget window;
    // Declared after its parent and so destroyed before it. The button then leaves the window's
    // list of children, and the window doesn't try to delete a member of this fixture.
    QPushButton anchor{&window};
};

TEST_F(NuvoPopupWidgetTest, IsBesideItsAnchorWithEveryAlignment)
{
    for (const bool isChild : {false, true}) {
        Popup popup(&window, isChild ? Qt::Widget : Qt::Tool);
        popup.setDefaultText("Text");
        popup.setArrowDisplay(true);
        const int distance = gap + arrowHeight;
        const auto panelAt = [&](Popup::PopupDir direction, Popup::AnchorAlign align) {
            popup.resetPopupDirection(direction);
            popup.presetPopupAnchor(&anchor, align);
            // The null anchor makes the popup use the one preset a line above, together with its
            // alignment.
            reopen(popup, nullptr);
            return popup.panel();
        };
        // The anchor is wider than the panel, so that at its ends the arrow decides the panel's position.
        EXPECT_EQ(panelAt(Popup::PD_ToBottom, Popup::A_CenterAlign).top(), place().bottom() + 1 + distance);
        // The panel's size may be odd where the anchor's is even, so the centres can differ by one
        // pixel.
        EXPECT_LE(qAbs(popup.panel().center().x() - place().center().x()), 1);
        EXPECT_EQ(panelAt(Popup::PD_ToTop, Popup::A_CenterAlign).bottom(), place().top() - 1 - distance);
        EXPECT_EQ(panelAt(Popup::PD_ToRight, Popup::A_CenterAlign).left(), place().right() + 1 + distance);
        EXPECT_LE(qAbs(popup.panel().center().y() - place().center().y()), 1);
        EXPECT_EQ(panelAt(Popup::PD_ToLeft, Popup::A_CenterAlign).right(), place().left() - 1 - distance);

        popup.setArrowDisplay(false);
        EXPECT_EQ(panelAt(Popup::PD_ToBottom, Popup::A_HeadingAlign).left(), place().left());
        EXPECT_EQ(panelAt(Popup::PD_ToBottom, Popup::A_TailingAlign).right(), place().right());
        EXPECT_EQ(panelAt(Popup::PD_ToBottom, Popup::A_HeadingAlign).top(), place().bottom() + 1 + gap);
        // Without a direction the popup lies over its anchor. Here the corner of the whole widget,
        // margins included, meets the anchor's corner, so panel() would be the wrong thing to
        // compare.
        panelAt(Popup::PD_Null, Popup::A_CenterAlign);
        EXPECT_EQ(popup.mapToGlobal(QPoint()), place().topLeft());
    }
}

TEST_F(NuvoPopupWidgetTest, InsideTheAnchorItStartsAtTheEdgeOnItsSide)
{
    QWidget area(&window);
    area.setGeometry(100, 100, 400, 300);
    area.show();
    const QRect around(area.mapToGlobal(QPoint()), area.size());
    Popup popup(&window, Qt::Widget);
    popup.setDefaultText("Text");
    const auto panelAt = [&](Popup::PopupDir direction) {
        popup.resetPopupDirection(direction);
        popup.hidePopup();
        popup.invalidateHiddenTimeDetection();
        // The third argument puts the popup inside its anchor. As reopen() can't pass it on, its
        // steps are repeated here.
        popup.popup(&area, true, true);
        return popup.panel();
    };
    // Inside, the gap counts inwards from the edge pixel itself. With an area from x = 100 to 499
    // the panel starts at 104 or ends at 495, which leaves four free pixels either way.
    EXPECT_EQ(panelAt(Popup::PD_ToRight).left(), around.left() + gap);
    EXPECT_EQ(panelAt(Popup::PD_ToLeft).right(), around.right() - gap);
    EXPECT_EQ(panelAt(Popup::PD_ToBottom).top(), around.top() + gap);
    EXPECT_EQ(panelAt(Popup::PD_ToTop).bottom(), around.bottom() - gap);
}

TEST_F(NuvoPopupWidgetTest, TheArrowStandsOnThePanelBesideAWideAnchor)
{
    anchor.setGeometry(50, 200, 600, 30);
    Popup popup(&window, Qt::Tool);
    popup.setDefaultText("Text");
    popup.setArrowDisplay(true);
    popup.resetPopupDirection(Popup::PD_ToBottom);
    for (const auto align : {Popup::A_HeadingAlign, Popup::A_TailingAlign}) {
        popup.presetPopupAnchor(&anchor, align);
        reopen(popup, nullptr);
        const int tip = place().center().x();
        // Aligned to either end of a 600 pixel wide anchor, the panel must still reach the
        // anchor's centre, where the arrow points. The tip needs the rounded corner and 7 more
        // pixels on both sides of it, or the arrow would run into the corner.
        EXPECT_LE(popup.panel().left() + popup.borderRadius() + 7, tip);
        EXPECT_GE(popup.panel().right() + 1 - popup.borderRadius() - 7, tip);
    }
}

TEST_F(NuvoPopupWidgetTest, StaysOnTheScreenAndTurnsToTheSideThatHasRoom)
{
    const QRect screen = QApplication::primaryScreen()->availableGeometry();
    // With the window over the whole available area, positions in the window can be worked out
    // from the size of the screen.
    window.setGeometry(screen);
    Popup popup(&window, Qt::Tool);
    popup.setDefaultText("A text that is wider than its anchor");
    popup.resetPopupDirection(Popup::PD_ToBottom);
    anchor.move(screen.width() - 60, 100);
    anchor.resize(50, 30);
    reopen(popup, &anchor, true);
    EXPECT_LE(popup.panel().right(), screen.right());
    // The popup isn't opened again here: it has to follow the moving anchor and be kept on the
    // screen at the left edge, too.
    anchor.move(0, 100);
    EXPECT_GE(popup.panel().left(), screen.left());

    // The anchor now ends at the lower edge of the screen, so there is no room below it. Until the
    // popup is allowed to turn round, it keeps the direction it was given, even off the screen.
    anchor.move(200, screen.height() - 30);
    reopen(popup, &anchor);
    EXPECT_GT(popup.panel().top(), place().bottom());
    popup.setDirectionAutoRevertable(true);
    popup.setArrowDisplay(true);
    popup.setAnchorOffset({0, 3});
    reopen(popup, &anchor);
    EXPECT_EQ(popup.popupDirection(), Popup::PD_ToTop);
    // The offset is mirrored with the direction, so that 3 moves the panel away from the anchor on
    // either side. Above an anchor whose top is at 500, the panel's last row is 500 - 1 - 4 - 8 -
    // 3 = 484.
    EXPECT_EQ(popup.panel().bottom(), place().top() - 1 - gap - arrowHeight - 3);
    const QSize size = popup.panel().size();

    // The popup follows the anchor and returns to its preferred side.
    anchor.move(200, 100);
    EXPECT_EQ(popup.popupDirection(), Popup::PD_ToBottom);
    EXPECT_EQ(popup.panel().top(), place().bottom() + 1 + gap + arrowHeight + 3);
    EXPECT_EQ(popup.panel().size(), size);
}

TEST_F(NuvoPopupWidgetTest, APressElsewhereHidesIt)
{
    Popup popup(&window, Qt::Popup);
    popup.setDefaultText("Text");
    popup.setAnchorClickHideMode(true);
    popup.resetPopupDirection(Popup::PD_ToBottom);
    int anchorClicks = 0;
    bool wasOnShadow = false;
    QObject::connect(&popup, &Popup::hiddenForAnchorClick, [&] { ++anchorClicks; });
    // The reason for hiding has to be read while this signal is being sent. Once the popup is
    // hidden it is reset, as the check after the press on the shadow shows.
    QObject::connect(&popup, &Popup::aboutToHide, [&] { wasOnShadow = popup.isHideForBorderPress(); });
    const auto pressAt = [&](const QPoint& position) {
        reopen(popup, &anchor);
        // An open Qt::Popup gets the presses that happen outside it, too. So the event goes to the
        // popup whatever the position, which may lie outside its rectangle.
        support::sendMouse(&popup, QEvent::MouseButtonPress, popup.mapFromGlobal(position));
        return popup.isVisible();
    };
    // The positions below are worked out before pressAt() opens the popup, so it must already have
    // been placed once.
    reopen(popup, &anchor);
    EXPECT_TRUE(pressAt(popup.panel().center()));
    EXPECT_FALSE(pressAt(popup.panel().topLeft() - QPoint(3, 3)));
    EXPECT_TRUE(wasOnShadow);
    EXPECT_FALSE(popup.isHideForBorderPress());
    EXPECT_FALSE(pressAt(window.mapToGlobal({5, 5})));
    EXPECT_FALSE(wasOnShadow);
    EXPECT_EQ(anchorClicks, 0);
    EXPECT_FALSE(pressAt(place().center()));
    EXPECT_EQ(anchorClicks, 1);

    // The anchor gets the click that closed the popup, too, and must not open it again.
    QApplication::setDoubleClickInterval(60000);
    // The press on the anchor has hidden the popup just now, well within the interval of a minute,
    // so this call must be refused. After the invalidation the same call works.
    popup.popup(&anchor);
    EXPECT_FALSE(popup.isVisible());
    popup.invalidateHiddenTimeDetection();
    popup.popup(&anchor);
    EXPECT_TRUE(popup.isVisible());
    popup.hidePopup();

    Popup tool(&window, Qt::Tool);
    tool.popup(&anchor);
    press(&tool, Qt::Key_Escape);
    EXPECT_TRUE(tool.isVisible());
    tool.setRespondToEscKey(true);
    press(&tool, Qt::Key_Escape);
    EXPECT_FALSE(tool.isVisible());
}

TEST_F(NuvoPopupWidgetTest, TheEscapeThatClosedAListInItLeavesItOpen)
{
    Popup popup(&window, Qt::Popup);
    popup.setRespondToEscKey(true);
    auto* const box = new QComboBox;
    box->addItem("Item");
    // Must come before completer(), which returns null as long as the box has no line edit.
    box->setEditable(true);
    box->completer()->setCompletionMode(QCompleter::PopupCompletion);
    popup.setContentWidget(box);
    popup.popup(&anchor);
    // Sends the events as the window system does. With a press, Qt first sends ShortcutOverride.
    const auto sendEscape = [&](QEvent::Type type) {
        // Synchronous delivery handles the event before the call returns, so the expectations can
        // follow at once.
        QWindowSystemInterface::handleKeyEvent<QWindowSystemInterface::SynchronousDelivery>(
            popup.windowHandle(), type, Qt::Key_Escape, Qt::NoModifier);
    };
    const auto pressEscape = [&] {
        sendEscape(QEvent::KeyPress);
        sendEscape(QEvent::KeyRelease);
    };
    // The press closes the list, and the release arrives when the list is gone. The popup must not
    // take either half of that Escape for its own.
    box->showPopup();
    pressEscape();
    EXPECT_FALSE(box->view()->isVisible());
    EXPECT_TRUE(popup.isVisible());
    // The text has to be empty again so that typing "I" completes to "Item" and opens the
    // completer's list.
    box->clearEditText();
    box->setFocus();
    support::type(box->lineEdit(), "I");
    ASSERT_TRUE(box->completer()->popup()->isVisible());
    pressEscape();
    EXPECT_FALSE(box->completer()->popup()->isVisible());
    EXPECT_TRUE(popup.isVisible());
    sendEscape(QEvent::KeyPress); // the window below gets the release
    EXPECT_FALSE(popup.isVisible());

    // The popup has been closed by an Escape of its own before this round. That must not make it
    // forget to spare itself when a list is closed.
    popup.invalidateHiddenTimeDetection();
    popup.popup(&anchor);
    box->showPopup();
    pressEscape();
    EXPECT_TRUE(popup.isVisible());
}

TEST_F(NuvoPopupWidgetTest, ADelayedOneDoesNotComeWhenItIsNoLongerWanted)
{
    QPushButton other(&window);
    other.show();
    auto* const dying = new QPushButton(&window);
    dying->show();
    Popup hidden(&window, Qt::Tool), anchorless(&window, Qt::Tool), orphaned(&window, Qt::Tool),
        wanted(&window, Qt::Tool);
    // The last argument delays the showing. Each of the first three loses its reason to appear
    // while it waits: it is hidden itself, its anchor is hidden, or its anchor is deleted.
    hidden.popup(&anchor, false, false, true);
    hidden.hidePopup();
    anchorless.popup(&other, false, false, true);
    other.hide();
    orphaned.popup(dying, false, false, true);
    delete dying;
    // Started last, so that the others would have been due by the time this one appears. Without
    // it, their absence could merely mean that the delay wasn't over.
    wanted.popup(&anchor, false, false, true);
    EXPECT_FALSE(wanted.isVisible());
    EXPECT_TRUE(waitFor([&] { return wanted.isVisible(); }));
    QCoreApplication::processEvents();
    EXPECT_FALSE(hidden.isVisible() || anchorless.isVisible() || orphaned.isVisible());

    anchor.hide();
    EXPECT_FALSE(wanted.isVisible());
}

TEST_F(NuvoPopupWidgetTest, ATitleStandsAboveTheTextAndLeavesNoGap)
{
    Popup popup(&window, Qt::Widget);
    popup.setDefaultText("Text");
    popup.popup(&anchor);
    const int height = popup.height();
    const auto topOf = [&](const QString& text) {
        // The positions are mapped to the popup because the labels may have different parents. A
        // missing or hidden label gives -1, which fails the checks below.
        for (const QLabel* const label : popup.findChildren<QLabel*>()) {
            if (label->text() == text && label->isVisible())
                return label->mapTo(&popup, QPoint()).y();
        }
        return -1;
    };
    popup.setTitle("Title");
    EXPECT_GT(popup.height(), height);
    EXPECT_GE(topOf("Title"), 0);
    EXPECT_GT(topOf("Text"), topOf("Title"));
    popup.setTitle(QString());
    EXPECT_EQ(popup.height(), height);
}

TEST_F(NuvoPopupWidgetTest, ANewTextDoesNotCoverTheAnchor)
{
    Popup popup(&window, Qt::Tool);
    popup.setPopupDirection(Popup::PD_ToTop, false);
    popup.setDefaultText("Text");
    popup.popup(&anchor);
    const QRect before = popup.panel();
    // A popup above its anchor has to grow upwards: its bottom stays where it was and the top
    // moves. Growing downwards would cover the anchor.
    popup.setDefaultText("Text\nof\nmany\nlines");
    EXPECT_TRUE(waitFor([&] { return popup.panel().top() < before.top(); }));
    EXPECT_EQ(popup.panel().bottom(), before.bottom());
}

TEST_F(NuvoPopupWidgetTest, GrowsWithContentThatArrivesWhileItIsOpen)
{
    for (const Qt::WindowType type : {Qt::Tool, Qt::Widget}) {
        Popup popup(&window, type);
        popup.setPopupDirection(Popup::PD_ToTop, false);
        auto* const content = new QWidget;
        auto* const layout = new QVBoxLayout(content);
        layout->addWidget(new QLabel("Loading"));
        popup.setContentWidget(content);
        popup.popup(&anchor);
        const int bottom = popup.panel().bottom();
        for (const char* const text : {"One", "Two"})
            layout->addWidget(new QPushButton(text));
        EXPECT_TRUE(waitFor([&] { return content->height() >= content->sizeHint().height(); }));
        EXPECT_EQ(popup.panel().bottom(), bottom);

        const QPoint programsPlace = popup.pos() + QPoint(30, 30);
        // From here on the position belongs to the program. The popup may still grow with its
        // content, but must not go back to its anchor.
        popup.move(programsPlace);
        const int height = popup.height();
        layout->addWidget(new QLabel("Three"));
        EXPECT_TRUE(waitFor([&] { return popup.height() > height; }));
        EXPECT_EQ(popup.pos(), programsPlace);

        // Wider and lower than the popup would choose, so that a resize of its own would show in
        // either direction.
        const QSize programsSize = popup.size() + QSize(60, -20);
        popup.resize(programsSize);
        layout->addWidget(new QLabel("Four"));
        // Delivers the pending layout requests at once. As nothing is supposed to change, there is
        // no condition to wait for.
        QCoreApplication::sendPostedEvents();
        EXPECT_EQ(popup.size(), programsSize);
    }
}

TEST_F(NuvoPopupWidgetTest, ShowsATipThatDeletesItself)
{
    EXPECT_FALSE(Popup::showTip(nullptr, "Text"));
    EXPECT_FALSE(Popup::showTip(&anchor, QString()));
    for (const Qt::WindowType type : {Qt::Popup, Qt::Tool, Qt::Widget}) {
        EXPECT_TRUE(Popup::showTip(&anchor, "Text", QIcon(), true, 0, type));
        // The tip is a child of its anchor. The guarded pointer turns null when the tip is
        // deleted, and waiting for that also keeps the next round from finding the old tip.
        const QPointer<NuvoPopupWidget> tip = anchor.findChild<NuvoPopupWidget*>();
        ASSERT_TRUE(tip);
        EXPECT_TRUE(tip->isVisible());
        tip->hidePopup();
        EXPECT_TRUE(waitFor([&] { return !tip; }));
    }
}

TEST_F(NuvoPopupWidgetTest, SlidesOutOfItsAnchorAndFadesIn)
{
    Popup popup(&window, Qt::Widget);
    popup.setDefaultText("Text");
    popup.setPopupDirection(Popup::PD_ToBottom, true, 20, 50);
    popup.popup(&anchor);
    // The popup starts 20 pixels short of its place. The slide has to end at the usual gap from
    // the anchor, not 20 pixels beyond it.
    const int start = popup.y();
    EXPECT_LT(popup.windowOpacity(), 1);
    EXPECT_TRUE(waitFor([&] { return popup.windowOpacity() == 1 && popup.y() == start + 20; }));
    EXPECT_EQ(popup.panel().top(), place().bottom() + 1 + gap);
}

} // namespace
