#pragma once

#include <QColor>
#include <QTimer>

class QPainter;
class QWidget;

// The highlight that repeatedly crosses a skeleton from left to right. It moves only while its widget is
// visible.
class SkeletonSweep
{
public:
    explicit SkeletonSweep(QWidget* widget);

    // Starts the animation after `delay` milliseconds. The widget may still be hidden.
    void start(int delay);
    void stop();
    void step();

    void onResized();
    void onShown();
    void onHidden();

    // Sets the speed from 1 to 10. Other values are ignored.
    void setSpeedLevel(double level);
    void setRest(int milliseconds);
    void setColor(const QColor& color) { m_color = color; }
    void paint(QPainter& painter) const;

private:
    void move(double position);
    void updateStep();

    QWidget* const m_widget;
    QTimer m_delay;
    QTimer m_steps;
    QTimer m_rest;
    QColor m_color;
    double m_speedLevel;
    double m_position = 0;
    double m_step = 0;
    bool m_isStarted = false;
};
