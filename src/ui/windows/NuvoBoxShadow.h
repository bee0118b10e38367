#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QMargins>
#include <QObject>

#include <memory>

class QPainter;
class QWidget;

// The shadow that a window keeps inside its own edges, around its visible frame. What the caller says counts
// where the theme class, that of the shadow itself, says nothing. Lengths are in pixels of the screen.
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
    // Of the frame's corners.
    int radius() const;
    void setRadius(int radius);
    QColor color() const;
    void setColor(const QColor& color);
    // The sides that have a shadow.
    void setShadowBorder(bool left, bool top, bool right, bool bottom);

    // Null while the window that it was given to is maximised.
    virtual QMargins shadowMargins() const;
    // The frame in a window with that rectangle.
    virtual QRect caculateClientRect(const QRect& window) const;
    // Of the window around a frame of that size.
    virtual QSize caculateSize(const QSize& frame) const;
    virtual void draw(QPainter* painter, const QRect& window) const;

    // From now on the window has this shadow below everything that it paints itself. Without a compositing
    // manager it ends where its frame does.
    void initFrame(QWidget* window);

    bool eventFilter(QObject* watched, QEvent* event) override;

protected:
    // As far as the shadow fades, whatever its offset and spread.
    QMargins blurMargins() const;

private:
    void resetWindowShape();

    struct Private;
    const std::unique_ptr<Private> d;
};
