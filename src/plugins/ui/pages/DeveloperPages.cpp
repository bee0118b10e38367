/*
 * Creates two web widgets that each show a page from a local file, whose path is first turned into
 * a file URL. Both are made without a parent, so the caller has to take ownership.
 */
#include "plugins/ui/pages/DeveloperPages.h"

#include "web/containers/jsapibrowser/KxJsapiBrowserWidget.h"
#include "web/containers/webwidget/KJsApiWebWidget.h"

#include <QUrl>

QWidget* corvane_createDevToolsPage(const QString& file)
{
    auto* const page = new KxJsapiBrowserWidget;
    page->setUrl(QUrl::fromLocalFile(file).toString());
    return page;
}

QWidget* corvane_createPluginPage(const QString& file, const QString& pluginName)
{
    auto* const page = new KJsApiWebWidget("JsApiDebugTools", nullptr, Qt::Widget);
    // One name fills all three browser entries, so pages opened with different plug-in names also
    // get different values for `browserGroup`.
    page->create(QVariantMap{{"url", QUrl::fromLocalFile(file).toString()},
                             {"browser", QVariantMap{{"vekExtensionAuthId", pluginName},
                                                     {"vekExtensionModuleId", pluginName},
                                                     {"browserGroup", pluginName}}}});
    return page;
}
