#pragma once

#include "platform/Export.h"

#include <QMargins>
#include <QPointer>
#include <QRegion>
#include <QWidget>

#include <functional>

class QPainter;

// Returns whether a shadow can be shown. It can't if the desktop doesn't let programs place their windows.
// Without a compositing manager, there is only a plain frame, for shadows that resize their host.
CORVANE_PART_EXPORT bool canShowShadow(bool resizesHost);
CORVANE_PART_EXPORT bool isPlainFrame();
// Returns the visible part of the shadow's rectangle.
QRegion shadowRegion(const QRect& shadow, const QRect& host);
void drawPlainFrame(QPainter* painter, const QRect& rect);

// Makes the widget a window that accompanies another one. It never gets the focus and isn't in lists of
// windows.
void initShadowWindow(QWidget* shadow);

// Returns whether the window manager ignores the window, as it does with menus and their shadows.
bool isUnmanaged(const QWidget* window);

// Keeps a window, such as a shadow, at the place of another one, its host. Hides the window with the host and
// reports the host's other changes. Owned by the window that follows. GUI thread only.
class CORVANE_PART_EXPORT HostFollower final : public QObject
{
public:
    enum Change {
        Moved,
        Reshaped, // the host's size or state has changed, or the look of shadows
        Activated,
        Deactivated,
        Shown // reported a moment later, because the window system must know the host first
    };
    // The place of a window in relation to its host. A window above its host is minimised with the host and
    // must leave a hole for it. A window below its host is independent.
    enum Layer { AboveHost, BelowHost };

    HostFollower(QWidget* window, Layer layer, std::function<void(Change)> follow);
    ~HostFollower() override;

    QWidget* host() const { return m_host; }
    void setHost(QWidget* host);
    // Sets the function that returns whether the user can resize the host with the mouse at the window. If
    // the desktop doesn't let programs place the window, the host's own edges are used.
    void setHostResizable(std::function<bool()> isResizable) { m_isHostResizable = std::move(isResizable); }
    // Returns the host's rectangle on the screen.
    QRect hostGeometry() const;
    // Returns whether the host is neither minimised, maximised, full screen nor on another workspace.
    bool hasRoomAroundHost() const;

    // Puts the window around the host and shows it, or hides it if that isn't possible. Returns whether it is
    // visible.
    bool surroundHost(const QMargins& margins, bool resizesHost);
    // Prepares the window. Call before it is shown. Returns false if it must not be shown.
    bool prepareToShow(bool resizesHost);
    // Limits the mouse's clicks and moves to that region of the window.
    void setMouseRegion(const QRegion& region);

    // Reports the host as shown on the next pass of the event loop.
    void followSoon();
    bool isFollowingSoon() const { return m_isFollowingSoon; }
    // Stops reporting that the host is shown.
    void ignoreShowing() { m_isFollowingSoon = true; }

private:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void watchHost(const QEvent& event);
    void watchWindow(const QEvent& event);
    void correctPlace();
    void watchHostWindow();
    bool dragEdge(const QEvent& event);
    void applyMouseRegion() const;
    void followFrame(QWindow* window, bool shown);

    QWidget* const m_window;
    const Layer m_layer;
    const std::function<void(Change)> m_follow;
    std::function<bool()> m_isHostResizable;
    QPointer<QWidget> m_host;
    QPointer<QWidget> m_hostWindow; // the window that contains the host, if that isn't a window
    QRegion m_mouseRegion;
    bool m_hasMouseRegion = false;
    bool m_isAtEdge = false;    // whether the mouse is at an edge by which it can resize the host
    bool m_isPainted = false;   // whether the window was painted since it was last shown
    bool m_isCorrected = false; // whether its place was corrected since it was shown or the host last moved
    bool m_isFollowingSoon = false;
    bool m_isManaged = false;  // whether a window manager can give the window the focus
    bool m_isHostAway = false; // whether the window manager hides the host, but not the window
};
