#pragma once

#include "desktop/KScreengrabMgr.h"

// The functions of the add-on "kscreengrab".
extern "C" {
// Returns 1 if the image is on the clipboard.
Q_DECL_EXPORT int trigger(const KscrnGrabHelper::ScrnGrabArgs_tag& arguments);
Q_DECL_EXPORT bool queryAbility(int ability);
}
