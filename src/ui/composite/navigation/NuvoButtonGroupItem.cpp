/*
 * Makes one button of a group that can hide its text or icon and, in the split style, treats its
 * arrow as a second button. initStyleOption() turns the item's settings into the option from which
 * margins and part rectangles are taken, so a hidden part is left out there as well as in
 * painting. The mouse handlers ask subControlRect() where the arrow is: a left press there stays
 * within this class and ends in clickArrow(), while other presses go to NuvoButton. The pressed,
 * hovered and menu-open flags set on the way are read back by the drawing methods.
 */
#include "ui/composite/navigation/NuvoButtonGroupItem.h"

#include "ui/composite/Relayout.h"
#include "ui/composite/navigation/NuvoButtonGroup.h"
#include "ui/composite/navigation/NuvoSliderNavigationItem.h"
#include "ui/controls/AccessibleButton.h"
#include "ui/draw/AccessibleFactory.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/KDrawHelperShapes.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/draw/style/StyleMetric.h"

#include <QMenu>
#include <QMouseEvent>
#include <QPainter>
#include <QPointer>

using namespace KDrawHelper;

namespace {

// The states in which drawText() may replace the text colour: selected, hovered or pressed.
constexpr QStyle::State Touched = QStyle::State_Selected | QStyle::State_MouseOver | QStyle::State_Sunken;

QFont boldFont(QFont font)
{
    font.setBold(true);
    return font;
}

// With a mnemonic, the ampersand is not measured: "&File" is as wide as "File". Without one, it
// counts as a visible character.
int widthOf(const QFont& font, const QString& text, bool hasMnemonic)
{
    return QFontMetrics(font).size(hasMnemonic ? Qt::TextShowMnemonic : 0, text).width();
}

// Describes an item to screen readers as one of several choices.
class AccessibleItem : public AccessibleButton
{
public:
    using AccessibleButton::AccessibleButton;

    // Items in a slider navigation are announced as tabs, other choices as radio buttons. An item
    // that is no choice keeps the role of an ordinary button.
    QAccessible::Role role() const override
    {
        if (!isChoice())
            return AccessibleButton::role();
        return qobject_cast<NuvoSliderNavigationItem*>(button()) ? QAccessible::PageTab
                                                                 : QAccessible::RadioButton;
    }
    QAccessible::State state() const override
    {
        QAccessible::State state = AccessibleButton::state();
        state.selectable = isChoice();
        state.selected = isChoice() && button()->isChecked();
        return state;
    }

protected:
    QString mainAction() const override
    {
        return isChoice() ? toggleAction() : AccessibleButton::mainAction();
    }

private:
    // Both conditions are needed: a button made uncheckable, or one used outside a
    // NuvoButtonGroup, only triggers something and must not be announced as selectable.
    bool isChoice() const
    {
        return button()->isCheckable() && qobject_cast<NuvoButtonGroup*>(button()->parentWidget());
    }
};

} // namespace

class NuvoButtonGroupItem::Private
{
public:
    // At least one of these two stays true, because the setters refuse to hide the last visible
    // part.
    bool isTextVisible = true;
    bool isIconVisible = true;
    bool highlightsText = false;
    bool isSplit = false;
    // True only while clickArrow() is showing the menu. drawArrow() reads it.
    bool isMenuOpen = false;
    // Tracked in both styles, so readers must also check isSplit.
    bool isArrowHovered = false;
    // Set by a left press on the arrow and kept until the left button is released, even if the
    // mouse leaves the arrow meanwhile.
    bool isArrowPressed = false;
};

NuvoButtonGroupItem::NuvoButtonGroupItem(QWidget* parent)
    : NuvoButton(parent, NuvoThemeSupports::ST_Custom)
    , d(std::make_unique<Private>())
{
    installAccessibleFactory<NuvoButtonGroupItem, AccessibleItem>();
    setCheckable(true);
    setAttribute(Qt::WA_Hover);
    // Without tracking, moves arrive only while a button is held, and the arrow would not notice
    // that the mouse is over it.
    setMouseTracking(true);
    applyThemeClass(QStringLiteral("NuvoButtonGroupItem"));
    // The class is named because a virtual call in a constructor does not reach overrides in
    // derived classes. The call needs d, which initStyleOption() reads.
    NuvoButtonGroupItem::updateContentsMargins();
}

NuvoButtonGroupItem::~NuvoButtonGroupItem() = default;

// Contents.

QString NuvoButtonGroupItem::text() const
{
    return NuvoButton::text();
}

void NuvoButtonGroupItem::setText(const QString& text)
{
    NuvoButton::setText(text);
}

bool NuvoButtonGroupItem::isTextVisible() const
{
    return d->isTextVisible;
}

void NuvoButtonGroupItem::setTextVisible(bool visible)
{
    // Hiding the text is ignored while the icon is hidden. To switch from text to icon, show the
    // icon first and then hide the text.
    if (visible == d->isTextVisible || !(visible || d->isIconVisible))
        return;
    d->isTextVisible = visible;
    // The margins depend on the visible parts, so they are updated before the layout asks for the
    // new size.
    updateContentsMargins();
    relayout(this);
}

bool NuvoButtonGroupItem::isIconVisible() const
{
    return d->isIconVisible;
}

void NuvoButtonGroupItem::setIconVisible(bool visible)
{
    // The counterpart of the rule in setTextVisible(): the icon stays if the text is hidden.
    if (visible == d->isIconVisible || !(visible || d->isTextVisible))
        return;
    d->isIconVisible = visible;
    updateContentsMargins();
    relayout(this);
}

bool NuvoButtonGroupItem::textHighlightSelectFlag() const
{
    return d->highlightsText;
}

void NuvoButtonGroupItem::setTextHighlightSelectFlag(bool highlight)
{
    d->highlightsText = highlight;
    update();
}

bool NuvoButtonGroupItem::usingSplittedStyle() const
{
    return d->isSplit;
}

void NuvoButtonGroupItem::setUseSplittedStyle(bool split)
{
    d->isSplit = split;
    update();
}

bool NuvoButtonGroupItem::isBoldWhenChecked() const
{
    return false;
}

QSize NuvoButtonGroupItem::sizeHint() const
{
    QSize size = NuvoButton::sizeHint();
    // An unchecked item reserves the extra width of bold text, so that checking it does not push
    // its neighbours aside. If the text is 40 wide and 44 in bold, the hint grows by 4. A bold
    // font that happens to be narrower adds nothing.
    if (isBoldWhenChecked() && !isChecked() && d->isTextVisible) {
        const auto width = [this](const QFont& font) {
            return widthOf(font, text(), isMnemonicModeEnabled());
        };
        size.rwidth() += qMax(0, width(boldFont(font())) - width(font()));
    }
    return size;
}

bool NuvoButtonGroupItem::hasAutomaticMargins() const
{
    const NuvoThemeSupports* const supports = getThemeSupports();
    return supports->needUsingDefaultContentsMargins() && supports->needAutoUpdateContentsMargins();
}

void NuvoButtonGroupItem::updateContentsMargins()
{
    // Margins that are not automatic are left as they are.
    if (!hasAutomaticMargins())
        return;
    KStyleOptionLiteButton option;
    initStyleOption(option);
    QWidget::setContentsMargins(sizingStyle(style())->marginsMetric(NuvoStyle::ButtonGroupItem, &option));
}

// Arrow as a button of its own.

QRect NuvoButtonGroupItem::subControlRect(int subControl) const
{
    KStyleOptionLiteButton option;
    initStyleOption(option);
    QRect icon, text, background, arrow;
    getRect(option, icon, text, background, arrow);
    // The rectangles from getRect() are treated as left-to-right and mirrored for right-to-left
    // text. In an item 100 wide, an arrow at 80 to 99 moves to 0 to 19.
    const auto visible = [&option](const QRect& part) {
        return QStyle::visualRect(option.direction, option.rect, part);
    };
    switch (subControl) {
    case Icon:
        // initStyleOption() has already removed a hidden icon from the option, so this covers both
        // a hidden and a missing one.
        return option.icon.isNull() ? QRect() : visible(icon);
    case Text:
        return visible(text);
    case ArrowSymbol:
        return visible(arrow);
    default:
        return {};
    }
}

bool NuvoButtonGroupItem::isArrowSymbolHovered() const
{
    return d->isSplit && d->isArrowHovered;
}

bool NuvoButtonGroupItem::isArrowSymbolPressed() const
{
    return d->isSplit && d->isArrowPressed;
}

void NuvoButtonGroupItem::setArrowHovered(bool hovered)
{
    // This is called on each mouse move, so it repaints only when the value changes.
    if (d->isArrowHovered == hovered)
        return;
    d->isArrowHovered = hovered;
    update();
}

bool NuvoButtonGroupItem::hitButton(const QPoint& position) const
{
    // In the split style, the arrow and whatever lies beyond it do not count as the button, so a
    // click there does not select the item. With a width of 100 and the arrow at 80 to 99, the
    // area ends at 79. Mirrored, the arrow is at 0 to 19 and the area starts at 20.
    const QRect arrow = d->isSplit ? subControlRect(ArrowSymbol) : QRect();
    if (arrow.isEmpty())
        return NuvoButton::hitButton(position);
    QRect area = rect();
    // True if the arrow is on the right as seen on screen: right-to-left text swaps the sides.
    if ((arrowPosition() == ArrowOnRight) != isRightToLeft())
        area.setRight(arrow.left() - 1);
    else
        area.setLeft(arrow.right() + 1);
    return area.contains(position);
}

void NuvoButtonGroupItem::mousePressEvent(QMouseEvent* event)
{
    d->isArrowPressed =
        d->isSplit && event->button() == Qt::LeftButton && subControlRect(ArrowSymbol).contains(event->pos());
    if (!d->isArrowPressed) {
        NuvoButton::mousePressEvent(event);
        return;
    }
    // The base class did not see this press, so the pressed look is set here and removed in
    // mouseReleaseEvent().
    setDown(true);
    repaint();
}

void NuvoButtonGroupItem::mouseReleaseEvent(QMouseEvent* event)
{
    if (!d->isArrowPressed || event->button() != Qt::LeftButton) {
        NuvoButton::mouseReleaseEvent(event);
        return;
    }
    // Releasing the mouse away from the arrow cancels the click, but the pressed state below is
    // still reset.
    const bool isOverArrow = subControlRect(ArrowSymbol).contains(event->pos());
    const QPointer<NuvoButtonGroupItem> alive(this);
    if (isOverArrow)
        clickArrow();
    if (!alive)
        return;
    d->isArrowPressed = false;
    setDown(false);
    // The mouse may have moved while the menu was open, so the position in the event is out of
    // date and the cursor is asked instead.
    setArrowHovered(subControlRect(ArrowSymbol).contains(mapFromGlobal(QCursor::pos())));
}

// Emits the signal and opens the menu. Both may lead to the item's deletion.
void NuvoButtonGroupItem::clickArrow()
{
    const QPointer<NuvoButtonGroupItem> alive(this);
    Q_EMIT arrowSymbolButtonClicked();
    if (!alive)
        return;
    // The flag is set before the repaint, which draws the arrow turned around at once. A delayed
    // update might come only after showMenu() has returned and the flag is false again.
    d->isMenuOpen = true;
    repaint();
    showMenu();
    if (!alive)
        return;
    d->isMenuOpen = false;
    update();
}

void NuvoButtonGroupItem::keyPressEvent(QKeyEvent* event)
{
    // Alt+Down opens the menu from the keyboard. The split style needs clickArrow() here, since
    // onMenuBtnPressed() does nothing in that style.
    const bool opensMenu = menu() && event->key() == Qt::Key_Down && event->modifiers() & Qt::AltModifier;
    if (!opensMenu)
        NuvoButton::keyPressEvent(event);
    else if (d->isSplit)
        clickArrow();
    else
        onMenuBtnPressed();
}

void NuvoButtonGroupItem::mouseMoveEvent(QMouseEvent* event)
{
    // A press that began on the arrow bypassed the base class, so the moves that follow it do too.
    // Hovering is tracked either way.
    if (!d->isArrowPressed)
        NuvoButton::mouseMoveEvent(event);
    setArrowHovered(subControlRect(ArrowSymbol).contains(event->pos()));
}

void NuvoButtonGroupItem::leaveEvent(QEvent* event)
{
    // No move event follows once the mouse is outside, so the hover state has to be cleared here.
    setArrowHovered(false);
    NuvoButton::leaveEvent(event);
}

void NuvoButtonGroupItem::onMenuBtnPressed()
{
    // In the split style, pressing the item must select it, not open the menu.
    if (!d->isSplit)
        NuvoButton::onMenuBtnPressed();
}

QPoint NuvoButtonGroupItem::actualMenuPosition(const QPoint& position) const
{
    const QPoint place = NuvoButton::actualMenuPosition(position);
    const QRect arrow = d->isSplit ? subControlRect(ArrowSymbol) : QRect();
    if (arrow.isEmpty())
        return place;
    // Shifts the menu from the item's edge to the arrow's. With a width of 100, an arrow at 80 to
    // 99 moves it 80 to the right. In right-to-left text the arrow is at 0 to 19, and the menu
    // moves by 20 - 100 = -80, so that right edges line up.
    return place + QPoint(isRightToLeft() ? arrow.right() + 1 - width() : arrow.left(), 0);
}

// Painting.

void NuvoButtonGroupItem::initStyleOption(KStyleOptionLiteButton& option) const
{
    NuvoButton::initStyleOption(option);
    if (!d->isIconVisible)
        option.icon = QIcon();
    option.text = d->isTextVisible ? text() : QString();
    if (isBoldWhenChecked() && option.state & QStyle::State_On) {
        option.font = boldFont(option.font);
        option.fontMetrics = QFontMetrics(option.font);
    }
    // Computed last, because it depends on both the text and the font chosen above.
    option.textWidth = widthOf(option.font, option.text, option.mnemonicModeEnabled);
}

void NuvoButtonGroupItem::drawBackground(QPainter* painter, const KStyleOptionLiteButton* option,
                                         const QRect& rect) const
{
    if (!painter || !option || !option->themeClass.isEmpty() || !option->enforcedGeneralStyle) {
        NuvoButton::drawBackground(painter, option, rect);
        return;
    }
    // Without a theme, the palette's colour groups are used for the states.
    const auto color = [option](QPalette::ColorGroup group) {
        return option->palette.color(group, QPalette::Window);
    };
    // A selected item is marked as pressed in a copy of the option, so it gets the bgDown colour
    // below.
    KStyleOptionLiteButton look(*option);
    if (look.state & QStyle::State_Selected)
        look.state |= QStyle::State_Sunken;
    KDrawBackGroundExArgs args;
    args.radius = scaled(6);
    args.colorArgs.useColorArgs = true;
    args.colorArgs.radius = args.radius;
    args.colorArgs.borderWidth = 0;
    args.colorArgs.bgNormal = Qt::transparent;
    args.colorArgs.bgHover = color(QPalette::Inactive);
    args.colorArgs.bgDown = color(QPalette::Active);
    args.colorArgs.bgDisabled = color(QPalette::Disabled);
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    drawBackGround(painter, rect, option->themeClass, &look, args);
    painter->restore();
}

void NuvoButtonGroupItem::drawText(QPainter* painter, const KStyleOptionLiteButton* option,
                                   const QRect& rect) const
{
    if (!painter || !option || !option->themeClass.isEmpty() || !d->highlightsText ||
        !(option->state & Touched)) {
        NuvoButton::drawText(painter, option, rect);
        return;
    }
    QRect textRect = rect;
    int flags = Qt::AlignHCenter;
    prepareTextArea(*option, textRect, flags);
    // Selection takes precedence: an item that is both selected and hovered gets the Active
    // colour.
    const QPalette::ColorGroup group =
        option->state & QStyle::State_Selected ? QPalette::Active : QPalette::Inactive;
    KDrawHelper::drawText(painter, textRect, option->text, flags, option->font, option->themeClass, option,
                          option->textElide ? Qt::ElideRight : Qt::ElideNone, "text", {},
                          option->palette.color(group, QPalette::HighlightedText));
}

// In the split style, the arrow is turned around while the menu is open, not while the item is checked.
void NuvoButtonGroupItem::drawArrow(QPainter* painter, const KStyleOptionLiteButton* option,
                                    const QRect& rect) const
{
    if (!option || !d->isSplit) {
        NuvoButton::drawArrow(painter, option, rect);
        return;
    }
    KStyleOptionLiteButton look(*option);
    look.state.setFlag(QStyle::State_On, d->isMenuOpen);
    NuvoButton::drawArrow(painter, &look, rect);
}

void NuvoButtonGroupItem::drawDownArrowIcon(QPainter* painter, const KStyleOptionLiteButton* option,
                                            const QRect& rect, const QIcon& icon) const
{
    if (!painter || !option || !rect.isValid())
        return;
    if (d->isSplit) {
        // The arrow has its own background. If the item is held down elsewhere, neither branch
        // applies, so the arrow gets no hover look even with the mouse over it.
        QString property = QStringLiteral("arrow-background");
        if (isDown() && d->isArrowPressed)
            property = attachPropState(property, StateDown);
        else if (!isDown() && d->isArrowHovered)
            property = attachPropState(property, StateHover);
        const int radius =
            scaledHint(option->themeClass, QStringLiteral("arrow-borderRadius"), option->borderRadius);
        fillRoundedRect(painter, rect, radius,
                        getColorFromTheme(option->themeClass, property, Qt::transparent));
    }
    // The symbol is drawn without the pressed state in both styles. In the split style, the
    // background above shows the press instead.
    KStyleOptionLiteButton look(*option);
    look.state &= ~QStyle::State_Sunken;
    NuvoButton::drawDownArrowIcon(painter, &look, rect, icon);
}

#include "moc_NuvoButtonGroupItem.cpp"
