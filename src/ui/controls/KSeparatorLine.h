#pragma once

#include "platform/Export.h"

#include <QBrush>
#include <QWidget>

// A line between groups of controls, in the colour of its theme class or in its own. It fixes its height, or
// a vertical one its width, to the line and its margins.
class CORVANE_EXPORT KSeparatorLine : public QWidget
{
    Q_OBJECT

public:
    KSeparatorLine(QWidget* parent, Qt::Orientation orientation);
    ~KSeparatorLine() override;

    // These take effect when the widget is resized the next time.
    int lineWidth() const;
    void setLineWidth(int width);
    QMargins margin() const;
    void setMargin(const QMargins& margin);
    Qt::Orientation getOrientation() const;
    void setOrientation(Qt::Orientation orientation);

    // For a class that the theme has no line for.
    void setLineColor(const QColor& color);
    void setLineBrush(const QBrush& brush);

protected:
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void updateLineRect();

    QMargins m_margin;
    QBrush m_lineBrush{QColor(229, 229, 229)};
    QRect m_lineRect;
    int m_lineWidth;
    Qt::Orientation m_orientation;
};
