#pragma once

#include "ui/controls/NuvoProgressWidget.h"

#include <QPropertyAnimation>
#include <QTimer>

// Private members of NuvoProgressWidget, shared by its source files.
class NuvoProgressWidget::Private
{
public:
    explicit Private(NuvoProgressWidget* widget);

    // Moves the shape to the value with the selected animation. A roaming shape finishes its present sweep
    // first.
    void follow();
    // Moves the shape to the value without an animation.
    void showValue();
    void animate(const QByteArray& property, double duration, QEasingCurve::Type easing, double from,
                 double to);
    // Starts one sweep of the roaming shape.
    void roam();
    void waitAgain();

    static void tellScreenReaders();

    // Stores a setting of the widget's look. Returns whether it has changed.
    template<typename T>
    bool set(T& setting, T value)
    {
        if (setting == value)
            return false;
        setting = value;
        if (q->isVisible())
            q->update();
        return true;
    }

    NuvoProgressWidget* const q;
    NuvoThemeSupports& supports;
    // Animates the shown progress or the roaming shape.
    QPropertyAnimation animation;
    QTimer displayEnd;
    ProgressAnimation progressingAnimation = PA_QuickFollow;
    WaitingAnimation waitingAnimation = WA_None;
    PercentageTextFormat textFormat = PTF_SuffixPercentage;
    RoamingState roamingState = RS_None;
    double displayPercentage = 0.0;
    double roamingProgress = 0.0;
    double restartProgress = 0.0;
    int roamingTicksPerFrame = 1;
    int roamingTicks = 0;
    // A share of the track per millisecond.
    double roamSpeed = 0.0008;
    double slowFollowSpeed = 0.0;
    int minimum = 0;
    int maximum = 100;
    int value = 0;
    bool isTextVisible = false;
    bool hasTailStyle = false;
    bool isStartingPointVisible = false;
};
