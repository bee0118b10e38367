#pragma once

#include "platform/Export.h"

#include <QWidget>

#include <functional>
#include <memory>

class NuvoStyleOptionShadowBorder;

// The shadow of a frameless window, its host. A mask cuts the host's corners, for example because it shows a
// web page. The shadow follows the host. With a paint method, it paints the host's corners again, so that
// they are smooth.
class CORVANE_EXPORT NuvoShadowBorderToFramelessWindow : public QWidget
{
    Q_OBJECT

public:
    // Paints the host in the rectangle. If `corners` is true, only the corners are needed, and the painter is
    // clipped to them.
    using HostPaintMethod =
        std::function<void(QPainter& painter, const QRect& host, int radius, bool corners)>;

    // Expects `radius` and shadowWidth in screen pixels.
    NuvoShadowBorderToFramelessWindow(QWidget* parent, QWidget* host, bool resizeable, int radius,
                                      int shadowWidth);
    ~NuvoShadowBorderToFramelessWindow() override;

    int radius() const;
    int shadowWidth() const;
    // Returns how much of each corner a paint method must draw, in screen pixels.
    virtual int getHostCornerAdditionDrawRadius() const;
    // Sets whether the user can resize the host by the shadow's edges.
    void setResizeable(bool resizeable);
    // Sets whether the style draws the shadow. Otherwise, this window draws it in `color`.
    void setDrawPrimitive(bool byStyle, const QColor& color);
    // Sets the function that paints the host's corners. With paintHost, it also replaces the host's own
    // painting.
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
