#pragma once

#include "core/KCCDiviveSettings.h"

// What add-ons keep in the configuration centre: keys under "vekoffice/plugins/".
class CORVANE_EXPORT KCCPluginsSettings : public KCCDiviveSettings
{
public:
    explicit KCCPluginsSettings(bool flag = false);
};
