/*
 * These tests check the check box and the radio button together, mostly by grabbing them as images
 * and comparing pixels, so they hold for what is painted and not just for what the getters report.
 * The fixture installs the style and the skin and offers helpers that find the indicator as the
 * area that changes when a button is checked. Tests on size, clipping and focus frames compare two
 * grabs of one button under changed conditions. The last test runs in a real, active window,
 * because keyboard focus needs one.
 */
#include "ui/controls/NuvoCheckBox.h"

#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/controls/NuvoRadioButton.h"
#include "ui/draw/morph/KMorphManager.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QAccessible>
#include <QLineEdit>
#include <QVBoxLayout>

namespace {

using support::click;
using support::press;

class NuvoCheckBoxTest : public support::GuiTest
{
protected:
    NuvoCheckBoxTest() { QApplication::setStyle(new NuvoStyle); }

    // Returns the area in which two images differ clearly.
    static QRect difference(const QImage& left, const QImage& right)
    {
        QRect different;
        for (int y = 0; y < left.height(); ++y)
            for (int x = 0; x < left.width(); ++x) {
                // Only differences of more than 50 of 255 grey levels count, so faint changes such
                // as soft edges don't enlarge the area.
                if (qAbs(qGray(left.pixel(x, y)) - qGray(right.pixel(x, y))) > 50)
                    different |= QRect(x, y, 1, 1);
            }
        return different;
    }
    // The button has to come in unchecked, or both grabs show the same and the area is empty. It
    // is left checked, so callers that click must uncheck it first.
    static QRect indicatorOf(QAbstractButton& button)
    {
        const QImage unchecked = button.grab().toImage();
        button.setChecked(true);
        return difference(unchecked, button.grab().toImage());
    }

    KMorphManager morphs{&application};
    support::ShippedSkin skin;
};

TEST_F(NuvoCheckBoxTest, ClicksCountWhereTheIndicatorIsPainted)
{
    const struct
    {
        const char* text;
        Qt::Alignment alignment;
        // Tells whether a click away from the indicator toggles the button, too.
        bool wholeControl;
    } cases[] = {{"Text", Qt::AlignLeft | Qt::AlignVCenter, true},
                 {"Text", Qt::AlignRight | Qt::AlignVCenter, false},
                 {"", Qt::AlignLeft | Qt::AlignVCenter, false}};
    for (const auto& c : cases) {
        NuvoCheckBox box;
        NuvoRadioButton radio;
        box.setAlignment(c.alignment);
        radio.setAlignment(c.alignment);
        for (QAbstractButton* button : std::initializer_list<QAbstractButton*>{&box, &radio}) {
            SCOPED_TRACE(button->metaObject()->className() + std::string(c.text));
            // Qt refuses to uncheck the checked button of an exclusive group, so the radio button
            // couldn't be reset between the clicks below.
            button->setAutoExclusive(false);
            button->setText(c.text);
            button->resize(200, 30);
            const QRect indicator = indicatorOf(*button);
            ASSERT_FALSE(indicator.isEmpty());
            // The button is 200 pixels wide, so an indicator that begins beyond 150 lies at the
            // right.
            EXPECT_EQ(indicator.left() > 150, bool(c.alignment & Qt::AlignRight));
            // QRect::bottomRight() is the last pixel inside, so both clicks hit outermost corners.
            // For the round radio button these lie in the bounding square, outside the circle, and
            // must count all the same.
            for (const QPoint& position : {indicator.topLeft(), indicator.bottomRight()}) {
                button->setChecked(false);
                click(button, position);
                EXPECT_TRUE(button->isChecked());
            }
            button->setChecked(false);
            // Picks a place beside the indicator. With the indicator at the left this is x = 40,
            // which hits the text if there is one. With the indicator at the right it is x = 20,
            // far from the text, so nothing may toggle.
            click(button, QPoint(indicator.left() > 30 ? 20 : 40, 15));
            EXPECT_EQ(button->isChecked(), c.wholeControl);
        }
    }
}

TEST_F(NuvoCheckBoxTest, AWindowCanRunFromRightToLeftAlone)
{
    NuvoCheckBox box;
    box.setText("Text");
    box.resize(200, 30);
    box.setLayoutDirection(Qt::RightToLeft);
    const QImage own = box.grab().toImage();
    // The box has its own direction by now, so the program's direction must not matter to it. The
    // image would change if any part of the painting asked the application instead of the widget.
    QApplication::setLayoutDirection(Qt::RightToLeft);
    EXPECT_EQ(box.grab().toImage(), own);
}

TEST_F(NuvoCheckBoxTest, ElideModeFollowsTheAlignmentUntilOneIsSet)
{
    NuvoCheckBox box;
    // ElideRight doesn't pin the mode: the right alignment set next still turns it into ElideLeft.
    // ElideMiddle does pin it and survives the change of alignment further down.
    box.setTextElideMode(Qt::ElideRight);
    box.setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    EXPECT_EQ(box.textElideMode(), Qt::ElideLeft);
    box.setTextElideMode(Qt::ElideMiddle);
    box.setAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    EXPECT_EQ(box.textElideMode(), Qt::ElideMiddle);
}

TEST_F(NuvoCheckBoxTest, SizeHintHasRoomForTheWholeText)
{
    for (const auto size : {NuvoThemeSupports::ST_Large, NuvoThemeSupports::ST_Small}) {
        NuvoCheckBox box(nullptr, size);
        NuvoRadioButton radio(nullptr, size);
        for (QAbstractButton* button : std::initializer_list<QAbstractButton*>{&box, &radio}) {
            button->setText("&Everything that matters, Ågot");
            button->resize(button->sizeHint());
            const QImage exact = button->grab().toImage();
            // Room to spare must not alter the part that was visible before. If the hint were too
            // narrow, the first image would show shortened or cut text and differ from this one.
            button->resize(button->width() + 100, button->height());
            EXPECT_EQ(button->grab().toImage().copy(exact.rect()), exact);
        }
        // The icon is higher than the text, so it has to determine the height of the hint.
        box.setIconSize({40, 40});
        EXPECT_GE(box.sizeHint().height(), 40);
        EXPECT_EQ(box.font().pixelSize(), size == NuvoThemeSupports::ST_Small ? 12 : 14);
    }
}

TEST_F(NuvoCheckBoxTest, AFontOfTheProgramOutlivesTheFirstShow)
{
    QFont font = application.font();
    font.setPixelSize(30);
    // The font is set before the first show, and the skin changes afterwards. Either could bring
    // back the control's own size, and 30 differs from the 12 and 14 pixels that the sizes have by
    // themselves.
    const auto keepsFont = [&](auto&& button) {
        button.setFont(font);
        button.show();
        skin.switchSkin("2018white_dark", false);
        return button.font().pixelSize() == 30;
    };
    EXPECT_TRUE(keepsFont(NuvoCheckBox()));
    EXPECT_TRUE(keepsFont(NuvoRadioButton()));
}

TEST_F(NuvoCheckBoxTest, IsNotCutOffInALayoutWithoutMargins)
{
    // The buttons start without a parent. Adding them to the layout makes them children of the
    // row, which deletes them at the end of each turn.
    for (QAbstractButton* const button :
         std::initializer_list<QAbstractButton*>{new NuvoCheckBox, new NuvoRadioButton, new QCheckBox}) {
        button->setText("Everything that matters");
        QWidget row;
        auto* const layout = new QHBoxLayout(&row);
        layout->setContentsMargins(0, 0, 0, 0);
        layout->addWidget(button);
        layout->addStretch();
        row.resize(600, 40);
        row.show();
        EXPECT_LT(button->width(), button->sizeHint().width()); // Qt has cut off what is outside the row
        const QImage exact = button->grab().toImage();
        button->resize(button->width() + 100, button->height());
        EXPECT_EQ(button->grab().toImage().copy(exact.rect()), exact);
        // In line with the rows above and below.
        const int middle = exact.height() / 2;
        // Column 0 has to show the indicator's edge and column 17 the background beside it. Equal
        // pixels would mean that the indicator is indented or cut off.
        constexpr int besideBox = 17;
        EXPECT_NE(exact.pixel(0, middle), exact.pixel(besideBox, middle));
        if (qobject_cast<NuvoCheckBox*>(button) || qobject_cast<NuvoRadioButton*>(button)) {
            // The icon is 16 pixels wide, so columns 0 and 15 are its first and last. Both are red
            // only if it starts exactly at the edge.
            QPixmap icon(16, 16);
            icon.fill(Qt::red);
            button->setIcon(icon);
            const QImage own = button->grab().toImage();
            EXPECT_EQ(own.pixelColor(0, middle), QColor(Qt::red));
            EXPECT_EQ(own.pixelColor(15, middle), QColor(Qt::red)) << "the icon isn't cut off";
        }
    }
}

struct FractionalScale
{
    FractionalScale() { qputenv("QT_FONT_DPI", "112"); }
};

// Bases are constructed in the order in which they are listed. The variable has to be set before
// the application of the other base starts, since Qt reads it then, so FractionalScale must stay
// first.
class ScaledCheckBoxTest : FractionalScale, public NuvoCheckBoxTest
{};

TEST_F(ScaledCheckBoxTest, HasItsWholeOutlineInALayoutWithoutMargins)
{
    for (const Qt::LayoutDirection direction : {Qt::LeftToRight, Qt::RightToLeft}) {
        QWidget row;
        row.setLayoutDirection(direction);
        QHBoxLayout layout(&row);
        layout.setContentsMargins(0, 0, 0, 0);
        // The box and the layout are declared after the row and so destroyed before it, which
        // keeps the row from deleting them as its children.
        NuvoCheckBox box;
        box.setText("Text");
        layout.addWidget(&box);
        row.show();
        const QImage image = row.grab().toImage().mirrored(direction == Qt::RightToLeft, false);
        // Columns 0 and 15 hold the left and right outline, which should be about equally grey.
        // For right to left the image is mirrored, so the same columns apply.
        constexpr int rightEdge = 15;
        const int middle = image.height() / 2;
        EXPECT_NEAR(qGray(image.pixel(0, middle)), qGray(image.pixel(rightEdge, middle)), 5) << direction;
    }
}

TEST_F(NuvoCheckBoxTest, MarkAppearsFromTheMiddle)
{
    NuvoCheckBox box;
    NuvoRadioButton radio;
    radio.setAutoExclusive(false);
    for (QAbstractButton* button : std::initializer_list<QAbstractButton*>{&box, &radio}) {
        SCOPED_TRACE(button->metaObject()->className());
        const auto progress = [button] { return button->property("propCheckingMorphValue").toDouble(); };
        button->resize(30, 30);
        // The button must be visible here, as the progress is expected to start below 1 when it is
        // checked.
        button->show();
        button->setChecked(true);
        EXPECT_LT(progress(), 1);
        const QImage beginning = button->grab().toImage();
        ASSERT_TRUE(waitFor([&] { return progress() == 1; }));
        const QImage end = button->grab().toImage();
        const QRect appeared = difference(beginning, end);
        EXPECT_FALSE(appeared.isEmpty());
        // The square covers pixels 9 to 20 in both directions, the middle of the 30 x 30 button. A
        // change outside it would mean that more than the mark is animated.
        EXPECT_TRUE(QRect(9, 9, 12, 12).contains(appeared));
        button->setChecked(false);
        // Unchecking doesn't run the animation backwards.
        EXPECT_EQ(progress(), 1);
    }
    // Durations are limited to 3000 ms. A negative one means no animation, so the progress is 1 as
    // soon as the box is checked.
    box.seToggleAnimationDuration(5000);
    EXPECT_EQ(box.toggleAnimationDuration(), 3000);
    box.seToggleAnimationDuration(-10);
    box.setChecked(true);
    EXPECT_EQ(box.property("propCheckingMorphValue"), 1.0);
}

TEST_F(NuvoCheckBoxTest, FocusFrameSurroundsTheIndicatorWhereThereIsNoText)
{
    NuvoCheckBox box;
    NuvoRadioButton radio;
    const QRect place(0, 0, 100, 30);
    // Without text the frame is centred around the indicator: (100 - 20) / 2 = 40 and (30 - 20) /
    // 2 = 5. For the radio button's 14 pixels this gives 43 and 8, and the radius 7 makes it a
    // circle.
    EXPECT_EQ(box.styledAdjustedFocusRect(place), QRect(40, 5, 20, 20));
    EXPECT_EQ(box.styledAdjustedFocusBorderRadius(4), 6);
    EXPECT_EQ(radio.styledAdjustedFocusRect(place), QRect(43, 8, 14, 14));
    EXPECT_EQ(radio.styledAdjustedFocusBorderRadius(4), 7);
    box.setText("Text");
    EXPECT_EQ(box.styledAdjustedFocusRect(place), place);
    EXPECT_EQ(box.styledAdjustedFocusBorderRadius(4), 4);
    const QImage unfocused = box.grab().toImage();
    // Emits the signal directly, so the frame can be tested without a window that has the focus.
    Q_EMIT box.getThemeSupports()->focusBorderStateChanged(true);
    EXPECT_TRUE(box.isFocusBorderVisible());
    EXPECT_NE(box.grab().toImage(), unfocused);
    box.setFocusBorderEnabled(false);
    EXPECT_TRUE(box.styledAdjustedFocusRect(place).isEmpty());
    EXPECT_EQ(box.grab().toImage(), unfocused);
}

TEST_F(NuvoCheckBoxTest, KeyboardAndScreenReader)
{
    QWidget window;
    auto* layout = new QVBoxLayout(&window);
    auto* box = new NuvoCheckBox;
    box->setText("&Save");
    auto* first = new NuvoRadioButton("&First");
    auto* second = new NuvoRadioButton("Second");
    auto* before = new QLineEdit;
    for (QWidget* widget : std::initializer_list<QWidget*>{before, box, first, second})
        layout->addWidget(widget);
    // The Tab key enters a group of radio buttons at the checked one.
    first->setChecked(true);
    window.show();
    window.activateWindow();
    ASSERT_TRUE(waitFor([&] { return window.isActiveWindow(); }));

    const auto accessible = [](QWidget* widget) { return QAccessible::queryAccessibleInterface(widget); };
    EXPECT_EQ(accessible(box)->role(), QAccessible::CheckBox);
    EXPECT_EQ(accessible(box)->text(QAccessible::Name), "Save");
    EXPECT_FALSE(accessible(box)->state().checked);
    before->setFocus();
    press(before, Qt::Key_Tab);
    EXPECT_TRUE(box->hasFocus());
    EXPECT_TRUE(waitFor([&] { return box->isFocusBorderVisible(); }));
    press(box, Qt::Key_Space);
    EXPECT_TRUE(accessible(box)->state().checked);

    EXPECT_EQ(accessible(first)->role(), QAccessible::RadioButton);
    EXPECT_EQ(accessible(first)->text(QAccessible::Name), "First");
    press(box, Qt::Key_Tab);
    EXPECT_TRUE(waitFor([&] { return first->isFocusBorderVisible() && !box->isFocusBorderVisible(); }));
    // An arrow key moves both the focus and the check mark within the group, so the first button
    // loses both.
    press(first, Qt::Key_Down);
    EXPECT_TRUE(accessible(second)->state().checked);
    EXPECT_TRUE(accessible(second)->state().focused);
    EXPECT_FALSE(accessible(first)->state().checked);
    EXPECT_TRUE(waitFor([&] { return second->isFocusBorderVisible() && !first->isFocusBorderVisible(); }));
}

} // namespace
