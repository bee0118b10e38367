#include "ui/skin/KDrawHelperStatistics.h"

#include "ui/skin/KSkinUIControlMgr.h"

namespace KDrawHelper {

bool regUISurface(QWidget* widget, const QString& service)
{
    KSkinUIControlMgr* const controls = currentSkinUIControlMgr();
    return controls && controls->registerSurface(widget, service, true);
}

bool isUIStatisticsEnabled()
{
    const KSkinUIControlMgr* const controls = currentSkinUIControlMgr();
    return controls && controls->isStatisticsEnabled();
}

void informForcedCleanUp()
{
    if (isUIStatisticsEnabled())
        currentSkinUIControlMgr()->onRelatedAppAboutToQuit();
}

} // namespace KDrawHelper
