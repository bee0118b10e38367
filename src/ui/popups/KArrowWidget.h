#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QWidget>

// A small bubble with an arrow that points at something. The bubble contains a widget of the caller. It is
// hidden when the mouse is pressed anywhere, or when it loses the focus.
class CORVANE_EXPORT KArrowWidget : public QWidget
{
    Q_OBJECT

public:
    // The edge of the bubble that has the arrow.
    enum ArrowDirection { ArrowUp, ArrowLeft, ArrowRight, ArrowDown };

    explicit KArrowWidget(QWidget* parent = nullptr,
                          Qt::WindowFlags flags = Qt::Popup | Qt::FramelessWindowHint);

    void setCenterWidget(QWidget* widget);
    void setArrowDirection(ArrowDirection direction);
    void setBackgroundColor(const QColor& color);
    void setBorderColor(const QColor& color);
    void setShadowEffectColor(const QColor& color);

    // Returns the distance from the start of the edge to the arrow, in screen pixels.
    int getStartOffset() const { return m_startOffset; }
    void setStartPos(int offset) { m_startOffset = offset; }
    int getTriangleWidth() const { return m_arrowSize.width(); }
    int getTriangleHeight() const { return m_arrowSize.height(); }
    void setTriangleInfo(int width, int height) { m_arrowSize = QSize(width, height); }
    // Returns the width of the shadow around the bubble, in design pixels.
    int getShadowWidth() const { return m_shadowWidth; }
    void setShadowWidth(int width) { m_shadowWidth = width; }
    int getBlurRadius() const;

protected:
    // Adds the arrow's points to `polygon` and sets `rect` to the bubble's body.
    virtual void getDrawPath(QPolygon& polygon, QRect& rect) const;
    void refreshContentMargine();

    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    QSize m_arrowSize;
    int m_startOffset;
    int m_shadowWidth = 15;
    ArrowDirection m_direction = ArrowUp;
    QColor m_background;
    QColor m_border;
};
