/*
 * Keeps a table from class names to the items that create widgets, and looks the item up when a
 * widget is wanted. The table doesn't own the items.
 */
#include "web/containers/webwidget/KJsApiWebWidgetFactory.h"

#include "web/containers/webwidget/KJsApiWebWidgetFactoryItemBase.h"

QHash<QString, QPointer<KJsApiWebWidgetFactoryItemBase>>& KJsApiWebWidgetFactory::factoryItems()
{
    // Created on first use, so a module can register an item even while static objects are being
    // initialized.
    static QHash<QString, QPointer<KJsApiWebWidgetFactoryItemBase>> items;
    return items;
}

void KJsApiWebWidgetFactory::registerWidget(KJsApiWebWidgetFactoryItemBase* item)
{
    if (item)
        factoryItems()[item->className()] = item;
}

void KJsApiWebWidgetFactory::unregisterWidget(KJsApiWebWidgetFactoryItemBase* item)
{
    if (item)
        factoryItems().remove(item->className());
}

bool KJsApiWebWidgetFactory::isClassRegistered(const QString& className)
{
    return factoryItems().contains(className);
}

KJsApiWebWidget* KJsApiWebWidgetFactory::createWidget(const QString& className, const QString& viewId,
                                                      QWidget* parent)
{
    // Null both for an unknown name and for an item that has been deleted but not unregistered.
    const auto item = factoryItems().value(className);
    return item ? item->create(viewId, parent) : nullptr;
}

void KJsApiWebWidgetFactory::clearFactory()
{
    factoryItems().clear();
}
