/*
 * Passes icon requests to the icon loader of the proxy's manager. Without a proxy instance, it
 * falls back to the icon that KDrawHelper has under the same name; the widget, skin name and
 * colour key then have no effect.
 */
#include "services/icons/KOnlineIcon.h"

#include "services/icons/IOnlineIconLoader.h"
#include "services/icons/IOnlineIconMgr.h"
#include "services/icons/KOnlineIconProxy.h"
#include "ui/icons/KDrawHelperIcon.h"

QIcon KOnlineIcon::getIcon(const QString& name, QWidget* widget)
{
    const KOnlineIconProxy* const proxy = KOnlineIconProxy::instance();
    return proxy ? proxy->manager().onlineIconLoader()->getIcon(name, widget) : KDrawHelper::loadIcon(name);
}

QIcon KOnlineIcon::getIconWithParam(const QString& name, const QString& skinName, const QString& colorKey,
                                    QWidget* widget)
{
    const KOnlineIconProxy* const proxy = KOnlineIconProxy::instance();
    return proxy ? proxy->manager().onlineIconLoader()->getIconWithParam(name, skinName, colorKey, widget)
                 : KDrawHelper::loadIcon(name);
}
