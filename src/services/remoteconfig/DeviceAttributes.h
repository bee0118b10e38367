#pragma once

#include <QString>

// How the suite's servers are told which machine asks, so that they can aim configurations at some. From any
// thread.

// The channel that the product came by.
QString deviceCid();
// "x.x" where the product has none.
QString distribNumberText();
QString osNameText();
// Three numbers: "12.0.0". Computed once.
QString osVersion();
// "laptop" or "desktop". Computed once.
QString deviceType();
