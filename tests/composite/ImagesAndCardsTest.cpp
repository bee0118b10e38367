/*
 * Checks how images are placed in their widget and how cards built around images and files react
 * to the mouse, the keyboard and their setters. Placement is tested by painting a half red, half
 * blue picture and reading single pixels of the result. The card tests record signals or collect
 * the visible labels and compare them with what is expected. Ownership is a common thread: some
 * images and widgets belong to the caller, others to the widget that shows them.
 */
#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/composite/cards/NuvoFileCard.h"
#include "ui/composite/cards/NuvoImageCard.h"
#include "ui/composite/cards/NuvoImageWidget.h"
#include "ui/controls/NuvoFocusFrame.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/morph/KMorphManager.h"

#include <QCheckBox>
#include <QLineEdit>

namespace {

using support::press;
using support::sendMouse;

class ImagesAndCardsTest : public support::GuiTest
{
protected:
    // Returns an image that is red on the left and blue on the right.
    static QImage image(int width, int height)
    {
        QImage image(width, height, QImage::Format_RGB32);
        image.fill(Qt::red);
        // The painter is a temporary that ends with this statement, so nothing is painting on the
        // image any more when it is returned.
        QPainter(&image).fillRect(width / 2, 0, width / 2, height, Qt::blue);
        return image;
    }

    const support::ShippedSkin skin;
};

TEST_F(ImagesAndCardsTest, AnImageIsFittedFilledOrCentred)
{
    NuvoImageWidget widget;
    widget.setCanvasColor(Qt::white);
    // Each place is where the image should lie in a widget of 100 by 100. Fitting 400 by 200 gives
    // 100 by 50 with 25 above it. Centring shrinks a large image in the same way but never
    // enlarges a small one: 40 by 20 keeps its size and starts at (30, 40). A ratio of 1:1
    // stretches the image over the whole square.
    const struct
    {
        QSize image;
        NuvoImageWidget::DisplayPolicy policy;
        NuvoImageWidget::AspectRatio ratio;
        QRect place;
    } cases[] = {
        {{400, 200}, NuvoImageWidget::DP_Fit, NuvoImageWidget::AR_Auto, {0, 25, 100, 50}},
        {{400, 200}, NuvoImageWidget::DP_Fill, NuvoImageWidget::AR_Auto, {0, 0, 100, 100}},
        {{400, 200}, NuvoImageWidget::DP_Center, NuvoImageWidget::AR_Auto, {0, 25, 100, 50}},
        {{40, 20}, NuvoImageWidget::DP_Center, NuvoImageWidget::AR_Auto, {30, 40, 40, 20}},
        {{400, 200}, NuvoImageWidget::DP_Fit, NuvoImageWidget::AR_1_1, {0, 0, 100, 100}},
    };
    for (const auto& test : cases) {
        widget.setImage(image(test.image.width(), test.image.height()));
        widget.setDisplayPolicy(test.policy);
        widget.setAspectRatio(test.ratio);
        widget.resize(100, 100);
        const QImage picture = widget.grab().toImage();
        // Sampling two pixels inside the place keeps clear of blended edges. Filling scales 400 by
        // 200 to 200 by 100 and cuts off both sides equally, so red on the left and blue on the
        // right hold there too.
        const QRect inside = test.place.adjusted(2, 2, -2, -2);
        EXPECT_EQ(picture.pixelColor(inside.topLeft()), QColor(Qt::red));
        EXPECT_EQ(picture.pixelColor(inside.bottomRight()), QColor(Qt::blue));
        // The corner shows the white canvas exactly when the image starts below the top edge.
        EXPECT_EQ(picture.pixelColor(0, 0) == QColor(Qt::white), test.place.top() > 0);
    }
    widget.setDisplayPolicy(NuvoImageWidget::DP_Fit);
    widget.setAspectRatio(NuvoImageWidget::AR_Auto);
    // The last image was 400 by 200, so a width of 300 needs a height of 150. At 16:9 it would be
    // 300 * 9 / 16 = 168.75, which is cut down to 168.
    EXPECT_EQ(widget.heightForWidth(300), 150);
    EXPECT_EQ(widget.widthForHeight(150), 300);
    widget.setAspectRatio(NuvoImageWidget::AR_16_9);
    EXPECT_EQ(widget.heightForWidth(300), 168);
}

TEST_F(ImagesAndCardsTest, ANullImageTakesAwayTheWidgetsOwnOnly)
{
    NuvoImageWidget widget;
    int changes = 0;
    QObject::connect(&widget, &NuvoImageWidget::imageChanged, [&] { ++changes; });
    const QImage callers = image(40, 20);
    // An image passed by pointer stays the caller's, and a null image doesn't take it away.
    widget.setImage(&callers);
    widget.setImage(QImage());
    EXPECT_EQ(widget.image().size(), QSize(40, 20));
    widget.setImage(image(60, 20));
    // A file that can't be loaded leaves the former image in place. The three changes counted
    // below are the caller's image, the one of 60 by 20, and its removal.
    widget.setImage("/nowhere.png");
    EXPECT_EQ(widget.image().size(), QSize(60, 20));
    widget.setImage(QImage());
    EXPECT_TRUE(widget.image().isNull());
    EXPECT_EQ(widget.heightForWidth(300), 0);
    EXPECT_EQ(changes, 3);
}

TEST_F(ImagesAndCardsTest, ACardIsClickedAsAWhole)
{
    NuvoCard card;
    QString events;
    QObject::connect(&card, &NuvoCard::pressed, [&] { events += 'p'; });
    QObject::connect(&card, &NuvoCard::released, [&] { events += 'r'; });
    QObject::connect(&card, &NuvoCard::clicked, [&] { events += 'c'; });
    card.resize(200, 100);
    card.show();
    // The card's outer pixels are its shadow and don't belong to the part that can be clicked. A
    // press there sends nothing, and a release there after a press inside leaves a lone "p".
    const QPoint inside(100, 50), inShadow(1, 1);
    const auto drag = [&](const QPoint& from, const QPoint& to) {
        events.clear();
        sendMouse(&card, QEvent::MouseButtonPress, from);
        sendMouse(&card, QEvent::MouseButtonRelease, to);
        return events;
    };
    EXPECT_EQ(drag(inside, inside), "prc");
    EXPECT_EQ(drag(inside, inShadow), "p");
    EXPECT_EQ(drag(inShadow, inside), "");
    events.clear();
    // Only the active window has a focus widget, so the window is activated before the card takes
    // the focus.
    QApplication::setActiveWindow(&card);
    card.setFocus();
    press(&card, Qt::Key_Space);
    press(&card, Qt::Key_Return);
    EXPECT_EQ(events, "prcprc");
    // Keys that are pressed in a field of the card don't click the card.
    QLineEdit field(&card);
    field.show();
    field.setFocus();
    press(&field, Qt::Key_Return);
    EXPECT_EQ(events, "prcprc");

    // The handler deletes the card on release, which is before the click would be reported. The
    // card must notice this and not go on to use itself, and it is made with new because of that
    // deletion.
    auto* const gone = new NuvoCard;
    QObject::connect(gone, &NuvoCard::released, [gone] { delete gone; });
    gone->resize(200, 100);
    gone->show();
    QApplication::setActiveWindow(gone);
    gone->setFocus();
    press(gone, Qt::Key_Space);
}

TEST_F(ImagesAndCardsTest, TheFocusRingOfACardLeavesOutItsShadow)
{
    const KMorphManager morphs(&application);
    QWidget window;
    window.resize(400, 300);
    QLineEdit field(&window);
    NuvoCard card(&window);
    card.setGeometry(0, 0, 200, 100);
    window.show();
    QApplication::setActiveWindow(&window);
    field.setFocus();
    card.setFocus(Qt::TabFocusReason);
    const auto* const ring = window.findChild<NuvoFocusFrame*>();
    ASSERT_TRUE(ring);
    // The ring belongs to the window and gives its rectangle in global coordinates. Taking off the
    // card's own global position makes the values before and after the move comparable.
    const auto inCard = [&] { return ring->currentFocusRect().translated(-card.mapToGlobal(QPoint())); };
    const QRect before = inCard();
    EXPECT_LT(before.width(), card.width());
    card.move(50, 50);
    // The ring follows the card with a delay, so the test waits until it lies around the card as
    // before.
    EXPECT_TRUE(waitFor([&] { return inCard() == before; }));
}

TEST_F(ImagesAndCardsTest, AFileCardTellsTheSizeInItsUnit)
{
    NuvoFileCard card("<b>Letter</b>.docx");
    // Only labels set to plain text are collected, so the tags in the file name must appear as
    // typed instead of turning the name bold.
    const auto texts = [&] {
        QStringList texts;
        for (const NuvoLabel* const label : card.findChildren<NuvoLabel*>()) {
            if (label->isVisible() && label->textFormat() == Qt::PlainText)
                texts << label->text();
        }
        return texts;
    };
    card.setCheckBoxVisible(false);
    card.show();
    EXPECT_EQ(texts(), QStringList("<b>Letter</b>.docx"));
    // While the check box is hidden, this call is dropped rather than remembered. Otherwise the
    // later toggle() would switch the card off instead of on.
    card.setChecked(true);
    EXPECT_FALSE(card.isChecked());
    card.setCheckBoxVisible(true);
    card.toggle();
    EXPECT_TRUE(card.isChecked());
    EXPECT_TRUE(card.mainLayout());
    const QCheckBox* const box = card.findChild<QCheckBox*>();
    EXPECT_EQ(box->width(), box->sizeHint().width()) << "its margin keeps it away from the edge";

    // The unit is the largest that leaves at least 1: 1023 stays in bytes, and 1536 / 1024 gives
    // 1.5 KB. PB is the last unit, so 2 to the power of 60 is written as 1024 PB.
    const QPair<double, QString> sizes[] = {{1023, "1023.0 B"},
                                            {1536, "1.5 KB"},
                                            {1048576, "1.0 MB"},
                                            {std::pow(2, 60), "1024.0 PB"},
                                            {0, "0.0 B"}};
    for (const auto& [size, text] : sizes) {
        card.setFileSize(size);
        EXPECT_EQ(texts().last(), text);
    }
    // Once a unit is set, the size is taken as a number of that unit and no longer converted.
    card.setFileSize(2.5);
    card.setFileSizeUnit(NuvoFileCard::FSU_GB);
    EXPECT_EQ(texts().last(), "2.5 GB");
}

TEST_F(ImagesAndCardsTest, ATitleComesAndGoesWithItsRow)
{
    NuvoImageCard card;
    card.setImage(image(400, 200));
    // The card supplies a suffix widget although none was set, and a second call returns the same
    // one.
    QWidget* const button = card.titleSuffixWidget();
    EXPECT_EQ(card.titleSuffixWidget(), button);
    card.show();
    for (const char* const title : {"One", "", "Two"}) {
        card.setTitle(title);
        EXPECT_EQ(button->isVisible(), *title != 0);
    }
    // The caller's widget replaces the card's own, which is deleted a little later. Setting null
    // must hand the caller's widget back without a parent, because the unique_ptr still owns it.
    const std::unique_ptr<QWidget> own = std::make_unique<QWidget>();
    const QPointer<QWidget> alive = button;
    card.setTitleSuffixWidget(own.get());
    EXPECT_TRUE(waitFor([&] { return !alive; }));
    card.setTitleSuffixWidget(nullptr);
    EXPECT_EQ(own->parentWidget(), nullptr);
}

} // namespace
