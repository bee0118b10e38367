#pragma once

#include "core/kuiutil.h"
#include "ui/popups/NuvoMenu.h"
#include "ui/popups/NuvoMenuGestureFilter.h"

#include <QElapsedTimer>

#include <optional>

// Private members of NuvoMenu, shared by its source files.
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
    // The position for which exec() was called.
    std::optional<QPoint> wantedPosition;
    bool isReopeningAllowed = true;
    QElapsedTimer sinceClosing;
    // Whether texts leave space for icons. Determined when the style first needs it for the present items.
    std::optional<bool> hasIconSpace;
    bool isPolished = false;
    bool isOpen = false;
    kuiutil::Flag displaying;
    QString itemTheme;
    // Null without touch support.
    std::shared_ptr<NuvoMenuGestureFilter> gestureFilter;
};
