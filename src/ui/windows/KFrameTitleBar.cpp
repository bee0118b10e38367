#include "ui/windows/KFrameTitleBar.h"

#include "core/kuiutil.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperImage.h"
#include "ui/draw/style/KStyleOptionAction.h"
#include "ui/draw/style/KStyleOptionFrameTitleBar.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/popups/KFrameAction.h"
#include "ui/windows/KFrameWindow.h"

#include <QMouseEvent>
#include <QPainter>
#include <QTimer>
#include <QToolTip>

using namespace KDrawHelper;

namespace {

constexpr int UsualHoverTime = 500;

} // namespace

struct KFrameTitleBar::Private
{
    // Gives the state to one button only, or to none.
    void mark(const KFrameAction* marked, QStyle::StateFlag state) const
    {
        for (KFrameAction* const action : actions) {
            if (action && action == marked)
                action->appendState(state);
            else if (action)
                action->removeState(state);
        }
    }

    KFrame::WindowTypes titleFlags;
    bool isInitialised = false;
    bool isStandardStyle = true;
    QIcon icon;
    QSize iconSize;
    QString title;
    QPointer<KFrameWindow> window;
    QPointer<KFrameAction> hovered;
    QTimer hoverTimer;
    QList<QPointer<KFrameAction>> actions;
};

KFrameTitleBar::KFrameTitleBar(QWidget* parent, KFrameWindow* window, KFrame::WindowTypes titleFlags,
                               bool standardStyle)
    : KFrameWidget(parent)
    , d(std::make_unique<Private>())
{
    d->window = window;
    d->titleFlags = titleFlags;
    d->isStandardStyle = standardStyle;
    d->hoverTimer.setSingleShot(true);
    connect(&d->hoverTimer, &QTimer::timeout, this, &KFrameTitleBar::onHoverTimeout);
    setMouseTracking(true);
    setCursor(Qt::ArrowCursor);
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
}

KFrameTitleBar::~KFrameTitleBar() = default;

QString KFrameTitleBar::getThemeClass() const
{
    return findObjectThemeClassName(this);
}

void KFrameTitleBar::setThemeClass(const QString& themeClass)
{
    setProperty("themeClassName", themeClass);
    update();
}

QIcon KFrameTitleBar::icon() const
{
    return d->icon;
}

void KFrameTitleBar::setIcon(const QIcon& icon)
{
    d->icon = icon;
    updateGeometry();
    update();
}

QSize KFrameTitleBar::iconSize() const
{
    return d->iconSize;
}

void KFrameTitleBar::setIconSize(const QSize& size)
{
    d->iconSize = size;
}

QString KFrameTitleBar::title() const
{
    return d->title;
}

void KFrameTitleBar::setTitle(const QString& title)
{
    d->title = title;
    update();
}

KFrame::WindowTypes KFrameTitleBar::windowTitleFlags() const
{
    return d->titleFlags;
}

void KFrameTitleBar::setWindowTitleFlags(KFrame::WindowTypes flags)
{
    d->titleFlags = flags;
}

KFrameWindow* KFrameTitleBar::mainwindow() const
{
    return d->window;
}

// Buttons.

void KFrameTitleBar::showEvent(QShowEvent* event)
{
    initlize();
    KFrameWidget::showEvent(event);
}

void KFrameTitleBar::initlize()
{
    if (std::exchange(d->isInitialised, true))
        return;
    beforeInitActions();
    initActions();
    afterInitActions();
}

void KFrameTitleBar::beforeInitActions() {}
void KFrameTitleBar::afterInitActions() {}

void KFrameTitleBar::initActions()
{
    const struct
    {
        KFrame::WindowType type;
        void (KFrameTitleBar::*slot)();
    } buttons[] = {{KFrame::Close, &KFrameTitleBar::onCloseButtonClicked},
                   {KFrame::Maximize, &KFrameTitleBar::onMaximizeBtnClicked},
                   {KFrame::Minimize, &KFrameTitleBar::onMinimizeBtnClicked}};
    for (const auto& button : buttons) {
        if (!d->titleFlags.testFlag(button.type))
            continue;
        if (const KFrameAction* const action = addAction(button.type))
            connect(action, &QAction::triggered, this, button.slot);
    }
}

KFrameAction* KFrameTitleBar::createAction(KFrame::WindowType type)
{
    const bool isMaximized = d->window && d->window->isMaximized();
    const struct
    {
        KFrame::WindowType type;
        const char* icon;
        const char* themeSuffix;
    } buttons[] = {
        {KFrame::Close, "frame_title_close", "-Close"},
        {KFrame::Maximize, isMaximized ? "frame_title_restore" : "frame_title_maximize", "-Maximize"},
        {KFrame::Minimize, "frame_title_minimize", "-Minimize"}};
    for (const auto& button : buttons) {
        if (button.type != type)
            continue;
        auto* const action = new KFrameAction(this, loadIcon(button.icon), QString());
        action->setProperty("themeClassName", getThemeClass() + button.themeSuffix);
        action->setCursor(Qt::PointingHandCursor);
        action->setIconSize(Scaling::dpiScaledSize(16, 16));
        action->setSize(Scaling::dpiScaledSize(22, 22));
        return action;
    }
    return nullptr;
}

QList<QPointer<KFrameAction>> KFrameTitleBar::frameActions() const
{
    return d->actions;
}

KFrameAction* KFrameTitleBar::action(int type) const
{
    for (KFrameAction* const action : d->actions) {
        if (action && action->type() == type)
            return action;
    }
    return nullptr;
}

KFrameAction* KFrameTitleBar::addAction(KFrame::WindowType type)
{
    KFrameAction* const action = createAction(type);
    if (action)
        action->setType(type);
    addAction(action);
    return action;
}

void KFrameTitleBar::addAction(KFrameAction* action)
{
    insertAction(nullptr, action);
}

void KFrameTitleBar::insertAction(KFrameAction* before, KFrameAction* action)
{
    const int index = before ? d->actions.indexOf(before) : d->actions.size();
    if (!action || index < 0)
        return;
    connect(action, &KFrameAction::sizeChanged, this, &KFrameTitleBar::onActionSizeChanged,
            Qt::UniqueConnection);
    d->actions.insert(index, action);
    updateGeometry();
    layoutActions();
}

void KFrameTitleBar::insertAction(KFrame::WindowType before, KFrameAction* action)
{
    if (KFrameAction* const next = this->action(before))
        insertAction(next, action);
}

void KFrameTitleBar::insertAction(KFrame::WindowType before, KFrame::WindowType type)
{
    KFrameAction* const next = action(before);
    KFrameAction* const created = next ? createAction(type) : nullptr;
    if (!created)
        return;
    created->setType(type);
    insertAction(next, created);
}

void KFrameTitleBar::removeAction(KFrameAction* action)
{
    if (!action || !d->actions.removeOne(action))
        return;
    disconnect(action, &KFrameAction::sizeChanged, this, &KFrameTitleBar::onActionSizeChanged);
    updateGeometry();
    layoutActions();
}

void KFrameTitleBar::removeAction(KFrame::WindowType type)
{
    removeAction(action(type));
}

void KFrameTitleBar::updateActionIcon(int type, const QIcon& icon)
{
    if (KFrameAction* const changed = action(type))
        changed->setIcon(icon);
    update();
}

QSize KFrameTitleBar::sizeHint() const
{
    return QSize(width(), scaled(52));
}

// Returns the width with which only the title is cut off.
QSize KFrameTitleBar::minimumSizeHint() const
{
    KStyleOptionFrameTitleBar option;
    initStyleOption(&option);
    int width = option.icon.isNull() ? 0 : option.iconSize.width();
    for (const KFrameAction* const action : qAsConst(d->actions)) {
        if (action && !action->size().isNull())
            width += action->size().width() + spacing();
    }
    const QMargins margins = contentsMargins();
    return QSize(margins.left() + width + margins.right(), sizeHint().height());
}

int KFrameTitleBar::spacing() const
{
    return scaled(4);
}

void KFrameTitleBar::layoutActions()
{
    const QRect bar(QPoint(), sizeHint());
    const QRect content = bar.marginsRemoved(contentsMargins());
    int end = content.right() + 1;
    for (KFrameAction* const action : qAsConst(d->actions)) {
        if (!action || action->size().isNull())
            continue;
        const QSize size = action->size();
        const QPoint position(end - size.width(), content.top() + (content.height() - size.height()) / 2);
        action->setRect(QStyle::visualRect(layoutDirection(), bar, QRect(position, size)));
        end = position.x() - spacing();
    }
    update();
}

void KFrameTitleBar::onActionSizeChanged(const QSize&, const QSize&)
{
    updateGeometry();
    layoutActions();
}

void KFrameTitleBar::onCloseButtonClicked()
{
    Q_EMIT aboutToClose();
}

void KFrameTitleBar::onMaximizeBtnClicked()
{
    if (!d->window)
        return;
    // The button will be in another place.
    setHoveredAction(nullptr);
    if (d->window->isMaximized())
        d->window->showNormal();
    else
        d->window->showMaximized();
}

void KFrameTitleBar::onMinimizeBtnClicked()
{
    setHoveredAction(nullptr);
    Q_EMIT notifyWndStateChange(Qt::WindowMinimized);
}

// Painting.

void KFrameTitleBar::initStyleOption(KStyleOptionFrameTitleBar* option) const
{
    option->initFrom(this);
    option->title = d->title;
    option->icon = d->icon;
    option->iconSize = d->iconSize.isValid() ? d->iconSize : Scaling::dpiScaledSize(24, 24);
    option->background = QColor(0xF7, 0xF7, 0xF7);
    option->titleColor = QColor(0x33, 0x33, 0x33);
    option->font = font();
    option->font.setPixelSize(scaledForText(14));
}

// Returns where the title ends: before the first button, in a layout from left to right.
int KFrameTitleBar::titleEnd() const
{
    int end = contentsRect().right() + 1;
    for (const KFrameAction* const action : qAsConst(d->actions)) {
        if (action && !action->size().isNull())
            end = qMin(end, QStyle::visualRect(layoutDirection(), rect(), action->rect()).left() - spacing());
    }
    return end;
}

void KFrameTitleBar::paintEvent(QPaintEvent*)
{
    KStyleOptionFrameTitleBar option;
    initStyleOption(&option);
    const QString themeClass = getThemeClass() + (d->isStandardStyle ? QString() : QStringLiteral("-light"));
    QPainter painter(this);
    drawBackGroundPlus(&painter, rect(), getColorFromTheme(themeClass, "background", option.background),
                       QColor(), scaledHint(themeClass, "borderRadius", 4),
                       getHintFromTheme(themeClass, "roundFlags", 3));

    const auto visual = [this](const QRect& part) {
        return QStyle::visualRect(layoutDirection(), rect(), part);
    };
    const QRect content = contentsRect();
    int start = content.left();
    if (!option.icon.isNull()) {
        const QPoint position(start, content.top() + (content.height() - option.iconSize.height()) / 2);
        drawIcon(&painter, visual(QRect(position, option.iconSize)), option.icon, &option, true);
        start += option.iconSize.width() + spacing();
    }
    const QRect title(start, content.top() - 1, titleEnd() - start, content.height());
    painter.setFont(getFontFromTheme(themeClass, "title", option.font));
    painter.setPen(getColorFromTheme(themeClass, "title", option.titleColor));
    painter.drawText(visual(title), Qt::AlignLeft | Qt::AlignVCenter | Qt::TextDontClip,
                     painter.fontMetrics().elidedText(option.title, Qt::ElideRight, title.width()));

    for (const KFrameAction* const action : qAsConst(d->actions)) {
        if (!action)
            continue;
        KStyleOptionAction place;
        place.rect = action->rect();
        action->paint(&painter, &place);
    }
}

// Mouse.

bool KFrameTitleBar::event(QEvent* event)
{
    auto* const mouse = static_cast<QMouseEvent*>(event);
    const QPointer<KFrameTitleBar> alive(this);
    switch (event->type()) {
    case QEvent::MouseButtonPress:
        if (mouse->button() == Qt::LeftButton)
            Q_EMIT mousePress(mouse, detectPressAction(mouse->pos()));
        break;
    case QEvent::MouseButtonDblClick:
        if (mouse->button() != Qt::LeftButton)
            break;
        if (!detectPressAction(mouse->pos()) && d->titleFlags.testFlag(KFrame::Maximize))
            onMaximizeBtnClicked();
        break;
    case QEvent::MouseButtonRelease:
        if (mouse->button() != Qt::LeftButton)
            break;
        Q_EMIT mouseRelease(mouse);
        detectReleaseAction(mouse->pos());
        break;
    case QEvent::MouseMove:
        detectHoverAction(mouse->pos());
        Q_EMIT mouseMove(mouse);
        break;
    case QEvent::Leave:
        setHoveredAction(nullptr);
        return KFrameWidget::event(event);
    case QEvent::Resize:
    case QEvent::LayoutDirectionChange:
        layoutActions();
        return KFrameWidget::event(event);
    default:
        return KFrameWidget::event(event);
    }
    if (alive)
        update();
    return true;
}

KFrameAction* KFrameTitleBar::detectAction(const QPoint& position) const
{
    for (KFrameAction* const action : qAsConst(d->actions)) {
        if (isVisible() && action && action->rect().contains(position))
            return action;
    }
    return nullptr;
}

KFrameAction* KFrameTitleBar::detectPressAction(const QPoint& position)
{
    KFrameAction* const pressed = detectAction(position);
    // The release of an earlier press may have been sent to another widget.
    d->mark(pressed, QStyle::State_Sunken);
    return pressed;
}

void KFrameTitleBar::detectReleaseAction(const QPoint& position)
{
    const QPointer<KFrameAction> released = detectAction(position);
    const bool wasPressed = released && released->state() & QStyle::State_Sunken;
    d->mark(nullptr, QStyle::State_Sunken);
    const QPointer<KFrameTitleBar> alive(this);
    if (wasPressed && kuiutil::triggerEnabled(released) && alive && released)
        Q_EMIT trigger(released);
}

void KFrameTitleBar::setHoveredAction(KFrameAction* hovered)
{
    d->hoverTimer.stop();
    d->hovered = hovered;
    d->mark(hovered, QStyle::State_MouseOver);
    setCursor(hovered ? hovered->cursor() : QCursor(Qt::ArrowCursor));
    update();
}

void KFrameTitleBar::detectHoverAction(const QPoint& position)
{
    KFrameAction* const hovered = detectAction(position);
    setHoveredAction(hovered);
    if (!hovered)
        QToolTip::hideText();
    else if (isActiveWindow())
        d->hoverTimer.start(hovered->hoverTime() < 1 ? UsualHoverTime : hovered->hoverTime());
}

void KFrameTitleBar::onHoverTimeout()
{
    if (!d->hovered)
        return;
    if (d->hovered->enableToolTip() && !d->hovered->toolTip().isEmpty())
        QToolTip::showText(QCursor::pos() + QPoint(0, scaled(8)), d->hovered->toolTip(), this);
    Q_EMIT hover(d->hovered);
}

#include "moc_KFrameTitleBar.cpp"
