#pragma once

#include <QColor>
#include <QProgressBar>

// A progress bar that is an arc with the percentage in its centre.
class CefLoadingRoundProgressBar : public QProgressBar
{
    Q_OBJECT
public:
    explicit CefLoadingRoundProgressBar(QWidget* parent = nullptr);

    void setLineWidth(int width);
    // Sets where the arc starts and how long it is, in degrees as for QPainter: 0 is at three o'clock, a
    // negative `span` runs clockwise.
    void setAngles(int start, int span);
    void setColors(const QColor& track, const QColor& arc);

    QString text() const override;

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    double fraction() const;

    int m_lineWidth = 8;
    int m_startAngle = -90;
    int m_spanAngle = -360;
    QColor m_trackColor{91, 135, 234, 51};
    QColor m_arcColor{65, 127, 249};
};
