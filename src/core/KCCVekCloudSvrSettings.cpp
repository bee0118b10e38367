#include "core/KCCVekCloudSvrSettings.h"

KCCVekCloudSvrSettings::KCCVekCloudSvrSettings(bool flag)
    : KCCDiviveSettings(flag)
{
    beginGroup("vekcloud");
}
