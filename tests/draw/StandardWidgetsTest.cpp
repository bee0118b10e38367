/*
 * Compares NuvoStyle with the plain platform style and checks what a theme changes in Qt's
 * standard widgets. Many tests build a style option with of(), paint it into an image and look for
 * pure red, a colour that the theme or palette gives to just the part in question. Others ask the
 * style for rectangles, or grab real widgets when focus, layout or size hints matter. The theme
 * has to be set before anything is drawn or measured, and real widgets need the style set on them
 * or on the application.
 */
#include "ui/draw/style/NuvoStyle.h"

#include "support/ThemedTest.h"

#include <QCalendarWidget>
#include <QCheckBox>
#include <QComboBox>
#include <QHBoxLayout>
#include <QLineEdit>
#include <QListWidget>
#include <QMenu>
#include <QProgressBar>
#include <QPushButton>
#include <QSpinBox>
#include <QStyleFactory>
#include <QStyleOption>
#include <QToolButton>
#include <QTreeWidget>

namespace {

// Makes every part of a class red.
const char* const allRed =
    "<color name='background' value='#ff0000'/><color name='content' value='#ff0000'/>";

class StandardWidgetsTest : public support::ThemedTest
{
protected:
    static bool hasRed(const QImage& image)
    {
        for (int y = 0; y < image.height(); ++y)
            for (int x = 0; x < image.width(); ++x) {
                // Only pure red counts. Blended edges of letters and curves don't, so a shape
                // needs at least one fully covered pixel to be found.
                if (image.pixelColor(x, y) == QColor(Qt::red))
                    return true;
            }
        return false;
    }
    template<typename Option>
    static Option of(QStyle::State state = QStyle::State_None)
    {
        Option option;
        // The tests build on this size: the last column is 59, and half of the height is 12.
        option.rect = QRect(0, 0, 60, 24);
        option.state = QStyle::State_Enabled | state;
        return option;
    }

    // Each of the two owns a Fusion style of its own, so a difference between their pictures comes
    // from NuvoStyle.
    NuvoStyle style{QStyleFactory::create("Fusion")};
    QProxyStyle platform{QStyleFactory::create("Fusion")};
};

TEST_F(StandardWidgetsTest, ThemeClassReplacesThePlatformsLook)
{
    const auto button = of<QStyleOptionButton>();
    auto lineEdit = of<QStyleOptionFrame>();
    lineEdit.lineWidth = 1;
    const auto comboBox = of<QStyleOptionComboBox>();
    auto spinBox = of<QStyleOptionSpinBox>();
    spinBox.frame = true;
    auto slider = of<QStyleOptionSlider>(QStyle::State_Horizontal);
    slider.maximum = 10;
    const auto tab = of<QStyleOptionTab>();
    const auto header = of<QStyleOptionHeader>();

    using Draw = std::function<void(const QStyle&, QPainter*)>;
    // The returned function keeps a reference to the option, so the option has to be a variable
    // that outlives the table of cases and not a temporary.
    const auto primitive = [](QStyle::PrimitiveElement element, const QStyleOption& option) -> Draw {
        return [=, &option](const QStyle& by, QPainter* painter) {
            by.drawPrimitive(element, &option, painter);
        };
    };
    const auto control = [](QStyle::ControlElement element, const QStyleOption& option) -> Draw {
        return
            [=, &option](const QStyle& by, QPainter* painter) { by.drawControl(element, &option, painter); };
    };
    const auto complex = [](QStyle::ComplexControl element, const QStyleOptionComplex& option) -> Draw {
        return [=, &option](const QStyle& by, QPainter* painter) {
            by.drawComplexControl(element, &option, painter);
        };
    };
    const struct
    {
        const char* themeClass;
        Draw draw;
    } cases[] = {
        {"QPushButton", primitive(QStyle::PE_PanelButtonCommand, button)},
        {"QCheckBox", primitive(QStyle::PE_IndicatorCheckBox, button)},
        {"QRadioButton", primitive(QStyle::PE_IndicatorRadioButton, button)},
        {"QLineEdit", primitive(QStyle::PE_PanelLineEdit, lineEdit)},
        {"QToolTip", primitive(QStyle::PE_PanelTipLabel, button)},
        {"QTabBar", control(QStyle::CE_TabBarTabShape, tab)},
        {"QHeaderView", control(QStyle::CE_HeaderSection, header)},
        {"QComboBox", complex(QStyle::CC_ComboBox, comboBox)},
        {"QLineEdit", complex(QStyle::CC_SpinBox, spinBox)},
        {"QSlider", complex(QStyle::CC_Slider, slider)},
        {"QScrollBar", complex(QStyle::CC_ScrollBar, slider)},
    };
    // Without a theme both styles must paint the same picture. With a theme that has just the one
    // class, something must turn red. The spin box has no class of its own here and follows
    // QLineEdit.
    for (const auto& entry : cases) {
        SCOPED_TRACE(entry.themeClass);
        const auto drawnBy = [&](const QStyle& by) {
            return painted({60, 24}, 1, [&](QPainter* painter) { entry.draw(by, painter); });
        };
        setTheme("");
        EXPECT_EQ(drawnBy(style), drawnBy(platform));
        setTheme("<style class='" + QByteArray(entry.themeClass) + "'>" + allRed + "</style>");
        EXPECT_TRUE(hasRed(drawnBy(style)));
    }
}

TEST_F(StandardWidgetsTest, TheButtonThatReturnPressesHasItsOwnColours)
{
    setTheme("<style class='QPushButton'><color name='background' value='#ffffff'/>"
             "<color name='default-background' value='#0000ff'/><color name='default-text' "
             "value='#ff0000'/></style>");
    auto button = of<QStyleOptionButton>();
    // The upright strokes of an H give pixels in the pure text colour.
    button.text = "HHH";
    const auto drawn = [&] {
        return painted({60, 24}, 1, [&](QPainter* painter) {
            style.drawControl(QStyle::CE_PushButton, &button, painter);
        });
    };
    // The pixel (5, 12) lies to the left of the centred text and shows the background.
    EXPECT_EQ(drawn().pixelColor(5, 12), QColor(Qt::white));
    EXPECT_FALSE(hasRed(drawn()));
    button.features = QStyleOptionButton::DefaultButton;
    EXPECT_EQ(drawn().pixelColor(5, 12), QColor(Qt::blue));
    EXPECT_TRUE(hasRed(drawn()));
}

TEST_F(StandardWidgetsTest, OneLineControlsHaveTheHeightOfTheirFontSize)
{
    setTheme("<style class='QLineEdit'/><style class='QPushButton'/><style class='QToolButton'/>");
    QLineEdit lineEdit;
    QComboBox comboBox;
    QComboBox editable;
    editable.setEditable(true);
    QSpinBox spinBox;
    QPushButton button("Text");
    QToolButton toolButton;
    toolButton.setText("Text");
    // QWidget::setStyle doesn't reach child widgets, so the line edits inside the editable combo
    // box and the spin box are listed as well. A spin box takes its height from its line edit.
    for (QWidget* widget :
         std::initializer_list<QWidget*>{&lineEdit, &comboBox, &editable, editable.lineEdit(),
                                         spinBox.findChild<QLineEdit*>(), &spinBox, &button, &toolButton})
        widget->setStyle(&style);
    // A text of 12 pixels must give a height of 24, and one of 14 a height of 32. This holds for
    // the combo and spin boxes too, although the theme names no class for them.
    for (const auto& [textSize, height] : {std::pair(12, 24), std::pair(14, 32)}) {
        QFont font("Noto Sans");
        font.setPixelSize(textSize);
        for (QWidget* widget : std::initializer_list<QWidget*>{&lineEdit, &comboBox, &editable, &spinBox,
                                                               &button, &toolButton}) {
            widget->setFont(font);
            EXPECT_EQ(widget->sizeHint().height(), height) << widget->metaObject()->className();
        }
    }
}

TEST_F(StandardWidgetsTest, TheArrowsOfASpinBoxShareItsSide)
{
    setTheme("<style class='QLineEdit'/>");
    auto box = of<QStyleOptionSpinBox>();
    box.frame = true;
    // Both arrows are 20 wide and split the height of 24: rows 0 to 11 for up and 12 to 23 for
    // down. They end at column 59 from left to right and begin at column 0 from right to left.
    for (const auto& [direction, left] : {std::pair(Qt::LeftToRight, 40), std::pair(Qt::RightToLeft, 0)}) {
        box.direction = direction;
        EXPECT_EQ(style.subControlRect(QStyle::CC_SpinBox, &box, QStyle::SC_SpinBoxUp),
                  QRect(left, 0, 20, 12));
        EXPECT_EQ(style.subControlRect(QStyle::CC_SpinBox, &box, QStyle::SC_SpinBoxDown),
                  QRect(left, 12, 20, 12));
    }
}

TEST_F(StandardWidgetsTest, TheArrowsOfAScrollBarPointOutwardsInEitherDirection)
{
    setTheme("<style class='QScrollBar'/><style class='arrow'><color name='arrow-enable' "
             "value='#ff0000'/></style>");
    auto bar = of<QStyleOptionSlider>(QStyle::State_Horizontal);
    bar.orientation = Qt::Horizontal;
    bar.maximum = 100;
    const auto leftEnd = [&](Qt::LayoutDirection direction) {
        bar.direction = direction;
        const QImage image = painted({60, 24}, 1, [&](QPainter* painter) {
            style.drawComplexControl(QStyle::CC_ScrollBar, &bar, painter);
        });
        return image.copy(0, 0, 20, 24);
    };
    EXPECT_TRUE(hasRed(leftEnd(Qt::LeftToRight)));
    // In a mirrored bar the left end belongs to the opposite scroll direction, but its arrow must
    // still point to the left.
    EXPECT_EQ(leftEnd(Qt::RightToLeft), leftEnd(Qt::LeftToRight));
}

TEST_F(StandardWidgetsTest, AListsFrameShowsTheFocusAndItsSelectionStays)
{
    // Red marks the selected row, while green and white belong to the border of the list, so one
    // picture answers both questions.
    setTheme(
        "<style class='Item_Of_QAbstractItemView'><color name='border-selected' value='#ff0000'/></style>"
        "<style class='NuvoFocusFrame'><color name='border' value='#ff0000'/></style>"
        "<style class='Border_Of_QFrame'><hint name='borderWidth' value='1'/>"
        "<color name='border' value='#ffffff'/><color name='border-focus' value='#00ff00'/></style>");
    QWidget window;
    QListWidget list(&window);
    list.addItem("Row");
    list.setCurrentRow(0);
    list.resize(100, 60);
    QLineEdit lineEdit(&window);
    for (QWidget* widget : std::initializer_list<QWidget*>{&window, &list, &lineEdit})
        widget->setStyle(&style);
    window.show();
    window.activateWindow();
    // A widget has the focus only while its window is active, so the checks have to wait for that.
    ASSERT_TRUE(waitFor([&] { return window.isActiveWindow(); }, 120000));
    // The focus goes to the list first and then to the line edit. The row must stay marked in both
    // rounds, while the border at half of the list's height changes from green to white.
    for (const bool focused : {true, false}) {
        (focused ? static_cast<QWidget*>(&list) : &lineEdit)->setFocus();
        const QImage image = list.grab().toImage();
        EXPECT_TRUE(hasRed(image)); // around the selected row
        EXPECT_EQ(image.pixelColor(0, 30), QColor(focused ? Qt::green : Qt::white));
    }
}

TEST_F(StandardWidgetsTest, ATreeMarksTheWholeRowThatHasTheFocus)
{
    setTheme("<style class='NuvoFocusFrame'><color name='border' value='#ff0000'/></style>");
    QTreeWidget tree;
    tree.setStyle(&style);
    tree.setAllColumnsShowFocus(true);
    auto* const row = new QTreeWidgetItem(&tree);
    tree.show();
    tree.activateWindow();
    tree.setFocus();
    ASSERT_TRUE(waitFor([&] { return tree.hasFocus(); }, 120000));
    // NoUpdate makes the row current without selecting it, so the first picture shows the focus
    // alone. The second one checks that the mark survives the selection.
    tree.setCurrentItem(row, 0, QItemSelectionModel::NoUpdate);
    EXPECT_TRUE(hasRed(tree.grab().toImage()));
    row->setSelected(true);
    EXPECT_TRUE(hasRed(tree.grab().toImage()));
}

TEST_F(StandardWidgetsTest, ButtonsAndTabsShowTheFocusToKeyboardUsers)
{
    setTheme("<style class='QPushButton'><color name='background' value='#ffffff'/></style>"
             "<style class='NuvoFocusFrame'><color name='border' value='#ff0000'/>"
             "<color name='borderInner' value='#ffffff'/></style>");
    for (QStyle::State keyboard : {QStyle::State_None, QStyle::State_KeyboardFocusChange}) {
        // The option has the focus in both rounds and only the keyboard flag differs, so a ring in
        // the first round would be one that follows a mouse click.
        const QStyle::State state = keyboard | QStyle::State_HasFocus | QStyle::State_Selected;
        const auto button = of<QStyleOptionButton>(state);
        const auto tab = of<QStyleOptionTab>(state);
        const auto showsRing = [&](QStyle::ControlElement element, const QStyleOption& option) {
            return hasRed(painted({60, 24}, 1,
                                  [&](QPainter* painter) { style.drawControl(element, &option, painter); }));
        };
        EXPECT_EQ(showsRing(QStyle::CE_PushButton, button), keyboard != QStyle::State_None);
        EXPECT_EQ(showsRing(QStyle::CE_TabBarTabLabel, tab), keyboard != QStyle::State_None);
    }
}

TEST_F(StandardWidgetsTest, ACheckedBoxShowsItsMark)
{
    setTheme("<style class='QCheckBox'><color name='background' value='#ffffff'/>"
             "<color name='mark' value='#ff0000'/></style>");
    auto box = of<QStyleOptionButton>();
    box.rect = QRect(0, 0, 32, 32);
    // A box that is neither on nor off carries a mark as well.
    for (const auto& [state, marked] :
         {std::pair(QStyle::State_Off, false), std::pair(QStyle::State_On, true),
          std::pair(QStyle::State_NoChange, true)}) {
        box.state = QStyle::State_Enabled | state;
        EXPECT_EQ(hasRed(painted({32, 32}, 1,
                                 [&](QPainter* painter) {
                                     style.drawPrimitive(QStyle::PE_IndicatorCheckBox, &box, painter);
                                 })),
                  marked);
    }
}

TEST_F(StandardWidgetsTest, ACheckBoxHasRoomForItsRingOnlyWhereTheStyleGivesItItsSize)
{
    setTheme("<style class='QCheckBox'/>");
    // The application takes ownership of this style. It is set there and not on the widgets, so
    // that style sheets can be laid over it.
    QApplication::setStyle(new NuvoStyle(QStyleFactory::create("Fusion")));
    const int ringRoom = 6;
    // A style sheet that has a rule for QCheckBox decides the size itself, so no room is added for
    // the ring. A rule for QLabel changes nothing.
    for (const auto& [sheet, room] :
         {std::pair("", ringRoom), std::pair("QLabel { color: red }", ringRoom),
          std::pair("QCheckBox { spacing: 8px }", 0), std::pair("QCheckBox::indicator { width: 20px }", 0)}) {
        // The layout makes the box and its neighbour children of the window. They are declared
        // after it so that they are destroyed first; otherwise the window would delete objects
        // that live on the stack.
        QWidget window;
        window.setStyleSheet(sheet);
        QCheckBox box("Text");
        QWidget next;
        auto* const layout = new QHBoxLayout(&window);
        layout->setSpacing(0);
        layout->addWidget(&box);
        layout->addWidget(&next);
        window.resize(window.sizeHint());
        // The window is never shown, so the layout has to be told to place its widgets.
        layout->activate();
        // Since right() is the last column of the box, right() + 1 is where the neighbour begins
        // without a ring. With one, the neighbour moves 6 pixels into the box's geometry, and the
        // ring takes no visible space in the layout.
        EXPECT_EQ(next.x(), box.geometry().right() + 1 - room) << sheet;
    }

    const auto indicator = [](const QStyleOption* option, const QStyle* by) {
        return by->subElementRect(QStyle::SE_CheckBoxIndicator, option);
    };
    QCheckBox small;
    // Even where the box is too small to spare room for a ring, the indicator must stay inside it.
    small.setFixedSize(18, 18);
    QStyleOptionButton option;
    option.initFrom(&small);
    option.rect = QRect(0, 0, 18, 18);
    EXPECT_TRUE(option.rect.contains(indicator(&option, QApplication::style())));
    // This option isn't filled from a widget, so the indicator has to stay where the platform puts
    // it.
    const auto inCell = of<QStyleOptionButton>(); // drawn by a delegate
    EXPECT_EQ(indicator(&inCell, &style), indicator(&inCell, &platform));
}

TEST_F(StandardWidgetsTest, TheTextOfAButtonIsBesideItsIconAlsoFromRightToLeft)
{
    setTheme("<style class='QPushButton'/>");
    QApplication::setStyle(new NuvoStyle(QStyleFactory::create("Fusion")));
    QApplication::setLayoutDirection(Qt::RightToLeft);
    QPixmap icon(16, 16);
    icon.fill(Qt::blue);
    QPushButton button(icon, "Text");
    QPalette palette;
    palette.setColor(QPalette::ButtonText, Qt::red);
    button.setPalette(palette);
    button.resize(200, 32);
    const QImage image = button.grab().toImage();
    EXPECT_TRUE(hasRed(image));
    // Icon and text sit together in the middle of the 200 pixels. Text that was aligned to the
    // left edge instead would show up in these 60 columns.
    EXPECT_FALSE(hasRed(image.copy(0, 0, 60, 32)));
}

TEST_F(StandardWidgetsTest, TheArrowOfAButtonKeepsAwayFromItsEdgeInBothDirections)
{
    setTheme("<style class='QPushButton'/>"
             "<style class='arrow'><color name='arrow-enable' value='#ff0000'/></style>");
    auto button = of<QStyleOptionButton>();
    button.features = QStyleOptionButton::HasMenu;
    for (Qt::LayoutDirection direction : {Qt::LeftToRight, Qt::RightToLeft}) {
        button.direction = direction;
        const QImage image = painted({60, 24}, 1, [&](QPainter* painter) {
            style.drawControl(QStyle::CE_PushButton, &button, painter);
        });
        // The cut removes 8 columns on either side, since 8 + 44 = 52 of 60, so an arrow that
        // touches the edge isn't enough.
        EXPECT_TRUE(hasRed(image.copy(8, 0, 44, 24))) << direction;
    }
}

TEST_F(StandardWidgetsTest, ANarrowToolButtonWithAMenuKeepsItsIconWhole)
{
    setTheme("<style class='QToolButton'/>");
    QPixmap icon(16, 16);
    icon.fill(Qt::red);
    // The button doesn't own its menu, which is declared first so that it outlives the button.
    QMenu menu;
    QToolButton button;
    button.setStyle(&style);
    button.setIconSize(icon.size());
    button.setIcon(icon);
    button.setMenu(&menu);
    button.setPopupMode(QToolButton::InstantPopup);
    // At a width of 20 only 4 pixels are left beside the icon, so the menu's arrow has to give way
    // there.
    for (const int width : {20, 28, 31, 32, 40}) {
        button.resize(width, 28);
        const QImage image = button.grab().toImage();
        int red = 0;
        // Row 10 crosses the icon and has 16 red pixels only if the icon is neither clipped,
        // scaled nor covered by an arrow.
        for (int x = 0; x < width; ++x)
            red += image.pixelColor(x, 10) == QColor(Qt::red);
        EXPECT_EQ(red, 16) << width;
    }
}

TEST_F(StandardWidgetsTest, ALineSeparatesTheRowNumbersFromTheCells)
{
    setTheme("<style class='QHeaderView'><color name='border' value='#ff0000'/></style>");
    auto rowNumber = of<QStyleOptionHeader>();
    // The line lies on the side where the cells are, which is column 59 or column 0. The
    // expression 59 - edge gives the opposite side, which must stay free.
    for (const auto& [direction, edge] : {std::pair(Qt::LeftToRight, 59), std::pair(Qt::RightToLeft, 0)}) {
        rowNumber.direction = direction;
        const QImage image = painted({60, 24}, 1, [&](QPainter* painter) {
            style.drawControl(QStyle::CE_HeaderSection, &rowNumber, painter);
        });
        EXPECT_EQ(image.pixelColor(edge, 10), QColor(Qt::red)) << direction;
        EXPECT_NE(image.pixelColor(59 - edge, 10), QColor(Qt::red)) << direction;
    }
}

TEST_F(StandardWidgetsTest, TitlesOfGroupBoxesHaveRoomForTheirLastLetter)
{
    auto box = of<QStyleOptionGroupBox>();
    box.subControls = QStyle::SC_GroupBoxLabel;
    for (const char* family : {"Noto Sans", "DejaVu Sans"}) {
        // The width of a text doesn't grow evenly with its size, so sizes 10 to 29 are all
        // measured in both families.
        for (int size = 10; size < 30; ++size) {
            QFont font(family);
            font.setPixelSize(size);
            box.fontMetrics = QFontMetrics(font);
            box.text = "Radio buttons";
            // With 600 pixels the box is no limit, so a label that is too narrow comes from how
            // the style measures the text.
            box.rect = QRect(0, 0, 600, 60);
            EXPECT_GE(style.subControlRect(QStyle::CC_GroupBox, &box, QStyle::SC_GroupBoxLabel).width(),
                      box.fontMetrics.horizontalAdvance(box.text))
                << family << size;
        }
    }
}

TEST_F(StandardWidgetsTest, APercentageIsReadableInBothDirections)
{
    setTheme("<style class='QProgressBar'><color name='background' value='#ffffff'/></style>");
    QProgressBar bar;
    bar.setStyle(&style);
    QPalette palette;
    // The theme sets only a white background, so red can come from nothing but the text.
    palette.setColor(QPalette::Text, Qt::red);
    bar.setPalette(palette);
    EXPECT_GT(bar.sizeHint().width(), 100); // because a dialog gives it no more
    EXPECT_GT(bar.sizeHint().height(), 8);
    bar.resize(200, 24);
    bar.setValue(10);
    for (Qt::LayoutDirection direction : {Qt::LeftToRight, Qt::RightToLeft}) {
        bar.setLayoutDirection(direction);
        EXPECT_TRUE(hasRed(bar.grab().toImage())) << direction;
    }
}

TEST_F(StandardWidgetsTest, ALongTextBesideAProgressBarIsWhole)
{
    setTheme("<style class='QProgressBar'><color name='background' value='#ffffff'/></style>");
    QProgressBar bar;
    auto option = of<QStyleOptionProgressBar>();
    // initFrom overwrites the rectangle and the state, so the rectangle has to be set after it.
    option.initFrom(&bar);
    option.textVisible = true;
    option.text = "40 of 100 files copied";
    const int textWidth = option.fontMetrics.horizontalAdvance(option.text);
    option.rect = QRect(0, 0, textWidth + 60, 24);
    EXPECT_GE(style.subElementRect(QStyle::SE_ProgressBarLabel, &option, &bar).width(), textWidth);
    // Of the 60 pixels beyond the text at least 48 go to the bar, which leaves no more than 12 for
    // the gap.
    EXPECT_GE(style.subElementRect(QStyle::SE_ProgressBarContents, &option, &bar).width(), 48);
    option.rect.setWidth(100);
    // When space is short, the text gets half of the width, here 50 of 100, so that the bar
    // doesn't vanish.
    EXPECT_EQ(style.subElementRect(QStyle::SE_ProgressBarLabel, &option, &bar).width(), 50);
}

TEST_F(StandardWidgetsTest, AProgramsBackgroundOfToolTipsStays)
{
    setTheme("<style class='QToolTip'><color name='background' value='#ff0000'/></style>");
    auto tip = of<QStyleOptionFrame>();
    // The missing brush in the palette must win over the red of the theme.
    tip.palette.setBrush(QPalette::Window, Qt::NoBrush); // as after a style sheet
    EXPECT_FALSE(hasRed(painted({60, 24}, 1, [&](QPainter* painter) {
        style.drawPrimitive(QStyle::PE_PanelTipLabel, &tip, painter);
    })));
}

// Makes the process look as if it were started on a French desktop. LC_ALL outranks the other
// locale variables, and LANGUAGE is removed because it could still name another language for
// texts.
struct FrenchDesktop
{
    FrenchDesktop()
    {
        qunsetenv("LANGUAGE");
        qputenv("LC_ALL", "fr_FR.UTF-8");
    }
};
// The order of the bases matters: FrenchDesktop is constructed first, so the environment is
// already French when the fixture and its styles are set up.
struct FrenchDesktopTest : private FrenchDesktop, public StandardWidgetsTest
{};

TEST_F(FrenchDesktopTest, ACalendarHasTheLanguageOfTheTextsAndTheUsersWeek)
{
    QCalendarWidget calendar;
    // Without a French locale at the start the checks below would prove nothing, so the test stops
    // here.
    ASSERT_EQ(calendar.locale().language(), QLocale::French);
    style.polish(&calendar);
    EXPECT_EQ(calendar.locale().language(), QLocale::English);
    // Only the language changes. The week still begins on Monday as in France, while that of
    // American English would begin on Sunday.
    EXPECT_EQ(calendar.firstDayOfWeek(), Qt::Monday);

    // A program that sets a default locale has chosen its language, so polish must leave the
    // calendar German. The default applies to widgets created after this call, hence the second
    // calendar.
    QLocale::setDefault(QLocale("de_DE"));
    QCalendarWidget ofAGermanProgram;
    style.polish(&ofAGermanProgram);
    EXPECT_EQ(ofAGermanProgram.locale().language(), QLocale::German);
}

} // namespace
