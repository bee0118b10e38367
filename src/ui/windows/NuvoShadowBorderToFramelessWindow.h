#pragma once

#include "platform/Export.h"

#include <QWidget>

#include <functional>
#include <memory>

class NuvoStyleOptionShadowBorder;

// The shadow of a frameless window whose corners are cut round by a mask, such as one that shows a web page.
// It follows the window, its host, by itself. With a paint method of the host it paints the host's corners
// once more, so that they look smooth.
class CORVANE_EXPORT NuvoShadowBorderToFramelessWindow : public QWidget
{
    Q_OBJECT

public:
    // Paints the host in the rectangle. For its corners only when the last argument is true: the painter is
    // clipped to them then.
    using HostPaintMethod =
        std::function<void(QPainter& painter, const QRect& host, int radius, bool corners)>;

    // The lengths are in pixels of the screen.
    NuvoShadowBorderToFramelessWindow(QWidget* parent, QWidget* host, bool resizeable, int radius,
                                      int shadowWidth);
    ~NuvoShadowBorderToFramelessWindow() override;

    int radius() const;
    int shadowWidth() const;
    // A paint method that is asked for the host's corners needs to draw no more of each.
    virtual int getHostCornerAdditionDrawRadius() const;
    // Whether the user can resize the host by the shadow's edges.
    void setResizeable(bool resizeable);
    // The style draws the shadow, or this window itself in the colour.
    void setDrawPrimitive(bool byStyle, const QColor& color);
    // With paintHost the method also replaces the host's own painting.
    void registerHostPaintMethod(HostPaintMethod method, bool paintHost);

    void setVisible(bool visible) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

protected:
    virtual void initStyleOption(NuvoStyleOptionShadowBorder& option) const;

    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private Q_SLOTS:
    void onDelayInitGeometry();
    void onDelayDrawHostCorner();

private:
    void follow(int change);
    QRect hostArea() const;
    void resetGeometry();
    void resetHostMask();
    void resetShape();
    void refreshHostCornerPath();
    bool handleHostPaintEvent();
    void drawByStyle(QPainter* painter);
    void drawCustom(QPainter& painter) const;

    struct Private;
    const std::unique_ptr<Private> d;
};
