/*
 * Builds a frameless dialog from three children, a shadow, a title bar and a client widget, and
 * paints the background and border line itself. The constructor creates none of them: the first
 * setVisible(true) or init() runs beforeInitUi(), initUi() and afterInitUi(), and the accessors
 * create a child on demand. The layout's margins keep the contents inside shadow and rim, and they
 * are worked out again when theme, compositing, shadow or window state change. Mouse input arrives
 * in two ways, as signals of the title bar and as the window's own events in handleFrameMouse(),
 * and both share one WindowMoving.
 */
#include "ui/windows/KFrameWindow.h"

#include "platform/desktop/Compositing.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/style/KStyleOptionFrameWindow.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/popups/KFrameAction.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/windows/KFrameClientWidget.h"
#include "ui/windows/KFrameTitleBar.h"
#include "ui/windows/NuvoBoxShadow.h"
#include "ui/windows/WindowMoving.h"
#include "ui/windows/WindowResizing.h"

#include <QMouseEvent>
#include <QPainter>
#include <QVBoxLayout>

using namespace KDrawHelper;

namespace {

// How far outside the frame, in the shadow, the mouse resizes the window.
constexpr int GripWidth = 8;
// How far inside the frame the mouse resizes the window if there is no shadow.
constexpr int InnerGripWidth = 3;
// The length beside a round corner in which the mouse resizes both width and height.
constexpr int InnerCornerSize = 16;

} // namespace

// The children are held by QPointer because they can be deleted elsewhere. An accessor then finds
// null and creates a new object instead of returning a dangling pointer.
struct KFrameWindow::Private
{
    bool isInitialised = false;
    bool isResizeEnabled = false;
    bool hasBorder = false;
    bool isStandardStyle = true;
    QColor usualOutline; // the colour that this class has given to the shadow
    QSize clientSize;
    KFrame::WindowTypes titleFlags;
    QPointer<QBoxLayout> layout;
    QPointer<KFrameTitleBar> titleBar;
    QPointer<KFrameClientWidget> client;
    QPointer<NuvoBoxShadow> shadow;
    WindowMoving moving;
    WindowResizing resizing;
};

KFrameWindow::KFrameWindow(QWidget* parent, KFrame::WindowTypes titleFlags, bool standardStyle)
    : KFrameDialog(parent, Qt::FramelessWindowHint)
    , d(std::make_unique<Private>())
{
    d->titleFlags = titleFlags;
    d->isStandardStyle = standardStyle;
    setAttribute(Qt::WA_TranslucentBackground);
    // Without compositing there is no grip in the shadow, so rimWidth() can give a different
    // result after this signal.
    connect(platform::Compositing::watcher(), &platform::Compositing::changed, this,
            &KFrameWindow::updateLayoutMargins);
    if (const NuvoSkin* const skin = currentSkin())
        connect(skin, &NuvoSkin::skinChanged, this, [this] {
            // Recolours the shadow only if it still has the colour given by this class. A colour
            // that somebody else has set survives a change of theme.
            if (d->shadow && d->usualOutline.isValid() && d->shadow->color() == d->usualOutline) {
                d->usualOutline = outlineColor();
                d->shadow->setColor(d->usualOutline);
            }
            updateLayoutMargins(); // the size of the shadow may have changed
            update();
        });
}

KFrameWindow::~KFrameWindow() = default;

QString KFrameWindow::getThemeClass() const
{
    return findObjectThemeClassName(this);
}

void KFrameWindow::setThemeClass(const QString& themeClass)
{
    setProperty("themeClassName", themeClass);
    update();
}

KFrame::WindowTypes KFrameWindow::windowTitleFlags() const
{
    return d->titleBar ? d->titleBar->windowTitleFlags() : d->titleFlags;
}

void KFrameWindow::setWindowTitleFlags(KFrame::WindowTypes flags)
{
    d->titleFlags = flags;
}

QSize KFrameWindow::clientSize() const
{
    return d->clientSize;
}

void KFrameWindow::setClientSize(const QSize& size)
{
    d->clientSize = size;
}

bool KFrameWindow::hasBorder() const
{
    return d->hasBorder;
}

void KFrameWindow::setHasBorder(bool border)
{
    d->hasBorder = border;
}

bool KFrameWindow::resizeEnabled() const
{
    return d->isResizeEnabled;
}

void KFrameWindow::setResizeEnabled(bool enabled)
{
    d->isResizeEnabled = enabled;
    // Without tracking, moves arrive only while a button is held, and the cursor couldn't change
    // when the mouse merely passes over an edge.
    setMouseTracking(enabled);
    updateLayoutMargins();
}

// Contents.

void KFrameWindow::setVisible(bool visible)
{
    if (visible)
        init();
    KFrameDialog::setVisible(visible);
}

void KFrameWindow::init()
{
    // Sets the flag before the hooks run. A hook that calls init() or shows the window therefore
    // doesn't build it twice.
    if (std::exchange(d->isInitialised, true))
        return;
    beforeInitUi();
    // A derived class that wants another shadow has to set it in beforeInitUi() at the latest,
    // since the space added around the client size depends on it.
    if (d->clientSize.isValid())
        resize(shadow()->caculateSize(d->clientSize));
    initUi();
    afterInitUi();
}

void KFrameWindow::beforeInitUi() {}
void KFrameWindow::afterInitUi() {}

void KFrameWindow::initUi()
{
    if (!d->layout) {
        d->layout = new QVBoxLayout(this);
        d->layout->setSpacing(0);
        updateLayoutMargins();
    }
    addTitleBar();
    addClientWidget();
}

KFrameTitleBar* KFrameWindow::titleBar()
{
    if (!d->titleBar)
        d->titleBar = createTitleBar();
    return d->titleBar;
}

KFrameTitleBar* KFrameWindow::createTitleBar()
{
    return new KFrameTitleBar(this, this, d->titleFlags, d->isStandardStyle);
}

void KFrameWindow::addTitleBar()
{
    KFrameTitleBar* const bar = d->layout ? titleBar() : nullptr;
    if (!bar)
        return;
    bar->setIcon(windowIcon());
    bar->setTitle(windowTitle());
    // UniqueConnection keeps a second call from doubling the connections, which would, for
    // example, run onClose() twice for one click.
    connect(this, &QWidget::windowIconChanged, bar, &KFrameTitleBar::setIcon, Qt::UniqueConnection);
    connect(this, &QWidget::windowTitleChanged, bar, &KFrameTitleBar::setTitle, Qt::UniqueConnection);
    connect(bar, &KFrameTitleBar::aboutToClose, this, &KFrameWindow::onClose, Qt::UniqueConnection);
    connect(bar, &KFrameTitleBar::notifyWndStateChange, this, &KFrameWindow::onNotifyWndStateChange,
            Qt::UniqueConnection);
    connect(bar, &KFrameTitleBar::mousePress, this, &KFrameWindow::onTitleMousePress, Qt::UniqueConnection);
    connect(bar, &KFrameTitleBar::mouseMove, this, &KFrameWindow::onTitleMouseMove, Qt::UniqueConnection);
    connect(bar, &KFrameTitleBar::mouseRelease, this, &KFrameWindow::onTitleMouseRelease,
            Qt::UniqueConnection);
    d->layout->addWidget(bar);
}

KFrameClientWidget* KFrameWindow::clientWidget()
{
    if (!d->client)
        d->client = createClientWidget();
    return d->client;
}

void KFrameWindow::addClientWidget()
{
    KFrameClientWidget* const client = d->layout ? clientWidget() : nullptr;
    if (!client)
        return;
    // The content must not inherit the cursor of the window's edges.
    if (!client->testAttribute(Qt::WA_SetCursor))
        client->setCursor(Qt::ArrowCursor);
    d->layout->addWidget(client);
}

QColor KFrameWindow::outlineColor() const
{
    return getColorFromTheme(getThemeClass(), "border", QColor(0xCD, 0xCD, 0xCD));
}

NuvoBoxShadow* KFrameWindow::shadow()
{
    if (!d->shadow) {
        const QColor outline = outlineColor();
        setShadow(new NuvoBoxShadow(this, 0, 0, 0, outline, scaled(1)), true);
        // Must follow setShadow(), which clears this colour.
        d->usualOutline = outline;
    }
    return d->shadow;
}

void KFrameWindow::setShadow(NuvoBoxShadow* shadow, bool initFrame)
{
    if (!shadow || shadow == d->shadow)
        return;
    // A shadow that has since been given to another parent isn't ours to delete.
    if (d->shadow && d->shadow->parent() == this)
        delete d->shadow;
    shadow->setParent(this);
    shadow->setProperty("themeClassName", getThemeClass() + "-Shadow");
    // Set before updateLayoutMargins(), which calls shadow() and would otherwise find the old
    // pointer or create a default shadow.
    d->shadow = shadow;
    d->usualOutline = QColor();
    if (initFrame)
        shadow->initFrame(this);
    updateLayoutMargins();
}

// Returns whether the window fills the screen and therefore has neither shadow nor border.
bool KFrameWindow::isFull() const
{
    return windowState() & (Qt::WindowMaximized | Qt::WindowFullScreen);
}

QRect KFrameWindow::frameRect()
{
    return shadow()->caculateClientRect(rect());
}

// Returns the width along the frame's edges that the contents leave free.
int KFrameWindow::rimWidth()
{
    if (isFull())
        return 0;
    // The shadow serves as grip only if the desktop is composited and the shadow has blur.
    // Otherwise the contents would cover the frame up to its edge and take the mouse events, so 3
    // scaled pixels stay free. With a grip outside, a border needs 1 and no border 0.
    const bool hasGripOutside = platform::Compositing::isActive() && shadow()->blur() > 0;
    if (d->isResizeEnabled && !hasGripOutside)
        return scaled(InnerGripWidth);
    return d->hasBorder ? scaled(1) : 0;
}

void KFrameWindow::updateLayoutMargins()
{
    if (d->layout)
        d->layout->setContentsMargins(shadow()->shadowMargins() + rimWidth());
}

void KFrameWindow::initStyleOption(KStyleOptionFrameWindow* option) const
{
    option->radius = 4;
    option->borderColor = QColor(54, 66, 90, 51);
    option->background = QColor(0xF7, 0xF7, 0xF7);
}

void KFrameWindow::paintEvent(QPaintEvent*)
{
    KStyleOptionFrameWindow option;
    initStyleOption(&option);
    const QString themeClass = getThemeClass() + (d->isStandardStyle ? QString() : QStringLiteral("-light"));
    // A full window gets an invalid line colour and a radius of 0, so that its background reaches
    // into the screen's corners.
    const bool hasLine = d->hasBorder && !isFull();
    QPainter painter(this);
    drawBackGroundPlus(&painter, frameRect(), getColorFromTheme(themeClass, "background", option.background),
                       hasLine ? getColorFromTheme(themeClass, "border", option.borderColor) : QColor(),
                       isFull() ? 0 : scaledHint(themeClass, "borderRadius", option.radius),
                       getHintFromTheme(themeClass, "roundFlags", AllCorners));
}

// Reactions to the title bar.

void KFrameWindow::onClose()
{
    setResult(Rejected);
    close();
}

void KFrameWindow::onNotifyWndStateChange(Qt::WindowStates states)
{
    // Adds to the present states, so a maximised window that is minimised is still maximised when
    // it comes back.
    setWindowState(windowState() | states);
}

void KFrameWindow::onTitleMousePress(QMouseEvent* event, KFrameAction* action)
{
    // A press on a button must not begin a move.
    if (!action)
        d->moving.start(this, event->globalPos());
}

void KFrameWindow::onTitleMouseMove(QMouseEvent* event)
{
    const std::optional<QPoint> position = d->moving.follow(*event);
    if (position && !isFull())
        move(*position);
}

void KFrameWindow::onTitleMouseRelease(QMouseEvent* event)
{
    d->moving.follow(*event);
}

void KFrameWindow::followWindowState()
{
    updateLayoutMargins();
    if (KFrameTitleBar* const bar = titleBar())
        bar->updateActionIcon(KFrame::Maximize,
                              loadIcon(isMaximized() ? "frame_title_restore" : "frame_title_maximize"));
    update();
}

bool KFrameWindow::event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::WindowStateChange:
        // Before init(), titleBar() would create the bar here, too early for later changes to the
        // title flags to reach it.
        if (d->isInitialised)
            followWindowState();
        break;
    case QEvent::MouseMove:
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseButtonDblClick:
        handleFrameMouse(*static_cast<QMouseEvent*>(event));
        break;
    default:
        break;
    }
    return KFrameDialog::event(event);
}

// Handles the mouse outside of title bar and contents: the window's edges resize it, all other places move
// it.
void KFrameWindow::handleFrameMouse(const QMouseEvent& event)
{
    const std::optional<QPoint> position = d->moving.follow(event);
    if (position)
        move(*position);
    // While a button is held, the mouse may run over the contents or beyond the grip, and a resize
    // must still go on. That's why a drag skips both the test for children and the test for the
    // grip.
    const bool isDragged = event.type() == QEvent::MouseMove && event.buttons();
    // An event that a child has ignored isn't meant for the frame.
    if (position || isFull() || (!isDragged && childAt(event.pos())))
        return;
    const QRect frame = frameRect();
    // With the frame's left edge at x = 20, the grip starts at x = 12. Places further out in the
    // shadow don't resize.
    const QRect grip = frame.adjusted(-GripWidth, -GripWidth, GripWidth, GripWidth);
    if (d->isResizeEnabled && (isDragged || grip.contains(event.pos()))) {
        // Moves the resizing edges inwards into the free rim. Unscaled, a rim of 3 gives 2 and
        // turns the inner corners on. A border line of 1 gives 0, so the frame's own edges count
        // and the corner size is 0.
        const int rim = qMax(0, rimWidth() - 1);
        d->resizing.handleMouse(event, this, this, frame.adjusted(rim, rim, -rim, -rim),
                                rim > 0 ? scaled(InnerCornerSize) : 0);
        // Over an edge, a press belongs to the resize and must not also start a move.
        if (d->resizing.hoveredEdges())
            return;
    } else {
        // Drops a resize cursor left over from an edge.
        unsetCursor();
    }
    if (event.type() == QEvent::MouseButtonPress && event.button() == Qt::LeftButton)
        d->moving.start(this, event.globalPos());
}

#include "moc_KFrameWindow.cpp"
