#include "ui/windows/ShadowWindow.h"

#include "platform/desktop/Compositing.h"
#include "platform/desktop/WindowPlacement.h"
#include "platform/desktop/WindowPositions.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/VuviZiProperties.h"
#include "ui/windows/WindowResizing.h"

#include <QApplication>
#include <QMouseEvent>
#include <QPainter>
#include <QTimer>
#include <QWidget>
#include <QWindow>

bool canShowShadow(bool resizesHost)
{
    return platform::canPlaceWindows() && (resizesHost || !isPlainFrame());
}

bool isPlainFrame()
{
    return !platform::Compositing::isActive();
}

QRegion shadowRegion(const QRect& shadow, const QRect& host)
{
    const int width = scaled(3);
    return isPlainFrame() ? shadow & host.adjusted(-width, -width, width, width) : shadow;
}

void drawPlainFrame(QPainter* painter, const QRect& rect)
{
    painter->fillRect(rect, KDrawHelper::getColorFromTheme("NuvoShadowBorder", "frame", Qt::gray));
}

void initShadowWindow(QWidget* shadow)
{
    shadow->setWindowFlags(Qt::Tool | Qt::FramelessWindowHint | Qt::WindowDoesNotAcceptFocus);
    // Marks the window for code that counts or lists widgets.
    shadow->setProperty(VuviZi::Prop_BorderWidget, true);
    shadow->setAttribute(Qt::WA_TranslucentBackground);
    shadow->setAttribute(Qt::WA_ShowWithoutActivating);
    shadow->setMouseTracking(true);
    shadow->setFocusPolicy(Qt::NoFocus);
}

bool isUnmanaged(const QWidget* window)
{
    const Qt::WindowType type = window->window()->windowType();
    return type == Qt::Popup || type == Qt::ToolTip ||
           window->window()->windowFlags() & Qt::BypassWindowManagerHint;
}

HostFollower::HostFollower(QWidget* window, Layer layer, std::function<void(Change)> follow)
    : m_window(window)
    , m_layer(layer)
    , m_follow(std::move(follow))
{
    window->installEventFilter(this);
    connect(platform::Compositing::watcher(), &platform::Compositing::changed, this,
            [this] { m_follow(Reshaped); });
}

HostFollower::~HostFollower() = default;

void HostFollower::setHost(QWidget* host)
{
    if (m_host) {
        m_host->removeEventFilter(this);
        disconnect(m_host, nullptr, this, nullptr);
    }
    if (m_hostWindow)
        m_hostWindow->removeEventFilter(this);
    m_hostWindow = nullptr;
    m_isHostAway = false;
    m_host = host;
    if (!host)
        return;
    host->installEventFilter(this);
    connect(host, &QObject::destroyed, this, [this] { m_window->hide(); });
    watchHostWindow();
}

// Watches the window that contains the host, because only windows get move events on the screen.
void HostFollower::watchHostWindow()
{
    if (m_host->windowHandle() && !platform::canPlaceWindows())
        m_host->windowHandle()->installEventFilter(this);
    QWidget* const window = m_host->isWindow() ? nullptr : m_host->window();
    if (window == m_hostWindow)
        return;
    if (m_hostWindow)
        m_hostWindow->removeEventFilter(this);
    m_hostWindow = window;
    if (window)
        window->installEventFilter(this);
}

// Uses the widgets' positions: the native window reports 0, 0 for a moment while the window manager takes it
// over.
QRect HostFollower::hostGeometry() const
{
    if (!m_host)
        return QRect();
    const QWidget* const window = m_host->window();
    return QRect(window->geometry().topLeft() + m_host->mapTo(window, QPoint()), m_host->size());
}

bool HostFollower::hasRoomAroundHost() const
{
    return m_host && !m_isHostAway &&
           !(m_host->window()->windowState() &
             (Qt::WindowMinimized | Qt::WindowMaximized | Qt::WindowFullScreen));
}

bool HostFollower::surroundHost(const QMargins& margins, bool resizesHost)
{
    if (!hasRoomAroundHost() || !canShowShadow(resizesHost)) {
        m_window->hide();
        return false;
    }
    if (!m_host->isVisible())
        return false;
    m_window->setGeometry(hostGeometry() + margins);
    if (m_window->isHidden())
        m_window->show();
    return true;
}

bool HostFollower::prepareToShow(bool resizesHost)
{
    if (!canShowShadow(resizesHost))
        return false;
    if (!m_host)
        return true;
    // A shadow must be unmanaged if its host is. Otherwise, the shadow of a tool tip would take the
    // keyboard's focus.
    if (isUnmanaged(m_host) != isUnmanaged(m_window))
        m_window->setWindowFlags((m_window->windowFlags() & ~Qt::WindowType_Mask) |
                                 (isUnmanaged(m_host) ? Qt::ToolTip : Qt::Tool));
    // The window was minimised with its host. Shown in that state, it would minimise the host again.
    m_window->setWindowState(Qt::WindowNoState);
    return true;
}

void HostFollower::setMouseRegion(const QRegion& region)
{
    m_mouseRegion = region;
    m_hasMouseRegion = true;
    applyMouseRegion();
}

void HostFollower::applyMouseRegion() const
{
    if (m_hasMouseRegion && m_window->windowHandle())
        platform::setMouseRegion(*m_window->windowHandle(), m_mouseRegion);
}

void HostFollower::followSoon()
{
    if (std::exchange(m_isFollowingSoon, true))
        return;
    const auto follow = [this] {
        if (std::exchange(m_isFollowingSoon, false))
            m_follow(Shown);
    };
    QMetaObject::invokeMethod(this, follow, Qt::QueuedConnection);
}

bool HostFollower::eventFilter(QObject* watched, QEvent* event)
{
    if (watched != m_window && (event->type() == QEvent::Move || event->type() == QEvent::Resize))
        m_isCorrected = false;
    if (m_host && watched == m_host->windowHandle())
        return dragEdge(*event);
    if (watched == m_window)
        watchWindow(*event);
    else if (watched == m_host)
        watchHost(*event);
    else if (watched == m_hostWindow && event->type() == QEvent::Move)
        m_follow(Moved);
    else if (watched == m_hostWindow && event->type() == QEvent::WindowStateChange)
        m_follow(Reshaped);
    return false;
}

void HostFollower::watchHost(const QEvent& event)
{
    switch (event.type()) {
    case QEvent::Move:
        m_follow(Moved);
        break;
    case QEvent::Resize:
    case QEvent::WindowStateChange:
    case QEvent::ScreenChangeInternal:
        m_follow(Reshaped);
        break;
    case QEvent::WindowActivate:
        m_follow(Activated);
        break;
    case QEvent::WindowDeactivate:
        m_follow(Deactivated);
        break;
    case QEvent::Show:
        m_isHostAway = false;
        watchHostWindow();
        followSoon();
        break;
    case QEvent::Hide:
        m_window->hide();
        break;
    default:
        break;
    }
}

// Handles an event of the host's native window, because other widgets cover the host's edges. Returns whether
// the event has begun to resize the host.
bool HostFollower::dragEdge(const QEvent& event)
{
    if (event.type() != QEvent::MouseMove && event.type() != QEvent::MouseButtonPress)
        return false;
    const auto& mouse = static_cast<const QMouseEvent&>(event);
    if (event.type() == QEvent::MouseMove && mouse.buttons())
        return false;
    const int width = scaled(5);
    const QRect inner = m_host->rect().adjusted(width, width, -width, -width);
    Qt::Edges edges;
    if (m_isHostResizable && m_isHostResizable() && hasRoomAroundHost() &&
        edgesAt(mouse.pos(), m_host->rect(), inner))
        edges = edgesAt(mouse.pos(), m_host->rect(), inner, scaled(16));
    QWindow* const window = m_host->windowHandle();
    const bool wasAtEdge = std::exchange(m_isAtEdge, bool(edges));
    if (edges) {
        window->setCursor(cursorOfEdges(edges));
    } else if (wasAtEdge) {
        const QWidget* const child = m_host->childAt(mouse.pos());
        window->setCursor((child ? child : m_host)->cursor());
    }
    return edges && mouse.button() == Qt::LeftButton &&
           platform::startResizing(*window, edges, mouse.globalPos());
}

void HostFollower::watchWindow(const QEvent& event)
{
    if (event.type() == QEvent::Show) {
        m_isPainted = false;
        m_isCorrected = false;
        if (m_layer == BelowHost || !m_host)
            return;
        // The window is on the host's desktop and is minimised with it.
        m_window->windowHandle()->setTransientParent(m_host->window()->windowHandle());
        platform::leaveWindowList(*m_window->windowHandle());
        platform::trackPosition(m_host->window()->windowHandle());
        const platform::WindowFrames* const frames = platform::trackPosition(m_window->windowHandle());
        m_isManaged = frames;
        if (frames)
            connect(frames, &platform::WindowFrames::frameShown, this, &HostFollower::followFrame,
                    Qt::UniqueConnection);
    } else if (event.type() == QEvent::Paint && !std::exchange(m_isPainted, true)) {
        // Some window managers only notice changes after they have taken over the window.
        applyMouseRegion();
    } else if (event.type() == QEvent::WindowActivate && m_isManaged && m_host &&
               QApplication::activeWindow() == m_window) {
        // Some window managers give the focus also to windows that say that they need none.
        m_host->activateWindow();
    } else if ((event.type() == QEvent::Move || event.type() == QEvent::Resize) && event.spontaneous()) {
        correctPlace();
    }
}

// Hides the window while its host is on another workspace. Most window managers hide both, one after the
// other.
void HostFollower::followFrame(QWindow* window, bool shown)
{
    if (!m_host || m_host->window()->windowHandle() != window)
        return;
    if (shown) {
        if (std::exchange(m_isHostAway, false))
            m_follow(Reshaped);
        return;
    }
    constexpr int usualDelay = 100;
    QTimer::singleShot(usualDelay, this, [this] {
        if (!m_host || !m_host->isVisible() || !m_window->isVisible())
            return;
        QWindow* const host = m_host->window()->windowHandle();
        const platform::WindowFrames* const frames = platform::trackPosition(host);
        m_isHostAway = !frames->isFrameShown(host) && frames->isFrameShown(m_window->windowHandle());
        if (m_isHostAway)
            m_follow(Reshaped);
    });
}

// Puts the window back around the host after the window system has moved it. Qt drops a request for the place
// that it last heard of, even if the window is on its way to another one. Tries once for each place of the
// host, because the window manager may insist.
void HostFollower::correctPlace()
{
    if (m_isCorrected || !m_host || !m_window->isVisible())
        return;
    const QRect place = m_window->geometry();
    m_follow(Moved);
    m_isCorrected = m_window->geometry() != place;
}
