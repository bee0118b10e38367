#pragma once

#include "platform/Export.h"

#include <QBrush>
#include <QWidget>

// A line between groups of controls. Has its own colour or that of its theme class. Sets the widget's
// thickness to that of the line and its margins. New settings take effect when the widget is resized.
class CORVANE_EXPORT KSeparatorLine : public QWidget
{
    Q_OBJECT

public:
    KSeparatorLine(QWidget* parent, Qt::Orientation orientation);
    ~KSeparatorLine() override;

    int lineWidth() const;
    void setLineWidth(int width);
    QMargins margin() const;
    void setMargin(const QMargins& margin);
    Qt::Orientation getOrientation() const;
    void setOrientation(Qt::Orientation orientation);

    // Sets the colour that is used if the theme class has none.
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
