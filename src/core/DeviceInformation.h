#pragma once

#include "platform/Export.h"

#include <QString>

// What the library knows of the machine and of this user's way to work with it. Answers that can't change
// during a run are computed once.
namespace corvane {

// Versions of the desktop platform that features ask for. This library counts as the latest everywhere.
enum KOSVersion {
    OsUnknown = 1,
    Os2000 = 16,
    OsXp = 32,
    OsVista = 64,
    Os7 = 128,
    Os8 = 256,
    Os10 = 512,
};

// "UUID-" and a random number that stays the same for this user on this machine.
CORVANE_EXPORT QString deviceID();

CORVANE_EXPORT KOSVersion getOSVersion();

// Less than 4 GiB of memory or less than 4 processors.
CORVANE_EXPORT bool isLowPerformanceMachine();

// Whether widgets handle touches: the configuration's word, else whether there is a touch device. To be asked
// when the application object exists.
CORVANE_EXPORT bool isTouchSupportEnabled();
CORVANE_EXPORT bool isHighPrecisonTouchpadEnabled();

// Whether the machine is folded to a tablet at this moment.
CORVANE_EXPORT bool isTabletDeviceMode();
CORVANE_EXPORT bool isTabletFreeMultiWinMode();

CORVANE_EXPORT bool isSupportDeleteCookie();

} // namespace corvane
