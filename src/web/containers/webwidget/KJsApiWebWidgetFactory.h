#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QPointer>

class KJsApiWebWidget;
class KJsApiWebWidgetFactoryItemBase;
class QWidget;

// Creates web widgets of classes that other modules provide, by their class names. GUI thread only.
class CORVANE_EXPORT KJsApiWebWidgetFactory
{
public:
    // Registers the item for its class name. Replaces the item that was registered for it before.
    static void registerWidget(KJsApiWebWidgetFactoryItemBase* item);
    // Removes the registered item whose class name is that of `item`, even if it is a different object.
    static void unregisterWidget(KJsApiWebWidgetFactoryItemBase* item);
    // Returns whether an item was registered for the class name, even if it has been deleted since.
    static bool isClassRegistered(const QString& className);
    // Creates a widget, or returns null if there is no item for the class name. Call the widget's create() to
    // load its page.
    static KJsApiWebWidget* createWidget(const QString& className, const QString& viewId, QWidget* parent);
    static void clearFactory();

protected:
    static QHash<QString, QPointer<KJsApiWebWidgetFactoryItemBase>>& factoryItems();
};
