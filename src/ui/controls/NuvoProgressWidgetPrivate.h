#pragma once

#include "ui/controls/NuvoProgressWidget.h"

#include <QPropertyAnimation>
#include <QTimer>

// Shared by the sources of NuvoProgressWidget only.
class NuvoProgressWidget::Private
{
public:
    explicit Private(NuvoProgressWidget* widget);

    // Takes the shape to the value, in the way that is set. A shape that roams runs out first.
    void follow();
    // Without a way.
    void showValue();
    void animate(const QByteArray& property, double duration, QEasingCurve::Type easing, double from,
                 double to);
    // One sweep, or none when there is nothing to wait for.
    void roam();
    void waitAgain();

    static void tellScreenReaders();

    // Stores a setting of how the widget looks.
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
    // Of the share or of the roaming shape.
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
    // A millisecond.
    double roamSpeed = 0.0008;
    double slowFollowSpeed = 0.0;
    int minimum = 0;
    int maximum = 100;
    int value = 0;
    bool isTextVisible = false;
    bool hasTailStyle = false;
    bool isStartingPointVisible = false;
};
