/*
 * Splits one button into a content part and an arrow part that are hovered, pressed and focused
 * separately. parts() lays them out from left to right, visible() mirrors them and subControlAt()
 * finds the part under a point. The event handlers record the part in the private state before
 * they call NuvoButton, because the signals and the menu check that follow read it, and clear it
 * afterwards. Painting lets NuvoButton draw with a copy of the option for each part, in which the
 * part that isn't active has lost its interactive states.
 */
#include "ui/controls/NuvoSplittingButton.h"

#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/WholePixels.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/draw/style/StyleMetric.h"

#include <QKeyEvent>
#include <QMenu>
#include <QPainter>
#include <QPointer>

using kuiopt::operator+;

namespace {

// States that belong to one part at a time. optionOfPart() removes them from the other part.
constexpr QStyle::State HandledStates =
    QStyle::State_Sunken | QStyle::State_MouseOver | QStyle::State_HasFocus;

// The same rule as isSplit(), but read from an option, so that painting depends on what it was
// given and not on the widget.
bool isSplitOption(const KStyleOptionLiteButton& option)
{
    return option.arrowType != Qt::NoArrow && option.iconPosition != NuvoButton::OnTextTop;
}

bool isPressKey(const QKeyEvent* event)
{
    return event->key() == Qt::Key_Space || event->key() == Qt::Key_Select;
}

} // namespace

// The parts are stored as the ids from subControls(), and 0 stands for no part.
class NuvoSplittingButton::Private
{
public:
    int hovered = 0;
    int pressed = 0; // only while a press is being handled
    int origin = 0;  // the part where the press began, until the release
    int released = 0;
    int focused = 0;
    int lastFocused = 0;
    MenuTriggerPolicy menuTriggerPolicy = MTP_Arrow;
};

NuvoSplittingButton::NuvoSplittingButton(QWidget* parent, NuvoThemeSupports::SizeType sizeType)
    : NuvoButton(parent, sizeType)
    , d(std::make_unique<Private>())
{
    // Without this attribute, Qt doesn't send the hover events that event() relies on.
    setAttribute(Qt::WA_Hover);
    // A click from code, without a recorded press, counts as one on the content.
    const auto origin = [this] { return d->origin ? d->origin : Content; };
    connect(this, &NuvoButton::pressed, this, [this, origin] { Q_EMIT subControlPressed(origin()); });
    // The release may be on another part than the press. If the user presses the content and lets
    // go over the arrow, this signal names the arrow, while the clicked signal still names the
    // content. Outside the button, the origin is used.
    connect(this, &NuvoButton::released, this,
            [this, origin] { Q_EMIT subControlReleased(d->released ? d->released : origin()); });
    connect(this, &NuvoButton::clicked, this, [this, origin] { Q_EMIT subControlClicked(origin()); });
    tellScreenReaders();
}

NuvoSplittingButton::NuvoSplittingButton(const QString& text, QWidget* parent,
                                         NuvoThemeSupports::SizeType sizeType)
    : NuvoSplittingButton(parent, sizeType)
{
    setText(text);
}

NuvoSplittingButton::NuvoSplittingButton(const QIcon& icon, const QString& text, QWidget* parent,
                                         NuvoThemeSupports::SizeType sizeType)
    : NuvoSplittingButton(parent, sizeType)
{
    setText(text);
    setIcon(icon);
}

NuvoSplittingButton::~NuvoSplittingButton() = default;

NuvoSplittingButton::MenuTriggerPolicy NuvoSplittingButton::menuTriggerPolicy() const
{
    return d->menuTriggerPolicy;
}

void NuvoSplittingButton::setMenuTriggerPolicy(const MenuTriggerPolicy& policy)
{
    d->menuTriggerPolicy = policy;
}

// Fixed, because parts() cuts the arrow from the right. visible() moves it to the left in
// right-to-left layouts.
NuvoButton::ArrowPosition NuvoSplittingButton::arrowPosition() const
{
    return ArrowOnRight;
}

// Parts.

bool NuvoSplittingButton::isSplit() const
{
    return arrowType() != Qt::NoArrow && iconPosition() != OnTextTop;
}

QList<int> NuvoSplittingButton::subControls() const
{
    return {Content, Arrow};
}

QMargins NuvoSplittingButton::subControlContentsMargins(int subControl) const
{
    const Parts parts = this->parts();
    if (subControl == Arrow)
        return parts.arrowMargins;
    return subControl == Content ? parts.contentMargins : QMargins();
}

QRect NuvoSplittingButton::subControlRect(int subControl) const
{
    const Parts parts = this->parts();
    if (subControl == Arrow)
        return visible(parts.arrow);
    return subControl == Content ? visible(parts.content) : QRect();
}

QRect NuvoSplittingButton::visible(const QRect& part) const
{
    return QStyle::visualRect(layoutDirection(), rect(), part);
}

// The rectangles are in left-to-right coordinates, so callers mirror them with visible() before
// they use them on the screen. If the button isn't split, the content covers it all and the arrow
// and separator stay empty.
NuvoSplittingButton::Parts NuvoSplittingButton::parts() const
{
    KStyleOptionLiteButton option;
    initStyleOption(option);
    Parts parts;
    const NuvoStyle* const toolkit = sizingStyle(style());
    parts.contentMargins = toolkit->marginsMetric(NuvoStyle::SplittingButtonContent, &option, this);
    parts.arrowMargins = toolkit->marginsMetric(NuvoStyle::SplittingButtonArrow, &option, this);
    const QSize separator = toolkit->sizeMetric(NuvoStyle::SplittingButtonSeparatorSize, &option, this);
    parts.content = rect();
    if (!option.splitButton)
        return parts;
    // The arrow is cut first, then the separator from what remains. In a button 120 wide, an arrow
    // of 12 with margins of 8 takes 28, a separator takes 1 and 91 are left. The limit keeps the
    // arrow within a very narrow button.
    const int arrowWidth = (option.arrowSize + parts.arrowMargins).width();
    parts.arrow = kuiopt::cutRectRight(parts.content, qMin(arrowWidth, width()));
    parts.separator = kuiopt::cutRectRight(parts.content, separator);
    return parts;
}

int NuvoSplittingButton::subControlAt(const QPoint& position) const
{
    const Parts parts = this->parts();
    if (!rect().contains(position))
        return 0;
    const int x = QStyle::visualPos(layoutDirection(), rect(), position).x();
    // The separator counts as part of the arrow. With content from 0 to 90 and the separator at
    // 91, x = 91 is the arrow. Mirrored, x = 5 in a button 120 wide becomes 114, which is the
    // arrow, too.
    return parts.arrow.isValid() && x >= parts.content.right() + 1 ? Arrow : Content;
}

void NuvoSplittingButton::initStyleOption(KStyleOptionLiteButton& option) const
{
    NuvoButton::initStyleOption(option);
    // Needs the arrow type and icon position, which the base class has just filled in.
    option.splitButton = isSplitOption(option);
}

void NuvoSplittingButton::updateContentsMargins()
{
    const NuvoStyle* const style = sizingStyle(this->style());
    if (!isSplit()) {
        NuvoButton::updateContentsMargins();
        return;
    }
    const NuvoThemeSupports* const supports = getThemeSupports();
    // Margins that were set by hand, or that shouldn't be updated, are left alone.
    if (!supports->needUsingDefaultContentsMargins() || !supports->needAutoUpdateContentsMargins())
        return;
    KStyleOptionLiteButton option;
    initStyleOption(option);
    QWidget::setContentsMargins(style->marginsMetric(NuvoStyle::DefaultButton, &option, this));
}

// Returns the margins between the parts. The contents margins are around both.
QMargins NuvoSplittingButton::marginsBetween() const
{
    const Parts parts = this->parts();
    // Only the sum matters to the size hints. A content margin of 8, an arrow margin of 6 and a
    // separator of 1 make the button 15 wider.
    return {parts.contentMargins.right(), 0, parts.arrowMargins.left() + parts.separator.width(), 0};
}

QSize NuvoSplittingButton::sizeHint() const
{
    const QSize size = NuvoButton::sizeHint();
    if (!isSplit() || getThemeSupports()->useQtStyle())
        return size;
    return size + marginsBetween();
}

QSize NuvoSplittingButton::minimumSizeHint() const
{
    const QSize size = NuvoButton::minimumSizeHint();
    if (!isSplit() || !shrinkable() || getThemeSupports()->useQtStyle())
        return size;
    // Without text there is nothing to shorten, so the button can't get smaller than its normal
    // size.
    if (text().isEmpty())
        return sizeHint();
    return size + marginsBetween();
}

void NuvoSplittingButton::getRect(const KStyleOptionLiteButton& option, QRect& iconRect, QRect& textRect,
                                  QRect& backgroundRect, QRect& arrowRect) const
{
    if (!isSplitOption(option)) {
        NuvoButton::getRect(option, iconRect, textRect, backgroundRect, arrowRect);
        return;
    }
    iconRect = QRect();
    backgroundRect = option.rect;
    const Parts parts = this->parts();
    arrowRect = parts.arrow;
    // The content's area without its margins. An icon without text stays in the middle of it, and
    // with text the icon takes one end.
    textRect = parts.content.marginsRemoved(parts.contentMargins);
    if (option.icon.isNull() || option.iconSize.isEmpty())
        return;
    iconRect = kuiopt::calcCenterRect(textRect, option.iconSize);
    if (option.text.isEmpty())
        return;
    // An icon of 16 with a spacing of 4 takes 20 from the text, on the side where the icon is.
    const int taken = option.iconSize.width() + option.spacing;
    if (option.iconPosition == OnTextRight) {
        iconRect.moveRight(textRect.right());
        textRect.setRight(textRect.right() - taken);
    } else {
        iconRect.moveLeft(textRect.left());
        textRect.setLeft(textRect.left() + taken);
    }
}

// Mouse, keyboard and menu.

void NuvoSplittingButton::change(int& part, int subControl)
{
    if (part == subControl)
        return;
    part = subControl;
    update();
}

// Asks for the cursor's real position, as it may have moved while a press or a menu was being
// handled.
void NuvoSplittingButton::resetHoveredSubControl()
{
    change(d->hovered, subControlAt(mapFromGlobal(QCursor::pos())));
}

// The two have different lifetimes: the origin has to outlast the press until the release has been
// reported.
void NuvoSplittingButton::resetPressedSubControl(bool clearOrigin)
{
    change(d->pressed, 0);
    if (clearOrigin)
        change(d->origin, 0);
}

bool NuvoSplittingButton::event(QEvent* event)
{
    if (event->type() == QEvent::HoverEnter || event->type() == QEvent::HoverMove)
        change(d->hovered, subControlAt(static_cast<QHoverEvent*>(event)->pos()));
    else if (event->type() == QEvent::HoverLeave)
        change(d->hovered, 0);
    return NuvoButton::event(event);
}

void NuvoSplittingButton::mousePressEvent(QMouseEvent* event)
{
    // Both are set before the base class runs, because its pressed signal reads the origin and
    // onMenuBtnPressed() reads the pressed part.
    change(d->pressed, subControlAt(event->pos()));
    change(d->origin, d->pressed);
    // A slot connected to the signals may delete the button, so no member may be touched before
    // this has been checked.
    const QPointer<NuvoSplittingButton> alive(this);
    NuvoButton::mousePressEvent(event);
    if (!alive)
        return;
    // A mouse press takes the focus mark off the parts. With the last part forgotten as well, the
    // next focusInEvent() starts at the content.
    change(d->focused, 0);
    d->lastFocused = 0;
    onFocusBorderStateChanged(false);
    resetHoveredSubControl();
    // A release doesn't arrive if a menu has taken it.
    resetPressedSubControl(!isDown());
}

void NuvoSplittingButton::mouseReleaseEvent(QMouseEvent* event)
{
    change(d->pressed, 0);
    // Has to be known before the base class emits its signals. The origin is cleared only after
    // them, since the clicked signal still needs it.
    d->released = subControlAt(event->pos());
    const QPointer<NuvoSplittingButton> alive(this);
    NuvoButton::mouseReleaseEvent(event);
    if (!alive)
        return;
    d->released = 0;
    change(d->origin, 0);
}

void NuvoSplittingButton::onMenuBtnPressed()
{
    if (!isSplit()) {
        NuvoButton::onMenuBtnPressed();
        return;
    }
    // The policy and the part ids share their bits, so the menu opens only for a part that the
    // policy includes. With no pressed part, it doesn't open.
    if (!(int(d->menuTriggerPolicy) & d->pressed))
        return;
    const QPointer<NuvoSplittingButton> alive(this);
    NuvoButton::onMenuBtnPressed();
    if (alive)
        resetPressedSubControl();
}

void NuvoSplittingButton::keyPressEvent(QKeyEvent* event)
{
    const bool presses = isPressKey(event) && !event->isAutoRepeat();
    // The keyboard presses the part that has the focus. Repeats of a held key are ignored, so they
    // don't start a new press.
    if (presses && d->focused) {
        change(d->pressed, d->focused);
        change(d->origin, d->focused);
    }
    const QPointer<NuvoSplittingButton> alive(this);
    NuvoButton::keyPressEvent(event);
    // If the button isn't down after the key, no release will clean up, so both fields are cleared
    // here.
    if (alive && presses && !isDown())
        resetPressedSubControl(true);
}

void NuvoSplittingButton::keyReleaseEvent(QKeyEvent* event)
{
    const QPointer<NuvoSplittingButton> alive(this);
    NuvoButton::keyReleaseEvent(event);
    // Follows the base class, whose signals on release still read the origin.
    if (alive && isPressKey(event) && !event->isAutoRepeat())
        resetPressedSubControl(true);
}

// Acts like a press and release on the given part: the fields are set first, so that the signals
// from click() name it.
void NuvoSplittingButton::clickSubControl(int subControl)
{
    const QPointer<NuvoSplittingButton> alive(this);
    change(d->pressed, subControl);
    change(d->origin, subControl);
    click();
    if (alive)
        resetPressedSubControl(true);
}

int NuvoSplittingButton::focusedSubControl() const
{
    return d->focused;
}

void NuvoSplittingButton::focusInEvent(QFocusEvent* event)
{
    NuvoButton::focusInEvent(event);
    // Returns to the part that had the focus before, for example when the window becomes active
    // again. Otherwise, it starts at the content.
    if (!d->lastFocused)
        d->lastFocused = Content;
    change(d->focused, d->lastFocused);
}

void NuvoSplittingButton::focusOutEvent(QFocusEvent* event)
{
    NuvoButton::focusOutEvent(event);
    change(d->focused, 0);
    // While the button's own menu is open, the part stays pressed.
    if (!menu() || !menu()->isVisible())
        resetPressedSubControl(true);
}

bool NuvoSplittingButton::focusNextPrevChild(bool next)
{
    // Qt also calls this function to remove the focus from a widget that is being hidden or disabled.
    if (isVisible() && isEnabled() && isSplit() && d->focused == (next ? Content : Arrow)) {
        d->lastFocused = next ? Arrow : Content;
        change(d->focused, d->lastFocused);
        onFocusBorderStateChanged(true);
        tellFocusedSubControl();
        return true;
    }
    d->lastFocused = 0;
    return NuvoButton::focusNextPrevChild(next);
}

// Painting.

int NuvoSplittingButton::activeSubControl(const KStyleOptionLiteButton& option) const
{
    if (d->pressed)
        return d->pressed;
    if (option.state & QStyle::State_Sunken)
        return d->origin ? d->origin : Content;
    return option.state & QStyle::State_MouseOver ? d->hovered : 0;
}

KStyleOptionLiteButton NuvoSplittingButton::optionOfPart(int subControl,
                                                         const KStyleOptionLiteButton& option) const
{
    KStyleOptionLiteButton part = option;
    const int active = isSplitOption(option) ? activeSubControl(option) : 0;
    if (active && active != subControl)
        part.state &= ~HandledStates;
    return part;
}

void NuvoSplittingButton::draw(const KStyleOptionLiteButton* option, QPainter* painter) const
{
    // The separator is painted last to lie on top of the background. It is left out while a part
    // stands out by itself or a focus border is shown.
    NuvoButton::draw(option, painter);
    if (option && painter && isSplitOption(*option) && !activeSubControl(*option) && !option->focusBorder)
        drawSeparator(painter, *option);
}

void NuvoSplittingButton::drawSeparator(QPainter* painter, const KStyleOptionLiteButton& option) const
{
    const QString prefix =
        option.features & QStyleOptionButton::DefaultButton ? QStringLiteral("default-") : QString();
    QColor color = KDrawHelper::getColorFromTheme(option.themeClass, "border", Qt::transparent);
    // Each colour is the fallback for the next one, so the most specific property that the theme
    // has wins.
    for (const QString& property : {QStringLiteral("separator-background"), prefix + "separator-background"})
        color = KDrawHelper::getColorFromTheme(option.themeClass, property, color);
    const QRect separator = visible(parts().separator);
    const WholePixels pixels(painter, separator);
    painter->fillRect(QRect(pixels.rect().topLeft(),
                            QSize(pixels.line(separator.width()), pixels.rect().height())),
                      color);
}

void NuvoSplittingButton::drawBackground(QPainter* painter, const KStyleOptionLiteButton* option,
                                         const QRect& rect) const
{
    if (!painter || !option || !isSplitOption(*option) || !activeSubControl(*option)) {
        NuvoButton::drawBackground(painter, option, rect);
        return;
    }
    const QRect arrow = parts().arrow;
    for (const int subControl : {Content, Arrow}) {
        KStyleOptionLiteButton part = optionOfPart(subControl, *option);
        part.state &= ~QStyle::State_HasFocus;
        painter->save();
        // Both passes draw the background for the whole rectangle and differ in the clip, so the
        // outline runs on across the join. The separator's strip belongs to the content here,
        // since only the arrow's width is taken off.
        painter->setClipRect(visible(subControl == Arrow ? arrow : rect.adjusted(0, 0, -arrow.width(), 0)),
                             Qt::IntersectClip);
        NuvoButton::drawBackground(painter, &part, rect);
        painter->restore();
    }
}

void NuvoSplittingButton::drawIcon(QPainter* painter, const KStyleOptionLiteButton* option,
                                   const QRect& rect) const
{
    if (!option)
        return;
    const KStyleOptionLiteButton part = optionOfPart(Content, *option);
    NuvoButton::drawIcon(painter, &part, rect);
}

void NuvoSplittingButton::drawArrow(QPainter* painter, const KStyleOptionLiteButton* option,
                                    const QRect& rect) const
{
    if (!option)
        return;
    const KStyleOptionLiteButton part = optionOfPart(Arrow, *option);
    NuvoButton::drawArrow(painter, &part, rect);
}

void NuvoSplittingButton::drawFocusBorder(QPainter* painter, const KStyleOptionLiteButton* option) const
{
    if (!painter || !option || !isSplitOption(*option) || !d->focused) {
        NuvoButton::drawFocusBorder(painter, option);
        return;
    }
    KStyleOptionLiteButton part = *option;
    part.rect = subControlRect(d->focused);
    // Keeps only the corners on the button's outer side. The arrow has the right ones and the
    // content the left ones, and a right-to-left layout swaps them.
    part.roundFlag &= (d->focused == Arrow) != isRightToLeft() ? KDrawHelper::RightCorners
                                                               : KDrawHelper::LeftCorners;
    NuvoButton::drawFocusBorder(painter, &part);
}

#include "moc_NuvoSplittingButton.cpp"
