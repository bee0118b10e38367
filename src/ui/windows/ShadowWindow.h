#pragma once

#include <QMargins>
#include <QPointer>
#include <QRegion>
#include <QWidget>

#include <functional>

class QPainter;

// Returns whether a shadow can be shown: not where windows go where they want. Where they can't be
// translucent, there is only a plain frame, for a shadow by whose edges the user resizes its host.
bool canShowShadow(bool resizesHost);
bool isPlainFrame();
// Returns the part of the shadow's rectangle that shows something.
QRegion shadowRegion(const QRect& shadow, const QRect& host);
void drawPlainFrame(QPainter* painter, const QRect& rect);

// Makes the widget a window that only accompanies another one: it never takes the focus, nor a place in lists
// of windows.
void initShadowWindow(QWidget* shadow);

// Returns whether the window manager leaves the window alone, as it does with menus and their shadows.
bool isUnmanaged(const QWidget* window);

// Keeps a window that accompanies another one, its host, at the host's place. Hides the window with the host
// and reports what else happens to the host. The accompanying window owns it. GUI thread only.
class HostFollower final : public QObject
{
public:
    enum Change {
        Moved,
        Reshaped, // has another size or state, or shadows look different now
        Activated,
        Deactivated,
        Shown // shown a moment ago, since the window system must know the host first
    };
    // The place of the following window. A window above its host is minimised with it and must leave a hole
    // for it; a window below its host is independent.
    enum Layer { AboveHost, BelowHost };

    HostFollower(QWidget* window, Layer layer, std::function<void(Change)> follow);
    ~HostFollower() override;

    QWidget* host() const { return m_host; }
    void setHost(QWidget* host);
    // Returns the host's rectangle on the screen.
    QRect hostGeometry() const;
    // Returns whether there can be something around the host: it isn't minimised, maximised or full screen.
    bool hasRoomAroundHost() const;

    // Puts the window around the host and shows it, or hides it where it can't be. Returns whether it shows.
    bool surroundHost(const QMargins& margins, bool resizesHost);
    // To be called before the window shows. Returns false if it must not.
    bool prepareToShow(bool resizesHost);
    // The mouse reaches the window only in the region.
    void setMouseRegion(const QRegion& region);

    // Reports the host as shown on the next pass of the event loop.
    void followSoon();
    bool isFollowingSoon() const { return m_isFollowingSoon; }
    // Reports the host as shown no more.
    void ignoreShowing() { m_isFollowingSoon = true; }

private:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void watchHost(const QEvent& event);
    void watchWindow(const QEvent& event);
    void watchHostWindow();
    void applyMouseRegion() const;

    QWidget* const m_window;
    const Layer m_layer;
    const std::function<void(Change)> m_follow;
    QPointer<QWidget> m_host;
    QPointer<QWidget> m_hostWindow; // of a host that isn't a window itself
    QRegion m_mouseRegion;
    bool m_hasMouseRegion = false;
    bool m_isPainted = false; // since it was shown last
    bool m_isFollowingSoon = false;
};
