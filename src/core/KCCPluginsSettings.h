#pragma once

#include "core/KCCDiviveSettings.h"

// The add-ons' settings in the configuration centre. Their keys begin with "vekoffice/plugins/".
class CORVANE_EXPORT KCCPluginsSettings : public KCCDiviveSettings
{
public:
    explicit KCCPluginsSettings(bool flag = false);
};
