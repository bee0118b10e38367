/*
 * Creates an app's window through the factory and passes the context on if the window is a proxy
 * frame; other widgets, and null, are returned as they are.
 */
#include "apps/centre/AppWindow.h"

#include "apps/centre/KAppProxyFrameWidget.h"
#include "apps/centre/KAppWidgetFactory.h"
#include "plugins/apps/KAppContext.h"

QWidget* corvane_createAppWindow(const QVariantMap& description, QWidget* parent, const KAppContext& context)
{
    QWidget* const window = KAppWidgetFactory::createFromVariant(description, parent);
    if (auto* const frame = qobject_cast<KAppProxyFrameWidget*>(window))
        frame->setTargetContext(context);
    return window;
}
