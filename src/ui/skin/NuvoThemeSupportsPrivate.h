#pragma once

#include "core/kuiutil.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QMap>

// The data that the source files of NuvoThemeSupports share.
class NuvoThemeSupports::Private
{
public:
    // Values that were set explicitly, which the theme doesn't replace.
    enum ExplicitSetting {
        ExplicitAlignment = 1,
        ExplicitSpacing = 2,
        ExplicitBorderRadius = 4,
        ExplicitRoundFlag = 8,
        ExplicitContentsMargins = 16,
        ExplicitTextFont = 32,
    };

    bool isExplicit(ExplicitSetting setting) const { return explicitSettings & setting; }
    void setExplicit(ExplicitSetting setting, bool on)
    {
        explicitSettings = on ? explicitSettings | setting : explicitSettings & ~quint32(setting);
    }

    struct Morph
    {
        QString property;
        QEasingCurve::Type easing;
        double startValue;
        int duration;
        bool repaint;
        bool repeat;
    };

    kuiutil::Flag applying;
    // Set while morphs are stopped, so that they don't start again.
    kuiutil::Flag morphing;
    QMap<QString, Morph> morphs;
    quint32 explicitSettings = 0;
    Qt::Alignment alignment = Qt::AlignCenter;
    // The widget's margins before the first theme was applied.
    QMargins initialMargins{-1, -1, -1, -1};
    int spacing = 0;
    int roundFlag = 15;
    int borderRadius = 0;
    int marginsMetricType = 0;
    bool applied = false;
    bool refreshOnSkinChange = false;
    bool restrictBorderMargins = false;
    bool cleanSurface = false;
    bool fontChanged = false;
    bool useQtStyle = false;
    bool autoTabFocusFrame = true;
    bool adaptToFontScaling = false;
    bool autoUpdateFont = true;
    bool autoUpdateContentsMargins = true;
    bool focusFrameEnabled = false;
    SizeType sizeType = ST_Custom;
    QString widgetClassName;
    QString themePropertyPrefix;

    // The widget's font after the theme was last applied. If the widget has another one now, that font
    // replaces the theme's.
    QFont themedFont;
    bool fontGiven = false;
};
