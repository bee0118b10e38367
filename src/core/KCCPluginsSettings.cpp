#include "core/KCCPluginsSettings.h"

KCCPluginsSettings::KCCPluginsSettings(bool flag)
    : KCCDiviveSettings(flag)
{
    beginGroup("plugins");
}
