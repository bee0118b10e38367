/*
 * Checks the progress groups, the waiting widget and the SVG widget by their parts, sizes and
 * pictures. Sizes of text are compared with what its font or label asks for, since they depend on
 * the fonts installed. Where a layout or an animation needs time, the test waits for the result.
 */
#include "ui/controls/NuvoProgressBarGroup.h"

#include "support/GuiTest.h"
#include "support/ShippedSkin.h"
#include "ui/controls/KSvgWidget.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/controls/NuvoProgressRing.h"
#include "ui/controls/NuvoProgressRingGroup.h"
#include "ui/controls/NuvoWaitingWidget.h"

#include <QPointer>

namespace {

class ProgressGroupTest : public support::GuiTest
{
protected:
    support::ShippedSkin skin;
};

TEST_F(ProgressGroupTest, ButtonIsThereForAsLongAsItHasAnIcon)
{
    NuvoProgressBarGroup group;
    EXPECT_EQ(group.subControl(NuvoProgressBarGroup::Button), nullptr);
    // A custom icon type without an icon gives no button.
    group.setButtonIconType(NuvoProgressBarGroup::Custom);
    group.show();
    EXPECT_TRUE(group.subControl(NuvoProgressBarGroup::ProgressBar)->isVisible());
    EXPECT_EQ(group.subControl(NuvoProgressBarGroup::Button), nullptr);

    group.setButtonIconType(NuvoProgressBarGroup::Retry);
    auto* const button = qobject_cast<NuvoButton*>(group.subControl(NuvoProgressBarGroup::Button));
    // The pointer is used in all that follows, so a missing button ends the test here.
    ASSERT_TRUE(button && button->isVisible());
    EXPECT_EQ(button->toolTip(), "Retry");
    int clicks = 0;
    QObject::connect(&group, &NuvoProgressBarGroup::buttonClicked, [&] { ++clicks; });
    button->click();
    EXPECT_EQ(clicks, 1);
    // Taking the icon away also changes the type to Custom. The button is only hidden, so the
    // pointer can still be asked.
    group.setButtonIcon(QIcon());
    EXPECT_EQ(group.buttonIconType(), NuvoProgressBarGroup::Custom);
    EXPECT_FALSE(button->isVisible());
}

TEST_F(ProgressGroupTest, RingAndTextTurnTogether)
{
    NuvoProgressRingGroup group;
    // A value that isn't a progress, so the later check shows that the call has written to it.
    double progress = -1;
    EXPECT_FALSE(group.roamingProgress(progress));
    group.setText("Loading");
    group.show();
    QWidget* const ring = group.subControl(NuvoProgressRingGroup::ProgressRing);
    QWidget* const label = group.subControl(NuvoProgressRingGroup::ContentLabel);
    EXPECT_EQ(ring->size(), QSize(16, 16));
    EXPECT_EQ(ring->accessibleName(), "Loading");
    // QRect::right() is the last pixel inside, so the next free one is one further: a ring from 0
    // to 15 puts the label at 16 plus the spacing.
    EXPECT_EQ(label->x(), ring->geometry().right() + 1 + group.spacing());
    EXPECT_TRUE(group.roamingProgress(progress));
    EXPECT_GE(progress, 0);

    group.setLayoutDirection(NuvoProgressRingGroup::Vertical);
    group.adjustSize();
    // The new arrangement may take effect only after events have been processed.
    EXPECT_TRUE(waitFor([&] { return label->y() == ring->geometry().bottom() + 1 + group.spacing(); }));
    group.setText(QString());
    EXPECT_FALSE(label->isVisible());
}

TEST_F(ProgressGroupTest, WrappedTextIsAllThere)
{
    for (const auto direction : {NuvoProgressRingGroup::Horizontal, NuvoProgressRingGroup::Vertical}) {
        NuvoProgressRingGroup group(nullptr, direction);
        group.setText(QString("Some words ").repeated(10));
        const QWidget* const label = group.subControl(NuvoProgressRingGroup::ContentLabel);
        // The narrow width needs more lines than the wide one, and the label must have the height
        // for its own width in both.
        for (const int width : {220, 800}) {
            group.resize(width, 300);
            group.show();
            EXPECT_GE(label->height(), label->heightForWidth(label->width())) << width;
        }
    }
}

TEST_F(ProgressGroupTest, WaitingWidgetHasRoomForAllOfItsText)
{
    // Different lengths give different fractions of a pixel. A text of 50.4 pixels needs 51, and a
    // width rounded down would be too small for it.
    for (int length = 1; length <= 20; ++length) {
        const QString text(length, 't');
        const NuvoWaitingWidget waiting(nullptr, WaitingTextOnly, WaitingPlain, false, text);
        const int margins = 2 * 16;
        EXPECT_GE(waiting.contentSize().width() - margins,
                  QFontMetricsF(waiting.font()).horizontalAdvance(text));
    }
}

TEST_F(ProgressGroupTest, WaitingWidgetShortensItsTextInANarrowParent)
{
    for (const auto sizeType : {WaitingTextBelow32, WaitingTextBeside14, WaitingTextOnly}) {
        QWidget window;
        window.resize(200, 100);
        // Eighty wide letters don't fit into 200 pixels. The window owns the widget.
        new NuvoWaitingWidget(&window, sizeType, WaitingPlain, false, QString(80, 'M'));
        window.show();
        const QImage shown = window.grab().toImage();
        for (const int edge : {0, 193}) {
            // The outer seven pixels on either side, 0 to 6 and 193 to 199, must have one colour
            // throughout; text that ran to the edge would break it.
            const QImage strip = shown.copy(edge, 0, 7, 100);
            QImage empty = strip;
            empty.fill(strip.pixel(0, 0));
            EXPECT_EQ(strip, empty) << sizeType << " at " << edge;
        }
    }
}

TEST_F(ProgressGroupTest, WaitingWidgetStaysInTheMiddleOfItsParent)
{
    QWidget window;
    window.resize(300, 200);
    auto* const spinner = new NuvoWaitingWidget(&window, WaitingSize64, WaitingPlain, false);
    window.show();
    // Half of what is left over: (300 - 64) / 2 = 118 and (200 - 64) / 2 = 68. After the resize it
    // is 168 and 118.
    EXPECT_EQ(spinner->geometry(), QRect(118, 68, 64, 64));
    const QImage before = spinner->grab().toImage();
    // The spinner turns by itself, so its picture changes without any input.
    EXPECT_TRUE(waitFor([&] { return spinner->grab().toImage() != before; }));
    window.resize(400, 300);
    EXPECT_EQ(spinner->pos(), QPoint(168, 118));

    QPointer<NuvoWaitingWidget> popup =
        new NuvoWaitingWidget(&window, WaitingTextOnly, WaitingDarkBox, true, "Please wait");
    popup->show();
    // Unlike the spinner, the popup is placed in the coordinates of the window itself, so it has
    // to follow when the window moves.
    EXPECT_EQ(popup->geometry().center(), window.geometry().center());
    window.move(50, 40);
    EXPECT_TRUE(waitFor([&] { return popup->geometry().center() == window.geometry().center(); }));
    // The popup hides with its window and comes back with it, without being closed.
    window.hide();
    EXPECT_FALSE(popup->isVisible());
    window.show();
    EXPECT_TRUE(popup->isVisible());
    popup->close();
    // The popup deletes itself once closed, which clears the QPointer.
    EXPECT_TRUE(waitFor([&] { return !popup; }));
}

TEST_F(ProgressGroupTest, SvgWidgetShowsWhatItLoaded)
{
    KSvgWidget widget;
    EXPECT_EQ(widget.sizeHint(), QSize(128, 64));
    // Bytes are taken as the picture itself, while the string further down is a path.
    widget.load(QByteArray("<svg xmlns='http://www.w3.org/2000/svg' width='20' height='10'>"
                           "<rect width='20' height='10' fill='red'/></svg>"));
    EXPECT_EQ(widget.sizeHint(), QSize(20, 10));
    widget.resize(60, 60);
    // The picture is twice as wide as high. If it kept its shape in the square, it would be 30
    // pixels high and leave this point empty, so it has to be stretched.
    EXPECT_EQ(widget.grab().toImage().pixelColor(55, 55), QColor(Qt::red));
    widget.load(QString("/nowhere.svg"));
    // A load that fails drops the earlier picture, and the default size returns.
    EXPECT_EQ(widget.sizeHint(), QSize(128, 64));
}

} // namespace
