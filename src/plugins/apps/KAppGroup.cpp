#include "plugins/apps/KAppGroup.h"

void KAppCommonEntryGroup::appendAppEntry(std::shared_ptr<KAppCommonEntry> entry)
{
    if (entry)
        m_entries << std::move(entry);
}

void KAppDeltaGroup::appendDelta(std::shared_ptr<KAppCommandDelta> delta)
{
    if (delta)
        m_deltas << std::move(delta);
}
