#include "ui/composite/cards/NuvoCard.h"

#include "ui/draw/AccessibleFactory.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QAccessibleWidget>
#include <QBoxLayout>
#include <QHoverEvent>
#include <QPointer>

class NuvoCard::Private
{
public:
    explicit Private(CardType type)
        : type(type)
    {}

    const CardType type;
    QVBoxLayout* layout = nullptr;
    bool isPressed = false;
    bool isHovered = false;
};

// Describes the card to screen readers as a button.
class AccessibleCard : public QAccessibleWidget
{
public:
    explicit AccessibleCard(NuvoCard* card)
        : QAccessibleWidget(card, QAccessible::Button)
    {}

    QStringList actionNames() const override
    {
        return QStringList(pressAction()) + QAccessibleWidget::actionNames();
    }
    void doAction(const QString& name) override
    {
        if (name != pressAction()) {
            QAccessibleWidget::doAction(name);
            return;
        }
        const QPointer<NuvoCard> card = static_cast<NuvoCard*>(widget());
        if (card->isEnabled())
            card->press();
        if (card)
            card->release(true);
    }
};

NuvoCard::NuvoCard(QWidget* parent)
    : NuvoCard(CT_Blank, parent)
{}

NuvoCard::NuvoCard(CardType type, QWidget* parent)
    : NuvoWidget(parent)
    , d(std::make_unique<Private>(type))
{
    installAccessibleFactory<NuvoCard, AccessibleCard>();
    connect(themeSupports(), &NuvoThemeSupports::themeClassChanged, this, &NuvoCard::onThemeClassChanged);
    connect(themeSupports(), &NuvoThemeSupports::themePropertiesRefresh, this,
            &NuvoCard::onThemeClassChanged);
    setAttribute(Qt::WA_Hover);
    setFocusPolicy(Qt::StrongFocus);
    themeSupports()->setAutoTabFocusFrame(false);
    themeSupports()->setFocusFrameEnabled(true);
}

NuvoCard::~NuvoCard() = default;

NuvoCard::CardType NuvoCard::cardType() const
{
    return d->type;
}

QBoxLayout* NuvoCard::mainLayout()
{
    return ensureMainLayout();
}

QBoxLayout* NuvoCard::ensureMainLayout()
{
    if (!d->layout) {
        d->layout = new QVBoxLayout(this);
        d->layout->setSpacing(0);
        d->layout->setContentsMargins(shadowMargins());
    }
    return d->layout;
}

void NuvoCard::onThemeClassChanged() {}

// Mouse and keyboard. Slots may delete the card.

bool NuvoCard::hitTest(const QPoint& position) const
{
    return rect().marginsRemoved(shadowMargins()).contains(position);
}

void NuvoCard::setHovered(bool hovered)
{
    if (d->isHovered == hovered)
        return;
    d->isHovered = hovered;
    update();
}

bool NuvoCard::event(QEvent* event)
{
    if (event->type() == QEvent::HoverEnter || event->type() == QEvent::HoverMove)
        setHovered(hitTest(static_cast<QHoverEvent*>(event)->pos()));
    else if (event->type() == QEvent::Leave) // after a menu, there is no HoverLeave
        setHovered(false);
    return NuvoWidget::event(event);
}

void NuvoCard::press()
{
    d->isPressed = true;
    repaint();
    Q_EMIT pressed();
}

void NuvoCard::release(bool isClick)
{
    if (!d->isPressed)
        return;
    d->isPressed = false;
    repaint();
    const QPointer<NuvoCard> alive(this);
    if (isClick)
        Q_EMIT released();
    if (isClick && alive)
        Q_EMIT clicked();
}

void NuvoCard::mousePressEvent(QMouseEvent* event)
{
    event->setAccepted(event->button() == Qt::LeftButton && hitTest(event->pos()));
    if (event->isAccepted())
        press();
}

void NuvoCard::mouseReleaseEvent(QMouseEvent* event)
{
    event->setAccepted(event->button() == Qt::LeftButton && d->isPressed);
    if (event->isAccepted())
        release(hitTest(event->pos()));
}

// Returns whether the key clicks the card. Ignores keys from children that haven't handled them.
static bool isClickKey(const NuvoCard* card, const QKeyEvent* event)
{
    const int key = event->key();
    return card->hasFocus() && (key == Qt::Key_Space || key == Qt::Key_Return || key == Qt::Key_Enter);
}

void NuvoCard::keyPressEvent(QKeyEvent* event)
{
    if (!isClickKey(this, event))
        NuvoWidget::keyPressEvent(event);
    else if (!event->isAutoRepeat())
        press();
}

void NuvoCard::keyReleaseEvent(QKeyEvent* event)
{
    if (!isClickKey(this, event))
        NuvoWidget::keyReleaseEvent(event);
    else if (!event->isAutoRepeat())
        release(true);
}

void NuvoCard::focusInEvent(QFocusEvent* event)
{
    if (event->reason() == Qt::TabFocusReason || event->reason() == Qt::BacktabFocusReason)
        themeSupports()->activateFocusFrame(QRect(), false);
    NuvoWidget::focusInEvent(event);
}

void NuvoCard::focusOutEvent(QFocusEvent* event)
{
    themeSupports()->deactivateFocusFrame();
    release(false);
    NuvoWidget::focusOutEvent(event);
}

// Painting.

QRect NuvoCard::styledAdjustedFocusRect(const QRect& rect)
{
    return rect.marginsRemoved(shadowMargins());
}

void NuvoCard::styledDraw(const QStyleOption* option, QPainter* painter) const
{
    if (const auto* const own = qstyleoption_cast<const KStyleOptionLiteWidget*>(option); own && painter)
        draw(own, painter);
}

void NuvoCard::initStyleOption(KStyleOptionLiteWidget& option) const
{
    NuvoWidget::initStyleOption(option);
    option.state.setFlag(QStyle::State_MouseOver, d->isHovered);
    option.state.setFlag(QStyle::State_Sunken, d->isPressed);
}

QMargins NuvoCard::shadowMargins() const
{
    return KDrawHelper::contentsMarginsOfShadow(
        KDrawHelper::KDrawShadowArgs(KDrawHelper::getObjectThemeClassName(this)));
}

void NuvoCard::drawShadow(const KStyleOptionLiteWidget* option, QPainter* painter) const
{
    const QMargins margins = shadowMargins();
    if (!option || !painter || margins.isNull() || !option->rect.marginsRemoved(margins).isValid())
        return;
    KDrawHelper::KDrawShadowArgs shadow(option->themeClass);
    shadow.rect = option->rect;
    KDrawHelper::drawShadowBorder(painter, shadow);
}

#include "moc_NuvoCard.cpp"
