#pragma once

#include "platform/Export.h"

#include <QString>

// Information about the computer and how this user works with it. Values that can't change while the program
// runs are only determined once.
namespace corvane {

// Versions of the desktop platform that features check. Here, it is always the latest one.
enum KOSVersion {
    OsUnknown = 1,
    Os2000 = 16,
    OsXp = 32,
    OsVista = 64,
    Os7 = 128,
    Os8 = 256,
    Os10 = 512,
};

// Returns "UUID-" and a random number that is permanent for this user on this computer.
CORVANE_EXPORT QString deviceID();

CORVANE_EXPORT KOSVersion getOSVersion();

// Returns whether the computer has less than 4 GiB of memory or fewer than 4 processors.
CORVANE_EXPORT bool isLowPerformanceMachine();

// Returns whether widgets handle touches. If the configuration doesn't define this, returns whether there is
// a touch device. Call after creating the application object.
CORVANE_EXPORT bool isTouchSupportEnabled();
CORVANE_EXPORT bool isHighPrecisonTouchpadEnabled();

// Returns whether the computer is currently folded to a tablet.
CORVANE_EXPORT bool isTabletDeviceMode();
CORVANE_EXPORT bool isTabletFreeMultiWinMode();

CORVANE_EXPORT bool isSupportDeleteCookie();

} // namespace corvane
