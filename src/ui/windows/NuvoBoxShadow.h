#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QMargins>
#include <QObject>

#include <memory>

class QPainter;
class QWidget;

// A shadow that a window paints inside its own edges, around its visible frame. The values of the shadow's
// theme class have priority over those that are set. Lengths are in screen pixels.
class CORVANE_EXPORT NuvoBoxShadow : public QObject
{
    Q_OBJECT

public:
    NuvoBoxShadow(QObject* parent, int offsetX, int offsetY, int blur, const QColor& color, int spread);
    ~NuvoBoxShadow() override;

    int offsetX() const;
    int offsetY() const;
    void setOffset(int x, int y);
    int blur() const;
    void setBlur(int blur);
    int spread() const;
    void setSpread(int spread);
    // Returns the radius of the frame's corners.
    int radius() const;
    void setRadius(int radius);
    QColor color() const;
    void setColor(const QColor& color);
    // Sets which sides have a shadow.
    void setShadowBorder(bool left, bool top, bool right, bool bottom);

    // Returns the space that the shadow takes, which is 0 while the window is maximised or full screen.
    virtual QMargins shadowMargins() const;
    // Returns the frame's rectangle in a window with the given rectangle.
    virtual QRect caculateClientRect(const QRect& window) const;
    // Returns the size of a window around a frame of the given size.
    virtual QSize caculateSize(const QSize& frame) const;
    virtual void draw(QPainter* painter, const QRect& window) const;

    // Makes the shadow a part of the window, which then paints it below everything else. Without a
    // compositing manager, the window is cut to its frame instead.
    void initFrame(QWidget* window);

    bool eventFilter(QObject* watched, QEvent* event) override;

protected:
    // Returns the margins that the blur takes, without offset and spread.
    QMargins blurMargins() const;

private:
    void resetWindowShape();

    struct Private;
    const std::unique_ptr<Private> d;
};
