#pragma once

#include "platform/Export.h"

#include <QMargins>
#include <QWidget>

#include <memory>

class NuvoStyleOptionShadowBorder;
class QGradient;
class QRadialGradient;

// A translucent window around another one, its host, that shows the host's shadow and follows the host by
// itself: where it goes, how large it is, when it shows and in front of what it stands. With needResize the
// user can resize the host by the shadow's edges. Whoever owns the host creates it, mostly as the host's
// child. Without a compositing manager there are no shadows, and the window stays hidden.
class CORVANE_EXPORT NuvoShadowBorder : public QWidget
{
    Q_OBJECT

public:
    enum PaintingMethod {
        NormalShadow,     // by the style, as strips
        RingShadow,       // by the style, as rings
        DropShadow,       // blurred
        ThemeShadowBorder // as gradients; the mouse doesn't see it
    };
    enum DropShadowType { ToolTipShadow, PanelShadow, PopupShadow, WindowShadow };
    // An edge of the host, as the number by which it is asked to resize there.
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

    // Null leaves it without a host. One that shows already gets its shadow by reset().
    void attachHost(QWidget* host);
    QWidget* host() const;
    // The nearest ancestor that isn't a shadow itself.
    QWidget* dominantParent() const;

    // In pixels of the screen, as all lengths here. Without a drop shadow it is the shadow's depth.
    void setBorderThickness(int thickness);
    int borderThickness() const;
    void setRadius(int radius);
    int radius() const;
    // An invalid colour takes the line around the host away.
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
    // The shadow is painted onto the corners of an opaque host too.
    void setNeedShadowGrabToHostCorner(bool need);
    bool needShadowGrabToHostCorner() const;
    // The host's own corners are cut off, and the shadow paints them.
    void setCornerShrinkedHost(bool shrinked);
    void setCornerShrinkedHostBackgroundColor(const QColor& color);
    void setCornerShrinkedHostBorderColor(const QColor& color);
    void setHostShrinkMargins(const QMargins& margins);

    // Pieces in the host's corners, so deep, which hide while the user resizes the host.
    void setCornersInstrusion(int depth);
    int cornersInstrusion() const;
    bool allowDisplayInstrusion() const;
    void setCornerIntrudedGradient(Qt::Corner corner, const QRadialGradient& gradient, bool customised);
    QGradient cornerIntrudedGradient(Qt::Corner corner) const;
    void setReExposeIntrusionDelay(int milliseconds);
    int reExposeIntrusionDelayMSecs() const;

    void setPaintingMethod(PaintingMethod method);
    PaintingMethod paintingMethod() const;
    // The size of the drop shadow.
    void setFundamentalStyle(DropShadowType type);
    void setFundamentalShadowColor(const QColor& color);
    void setFundamentalShadowOffset(int x, int y);
    void setFundamentalShadowWidth(int width);
    // Radius, border, colour and offset come from this class, also after a change of the skin.
    void setBorderThemeClass(const QString& themeClass);
    QString borderThemeClass() const;
    // Paints nothing that can be seen, and still takes the mouse.
    void setTranslucentMode(bool translucent);
    bool translucentMode() const;
    // Keeps what has been painted for the next time.
    void enableCachedDraw(bool enable);

    void setNeedResize(bool need);
    bool needResize() const;
    void setNeedCheckWinState(bool need);
    bool needCheckWinState() const;
    void setForceHide(bool hide);
    // Directly below the parent's window, also where that isn't the host.
    void setRetainZOrderToParent(bool retain);
    TYPE_BORDER getHoverType() const;

    // Lays the shadow out anew on the next pass of the event loop.
    void reset();
    void delayHandleShowEvent();
    bool hasDelayedShowingFlag() const;
    // From now on the caller shows the shadow himself.
    void clearDelayedShowingFlag();

    // What only the owner of a main window notices.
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
    // Where the shadow window goes around a host there.
    virtual QRect rectFromHost(const QRect& host);
    // Renews what the geometry follows from, before the shadow is laid out anew.
    virtual void resetGeometryProperties();
    virtual void resetPaintingMethodStyleOptions();
    virtual void processOnHostFirstShown();
    virtual bool isNeedHide() const;
    // True when the user can't close the shadow window.
    virtual bool ingoreShadowClose() const;

    // Follows the host. With force, also renews a shape that looks up to date.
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
