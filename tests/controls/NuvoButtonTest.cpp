/*
 * Checks the themed buttons by their measures, their painted pixels, and their behaviour with
 * focus, menus and screen readers. The Button subclass gives access to the rectangles that the
 * layout of its content yields, and picture() paints a widget into an image whose pixels can be
 * compared. The first fixture uses a shipped skin, so its tests deal with real sizes and icons.
 * The second sets small themes with colours chosen so that a single pixel tells which entry was
 * used. Tests that need the focus or a menu first show their window and wait until it is active.
 */
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "support/ThemedTest.h"
#include "ui/controls/NuvoCheckButton.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/draw/morph/KMorphManager.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QAccessible>
#include <QDialog>
#include <QMenu>
#include <QPointer>
#include <QPushButton>
#include <QScreen>
#include <QTimer>
#include <QVBoxLayout>

namespace {

using support::press;

struct Parts
{
    QRect icon, text, background, arrow;
};

// Makes protected parts of NuvoButton available to the tests without changing how it behaves.
class Button : public NuvoButton
{
public:
    using NuvoButton::actualMenuPosition;
    using NuvoButton::getAdjustedMenuPosition;
    using NuvoButton::NuvoButton;

    KStyleOptionLiteButton option() const
    {
        KStyleOptionLiteButton option;
        initStyleOption(option);
        return option;
    }
    // Builds a new style option for each call, so the rectangles belong to the button's present
    // size, text and state. Call it again after a change.
    Parts parts() const
    {
        Parts parts;
        getRect(option(), parts.icon, parts.text, parts.background, parts.arrow);
        return parts;
    }
};

// Returns an arrow that points right, so that images show how it is turned.
QIcon pointedIcon()
{
    // The shaft takes columns 0 to 11 and the wider head columns 12 to 15. Left and right
    // therefore differ, and after a quarter turn top and bottom do.
    QPixmap pixmap(16, 16);
    pixmap.fill(Qt::transparent);
    QPainter painter(&pixmap);
    painter.fillRect(0, 6, 12, 4, Qt::red);
    painter.fillRect(12, 2, 4, 12, Qt::red);
    return pixmap;
}

// grab() paints a widget even if it was never shown, so most tests need no window. The common
// format without alpha makes images comparable pixel by pixel.
QImage picture(QWidget& widget)
{
    return widget.grab().toImage().convertToFormat(QImage::Format_RGB32);
}

class NuvoButtonTest : public support::GuiTest
{
protected:
    NuvoButtonTest() { QApplication::setStyle(new NuvoStyle); }

    // A widget gets the keyboard focus only in the active window, so tests wait here before they
    // use it.
    bool show(QWidget& window)
    {
        window.show();
        window.activateWindow();
        return waitFor([&] { return window.isActiveWindow(); });
    }

    KMorphManager morphs{&application};
    support::ShippedSkin skin;
};

// Margins depend on what the button shows: 8 all round when empty, wider at the sides with text,
// and narrower again on the side of the arrow. Values that were set by hand must survive later
// changes of size and text.
TEST_F(NuvoButtonTest, MarginsFollowTheContentUntilTheyAreSet)
{
    Button button;
    EXPECT_EQ(button.contentsMargins(), QMargins(8, 8, 8, 8));
    button.setText("Text");
    EXPECT_EQ(button.contentsMargins(), QMargins(16, 5, 16, 5));
    button.setArrowType(Qt::DownArrow);
    EXPECT_EQ(button.contentsMargins(), QMargins(16, 5, 12, 5));
    button.setSizeType(NuvoThemeSupports::ST_Small);
    EXPECT_EQ(button.contentsMargins(), QMargins(6, 2, 4, 2));
    EXPECT_EQ(button.font().pixelSize(), 12);
    EXPECT_EQ(button.arrowSize(), QSize(12, 12));
    button.setText("");
    EXPECT_EQ(button.contentsMargins(), QMargins(6, 4, 4, 4));
    // The button shows only the arrow, then the arrow beside an icon.
    EXPECT_EQ(button.sizeHint(), QSize(12 + 10, 12 + 8));
    button.setIcon(pointedIcon());
    EXPECT_EQ(button.sizeHint(), QSize(16 + 4 + 12 + 10, 16 + 8));

    button.setContentsMargins(1, 2, 3, 4);
    button.setArrowSize(QSize(10, 10));
    // Sets the spacing to the value it has already. That must still count as set by hand, or the
    // large size would replace it.
    button.setSpacing(button.spacing());
    button.setSizeType(NuvoThemeSupports::ST_Large);
    button.setText("Text");
    EXPECT_EQ(button.contentsMargins(), QMargins(1, 2, 3, 4));
    EXPECT_EQ(button.arrowSize(), QSize(10, 10));
    EXPECT_EQ(button.spacing(), 4) << "also where it was that already";
}

// With an application style sheet, Qt puts a style of its own around the one that was set. The
// size mustn't depend on finding NuvoStyle as the application's style, nor on its being there at
// all.
TEST_F(NuvoButtonTest, AHostsStyleSheetLeavesItsSizesAlone)
{
    const QSize size = Button("Text").sizeHint();
    application.setStyleSheet("QLabel { color: red }");
    EXPECT_EQ(Button("Text").sizeHint(), size);
    application.setStyleSheet(QString());
    QApplication::setStyle("Fusion");
    EXPECT_EQ(Button("Text").sizeHint(), size);
}

// Goes through 24 combinations of icon, arrow and font, each at its preferred width and at two
// fixed ones. The arrow keeps its full size throughout, so the text is what has to give way.
TEST_F(NuvoButtonTest, ContentHasItsRoomAndNeverLeavesTheButton)
{
    QFont large = application.font();
    large.setPixelSize(30);
    for (const auto iconPosition : {NuvoButton::OnTextLeft, NuvoButton::OnTextRight, NuvoButton::OnTextTop})
        for (const auto arrowPosition : {NuvoButton::ArrowOnLeft, NuvoButton::ArrowOnRight})
            for (const bool hasIcon : {true, false})
                for (const bool hasLargeFont : {true, false}) {
                    SCOPED_TRACE(testing::Message()
                                 << iconPosition << arrowPosition << hasIcon << hasLargeFont);
                    Button button("&Everything that matters");
                    if (hasIcon)
                        button.setIcon(pointedIcon());
                    if (hasLargeFont)
                        button.setFont(large);
                    button.setIconPosition(iconPosition);
                    button.setArrowType(Qt::DownArrow);
                    button.setArrowPosition(arrowPosition);

                    button.resize(button.sizeHint());
                    Parts parts = button.parts();
                    // Measures with the mnemonic flag, so the "&" that marks the shortcut isn't
                    // counted as a visible character.
                    EXPECT_GE(parts.text.width(),
                              button.fontMetrics().size(Qt::TextShowMnemonic, button.text()).width());
                    for (const int width : {button.width(), 100, 70}) {
                        button.resize(width, button.height());
                        parts = button.parts();
                        const QRect inside = button.rect().marginsRemoved(button.contentsMargins());
                        EXPECT_EQ(parts.arrow.size(), QSize(16, 16));
                        EXPECT_TRUE(inside.contains(parts.arrow));
                        EXPECT_FALSE(parts.icon.intersects(parts.arrow));
                        // A narrow button may have no room left for text. Its rectangle is then
                        // invalid and has no position to compare.
                        if (!parts.text.isValid())
                            continue;
                        EXPECT_TRUE(button.rect().contains(parts.text));
                        EXPECT_FALSE(parts.text.intersects(parts.arrow));
                        EXPECT_FALSE(parts.text.intersects(parts.icon));
                        EXPECT_EQ(parts.text.left() > parts.arrow.left(),
                                  arrowPosition == NuvoButton::ArrowOnLeft);
                    }
                }
}

TEST_F(NuvoButtonTest, ItsIconStandsBeforeTheTextInEitherDirection)
{
    QPixmap red(16, 16);
    red.fill(Qt::red);
    Button button(red, "Text");
    button.resize(button.sizeHint());
    const QPoint left = button.parts().icon.center();
    // The same point seen from the other edge: in a button 80 wide, x = 24 becomes 80 - 1 - 24 =
    // 55. Both points are taken before the direction changes, so each picture is checked for an
    // icon on one side and none on the other.
    const QPoint right(button.width() - 1 - left.x(), left.y());
    for (const Qt::LayoutDirection direction : {Qt::LeftToRight, Qt::RightToLeft}) {
        button.setLayoutDirection(direction);
        const QImage drawn = picture(button);
        EXPECT_EQ(drawn.pixelColor(left) == Qt::red, direction == Qt::LeftToRight);
        EXPECT_EQ(drawn.pixelColor(right) == Qt::red, direction == Qt::RightToLeft);
    }
}

// The height of one line includes the margins, so each further line has to add at least the height
// of the font. Long text stays on one line until wrapping is turned on.
TEST_F(NuvoButtonTest, HasRoomForEveryLine)
{
    Button button("One");
    const int line = button.sizeHint().height();
    button.setText("One\nTwo");
    EXPECT_GE(button.sizeHint().height(), line + button.fontMetrics().height());
    button.setText("Text that is broken into lines where it is long, and then goes on");
    EXPECT_EQ(button.sizeHint().height(), line);
    button.setWordWrap(true);
    EXPECT_GE(button.sizeHint().height(), line + button.fontMetrics().height());
}

TEST_F(NuvoButtonTest, KeepsItsPlaceInALayout)
{
    QWidget window;
    auto* const layout = new QVBoxLayout(&window);
    Button button(pointedIcon(), "Text");
    layout->addWidget(&button);
    window.resize(400, 100);
    ASSERT_TRUE(show(window));
    const int width = button.width();
    button.setIconPosition(NuvoButton::OnTextRight);
    EXPECT_TRUE(waitFor([&] { return button.width() == width; }));
}

// Mirrors each flipped picture back and expects the icon of the plain one. The icon is turned by
// 90 degrees first because a flip applied before the turn would then act along the wrong axis,
// which the arrow's shape reveals.
TEST_F(NuvoButtonTest, MirrorsATurnedIconWithTheRest)
{
    Button button(pointedIcon(), "Text");
    button.resize(button.sizeHint());
    button.setIconRotation(90);
    const QImage plain = picture(button);
    const struct
    {
        int flip;
        bool horizontal, vertical;
    } cases[] = {{1, true, false}, {2, false, true}, {3, true, true}};
    for (const auto& c : cases) {
        button.setFlip(c.flip);
        const QImage flipped = picture(button).mirrored(c.horizontal, c.vertical);
        const QRect icon = button.parts().icon;
        EXPECT_EQ(flipped.copy(icon), plain.copy(icon)) << c.flip;
    }
}

TEST_F(NuvoButtonTest, TheFocusedButtonIsTheDefault)
{
    QDialog dialog;
    auto* const layout = new QVBoxLayout(&dialog);
    Button first("First");
    Button second("Second");
    int clicks = 0;
    for (Button* button : {&first, &second}) {
        layout->addWidget(button);
        EXPECT_TRUE(button->autoDefault());
        QObject::connect(button, &NuvoButton::clicked, [&] { ++clicks; });
    }
    ASSERT_TRUE(show(dialog));
    first.setFocus();
    EXPECT_TRUE(first.isDefault());
    second.setFocus();
    EXPECT_FALSE(first.isDefault());
    EXPECT_TRUE(second.isDefault());
    press(&second, Qt::Key_Return);
    EXPECT_EQ(clicks, 1);
    // With both properties off, Return must neither click the focused button nor reach the other
    // one, so the count stays at 1.
    second.setAutoDefault(false);
    second.setDefault(false);
    press(&second, Qt::Key_Return);
    EXPECT_EQ(clicks, 1);

    QWidget window;
    // A window that is no dialog has no default button, so the button doesn't offer itself as one.
    Button alone("Alone", &window);
    EXPECT_FALSE(alone.autoDefault());
}

// The menu blocks the caller while it is open. What has to be checked in that time runs from a
// timer started by aboutToShow, which fires in the menu's own event loop and then closes the menu
// so that the key press can return.
TEST_F(NuvoButtonTest, MenuOpensBesideTheButtonAndLeavesItReleased)
{
    QWidget window;
    Button button("Menu", &window);
    QMenu menu;
    menu.addAction("One");
    button.setMenu(&menu);
    window.move(100, 100);
    ASSERT_TRUE(show(window));
    const QRect place(button.mapToGlobal(QPoint()), button.size());
    bool wasDown = false;
    QRect menuPlace;
    QObject::connect(&menu, &QMenu::aboutToShow, &menu, [&] {
        QTimer::singleShot(0, &menu, [&] {
            wasDown = button.isDown();
            button.showMenu(); // has no effect
            menuPlace = menu.geometry();
            menu.close();
        });
    });
    // Makes the button believe that the mouse is over it. The cursor is then elsewhere when the
    // menu closes, and no leave event comes by itself, so the button has to find out that it is no
    // longer under the mouse.
    QEvent enter(QEvent::Enter);
    QCoreApplication::sendEvent(&button, &enter);
    QCursor::setPos(0, 0); // where an item of the menu was clicked
    press(&button, Qt::Key_Space);
    EXPECT_TRUE(wasDown);
    EXPECT_FALSE(button.isDown());
    EXPECT_FALSE(button.underMouse());
    EXPECT_GT(menuPlace.top(), place.bottom());
    EXPECT_EQ(menuPlace.left(), place.left());

    // Without room below the button, the menu opens above it.
    window.move(100, QApplication::primaryScreen()->availableGeometry().bottom() - button.height());
    button.showMenu();
    EXPECT_LT(menuPlace.bottom(), button.mapToGlobal(QPoint()).y());
}

// Covers three lifetimes: the button deleted while its menu is open, the button deleted by its own
// signal before the menu opens, and the menu deleted before the button. After each call that may
// delete the button, nothing in it may be used; the QPointer shows that it has really gone.
TEST_F(NuvoButtonTest, MayGoWhileItsMenuIsOpenAndOutliveItsMenu)
{
    QPointer<Button> button = new Button("Menu");
    auto menu = std::make_unique<QMenu>();
    menu->addAction("One");
    button->setMenu(menu.get());
    button->show();
    QObject::connect(menu.get(), &QMenu::aboutToShow, menu.get(), [&] {
        QTimer::singleShot(0, menu.get(), [&] {
            delete button;
            menu->close();
        });
    });
    button->showMenu();
    EXPECT_FALSE(button);

    button = new Button("Menu");
    button->setMenu(menu.get());
    // Here the button goes inside click(), so the code that emitted the signal has to notice
    // before it continues to the menu.
    QObject::connect(button, &NuvoButton::aboutToShowMenu, [&] { delete button; });
    button->click();
    EXPECT_FALSE(button);

    Button other("Menu");
    other.setMenu(menu.get());
    // The button must forget a deleted menu. Asking for it then does nothing, and measuring and
    // painting work without it.
    menu.reset();
    EXPECT_EQ(other.menu(), nullptr);
    other.showMenu();
    other.resize(other.sizeHint());
    picture(other);
}

TEST_F(NuvoButtonTest, TurnsARingWhileItWaits)
{
    Button button(pointedIcon(), "Waiting");
    button.resize(button.sizeHint());
    button.show();
    // The ring takes the place of the icon, so comparing this area alone shows the change. It is
    // measured before waiting starts and used for all four pictures.
    const QRect icon = button.parts().icon;
    const QImage before = picture(button).copy(icon);
    button.setWaitingStyle(true);
    const QImage ring = picture(button).copy(icon);
    EXPECT_NE(ring, before);
    EXPECT_TRUE(waitFor([&] { return picture(button).copy(icon) != ring; }));
    EXPECT_FALSE(button.option().state & QStyle::State_Enabled);
    // A hidden button must not keep its animation running. Once waiting ends, the original icon
    // has to come back unchanged.
    button.hide();
    EXPECT_FALSE(button.getThemeSupports()->isMorphRunning("propRoundingMorphValue"));
    button.setWaitingStyle(false);
    EXPECT_EQ(picture(button).copy(icon), before);
}

TEST_F(NuvoButtonTest, IconsStayVisibleOnStrongColours)
{
    for (const char* name : {"2018white", "2018white_dark"}) {
        skin.switchSkin(name, false);
        Button button(KDrawHelper::loadIcon("combobox_stroke_search"), "Text");
        button.setArrowType(Qt::DownArrow);
        button.setDefault(true);
        button.resize(button.sizeHint());
        const Parts parts = button.parts();
        const QImage image = picture(button);
        for (const QRect& part : {parts.icon, parts.arrow}) {
            int brightest = 0;
            for (int y = part.top(); y <= part.bottom(); ++y)
                for (int x = part.left(); x <= part.right(); ++x)
                    brightest = qMax(brightest, qGray(image.pixel(x, y)));
            // Takes the brightest grey value in the area. A strong ground doesn't reach the limit
            // by itself: the blue (10, 108, 255), for instance, has a grey value of 97. More than
            // 220 therefore has to come from the icon or arrow.
            EXPECT_GT(brightest, 220) << name;
        }
    }
}

TEST_F(NuvoButtonTest, GeneralStyleIsTheSameInEverySkin)
{
    Button button("Text");
    button.enforceGeneralStyle(true);
    button.resize(100, 32);
    // The states are ordered by precedence: pressing changes the default colour, and disabling
    // wins over being the default. All three are set in each round, so nothing carries over from
    // the case before or from the previous skin.
    const struct
    {
        bool isDefault, isDown, isEnabled;
        QColor color;
    } cases[] = {{false, false, true, Qt::white},
                 {true, false, true, QColor(10, 108, 255)},
                 {true, true, true, QColor(0, 99, 244)},
                 {true, false, false, QColor(230, 232, 236)}};
    for (const char* name : {"2018white", "2018white_dark"}) {
        skin.switchSkin(name, false);
        for (const auto& c : cases) {
            button.setDefault(c.isDefault);
            button.setDown(c.isDown);
            button.setEnabled(c.isEnabled);
            // The point lies at half the height, inside the border and left of the centred text,
            // so it shows the plain face.
            EXPECT_EQ(picture(button).pixelColor(8, 16), c.color) << name;
        }
    }
}

TEST_F(NuvoButtonTest, ScreenReadersHearWhatItIs)
{
    const auto accessible = [](QWidget& widget) { return QAccessible::queryAccessibleInterface(&widget); };
    Button button("&Save && close");
    EXPECT_EQ(accessible(button)->role(), QAccessible::Button);
    // A single "&" marks a shortcut and is left out of the name, while "&&" stands for one that is
    // shown. Without text, the tooltip serves as the name.
    EXPECT_EQ(accessible(button)->text(QAccessible::Name), "Save & close");
    button.setText("");
    button.setToolTip("Save");
    EXPECT_EQ(accessible(button)->text(QAccessible::Name), "Save");
    button.setDefault(true);
    EXPECT_TRUE(accessible(button)->state().defaultButton);
    button.setWaitingStyle(true);
    EXPECT_TRUE(accessible(button)->state().busy);

    QMenu menu;
    // Qt keeps the accessible interface of a widget for later queries, so the role can't be fixed
    // when it is made. It has to change as soon as the button has a menu.
    button.setMenu(&menu);
    EXPECT_EQ(accessible(button)->role(), QAccessible::ButtonMenu);
    EXPECT_TRUE(accessible(button)->state().hasPopup);

    NuvoCheckButton check("Bold");
    check.setCheckable(true);
    EXPECT_EQ(accessible(check)->role(), QAccessible::CheckBox);
    accessible(check)->actionInterface()->doAction(QAccessibleActionInterface::toggleAction());
    // The action may take effect after the call returns, so the test waits for the state.
    EXPECT_TRUE(waitFor([&] { return accessible(check)->state().checked; }));

    NuvoCloseButton close;
    EXPECT_EQ(accessible(close)->text(QAccessible::Name), "Close");
}

class ThemedButtonTest : public support::ThemedTest
{
protected:
    ThemedButtonTest() { QApplication::setStyle(new NuvoStyle); }
};

// The colours differ by one step of red, so the number read from the face tells which entry of the
// theme was used. The value 2 is never expected: a checked button has to use its own colours and
// not the general one for selected buttons.
TEST_F(ThemedButtonTest, CheckedCheckButtonHasLooksOfItsOwnInEveryState)
{
    setTheme("<style class='NuvoButton'>"
             "<color name='background' value='#010101'/><color name='background-selected' value='#020202'/>"
             "<color name='selected-background' value='#030303'/>"
             "<color name='selected-background-hover' value='#040404'/>"
             "<color name='selected-background-disable' value='#050505'/>"
             "<color name='default-selected-background' value='#060606'/></style>");
    NuvoCheckButton button("x");
    button.resize(60, 30);
    const auto face = [&] { return picture(button).pixelColor(5, 15).red(); };
    button.setCheckable(true);
    EXPECT_EQ(face(), 1);
    button.setChecked(true);
    EXPECT_EQ(face(), 3);
    button.setDown(true);
    // The theme has no colour for a pressed checked button, so it keeps the checked one until the
    // mouse is over it.
    EXPECT_EQ(face(), 3);
    button.setAttribute(Qt::WA_UnderMouse);
    EXPECT_EQ(face(), 4);
    // Being disabled wins over the mouse, which is still marked as being over the button.
    button.setEnabled(false);
    EXPECT_EQ(face(), 5);
    button.setEnabled(true);
    button.setAttribute(Qt::WA_UnderMouse, false);
    button.setDefault(true);
    EXPECT_EQ(face(), 6);
}

// The button is 30 high, so its rows are 0 to 29. The shadow takes the last row alone: row 28
// already has the colour of the face. Without a border the shadow goes as well, and the face
// reaches down to row 29.
TEST_F(ThemedButtonTest, StandsOnItsShadow)
{
    setTheme("<style class='NuvoButton'>"
             "<color name='background' value='#FFFFFF'/><color name='border' value='#00000020'/>"
             "<color name='shadow' value='#000000'/><color name='default-shadow' value='#0000FF'/>"
             "<hint name='borderWidth' value='1'/><hint name='RenderHints' value='1'/></style>");
    Button button("x");
    button.resize(60, 30);
    // Column 30 is the middle of the button, away from its corners, so each reading depends on the
    // row alone.
    const auto edge = [&](int y) { return picture(button).pixelColor(30, y); };
    EXPECT_GT(edge(0).lightness(), 150);
    EXPECT_LT(edge(29).lightness(), 50);
    EXPECT_EQ(edge(28), QColor(Qt::white));
    button.setDefault(true);
    EXPECT_GT(edge(29).blue(), 150);
    button.setBorderVisible(false);
    EXPECT_EQ(edge(29), QColor(Qt::white));
}

// Compares whole pictures with a QPushButton, so anything that could differ for other reasons,
// such as the font and the icon size, is made equal first.
TEST_F(ThemedButtonTest, LooksLikeQtsWhereItIsToldTo)
{
    setTheme("");
    QApplication::setStyle("Fusion");
    Button button(pointedIcon(), "&Text");
    button.getThemeSupports()->setUseQtStyle(true);
    QPushButton standard(pointedIcon(), "&Text");
    QMenu menu;
    for (QWidget* widget : std::initializer_list<QWidget*>{&button, &standard})
        widget->setFont(application.font());
    standard.setIconSize(button.iconSize());
    for (const bool isDown : {false, true}) {
        button.setDown(isDown);
        standard.setDown(isDown);
        EXPECT_EQ(button.sizeHint(), standard.sizeHint());
        button.resize(button.sizeHint());
        standard.resize(button.size());
        EXPECT_EQ(picture(button), picture(standard));
        // Menus are added at the end of a round. The first round thus compares released buttons
        // without a menu, the second pressed ones with it.
        button.setMenu(&menu);
        standard.setMenu(&menu);
    }
}

// The outcome has to be the same whether or not an icon is asked for. The cross runs through the
// centre at (12, 12) and leaves (4, 12) to the ground.
TEST_F(ThemedButtonTest, CloseButtonDrawsACrossWhereThereIsNoIcon)
{
    setTheme("<style class='NuvoCloseButton'><color name='background' value='#FFFFFF'/>"
             "<color name='text' value='#FF0000'/><color name='text-disable' value='#0000FF'/></style>");
    for (const bool withIcon : {true, false}) {
        NuvoCloseButton button(nullptr, withIcon);
        button.setSizeType(NuvoThemeSupports::ST_Small);
        EXPECT_EQ(button.size(), QSize(24, 24));
        EXPECT_EQ(button.contentsMargins(), QMargins());
        const auto colorAt = [&](int x, int y) { return picture(button).pixelColor(x, y); };
        // The white ground has 255 in each channel. The red cross brings green close to 0, and the
        // blue one of the disabled button does the same to red. The small tolerance leaves room
        // for smoothed edges.
        EXPECT_LT(colorAt(12, 12).green(), 5);
        EXPECT_EQ(colorAt(4, 12), QColor(Qt::white));
        button.setEnabled(false);
        EXPECT_LT(colorAt(12, 12).red(), 5);
    }
}

} // namespace
