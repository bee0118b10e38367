#include "ui/popups/NuvoMenuPrivate.h"

#include "platform/desktop/Compositing.h"
#include "ui/controls/NuvoButton.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/EffectMargins.h"
#include "ui/draw/KDrawHelperWidget.h"
#include "ui/draw/NuvoAero.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/popups/MenuShadowEffect.h"
#include "ui/windows/NuvoShadowBorder.h"
#include "ui/windows/WindowShape.h"

#include <QActionEvent>
#include <QApplication>
#include <QLayout>
#include <QPainter>
#include <QScreen>
#include <QStyleOption>

#include <private/qmenu_p.h>

namespace {

constexpr char QtStyleProperty[] = "useQtStyle";
constexpr char IconProperty[] = "menuItemIconFlag";

struct Shadow
{
    int blur = 0;
    QPoint offset;
    QColor color;
};

Shadow shadowOf(const QString& themeClass)
{
    if (!KDrawHelper::hasThemeClass(themeClass))
        return {};
    return {scaledHint(themeClass, "shadow-blur-radius"),
            QPoint(scaledHint(themeClass, "shadow_OffsetX"), scaledHint(themeClass, "shadow_OffsetY")),
            KDrawHelper::getColorFromTheme(themeClass, "shadow", QColor("#50000000"))};
}

NuvoShadowBorder* shadowWindowOf(const QWidget* menu)
{
    return menu->findChild<NuvoShadowBorder*>(QString(), Qt::FindDirectChildrenOnly);
}

QGraphicsDropShadowEffect* shadowEffectOf(const QWidget* menu)
{
    return qobject_cast<QGraphicsDropShadowEffect*>(menu->graphicsEffect());
}

} // namespace

NuvoMenu::NuvoMenu(QWidget* parent, DropShadowType type)
    : ThemedWidget(parent, "NuvoMenu", NuvoThemeSupports::ST_Large)
    , d(std::make_unique<Private>(this, type))
{
    connect(this, &QMenu::aboutToShow, this, &NuvoMenu::onSelfAboutShow);
    applyMenuItemTheme(defaultMenuItemTheme());

    const NuvoStyle* const toolkit = sizingStyle(style());
    // The style of a skin can be another one, which leaves no room for the items' margins and the shadow.
    if (!style()->styleHint(QStyle::StyleHint(NuvoStyle::SH_MenuBased), nullptr, this))
        setStyle(const_cast<NuvoStyle*>(toolkit));
    const QStyleOption option;
    const int frame = toolkit->pixelMetric(QStyle::PM_MenuPanelWidth);
    const int itemMargin = toolkit->pixelMetric(NuvoStyle::PM_MenuItemVMargin);
    setContentsMargins(toolkit->marginsMetric(NuvoStyle::MenuPanel, &option, this) -
                       QMargins(frame, frame + itemMargin, frame, frame + itemMargin));
}

NuvoMenu::~NuvoMenu() = default;

bool NuvoMenu::getIconSpaceFlag() const
{
    if (!d->hasIconSpace) {
        const QList<QAction*> items = actions();
        d->hasIconSpace = std::any_of(items.begin(), items.end(), [](const QAction* item) {
            return !item->icon().isNull() || item->isCheckable() || item->property(IconProperty).toBool();
        });
    }
    return *d->hasIconSpace;
}

bool NuvoMenu::getSmallSizeFlag() const
{
    return d->supports.sizeType() == NuvoThemeSupports::ST_Small;
}

bool NuvoMenu::getDisplayingFlag() const
{
    return d->displaying;
}

// Theme of the items.

QString NuvoMenu::defaultMenuItemTheme()
{
    return staticMetaObject.className() + QStringLiteral("Item");
}

QString NuvoMenu::getMenuItemTheme() const
{
    return d->itemTheme.isEmpty() ? defaultMenuItemTheme() : d->itemTheme;
}

void NuvoMenu::applyMenuItemTheme(const QString& themeClass)
{
    if (themeClass.isEmpty() || themeClass == d->itemTheme || !KDrawHelper::hasThemeClass(themeClass))
        return;
    d->itemTheme = themeClass;
    for (const QAction* const action : actions()) {
        auto* const subMenu = action->isSeparator() ? nullptr : qobject_cast<NuvoMenu*>(action->menu());
        if (subMenu)
            subMenu->applyMenuItemTheme(themeClass);
    }
}

NuvoMenu* NuvoMenu::relatedMenu(const QWidget* widget)
{
    constexpr int farthest = 10;
    for (int distance = 0; widget && distance < farthest; ++distance, widget = widget->parentWidget()) {
        if (auto* const menu = qobject_cast<const NuvoMenu*>(widget))
            return const_cast<NuvoMenu*>(menu);
    }
    return nullptr;
}

const NuvoMenu* NuvoMenu::getRelatedMenuWidget(const QWidget* widget) const
{
    return relatedMenu(widget);
}

QString NuvoMenu::getRelatedMenuItemTheme(const QWidget* widget)
{
    const NuvoMenu* const menu = relatedMenu(widget);
    return menu ? menu->getMenuItemTheme() : defaultMenuItemTheme();
}

// Opening and closing.

// Returns whether the menu was closed a moment ago by a click on its anchor. On some desktops, the anchor
// gets the same click.
bool NuvoMenu::swallowsReopening()
{
    const bool isSameClick =
        !d->isReopeningAllowed && !d->sinceClosing.hasExpired(QApplication::doubleClickInterval() / 2);
    d->isReopeningAllowed = true;
    return isSameClick;
}

QAction* NuvoMenu::exec(const QPoint& position)
{
    const kuiutil::FlagTrigger displaying(&d->displaying);
    d->wantedPosition = position;
    prepareDisplayment();
    return QMenu::exec(placeFor(position));
}

// Returns the place of the window for its present items, which may need another side of the button that has
// opened the menu.
QPoint NuvoMenu::placeFor(const QPoint& position)
{
    const auto* const button = qobject_cast<const NuvoButton*>(QMenuPrivate::get(this)->causedPopup.widget);
    return adjustPopupPos(button ? button->menuPosition() : position);
}

QAction* NuvoMenu::exec(const QPoint& position, const QRect& anchor)
{
    if (swallowsReopening())
        return nullptr;
    d->anchor = anchor;
    return exec(position);
}

void NuvoMenu::popup(const QPoint& position)
{
    const kuiutil::FlagTrigger displaying(&d->displaying);
    prepareDisplayment();
    QMenu::popup(position);
}

void NuvoMenu::popup(const QPoint& position, const QRect& anchor)
{
    if (swallowsReopening())
        return;
    d->anchor = anchor;
    popup(position);
}

void NuvoMenu::prepareDisplayment()
{
    d->hasIconSpace.reset(); // an item's property can have changed
    Q_EMIT aboutToShow(getIconSpaceFlag());
    // Items that consist of widgets may need another size, which their layouts would notice only when they
    // are shown.
    QMenuPrivate* const state = QMenuPrivate::get(this);
    for (const QWidget* const item : qAsConst(state->widgetItems)) {
        for (QWidget* const part : item->findChildren<QWidget*>())
            part->updateGeometry();
        for (QLayout* const layout : item->findChildren<QLayout*>())
            layout->invalidate();
        state->itemsDirty = true;
    }
}

void NuvoMenu::onSelfAboutShow()
{
    // Sub-menus aren't opened with exec() or popup().
    if (!d->displaying)
        prepareDisplayment();
}

void NuvoMenu::showEvent(QShowEvent* event)
{
    // QMenu has moved the whole window, including the shadow, onto the screen. Only the panel must be there.
    // A menu that is higher than the screen keeps its vertical position, so that it can scroll.
    // Items that change while the menu is open send this event again.
    if (!std::exchange(d->isOpen, true)) {
        if (const auto position = std::exchange(d->wantedPosition, std::nullopt)) {
            const QPoint place = placeFor(*position); // the program may just have added items
            move(place.x(), height() < sizeHint().height() ? y() : place.y());
        } else {
            leaveOpenerByShadow();
        }
    }
    cutToOutline();
    ensureGestureSink();
    QMenu::showEvent(event);
}

// Moves the menu by its shadow. Qt's menu bars and buttons align the window with themselves, not the panel.
void NuvoMenu::leaveOpenerByShadow()
{
    const QWidget* const opener = QMenuPrivate::get(this)->causedPopup.widget;
    if (!opener || qobject_cast<const QMenu*>(opener) || d->shadowType != EffectDropShadow)
        return;
    const QMargins shadow = shadowExtents();
    const bool isAbove = y() < opener->mapToGlobal(QPoint()).y();
    move(pos() + QPoint(isRightToLeft() ? shadow.right() : -shadow.left(),
                        isAbove ? shadow.bottom() : -shadow.top()));
}

void NuvoMenu::hideEvent(QHideEvent* event)
{
    if (!event->spontaneous())
        d->isOpen = false;
    if (d->anchor.isValid()) {
        d->isReopeningAllowed = !d->anchor.contains(QCursor::pos());
        d->sinceClosing.start();
        d->anchor = QRect();
    }
    QMenu::hideEvent(event);
}

QPoint NuvoMenu::adjustPopupPos(const QPoint& position)
{
    ensurePolished();
    const QMargins shadow = d->shadowType == EffectDropShadow ? shadowExtents() : QMargins();
    const QScreen* const there = QGuiApplication::screenAt(position);
    const QScreen* const nearest = there ? there : this->screen();
    if (shadow.isNull() || !nearest)
        return position;
    const QRect screen = nearest->availableGeometry();
    const QSize size = sizeHint();
    QPoint corner = position - QPoint(shadow.left(), shadow.top());
    corner.setX(qMin(corner.x(), screen.right() + 1 + shadow.right() - size.width()));
    corner.setX(qMax(corner.x(), screen.left() - shadow.left()));
    corner.setY(qMin(corner.y(), screen.bottom() + 1 + shadow.bottom() - size.height()));
    return corner;
}

// Shadow and outline.

bool NuvoMenu::event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::Polish:
        polishOnce();
        break;
    // A child that is added by its own constructor has its type only when it is polished.
    case QEvent::ChildAdded:
    case QEvent::ChildPolished:
        if (qobject_cast<NuvoShadowBorder*>(static_cast<QChildEvent*>(event)->child())) {
            if (auto* const effect = shadowEffectOf(this))
                effect->setEnabled(false);
            d->shadowType = WindowDropShadow;
        }
        break;
    case QEvent::ActionAdded:
        addItem(static_cast<QActionEvent*>(event)->action());
        Q_FALLTHROUGH();
    case QEvent::ActionChanged:
    case QEvent::ActionRemoved:
        d->hasIconSpace.reset();
        break;
    case QEvent::WinIdChange:
        joinStyledWindow();
        break;
    case QEvent::Paint:
        // A style sheet that makes a widget transparent also applies to its menus.
        if (palette().color(QPalette::Window).alpha() == 0) {
            QStyleOption option;
            option.initFrom(this);
            QPainter painter(this);
            sizingStyle(style())->drawPrimitive(QStyle::PE_PanelMenu, &option, &painter, this);
        }
        break;
    default:
        break;
    }
    return QMenu::event(event);
}

// Gives the menu the background of the styled window that it belongs to.
void NuvoMenu::joinStyledWindow()
{
    NuvoAero* const aero = NuvoAero::appAero();
    if (!aero || !windowHandle())
        return;
    QWidget* window = parentWidget();
    while (window && !aero->hasStandaloneWindow(window))
        window = window->parentWidget();
    aero->addSubordinateWindow(this, window, NuvoAero::StaticBackground);
}

void NuvoMenu::polishOnce()
{
    if (std::exchange(d->isPolished, true))
        return;
    polishStylize();
    NuvoShadowBorder* const shadowWindow = shadowWindowOf(this);
    if (shadowWindow && d->shadowType == EffectDropShadow)
        shadowWindow->setForceHide(true);
    if (d->shadowType == WindowDropShadow)
        KDrawHelper::attachMenuShadowBorder(this, false);
}

void NuvoMenu::polishStylize()
{
    const bool wasCreated = testAttribute(Qt::WA_WState_Created);
    NuvoStyle::stylizePopup(this, style());
    // The new flags discard the native window. If show() has just created it, Qt needs it to close the menu.
    if (wasCreated && !testAttribute(Qt::WA_WState_Created))
        create();
    if (d->shadowType != EffectDropShadow)
        return;
    const Shadow shadow = shadowOf(themeClassName());
    auto* const effect = new MenuShadowEffect(this, themeClassName());
    effect->setBlurRadius(shadow.blur < 1 ? style()->pixelMetric(QStyle::PM_MenuPanelWidth) : shadow.blur);
    effect->setOffset(shadow.offset);
    effect->setColor(shadow.color.isValid() ? shadow.color : QColor(0, 0, 0, 80));
    setGraphicsEffect(effect);
}

QMargins NuvoMenu::shadowExtents() const
{
    if (const auto margins = effectMargins(this))
        return *margins;
    const Shadow shadow = shadowOf(themeClassName());
    if (shadow.blur <= 0)
        return QMargins();
    const QPoint offset = shadow.offset;
    return QMargins(shadow.blur - offset.x(), shadow.blur - offset.y(), shadow.blur + offset.x(),
                    shadow.blur + offset.y());
}

// Cuts the menu to its outline if there is no compositing manager, because translucent pixels would be black.
void NuvoMenu::cutToOutline()
{
    if (!isWindow() || platform::Compositing::isActive() || d->supports.useQtStyle()) {
        clearMask();
        return;
    }
    const QRect panel = rect() - effectMargins(this).value_or(QMargins());
    setMask(roundedRegion(panel, scaledHint(themeClassName(), "borderRadius")));
}

void NuvoMenu::resizeEvent(QResizeEvent* event)
{
    QMenu::resizeEvent(event);
    cutToOutline();
}

void NuvoMenu::onStyleDrawingMethodChanged(bool useQtStyle)
{
    updateControlStyle(useQtStyle);
}

void NuvoMenu::updateControlStyle(bool useQtStyle)
{
    const bool usedQtStyle = property(QtStyleProperty).toBool();
    if (useQtStyle == usedQtStyle)
        return;
    setProperty(QtStyleProperty, useQtStyle);
    setAttribute(Qt::WA_TranslucentBackground, !useQtStyle);
    setAttribute(Qt::WA_NoSystemBackground, !useQtStyle);

    if (const NuvoShadowBorder* const shadowWindow = shadowWindowOf(this)) {
        if (!usedQtStyle)
            d->shadowType = WindowDropShadow;
        delete shadowWindow;
    }
    NuvoShadowBorder* shadowWindow = nullptr;
    if ((useQtStyle && d->shadowType != NoDropShadow) || d->shadowType == WindowDropShadow)
        shadowWindow = KDrawHelper::attachMenuShadowBorder(this, false);
    if (shadowWindow) {
        if (useQtStyle)
            shadowWindow->setRadius(0);
        shadowWindow->reset();
    }
    if (auto* const effect = shadowEffectOf(this))
        effect->setEnabled(!useQtStyle && d->shadowType == EffectDropShadow);
    if (isVisible())
        update();
}

void NuvoMenu::styledDraw(const QStyleOption* option, QPainter* painter) const
{
    if (option && painter && style())
        style()->drawPrimitive(QStyle::PE_PanelMenu, option, painter, this);
}

#include "moc_NuvoMenu.cpp"
