#pragma once

#include "core/kuiutil.h"
#include "ui/popups/NuvoMenu.h"
#include "ui/popups/NuvoMenuGestureFilter.h"

#include <QElapsedTimer>

#include <optional>

// Shared by the sources of NuvoMenu only.
class NuvoMenu::Private
{
public:
    explicit Private(NuvoMenu* menu, DropShadowType type)
        : supports(*menu->getThemeSupports())
        , shadowType(type)
    {}

    void forgetKey()
    {
        navingKeyType = NoNavingKey;
        navingKeyDirection = NoNavingDirection;
    }

    NuvoThemeSupports& supports;
    DropShadowType shadowType;
    NavingKeyType navingKeyType = NoNavingKey;
    NavingKeyDirection navingKeyDirection = NoNavingDirection;
    QRect anchor;
    // Where exec wants the window.
    std::optional<QPoint> place;
    bool isReopeningAllowed = true;
    QElapsedTimer sinceClosing;
    bool hasIconSpace = false;
    bool isPolished = false;
    kuiutil::Flag displaying;
    QString itemTheme;
    // Only with touch support.
    std::shared_ptr<NuvoMenuGestureFilter> gestureFilter;
};
