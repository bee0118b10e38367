#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QPointer>

class KJsApiWebWidget;
class KJsApiWebWidgetFactoryItemBase;
class QWidget;

// Makes web widgets of classes that other modules provide, by the names of the classes. GUI thread.
class CORVANE_EXPORT KJsApiWebWidgetFactory
{
public:
    // In the place of an earlier one of that name.
    static void registerWidget(KJsApiWebWidgetFactoryItemBase* item);
    // Whichever item has the name.
    static void unregisterWidget(KJsApiWebWidgetFactoryItemBase* item);
    // Also when its item is gone.
    static bool isClassRegistered(const QString& className);
    // The page still has to be created. Null when nobody makes such widgets.
    static KJsApiWebWidget* createWidget(const QString& className, const QString& viewId, QWidget* parent);
    static void clearFactory();

protected:
    static QHash<QString, QPointer<KJsApiWebWidgetFactoryItemBase>>& factoryItems();
};
