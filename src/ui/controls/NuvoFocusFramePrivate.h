#pragma once

#include "core/kuiutil.h"
#include "ui/controls/NuvoFocusFrame.h"

#include <QColor>
#include <QPointer>
#include <QTimer>

// Shared by the sources of NuvoFocusFrame only.
struct NuvoFocusFrame::Private
{
    template<typename Value>
    void set(Value& setting, const Value& value, QWidget* frame);

    QPointer<QWidget> tracked;
    QRect focusRect;
    kuiutil::Flag hiding;
    bool isRefocusPending = false;
    // Why: the control has disappeared, or only moved.
    bool hasControlGone = false;
    QTimer refocusTimer;
    // The window was left while the ring was there.
    bool returnsWithWindow = false;

    int maxBorderRadius = 0;
    int fixedBorderRadius = -1;
    int roundFlag = 15;
    int fadeDuration = 200;
    int blurRadius = 0;
    double borderRadiusFactor = 0;
    double shrinkingGapFactor = 0;
    QColor innerBorderColor;
    QColor outerBorderColor;
    QColor shadowColor;
    bool isInnerBorderEnabled = false;
};
