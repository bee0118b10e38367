#pragma once

#include "ui/gestures/NuvoGestureSupport.h"

#include <QHash>
#include <QObject>
#include <QPointer>
#include <QWidget>

class KxGestureSink;
class NuvoGesturePrivateFilter;

// What the library keeps for a widget that gets its gestures from here.
class NuvoGestureSupportPrivate
{
public:
    explicit NuvoGestureSupportPrivate(QWidget* widget);
    ~NuvoGestureSupportPrivate();

    bool testAttribute(int attribute) const;

    const QPointer<QWidget> widget;
    QHash<int, bool> attributes;
    // The sink calls the filter.
    std::shared_ptr<NuvoGesturePrivateFilter> filter;
    std::shared_ptr<KxGestureSink> sink;
};

// All of them. One for the application (perApplication).
class NuvoGestureSupportStaticPrivate : public QObject
{
public:
    explicit NuvoGestureSupportStaticPrivate(QObject* application);
    ~NuvoGestureSupportStaticPrivate() override;

    // Null where the widget has none.
    std::shared_ptr<NuvoGestureSupportPrivate> find(const QWidget* widget) const;
    // Null while the application quits.
    std::shared_ptr<NuvoGestureSupportPrivate> enter(QWidget* widget);
    static bool defaultAttribute(int attribute);

    // Whether some widget doesn't want a long press there to become a right click.
    bool isPressAndHoldBlocked(const QPoint& screenPosition) const;

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    bool m_isQuitting = false;
    QHash<const QObject*, std::shared_ptr<NuvoGestureSupportPrivate>> m_registry;
};
