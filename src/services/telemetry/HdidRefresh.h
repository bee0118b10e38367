#pragma once

#include "services/telemetry/DeviceIdentifier.h"

#include <QString>

// Where an identifier is kept in the common settings.
QString hdidSettingsKey(HdidGeneration generation);

// Looks at the hardware and stores the generation's identifier. That of the third stays as long as anything
// of the hardware that it was made for is still there.
void refreshHdid(const platform::HardwareIdentity& hardware, HdidGeneration generation);
