#pragma once

#include "ui/gestures/NuvoGestureSupport.h"

#include <QHash>
#include <QObject>
#include <QPointer>
#include <QWidget>

class KxGestureSink;
class NuvoGesturePrivateFilter;

// The touch support of a widget without its own sink.
class NuvoGestureSupportPrivate
{
public:
    explicit NuvoGestureSupportPrivate(QWidget* widget);
    ~NuvoGestureSupportPrivate();

    bool testAttribute(int attribute) const;

    const QPointer<QWidget> widget;
    QHash<int, bool> attributes;
    // Declared before sink, which calls it.
    std::shared_ptr<NuvoGesturePrivateFilter> filter;
    std::shared_ptr<KxGestureSink> sink;
};

// The touch support of all widgets without their own sink. Get it with perApplication().
class NuvoGestureSupportStaticPrivate : public QObject
{
public:
    explicit NuvoGestureSupportStaticPrivate(QObject* application);
    ~NuvoGestureSupportStaticPrivate() override;

    // Returns the widget's touch support, or null if it has none.
    std::shared_ptr<NuvoGestureSupportPrivate> find(const QWidget* widget) const;
    // Returns the widget's touch support, which the first call creates. Returns null while the application
    // quits.
    std::shared_ptr<NuvoGestureSupportPrivate> enter(QWidget* widget);
    static bool defaultAttribute(int attribute);

    // Returns whether a widget prevents long presses at this position from becoming right clicks.
    bool isPressAndHoldBlocked(const QPoint& screenPosition) const;

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    bool m_isQuitting = false;
    QHash<const QObject*, std::shared_ptr<NuvoGestureSupportPrivate>> m_registry;
};
