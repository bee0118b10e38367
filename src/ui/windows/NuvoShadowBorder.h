#pragma once

#include "platform/Export.h"

#include <QMargins>
#include <QWidget>

#include <memory>

class NuvoStyleOptionShadowBorder;
class QGradient;
class QRadialGradient;

// A translucent window around another one, its host, that shows the host's shadow. It follows the host's
// position, size, visibility and place in the stack of windows. With needResize, the user can resize the host
// by the shadow's edges. Usually a child of the host. Without a compositing manager, it is a plain frame, or
// hidden if it doesn't resize the host.
class CORVANE_EXPORT NuvoShadowBorder : public QWidget
{
    Q_OBJECT

public:
    enum PaintingMethod {
        NormalShadow,     // painted by the style as strips
        RingShadow,       // painted by the style as rings
        DropShadow,       // blurred
        ThemeShadowBorder // painted as gradients, ignores the mouse
    };
    enum DropShadowType { ToolTipShadow, PanelShadow, PopupShadow, WindowShadow };
    // An edge or corner of the host.
    enum TYPE_BORDER {
        NoBorder = 0,
        LeftBorder = 0xF001,
        RightBorder = 0xF002,
        TopBorder = 0xF003,
        TopLeftBorder = 0xF004,
        TopRightBorder = 0xF005,
        BottomBorder = 0xF006,
        BottomLeftBorder = 0xF007,
        BottomRightBorder = 0xF008
    };

    NuvoShadowBorder(QWidget* host, QWidget* parent, bool needResize, int thickness,
                     const char* windowClassName = nullptr);
    ~NuvoShadowBorder() override;

    // Sets the host, or removes it if `host` is null. If the host is already visible, call reset()
    // afterwards.
    void attachHost(QWidget* host);
    QWidget* host() const;
    // Returns the nearest ancestor that isn't a shadow, or null.
    QWidget* dominantParent() const;

    // Sets the shadow's depth in screen pixels. Ignored by drop shadows.
    void setBorderThickness(int thickness);
    int borderThickness() const;
    void setRadius(int radius);
    int radius() const;
    // Sets the colour of the line around the host. An invalid colour removes the line.
    void setActiveBorderColor(const QColor& color);
    QColor activeBorderColor() const;
    void setShadowStarterColor(const QColor& color);
    QColor shadowStarterColor() const;
    void setShadowOffset(const QPoint& offset);
    QPoint shadowOffset() const;
    void setColorMultiplier(float multiplier);
    double colorMultiplier() const;
    void setBiasFlag(bool bias);
    bool biasFlag() const;
    void setNeedShadowStackMode(bool need);
    bool needShadowStackMode() const;
    void setNeedShadowOverlapBorder(bool need);
    bool needShadowOverlapBorder() const;
    // Sets whether the shadow is also painted on the corners of an opaque host.
    void setNeedShadowGrabToHostCorner(bool need);
    bool needShadowGrabToHostCorner() const;
    // Sets whether the host's corners are cut off and painted by the shadow.
    void setCornerShrinkedHost(bool shrinked);
    void setCornerShrinkedHostBackgroundColor(const QColor& color);
    void setCornerShrinkedHostBorderColor(const QColor& color);
    void setHostShrinkMargins(const QMargins& margins);

    // Sets the size of the pieces that the shadow paints in the host's corners. They are hidden while the
    // user resizes the host.
    void setCornersInstrusion(int depth);
    int cornersInstrusion() const;
    bool allowDisplayInstrusion() const;
    void setCornerIntrudedGradient(Qt::Corner corner, const QRadialGradient& gradient, bool customised);
    QGradient cornerIntrudedGradient(Qt::Corner corner) const;
    void setReExposeIntrusionDelay(int milliseconds);
    int reExposeIntrusionDelayMSecs() const;

    void setPaintingMethod(PaintingMethod method);
    PaintingMethod paintingMethod() const;
    // Sets the size of the drop shadow.
    void setFundamentalStyle(DropShadowType type);
    void setFundamentalShadowColor(const QColor& color);
    void setFundamentalShadowOffset(int x, int y);
    void setFundamentalShadowWidth(int width);
    // Takes radius, border, colour and offset from the theme class, again after each change of the skin.
    void setBorderThemeClass(const QString& themeClass);
    QString borderThemeClass() const;
    // Sets whether the shadow is invisible but still gets the mouse.
    void setTranslucentMode(bool translucent);
    bool translucentMode() const;
    // Sets whether the painted shadow is stored and reused.
    void enableCachedDraw(bool enable);

    void setNeedResize(bool need);
    bool needResize() const;
    void setNeedCheckWinState(bool need);
    bool needCheckWinState() const;
    void setForceHide(bool hide);
    // Sets whether the shadow is always directly below the parent's window, instead of the host's.
    void setRetainZOrderToParent(bool retain);
    TYPE_BORDER getHoverType() const;

    // Updates the shadow's geometry on the next pass of the event loop.
    void reset();
    void delayHandleShowEvent();
    bool hasDelayedShowingFlag() const;
    // Stops the shadow from showing automatically. The caller must show it.
    void clearDelayedShowingFlag();

    // Updates the shadow. Call when the application is activated without a window manager.
    void notifyAppActivation();
    void notifyExitingMaximized();
    void notifyRestoredWinState();
    void notifySnapState(bool snapped);

    void setVisible(bool visible) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

Q_SIGNALS:
    void intrusionExposeChanged(bool exposed);
    void geometryReset(const QRect& geometry);

protected:
    virtual void initStyleOption(NuvoStyleOptionShadowBorder& option) const;
    virtual void onFirstShown();
    // Returns the rectangle of the shadow window for a host with the given rectangle.
    virtual QRect rectFromHost(const QRect& host);
    // Called before the geometry is updated, to renew the values that it depends on.
    virtual void resetGeometryProperties();
    virtual void resetPaintingMethodStyleOptions();
    virtual void processOnHostFirstShown();
    virtual bool isNeedHide() const;
    // Returns whether closing the shadow window closes its host instead.
    virtual bool ingoreShadowClose() const;

    // Moves the shadow to its host. Set `force` to renew its shape even if it seems up to date.
    void resetGeometry(bool force);

    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void closeEvent(QCloseEvent* event) override;

private Q_SLOTS:
    void onDelayedShow();
    void onReExposeIntrusion();
    void onThemeSkinChanged();
    void onHostOpacityChanged(qreal opacity);

private:
    class DropShadowHelper;
    struct Private;

    template<typename Value>
    bool change(Value NuvoStyleOptionShadowBorder::*member, const Value& value);
    void layOutAgain();
    void ensureDropShadowHelper();

    void follow(int change);
    void connectWinHostAttributeSignals();
    void disconnectWinHostAttributeSignals();
    void followHostState(Qt::WindowStates oldState);
    bool needRetainZOrderToParent() const;
    void retainZOrder();

    QMargins shadowMargins() const;
    QRect geometryAround(const QRect& host);
    QRect hostAreaIn(const QRect& geometry, const QRect& host) const;
    bool doUpdateRegionProps(const QRect& geometry, const QRect& hostArea);
    void resetShape(const QRect& geometry, const QRect& hostArea);
    void shrinkHost();
    void resetMouseRegion();
    QRegion innerChildWidgets() const;

    void clipOutHost(QPainter* painter) const;
    void drawRightAngleHostBackground(QPainter* painter) const;

    const std::unique_ptr<Private> d;
};
