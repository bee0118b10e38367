#pragma once

#include "platform/Export.h"

#include <QString>
#include <QVariant>

#include <functional>
#include <memory>

class QWidget;

// Makes widgets of classes that are known by name, also from a map that describes one: "type" names the
// class, "nullParent" wants a window of its own, and all else are properties. KAppProxyFrameWidget is always
// known. GUI thread.
class CORVANE_EXPORT KAppWidgetFactory
{
public:
    // The data is the caller's own.
    using Creator = std::function<QWidget*(QWidget* parent, void* data)>;

    // A later one takes the place of an earlier one.
    static void registerWidget(const QString& name, const Creator& creator);
    static void unregisterWidget(const QString& name);
    static void clearFactory();
    // Null for what isn't known.
    static QWidget* createWidget(const QString& name, QWidget* parent, void* data = nullptr);
    static QWidget* createFromVariant(const QVariant& descriptor, QWidget* parent, void* data = nullptr);
};

// A class is known as long as this lives, for a static object of a library. Copies know the name, and neither
// register nor unregister it.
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
