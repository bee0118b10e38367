/*
 * Shows the widget's actions as a popup menu that it lays out and paints itself. No item positions
 * are stored: layoutItemRects() derives them from the action list whenever painting or hit testing
 * needs them, so both agree. The shadow belongs to the widget's area, and panel() is what remains
 * for the menu proper. Mouse and keyboard share one hovered action, and both end in choose(),
 * which hides the menu before it triggers the action. However the menu is hidden, hideEvent()
 * resets this state.
 */
#include "ui/windows/KFrameMenu.h"

#include "core/kuiutil.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/style/KStyleOptionAction.h"
#include "ui/draw/style/KStyleOptionMenu.h"
#include "ui/windows/KFrameMenuAction.h"
#include "ui/windows/NuvoBoxShadow.h"

#include <QAction>
#include <QApplication>
#include <QMouseEvent>
#include <QPainter>
#include <QPointer>
#include <QScreen>
#include <QTimer>

using namespace KDrawHelper;

namespace {

// In milliseconds. Used when the interval that was set is below 1.
constexpr int UsualAutoHideInterval = 500;

// Returns whether the action is neither disabled, a heading nor a separator.
bool canBeChosen(const QAction* action)
{
    // A plain QAction has no flags and counts as an item. One of the menu's own actions without
    // flags is a heading. Null is accepted and can't be chosen.
    const auto* const own = qobject_cast<const KFrameMenuAction*>(action);
    return action && action->isEnabled() && !action->isSeparator() && (!own || own->flags());
}

// Returns the upper edge of the widget, such as a button, that ends just above the position. If there is
// none, returns the position's own height.
int topOfOpener(const QPoint& position)
{
    // Looks one pixel higher, then climbs to the ancestor whose lower edge is exactly at the
    // position. For a button from y = 100 with a height of 30 and a position at y = 130, the
    // widget at 129 ends at 130, so the result is 100.
    const QWidget* widget = QApplication::widgetAt(position - QPoint(0, 1));
    while (widget && widget->mapToGlobal(QPoint(0, widget->height())).y() != position.y())
        widget = widget->parentWidget();
    return widget ? widget->mapToGlobal(QPoint()).y() : position.y();
}

} // namespace

struct KFrameMenu::Private
{
    QPointer<NuvoBoxShadow> shadow;
    // While this is invalid, each action determines its own size.
    QSize itemSizeHint;
    // Set by mouse and keyboard alike, so the arrow keys continue from the item under the mouse.
    // Guarded, because actions can be deleted while the menu is open.
    QPointer<QAction> hovered;
    // Set only between press and release, and only for an action that can be chosen.
    QPointer<QAction> pressed;
    // In screen coordinates, unlike the menu's own rectangle. The mouse may stay here without
    // starting the automatic hiding.
    QRect extraValidRect;
    QTimer hideTimer;
    int autoHideInterval = 0;
    bool autoHide = false;
    bool isStandardStyle = true;
};

KFrameMenu::KFrameMenu(QWidget* parent, bool standardStyle)
    : KFrameWidget(parent, Qt::Popup | Qt::FramelessWindowHint)
    , d(std::make_unique<Private>())
{
    d->isStandardStyle = standardStyle;
    // The shadow is painted within the widget's own rectangle, so what lies behind must show
    // through.
    setAttribute(Qt::WA_TranslucentBackground);
    setContentsMargins(Scaling::dpiScaledMargins(4, 8, 4, 8));
    // Without tracking, moves would arrive only while a button is held, and no item would be
    // highlighted.
    setMouseTracking(true);
    introduceToScreenReaders();
    d->hideTimer.setSingleShot(true);
    connect(&d->hideTimer, &QTimer::timeout, this, &KFrameMenu::onHideTimeout);
}

KFrameMenu::~KFrameMenu() = default;

void KFrameMenu::addAction(QAction* action)
{
    if (!action)
        return;
    // The item's theme class is derived from the class that the menu has at this moment.
    action->setProperty("themeClassName", getObjectThemeClassName(this) + "-Item");
    KFrameWidget::addAction(action);
}

QAction* KFrameMenu::addAction(const QString& text)
{
    return addAction(QIcon(), text);
}

QAction* KFrameMenu::addAction(const QIcon& icon, const QString& text)
{
    auto* const action = new KFrameMenuAction(icon, text, this);
    addAction(action);
    return action;
}

QAction* KFrameMenu::addAction(const QString& text, const QObject* receiver, const char* member,
                               const QKeySequence& shortcut)
{
    return addAction(QIcon(), text, receiver, member, shortcut);
}

QAction* KFrameMenu::addAction(const QIcon& icon, const QString& text, const QObject* receiver,
                               const char* member, const QKeySequence& shortcut)
{
    QAction* const action = addAction(icon, text);
    action->setShortcut(shortcut);
    // The receiver's slot is given as a string, so this must be the string-based connect. A slot
    // without the bool parameter fits too.
    connect(action, SIGNAL(triggered(bool)), receiver, member);
    return action;
}

QAction* KFrameMenu::addSeparator()
{
    QAction* const action = addAction(QString());
    action->setSeparator(true);
    return action;
}

QAction* KFrameMenu::insertSeparator(QAction* before)
{
    // Doesn't go through addAction(), which would append the separator at the end, so the theme
    // class is set here as well.
    auto* const action = new KFrameMenuAction(this);
    action->setProperty("themeClassName", getObjectThemeClassName(this) + "-Item");
    action->setSeparator(true);
    insertAction(before, action);
    return action;
}

QSize KFrameMenu::itemSizeHint() const
{
    return d->itemSizeHint;
}

void KFrameMenu::setItemSizeHint(const QSize& size)
{
    d->itemSizeHint = size;
}

bool KFrameMenu::autoHide() const
{
    return d->autoHide;
}

void KFrameMenu::setAutoHide(bool hide)
{
    d->autoHide = hide;
}

int KFrameMenu::autoHideInterval() const
{
    return d->autoHideInterval;
}

void KFrameMenu::setAutoHideInterval(int milliseconds)
{
    d->autoHideInterval = milliseconds;
}

QRect KFrameMenu::extraValidRect() const
{
    return d->extraValidRect;
}

void KFrameMenu::setExtraValidRect(const QRect& rect)
{
    d->extraValidRect = rect;
}

// Showing and hiding.

void KFrameMenu::popup(const QPoint& position)
{
    // Comes before anything is measured, so that receivers can still fill or change the menu.
    Q_EMIT aboutToShow();
    // Creates the shadow if there is none yet. This must precede sizeHint(), which includes the
    // shadow only if it exists.
    const QMargins margins = shadow()->shadowMargins();
    const int gap = scaled(4);
    // The panel is placed without its shadow, so that the visible edge keeps the gap and the
    // limits of the screen.
    QRect panel(position + QPoint(0, gap), sizeHint().shrunkBy(margins));
    // Null if the position lies on no screen. The menu's own screen is then used.
    const QScreen* const there = QGuiApplication::screenAt(position);
    const QRect screen = (there ? there : this->screen())->availableGeometry();
    // Without enough room below, the menu goes above its opener. With the opener's top at 100 and
    // a gap of 4, the last row is 95, because bottom() is inclusive, and rows 96 to 99 stay free.
    if (panel.bottom() > screen.bottom())
        panel.moveBottom(topOfOpener(position) - gap - 1);
    // On a screen from 0 to 1919, a panel of width 200 at 1800 moves to 1920 - 200 = 1720. If the
    // panel is larger than the screen, its left and upper edges win.
    panel.moveLeft(qMax(screen.left(), qMin(panel.left(), screen.right() + 1 - panel.width())));
    panel.moveTop(qMax(screen.top(), qMin(panel.top(), screen.bottom() + 1 - panel.height())));
    // The window starts farther left and higher by the shadow's margins, which puts the panel at
    // the computed place.
    move(panel.topLeft() - QPoint(margins.left(), margins.top()));
    show();
}

void KFrameMenu::hidePopup()
{
    hide();
}

void KFrameMenu::onHideTimeout()
{
    hide();
}

void KFrameMenu::hideEvent(QHideEvent* event)
{
    // A countdown that went on could hide the menu just after it is opened again.
    d->hideTimer.stop();
    d->hovered.clear();
    d->pressed.clear();
    Q_EMIT aboutToHide();
    KFrameWidget::hideEvent(event);
}

NuvoBoxShadow* KFrameMenu::shadow()
{
    // The default shadow is made on demand, so a caller that sets its own first never creates it.
    if (!d->shadow)
        setShadow(new NuvoBoxShadow(this, 0, scaled(3), scaled(27), QColor(0, 0, 0, 58), 0));
    return d->shadow;
}

void KFrameMenu::setShadow(NuvoBoxShadow* shadow)
{
    if (!shadow || shadow == d->shadow)
        return;
    // A previous shadow that has been given another parent belongs to that parent and is left
    // alone.
    if (d->shadow && d->shadow->parent() == this)
        delete d->shadow;
    shadow->setParent(this);
    // Named before initFrame(), so that the shadow already has its theme class when it is
    // attached.
    shadow->setProperty("themeClassName", getObjectThemeClassName(this) + "-Shadow");
    d->shadow = shadow;
    shadow->initFrame(this);
}

// Positions.

QRect KFrameMenu::panel() const
{
    return d->shadow ? d->shadow->caculateClientRect(rect()) : rect();
}

int KFrameMenu::itemSpacing() const
{
    return scaled(2);
}

QSize KFrameMenu::itemSize(QAction* action) const
{
    const auto* const own = qobject_cast<const KFrameMenuAction*>(action);
    // The common size hint goes first, then the size of the menu's own action, and last a fixed
    // size for plain actions.
    QSize size = d->itemSizeHint;
    if (!size.isValid())
        size = own ? own->sizeHint() : QSize(scaledForText(192), scaledForText(30));
    // Applies even with a common size hint, so that separators stay thin.
    if (action->isSeparator())
        size.setHeight(scaled(5));
    return size;
}

QSize KFrameMenu::sizeHint() const
{
    const QList<QAction*> items = actions();
    // There is one gap fewer than items, and qMax() keeps an empty menu from getting a negative
    // height. At a scale of 1, three items of height 30 need 2 * 2 + 90 = 94, and 110 with the
    // contents margins of 8 above and below.
    QSize size(0, itemSpacing() * qMax(0, items.size() - 1));
    for (QAction* const action : items) {
        const QSize item = itemSize(action);
        size = QSize(qMax(size.width(), item.width()), size.height() + item.height());
    }
    size = size.grownBy(contentsMargins());
    return d->shadow ? d->shadow->caculateSize(size) : size;
}

QVector<QRect> KFrameMenu::layoutItemRects() const
{
    // The result has one rectangle for each action, in the same order. actionRectAt() and
    // detectAction() depend on equal indexes.
    QPoint position = panel().marginsRemoved(contentsMargins()).topLeft();
    QVector<QRect> rects;
    const QList<QAction*> items = actions();
    for (QAction* const action : items) {
        rects.append(QRect(position, itemSize(action)));
        position.ry() += rects.last().height() + itemSpacing();
    }
    return rects;
}

QRect KFrameMenu::actionRectAt(const QAction* action) const
{
    // For an action that isn't in the menu, the index is -1 and value() returns an empty
    // rectangle.
    return layoutItemRects().value(actions().indexOf(const_cast<QAction*>(action)));
}

QAction* KFrameMenu::detectAction(const QPoint& position) const
{
    if (!isVisible())
        return nullptr;
    const QVector<QRect> rects = layoutItemRects();
    const auto found =
        std::find_if(rects.begin(), rects.end(), [&](const QRect& rect) { return rect.contains(position); });
    return found == rects.end() ? nullptr : actions().at(int(found - rects.begin()));
}

// Painting.

void KFrameMenu::initStyleOption(KStyleOptionAction* option, const QAction* action) const
{
    if (!option || !action)
        return;
    const auto* const own = qobject_cast<const KFrameMenuAction*>(action);
    // Headings never get the hovered or pressed look, although the mouse can be over them.
    const bool isItem = !own || own->flags();
    option->rect = actionRectAt(action);
    option->state = isVisible() && action->isEnabled() ? QStyle::State_Enabled : QStyle::State_None;
    if (isItem && action == d->hovered) {
        option->state |= QStyle::State_MouseOver;
        option->backgroundColor = QColor(54, 66, 90, 20);
    }
    // Comes after the hovered case, so that its stronger background wins when an action is both.
    if (isItem && action == d->pressed) {
        option->state |= QStyle::State_Sunken;
        option->backgroundColor = QColor(54, 66, 90, 40);
    }
    option->borderRadius = 2;
    option->roundFlags = AllCorners;
    option->icon = action->icon();
    option->iconSize = Scaling::dpiScaledSize(16, 16);
    option->text = action->text();
    option->font = font();
    option->foregroundColor = QColor(0x4F, 0x5D, 0x79);
}

void KFrameMenu::initStyleOption(KStyleOptionMenu* option) const
{
    option->roundFlags = AllCorners;
    option->radius = 4;
    option->borderColor = QColor(54, 66, 90, 51);
    option->background = Qt::white;
}

void KFrameMenu::paintEvent(QPaintEvent*)
{
    KStyleOptionMenu menu;
    initStyleOption(&menu);
    // The other style uses a theme class of its own, named with the suffix "-light".
    const QString themeClass =
        getObjectThemeClassName(this) + (d->isStandardStyle ? QString() : QStringLiteral("-light"));
    QPainter painter(this);
    // The values from initStyleOption() serve as defaults for what the theme doesn't define.
    drawBackGroundPlus(&painter, panel(), getColorFromTheme(themeClass, "background", menu.background),
                       getColorFromTheme(themeClass, "border", menu.borderColor),
                       scaledHint(themeClass, "borderRadius", menu.radius),
                       getHintFromTheme(themeClass, "roundFlags", menu.roundFlags));

    const QList<QAction*> items = actions();
    for (QAction* const action : items) {
        KStyleOptionAction item;
        initStyleOption(&item, action);
        // An action that implements the button interface paints itself. The others go through
        // drawItem().
        if (const auto* const button = qobject_cast<IKFrameButton*>(action))
            button->paint(&painter, &item);
        else
            drawItem(&painter, &item, action);
    }
}

void KFrameMenu::drawItem(QPainter* painter, const KStyleOptionAction* option, const QAction* action) const
{
    if (painter && option && action)
        KFrameMenuAction::paintItem(painter, *option, *action);
}

// Mouse and keyboard, which the menu grabs while it is visible.

void KFrameMenu::mouseMoveEvent(QMouseEvent* event)
{
    // Because of the grab, moves outside the menu arrive here too. The shadow counts as inside.
    const bool isOutside = !rect().contains(event->pos()) && !d->extraValidRect.contains(event->globalPos());
    if (d->autoHide && isOutside) {
        // Further moves outside don't restart the countdown, so it ends on time and
        // aboutAutoHide() is emitted once for each countdown.
        if (!d->hideTimer.isActive()) {
            d->hideTimer.start(d->autoHideInterval < 1 ? UsualAutoHideInterval : d->autoHideInterval);
            Q_EMIT aboutAutoHide();
        }
        return;
    }
    // Returning to the menu or to the extra rectangle cancels the countdown.
    d->hideTimer.stop();
    // Can also be a heading or a disabled action, so keyPressEvent() checks it again before
    // choosing.
    d->hovered = detectAction(event->pos());
    update();
    KFrameWidget::mouseMoveEvent(event);
}

void KFrameMenu::leaveEvent(QEvent* event)
{
    d->hovered.clear();
    update();
    KFrameWidget::leaveEvent(event);
}

void KFrameMenu::mousePressEvent(QMouseEvent* event)
{
    QAction* const action = detectAction(event->pos());
    d->pressed = canBeChosen(action) ? action : nullptr;
    update();
    // The press that closes the menu must not reach the widget below.
    setAttribute(Qt::WA_NoMouseReplay);
    KFrameWidget::mousePressEvent(event);
}

void KFrameMenu::mouseReleaseEvent(QMouseEvent* event)
{
    // The copy is compared below, while the member is cleared at once, so that no branch leaves an
    // item looking pressed.
    const QPointer<QAction> pressed = d->pressed;
    d->pressed.clear();
    // Within the panel, a release on another item, a heading or a gap cancels the press and leaves
    // the menu open: pressing one item and releasing on the next chooses nothing.
    if (panel().contains(event->pos())) {
        QAction* const action = detectAction(event->pos());
        if (!action || action != pressed) {
            update();
            return;
        }
    }
    // A release outside the panel normally finds no item, so the menu closes without a choice.
    const bool isChosen = pressed && detectAction(event->pos()) == pressed;
    if (isChosen)
        choose(pressed);
    else
        hide();
}

QAction* KFrameMenu::currentAction() const
{
    return d->hovered;
}

void KFrameMenu::choose(QAction* action)
{
    // Receivers of aboutToHide() may delete the action, and the guarded pointer then becomes null.
    const QPointer<QAction> chosen = action;
    // Hide first: what the action opens needs mouse and keyboard.
    hide();
    if (chosen)
        kuiutil::triggerEnabled(chosen);
}

// Moves to the next item that can be chosen, starting with first.
void KFrameMenu::moveTo(int first, int step)
{
    // Looks at each item at most once, so a menu without any item that can be chosen leaves the
    // hovered action as it was. An empty menu never reaches the modulo.
    const QList<QAction*> items = actions();
    const int count = items.size();
    for (int tried = 0, index = first; tried < count; ++tried, index += step) {
        // Wraps around at both ends, also for negative indexes: with 5 items, -1 gives (-1 + 5) %
        // 5 = 4, the last one, and 5 gives 0.
        QAction* const action = items[(index % count + count) % count];
        if (!canBeChosen(action))
            continue;
        d->hovered = action;
        update();
        Q_EMIT hovered(action);
        // Follows the change of the hovered action, which is what currentAction() returns.
        tellCurrentAction();
        return;
    }
}

void KFrameMenu::keyPressEvent(QKeyEvent* event)
{
    // Is -1 if no item is hovered, so Down then starts at the first item.
    const int current = actions().indexOf(d->hovered);
    switch (event->key()) {
    case Qt::Key_Down:
        moveTo(current + 1, 1);
        break;
    case Qt::Key_Up:
        // Without a hovered item, current - 1 would be -2 and skip the last item. From the first
        // item, -1 also wraps to the last.
        moveTo(current < 0 ? -1 : current - 1, -1);
        break;
    case Qt::Key_Home:
        moveTo(0, 1);
        break;
    case Qt::Key_End:
        moveTo(-1, -1);
        break;
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Space:
        // No item may be hovered, or one that can't be chosen. The key then does nothing and the
        // menu stays open.
        if (canBeChosen(d->hovered))
            choose(d->hovered);
        break;
    default:
        KFrameWidget::keyPressEvent(event); // closes the menu on Escape
    }
}

#include "moc_KFrameMenu.cpp"
