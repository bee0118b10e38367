#pragma once

#include "core/KCCDiviveSettings.h"

// The cloud service's settings in the configuration centre. Their keys begin with "vekoffice/vekcloud/".
class CORVANE_EXPORT KCCVekCloudSvrSettings : public KCCDiviveSettings
{
public:
    explicit KCCVekCloudSvrSettings(bool flag = false);
};
