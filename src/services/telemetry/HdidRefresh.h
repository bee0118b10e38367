#pragma once

#include "services/telemetry/DeviceIdentifier.h"

#include <QString>

// Returns the key under which the ID is stored in the common settings.
QString hdidSettingsKey(HdidGeneration generation);

// Creates the ID from the current hardware and stores it. The third version is left unchanged while any part
// of the original hardware is still present.
void refreshHdid(const platform::HardwareIdentity& hardware, HdidGeneration generation);
