/*
 * Moves the shown share of a progress widget towards its value, or sweeps a shape along the track
 * while it waits. Both use the one animation object, so at most one of them runs, and roamingState
 * decides which. follow() leaves a sweep alone; stopWaiting() marks it as the last, and
 * onProgressingAnimFinish() then chooses between another sweep, a return to follow() and the
 * delayed end notice. A share below 1 withdraws that notice.
 */
#include "ui/controls/NuvoProgressWidgetPrivate.h"

#include <QEvent>

#include <cmath>
#include <limits>

// Animations of the progress and of the roaming shape.

namespace {

constexpr int QuickFollowDuration = 500;
constexpr int SlowFollowDuration = 5000;

} // namespace

bool NuvoProgressWidget::isRoaming() const
{
    return d->roamingState != RS_None && d->waitingAnimation != WA_None;
}

// Stops first because a running QPropertyAnimation refuses a new target or property name. The
// duration can be a quotient that a tiny speed pushes beyond int, where the conversion would be
// undefined, so it is capped before the cast.
void NuvoProgressWidget::Private::animate(const QByteArray& property, double duration,
                                          QEasingCurve::Type easing, double from, double to)
{
    animation.stop();
    animation.setTargetObject(q);
    animation.setPropertyName(property);
    animation.setDuration(int(qMin(duration, double(std::numeric_limits<int>::max()))));
    animation.setEasingCurve(easing);
    animation.setStartValue(from);
    animation.setEndValue(to);
    animation.start();
}

void NuvoProgressWidget::Private::follow()
{
    const double share = q->percentageValue();
    if (share < 1)
        q->withdrawDisplayEnd();
    if (roamingState == RS_RestartRoaming && share > 0)
        roamingState = RS_None; // progress began before the sweep did
    // A sweep is not cut off here. Its last finish reaches stopWaiting(true), which clears the
    // state and calls follow() again for a share above 0.
    if (roamingState != RS_None)
        return;

    const bool isThere = qFuzzyCompare(displayPercentage, share);
    if (progressingAnimation == PA_QuickFollow) {
        animate(propDisplayPercentage(), QuickFollowDuration, QEasingCurve::OutQuart, displayPercentage,
                share);
    } else if (progressingAnimation == PA_SlowFollow && !isThere) {
        // From 0.2 to 0.5 at a speed of 0.0001 takes 3000 ms. Without a speed it is 5000 ms, and a
        // full share takes 500 ms.
        double duration = SlowFollowDuration;
        if (share >= 1)
            duration = QuickFollowDuration;
        else if (slowFollowSpeed > 0)
            duration = std::abs(share - displayPercentage) / slowFollowSpeed;
        animate(propDisplayPercentage(), duration, QEasingCurve::Linear, displayPercentage, share);
    } else {
        showValue();
    }
}

void NuvoProgressWidget::Private::showValue()
{
    const double share = q->percentageValue();
    if (share < 1)
        q->withdrawDisplayEnd();
    if (roamingState == RS_None)
        animation.stop();
    else if (share > 0)
        return q->stopWaiting(false);
    displayPercentage = share;
    // No animation finishes on this path, so the end notice is started here.
    if (share >= 1)
        q->delayInformDisplayEnd();
    if (animation.state() != QAbstractAnimation::Running)
        waitAgain();
    q->update();
}

void NuvoProgressWidget::Private::waitAgain()
{
    if (waitingAnimation != WA_None && q->isVisible() && q->isWaiting())
        q->startWaiting();
}

void NuvoProgressWidget::startWaiting()
{
    if (d->roamingState != RS_RestartRoaming)
        d->roamingState = RS_RoamingOnWait;
    d->roam();
}

void NuvoProgressWidget::Private::roam()
{
    constexpr double usualSpeed = 0.0008;
    const bool isSteady = waitingAnimation == WA_LinearRoaming;
    // Just the linear look resumes midway: from 0.6 at 0.0008 per ms, the remaining 0.4 takes 500
    // ms, while a full sweep takes 1250 ms.
    const double start = isSteady && roamingState == RS_RestartRoaming ? restartProgress : 0.0;
    if (q->isWaiting())
        displayPercentage = 0;
    if (roamingState == RS_RestartRoaming)
        roamingState = RS_RoamingOnWait;
    else if (roamingState == RS_RoamingForDelay)
        roamingState = RS_DelayedRoaming;
    // A sweep without duration would end inside start() and begin the next one there, endlessly.
    const double duration = qMax(1.0, (1 - start) / (roamSpeed > 0 ? roamSpeed : usualSpeed));
    animate(propRoamingProgress(), duration, isSteady ? QEasingCurve::Linear : QEasingCurve::OutCubic, start,
            1.0);
}

void NuvoProgressWidget::stopWaiting(bool immediately)
{
    const bool isSweeping =
        isRoaming() && d->animation.state() == QAbstractAnimation::Running && d->roamingProgress < 1;
    // With no sweep under way, nothing would finish and bring control back, so the value is taken
    // up at once.
    if (immediately || !isSweeping) {
        d->animation.stop();
        d->roamingState = RS_None;
        if (percentageValue() > 0)
            d->follow();
        update();
        return;
    }
    if (d->roamingState == RS_RoamingForDelay || d->roamingState == RS_DelayedRoaming)
        return;
    // If it is too late to shorten the shape in this sweep, another one follows.
    const double length = waitingAnimationShapePercentage();
    // With a length of 0.3 the limit is 0.7: at 0.5 the present sweep becomes the last, at 0.8
    // roam() runs one more, which becomes the last.
    d->roamingState = length > 0 && d->roamingProgress > 1 - length ? RS_RoamingForDelay : RS_DelayedRoaming;
    update();
}

void NuvoProgressWidget::onProgressingAnimFinish()
{
    const bool goesOn = d->roamingState == RS_RoamingOnWait || d->roamingState == RS_RestartRoaming;
    if (d->roamingState == RS_RoamingForDelay || (goesOn && isWaiting()))
        return d->roam();
    if (d->roamingState != RS_None) {
        stopWaiting(true);
    } else if (d->progressingAnimation == PA_SlowFollow &&
               !qFuzzyCompare(d->displayPercentage, percentageValue())) {
        d->follow();
    } else if (d->displayPercentage >= 1 && percentageValue() >= 1) {
        delayInformDisplayEnd();
    }
    // Picks up a wait that set in meanwhile, for instance during the last sweep.
    d->waitAgain();
}

int NuvoProgressWidget::informingDisplayEndDelayMSecs() const
{
    return 500;
}

double NuvoProgressWidget::waitingAnimationShapePercentage() const
{
    return 0.3;
}

double NuvoProgressWidget::waitingTickedRoamTailSpeedScaler() const
{
    return 2.0;
}

void NuvoProgressWidget::delayInformDisplayEnd()
{
    // Starting a running QTimer begins its delay anew, so repeated calls postpone the notice.
    d->displayEnd.start(informingDisplayEndDelayMSecs());
}

void NuvoProgressWidget::withdrawDisplayEnd()
{
    d->displayEnd.stop();
}

double NuvoProgressWidget::displayPercentage() const
{
    return d->displayPercentage;
}

double NuvoProgressWidget::displayPercentageValue() const
{
    return d->displayPercentage;
}

void NuvoProgressWidget::setDisplayPercentage(double percentage)
{
    d->set(d->displayPercentage, percentage);
}

NuvoProgressWidget::RoamingState NuvoProgressWidget::roamingState() const
{
    return d->roamingState;
}

double NuvoProgressWidget::roamingProgress() const
{
    return d->roamingProgress;
}

void NuvoProgressWidget::setRoamingProgress(double progress)
{
    d->roamingProgress = progress;
    // The position is stored on each tick, but with 3 ticks per frame just every third one
    // repaints. The divisor must not be 0, which setRoamingTicksPerFrame() ensures by its minimum
    // of 1.
    if (++d->roamingTicks % d->roamingTicksPerFrame == 0 && isVisible())
        update();
}

void NuvoProgressWidget::setRoamingTicksPerFrame(int ticks)
{
    d->roamingTicksPerFrame = qMax(1, ticks);
}

void NuvoProgressWidget::setRestartRoaming(double progress)
{
    // Starts no animation; roam() uses up this state with its next sweep. Values outside the track
    // are moved to its ends, so 1.5 becomes 1.
    d->roamingProgress = d->restartProgress = qBound(0.0, progress, 1.0);
    d->roamingState = RS_RestartRoaming;
}

QByteArray NuvoProgressWidget::propDisplayPercentage()
{
    return QByteArrayLiteral("displayPercentage");
}

QByteArray NuvoProgressWidget::propRoamingProgress()
{
    return QByteArrayLiteral("roamingProgress");
}

bool NuvoProgressWidget::event(QEvent* event)
{
    // A waiting widget's sweep is stopped on hiding, so showing it has to begin a new one.
    if (event->type() == QEvent::Show)
        d->waitAgain();
    else if (event->type() == QEvent::Hide && d->waitingAnimation != WA_None && isWaiting())
        stopWaiting(true);
    return QWidget::event(event);
}
