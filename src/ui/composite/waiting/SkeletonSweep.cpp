/*
 * Drives the highlight with three timers: one delays the start, one moves the highlight step by
 * step, and one makes the pause after a pass. step() switches from moving to pausing, and the end
 * of the pause starts the steps again. Starting and showing may come in either order, since both
 * lead to onShown(), which needs a started animation and a visible widget.
 */
#include "ui/composite/waiting/SkeletonSweep.h"

#include <QPainter>
#include <QWidget>

namespace {

constexpr int StepInterval = 41;
constexpr int UsualRest = 600;
constexpr double Slowest = 1;
constexpr double Fastest = 10;
constexpr double UsualSpeedLevel = 4.5;

} // namespace

SkeletonSweep::SkeletonSweep(QWidget* widget)
    : m_widget(widget)
    , m_speedLevel(UsualSpeedLevel)
{
    m_delay.setSingleShot(true);
    m_steps.setInterval(StepInterval);
    m_rest.setSingleShot(true);
    m_rest.setInterval(UsualRest);
    QObject::connect(&m_steps, &QTimer::timeout, widget, [this] { step(); });
    QObject::connect(&m_rest, &QTimer::timeout, &m_steps, qOverload<>(&QTimer::start));
    QObject::connect(&m_delay, &QTimer::timeout, widget, [this] { start(0); });
}

void SkeletonSweep::start(int delay)
{
    if (delay > 0) {
        m_delay.start(delay);
        return;
    }
    m_isStarted = true;
    onShown();
}

void SkeletonSweep::stop()
{
    m_isStarted = false;
    m_delay.stop();
    onHidden();
    move(-m_widget->width());
}

void SkeletonSweep::onShown()
{
    // During a pause the steps must not start, or the pause would be cut short.
    if (m_isStarted && m_widget->isVisible() && !m_rest.isActive())
        m_steps.start();
}

void SkeletonSweep::onHidden()
{
    m_steps.stop();
    // A pause left running would restart the steps on a hidden widget.
    m_rest.stop();
}

void SkeletonSweep::step()
{
    // For a width of 650 and level 4.5, m_step is 650 / 6.5 = 100. The position goes from -650 to
    // 550 in 12 steps, and the 13th tick begins the pause.
    if (m_position + m_step < m_widget->width()) {
        move(m_position + m_step);
        return;
    }
    m_steps.stop();
    m_rest.start();
    move(-m_widget->width());
}

void SkeletonSweep::move(double position)
{
    m_position = position;
    m_widget->update();
}

void SkeletonSweep::onResized()
{
    m_position = -m_widget->width();
    updateStep();
}

void SkeletonSweep::updateStep()
{
    m_step = m_widget->width() / (Fastest - m_speedLevel + 1);
}

void SkeletonSweep::setSpeedLevel(double level)
{
    if (level < Slowest || level > Fastest)
        return;
    m_speedLevel = level;
    updateStep();
}

void SkeletonSweep::setRest(int milliseconds)
{
    if (milliseconds >= 1)
        m_rest.setInterval(milliseconds);
}

void SkeletonSweep::paint(QPainter& painter) const
{
    // At position -width the gradient ends at the widget's left edge, so the parked highlight is
    // invisible.
    QLinearGradient highlight(m_position, 0, m_position + m_widget->width(), 0);
    highlight.setColorAt(0, Qt::transparent);
    highlight.setColorAt(0.5, m_color);
    highlight.setColorAt(1, Qt::transparent);
    painter.fillRect(m_widget->rect(), highlight);
}
