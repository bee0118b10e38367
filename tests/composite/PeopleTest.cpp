/*
 * Checks a row of people's circles, and a badge, by what a user would notice: tool tips, size
 * hints, painted letters and accessible names. Avatars opens the functions under test to the tests
 * and turns a position into the name that its tool tip reports, so the order and number of tiles
 * can be read without looking into the widget. Where positions matter, the widget is first resized
 * to its own size hint, because the columns that are probed depend on that width.
 */
#include "support/GuiTest.h"
#include "support/ShippedSkin.h"
#include "ui/composite/NuvoBadgeWidget.h"
#include "ui/composite/cards/NuvoAvatarWidget.h"

#include <QHelpEvent>

namespace {

class Avatars : public NuvoAvatarWidget
{
public:
    using NuvoAvatarWidget::gearTailingString;
    using NuvoAvatarWidget::shortenName;

    // Returns the name that the tool tip shows at the position.
    QString tipAt(const QPoint& position)
    {
        // Differs from every expected name and from the empty string, so a signal that never came
        // can't pass for a tile without a name.
        QString tip = "none";
        setExternalTooltipMode(true);
        setIndividualTooltipMode(true);
        const auto note = connect(this, &NuvoAvatarWidget::externalTooltipRequested,
                                  [&](const QString& name) { tip = name; });
        QHelpEvent event(QEvent::ToolTip, position, mapToGlobal(position));
        QApplication::sendEvent(this, &event);
        // The lambda refers to the local variable tip, so the connection must end before this
        // function returns.
        disconnect(note);
        return tip;
    }
};

class PeopleTest : public support::GuiTest
{
protected:
    static void add(NuvoAvatarWidget& avatars, int count)
    {
        for (int i = 0; i < count; ++i)
            avatars.addItem(QString::number(i), QColor(Qt::blue));
    }

    // A member, so that it exists before the widgets in a test's body and outlives them.
    const support::ShippedSkin skin;
};

TEST_F(PeopleTest, ATileHasRoomForAPartOfAName)
{
    const Avatars avatars;
    // The Latin names keep at most four letters, while the Chinese name keeps its last two
    // characters. In the name with the emoji, neither a piece of the emoji nor the space before it
    // may remain.
    const QPair<QString, QString> names[] = {
        {"Alexander", "Alex"}, {"Paul Meier", "Paul"},    {"Zoë", "Zoë"}, {"Åsa Öberg", "Åsa"},
        {"王小明", "小明"},    {"Jo 👩‍🚀x", "Jo"}, {"", ""},
    };
    for (const auto& [name, part] : names)
        EXPECT_EQ(avatars.shortenName(name), part) << qUtf8Printable(name);
}

TEST_F(PeopleTest, PeopleStandInTheOrderOfTheirPositions)
{
    Avatars avatars;
    // The letter tells the order of adding, which separates the two people at position 3: they
    // become 3b and 3e. Position -1 means the end, even behind a later 9.
    for (const int order : {-1, 3, 5, 1, 3})
        avatars.addItem(QString::number(order) + QChar('a' + avatars.itemCount()), Qt::blue, order);
    EXPECT_TRUE(avatars.addItem("Anna", Qt::blue, 9, "id"));
    // An id that is in use is refused. Berta's position 0 would have put her first, so the names
    // below also show that she wasn't added.
    EXPECT_FALSE(avatars.addItem("Berta", Qt::blue, 0, "id"));
    avatars.setDisplayCount(18);
    avatars.resize(avatars.sizeHint());
    avatars.show();
    QStringList names;
    for (int x = 4; x < avatars.width(); x += 26)
        names << avatars.tipAt({x, 16});
    // The last tile may be hit twice, hence the second -1a. The list is cut to the number of
    // positions that were probed.
    EXPECT_EQ(names, QStringList({"1d", "3b", "3e", "5c", "Anna", "-1a", "-1a"}).mid(0, names.size()));
    EXPECT_TRUE(avatars.removeItem("id"));
    EXPECT_TRUE(avatars.addItem("Berta", Qt::blue, 0, "id"));
}

TEST_F(PeopleTest, TheRowIsAsWideAsWhatItShows)
{
    const struct
    {
        int people, wanted, shown;
        bool hasTail;
    } cases[] = {
        {3, 0, 3, false}, {9, 0, 9, false}, {12, 0, 9, true}, {20, 12, 12, true}, {10, 15, 10, false}};
    for (const auto& test : cases) {
        Avatars avatars;
        add(avatars, test.people);
        // Zero is refused and leaves the default of 9 in force, so 12 people give 9 circles and a
        // tail.
        EXPECT_EQ(avatars.setDisplayCount(test.wanted), test.wanted > 0);
        avatars.resize(avatars.sizeHint());
        avatars.show();
        EXPECT_EQ(avatars.displayCount(), test.shown);
        // The tail reports an empty name. Otherwise the last tile is the last person shown, such
        // as 8 for nine people.
        const QString last = test.hasTail ? "" : QString::number(test.shown - 1);
        EXPECT_EQ(avatars.tipAt({avatars.width() - 3, avatars.height() / 2}), last);
        avatars.setLayoutDirection(Qt::RightToLeft);
        // Column 2 mirrors the column that is 3 before the width, so the same tile must answer.
        EXPECT_EQ(avatars.tipAt({2, avatars.height() / 2}), last);
    }
    Avatars many;
    add(many, 100);
    for (const auto& [digits, text] :
         QList<QPair<int, QString>>{{0, ""}, {1, "9+"}, {2, "99+"}, {3, "100"}}) {
        // The number counts all 100 people, not just those without a circle. If it has more digits
        // than allowed, the largest number that fits stands with a plus.
        many.setGearTailingPrecision(digits);
        EXPECT_EQ(many.gearTailingString(), text);
    }
    EXPECT_FALSE(many.setDisplayCount(19));
    EXPECT_FALSE(many.setDisplayCount(0));
}

TEST_F(PeopleTest, TheNextCircleCoversNoLetters)
{
    for (const Qt::LayoutDirection direction : {Qt::LeftToRight, Qt::RightToLeft}) {
        NuvoAvatarWidget avatars;
        avatars.setLayoutDirection(direction);
        avatars.setDisplayMode(NuvoAvatarWidget::DM_Gear);
        // Returns how wide the first name is. Its circle ends at the given column, with a ring as bright as
        // letters.
        const auto visibleWidth = [&](int end) {
            avatars.resize(avatars.sizeHint());
            const QImage image = avatars.grab().toImage();
            QRect letters;
            for (int x = 4; x < end; ++x)
                for (int y = 12; y < 22; ++y) {
                    // Columns are counted from the side where the row begins, so one range serves
                    // both directions.
                    const int column = direction == Qt::LeftToRight ? x : image.width() - 1 - x;
                    if (qGray(image.pixel(column, y)) > 128)
                        letters |= QRect(x, y, 1, 1);
                }
            return letters.width();
        };
        avatars.addItem("Alex", Qt::black);
        const int alone = visibleWidth(30);
        // Without a name, the second circle adds no letters that could be mistaken for the first
        // one's.
        avatars.addItem(QString(), Qt::black);
        EXPECT_EQ(visibleWidth(24), alone);
    }
}

TEST_F(PeopleTest, ABadgeGrowsWithItsText)
{
    NuvoBadgeWidget badge;
    EXPECT_EQ(badge.sizeHint(), QSize(10, 10));
    badge.setNumberInfo(5);
    EXPECT_EQ(badge.sizeHint(), QSize(20, 20));
    badge.setNumberInfo(100);
    EXPECT_EQ(badge.sizeHint(), QSize(31, 20));
    EXPECT_EQ(badge.accessibleName(), "99+");
    // Until now the name followed the text. Once set from outside, it must survive a new text.
    badge.setAccessibleName("100 messages");
    badge.setTextInfo("A longer text");
    EXPECT_GT(badge.sizeHint().width(), 60);
    EXPECT_EQ(badge.accessibleName(), "100 messages");
}

} // namespace
