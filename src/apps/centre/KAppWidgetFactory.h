#pragma once

#include "platform/Export.h"

#include <QString>
#include <QVariant>

#include <functional>
#include <memory>

class QWidget;

// Creates widgets by the names of their classes, or from a map that describes one. In the map, "type" is the
// class, "nullParent" creates the widget as a separate window, and all other values are properties.
// KAppProxyFrameWidget is always registered. GUI thread only.
class CORVANE_EXPORT KAppWidgetFactory
{
public:
    // Creates a widget. `data` is passed on from the caller of createWidget().
    using Creator = std::function<QWidget*(QWidget* parent, void* data)>;

    // Registers a class, or replaces the one with the same name.
    static void registerWidget(const QString& name, const Creator& creator);
    static void unregisterWidget(const QString& name);
    static void clearFactory();
    // Creates a widget by the name of its class. Returns null if the class isn't registered.
    static QWidget* createWidget(const QString& name, QWidget* parent, void* data = nullptr);
    static QWidget* createFromVariant(const QVariant& descriptor, QWidget* parent, void* data = nullptr);
};

// Registers a class until it is deleted. Intended for static objects in libraries. Copies only have the name:
// they neither register nor unregister the class.
class CORVANE_EXPORT KAppWidgetFactoryItem
{
public:
    KAppWidgetFactoryItem(const QString& name, const KAppWidgetFactory::Creator& creator);
    KAppWidgetFactoryItem(const KAppWidgetFactoryItem& other);
    KAppWidgetFactoryItem& operator=(const KAppWidgetFactoryItem& other);
    ~KAppWidgetFactoryItem();

private:
    void release();

    QString m_name;
    int m_registration = 0; // 0 for a copy
};
