#pragma once

#include "core/KCCDiviveSettings.h"

// What the cloud service keeps in the configuration centre: keys under "vekoffice/vekcloud/".
class CORVANE_EXPORT KCCVekCloudSvrSettings : public KCCDiviveSettings
{
public:
    explicit KCCVekCloudSvrSettings(bool flag = false);
};
