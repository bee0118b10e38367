/*
 * Runs one focus ring through a real dialog and checks where it is, when it hides and which button
 * a key press clicks. The fixture starts with the focus in the editor, so the first Tab reaches
 * the first ringed button, the next one the second, and a third the default button, which has no
 * ring. Tests send keys to the focused widget and then wait for isRound(), because the ring may
 * reach its control later than the focus does.
 */
#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "support/VirtualDisplay.h"
#include "ui/controls/NuvoCheckBox.h"
#include "ui/controls/NuvoFocusFrame.h"
#include "ui/draw/morph/KMorphManager.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QDialog>
#include <QLineEdit>
#include <QPushButton>
#include <QSplitter>
#include <QVBoxLayout>

namespace {

class RingedButton : public QPushButton
{
public:
    explicit RingedButton(const QString& text)
        : QPushButton(text)
        , supports(this)
    {
        supports.setFocusFrameEnabled(true);
        connect(this, &QPushButton::clicked, this, [this] { ++clicks; });
    }

    NuvoThemeSupports supports;
    int clicks = 0;
};

// Bases are built in the order listed, so the display is set up before GuiTest and everything the
// fixture makes afterwards.
class FocusRingTest : public support::VirtualDisplay, public support::GuiTest
{
protected:
    FocusRingTest()
    {
        application.setStyle("Fusion");
        auto* const layout = new QVBoxLayout(&dialog);
        layout->addWidget(&editor);
        auto* const boxLayout = new QVBoxLayout(&box);
        boxLayout->addWidget(&first);
        boxLayout->addWidget(&second);
        layout->addWidget(&box);
        layout->addWidget(&plain);
        plain.setDefault(true);
        QObject::connect(&plain, &QPushButton::clicked, [this] { ++defaultClicks; });
        dialog.show();
        dialog.activateWindow();
        EXPECT_TRUE(waitFor([this] { return dialog.isActiveWindow(); }));
        editor.setFocus();
    }

    // Looks up the focused widget on each call, so successive presses follow the focus. Posted
    // events are handled before it returns, which lets callers check at once that the ring has
    // gone.
    static void press(Qt::Key key)
    {
        support::press(QApplication::focusWidget(), key);
        QCoreApplication::processEvents();
    }

    static void click(QWidget* widget) { support::sendMouse(widget, QEvent::MouseButtonPress, {1, 1}); }

    // Null until a ring has been made for the dialog. Tests therefore wait for isRound(), which
    // allows for null, before they use the ring directly.
    const NuvoFocusFrame* ring() const { return dialog.findChild<NuvoFocusFrame*>(); }

    // Compares the ring in two ways: the rectangle it says it surrounds, in global coordinates,
    // and the centre of its own geometry, in the dialog's. The second shows that the ring was
    // really moved, and not just told of a new place.
    bool isRound(const QWidget& widget) const
    {
        return ring() && ring()->isVisible() &&
               ring()->currentFocusRect() == QRect(widget.mapToGlobal(QPoint()), widget.size()) &&
               ring()->geometry().center() == widget.mapTo(&dialog, widget.rect().center());
    }

    KMorphManager morphs{&application};
    support::ShippedSkin skin;
    // The layouts make the widgets below children of the dialog or the box. Members are destroyed
    // in reverse order, so each child goes before its parent and isn't deleted a second time by
    // it.
    QDialog dialog;
    QLineEdit editor;
    QWidget box;
    RingedButton first{"first"};
    RingedButton second{"second"};
    QPushButton plain{"default"};
    int defaultClicks = 0;
};

} // namespace

TEST_F(FocusRingTest, FollowsTheKeyboardAndLeavesWithIt)
{
    press(Qt::Key_Tab);
    ASSERT_TRUE(waitFor([&] { return isRound(first); }));
    press(Qt::Key_Tab);
    EXPECT_TRUE(waitFor([&] { return isRound(second); }));
    // The next control shows the focus itself.
    press(Qt::Key_Tab);
    EXPECT_FALSE(ring()->isVisible());
    press(Qt::Key_Backtab);
    EXPECT_TRUE(waitFor([&] { return isRound(second); }));

    click(&editor);
    EXPECT_FALSE(ring()->isVisible());
}

// Without autoDefault, a QPushButton leaves Return to the dialog, which would click the default
// button. With it, the button clicks itself. Either way one press must give one click on the
// focused button, so two presses give two.
TEST_F(FocusRingTest, OneReturnIsOneClick)
{
    press(Qt::Key_Tab);
    ASSERT_TRUE(waitFor([&] { return isRound(first); }));
    first.supports.activateHoverFrame();
    first.setAutoDefault(false);
    press(Qt::Key_Return);
    first.setAutoDefault(true);
    press(Qt::Key_Return);
    EXPECT_TRUE(waitFor([&] { return first.clicks == 2; }));
    EXPECT_EQ(defaultClicks, 0);
}

TEST_F(FocusRingTest, ReturnLeavesSettingsAlone)
{
    NuvoCheckBox setting(&dialog);
    setting.setText("Always save");
    setting.getThemeSupports()->setFocusFrameEnabled(true);
    setting.show();
    setting.setFocus(Qt::TabFocusReason);
    ASSERT_TRUE(waitFor([&] { return isRound(setting); }));
    press(Qt::Key_Space);
    EXPECT_TRUE(setting.isChecked());
    press(Qt::Key_Return);
    EXPECT_EQ(defaultClicks, 1);
    // Gives a toggle that was merely posted the chance to happen before the state is checked
    // again.
    QApplication::processEvents();
    EXPECT_TRUE(setting.isChecked());
}

TEST_F(FocusRingTest, FollowsAControlThatMovesWithWhatHoldsIt)
{
    press(Qt::Key_Tab);
    ASSERT_TRUE(waitFor([&] { return isRound(first); }));
    box.move(box.pos() + QPoint(5, 10));
    // The ring follows with a delay, so it is still at the old place right after the move.
    EXPECT_FALSE(isRound(first));
    EXPECT_TRUE(waitFor([&] { return isRound(first); }));
    // The box moves and returns while the ring waits.
    box.move(box.pos() + QPoint(0, 10));
    box.move(box.pos() - QPoint(0, 10));
    EXPECT_TRUE(waitFor([&] { return isRound(first); }));
    // The focus changes while the ring still waits for the first control.
    box.move(box.pos() + QPoint(0, 10));
    // The wait begun for the first control must not take the ring back there once the second has
    // the focus.
    press(Qt::Key_Tab);
    ASSERT_TRUE(waitFor([&] { return isRound(second); }));
    box.move(box.pos() + QPoint(0, 10));
    EXPECT_TRUE(waitFor([&] { return isRound(second); }));
}

TEST_F(FocusRingTest, EndsWhereItsControlIsCutOff)
{
    press(Qt::Key_Tab);
    ASSERT_TRUE(waitFor([&] { return isRound(first); }));
    EXPECT_TRUE(ring()->mask().isEmpty());
    // Puts the upper half of the button outside the box: a height of 24 gives y = -12, which cuts
    // off 12 rows. isRound() still holds, as it compares whole rectangles; the mask alone limits
    // what is drawn, and has to begin at the box's top edge.
    first.move(first.x(), -first.height() / 2);
    ASSERT_TRUE(waitFor([&] { return isRound(first); }));
    EXPECT_EQ(ring()->geometry().top() + ring()->mask().boundingRect().top(), box.y());
}

TEST_F(FocusRingTest, GoesAndComesWithTheWindowsActivation)
{
    press(Qt::Key_Tab);
    ASSERT_TRUE(waitFor([&] { return isRound(first); }));
    QWidget other;
    other.show();
    other.activateWindow();
    EXPECT_TRUE(waitFor([&] { return !ring()->isVisible(); }));
    dialog.activateWindow();
    EXPECT_TRUE(waitFor([&] { return isRound(first); }));

    // A click that activates the window again doesn't show the ring.
    other.activateWindow();
    EXPECT_TRUE(waitFor([&] { return !ring()->isVisible(); }));
    click(&dialog);
    dialog.activateWindow();
    EXPECT_TRUE(waitFor([&] { return dialog.isActiveWindow(); }));
    // Lets a ring that would come late appear before the check.
    QCoreApplication::processEvents();
    EXPECT_FALSE(ring()->isVisible());
}

// QSplitter turns child widgets it is given into panes, so a ring made as a child of the splitter
// could become a third one.
TEST_F(FocusRingTest, IsNoPaneOfASplitter)
{
    QSplitter splitter;
    splitter.addWidget(&first);
    splitter.addWidget(&second);
    splitter.show();
    splitter.activateWindow();
    ASSERT_TRUE(waitFor([&] { return splitter.isActiveWindow(); }));
    first.setFocus();
    press(Qt::Key_Tab);
    EXPECT_TRUE(waitFor([&] { return splitter.findChild<NuvoFocusFrame*>(); }));
    EXPECT_EQ(splitter.count(), 2);
    // Takes the buttons back from the local splitter, whose destructor would otherwise delete
    // these members of the fixture.
    box.layout()->addWidget(&first);
    box.layout()->addWidget(&second);
}

TEST_F(FocusRingTest, ARepeatingMorphRunsUntilItIsStopped)
{
    NuvoThemeSupports& supports = first.supports;
    EXPECT_FALSE(supports.runMorph("progress", 0, QEasingCurve::Linear, false, true, 0.25));
    ASSERT_TRUE(supports.runMorph("progress", 40, QEasingCurve::Linear, false, true, 0.25));
    double last = 0;
    double lowest = 1;
    int rounds = 0;
    EXPECT_TRUE(waitFor([&] {
        const double value = first.property("progress").toDouble();
        // A value below the previous one means that a new round began: 0.3, 0.9, 0.4 counts one.
        // The lowest value includes the first reading, so a property not yet set, read as 0, would
        // fail the check against 0.25.
        rounds += value < last;
        lowest = qMin(lowest, value);
        last = value;
        return rounds == 3;
    }));
    EXPECT_GE(lowest, 0.25);
    EXPECT_TRUE(supports.stopMorph("progress", false));
    EXPECT_FALSE(supports.isMorphRunning("progress"));

    // An animation ends when its object is deleted.
    auto* const shortLived = new NuvoThemeSupports(&plain);
    ASSERT_TRUE(shortLived->runMorph("progress", 40, QEasingCurve::Linear, false, true, 0.25));
    EXPECT_TRUE(waitFor([&] { return plain.property("progress").toDouble() > 0.5; }));
    delete shortLived;
    const QVariant lastValue = plain.property("progress");
    // A timer still running for the deleted object would change the property here.
    QCoreApplication::processEvents();
    EXPECT_EQ(plain.property("progress"), lastValue);
}
