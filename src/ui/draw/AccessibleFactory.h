#pragma once

#include <QAccessible>

// Makes screen readers use an Interface for each object of the class Widget, and of derived classes that have
// no interface of their own. Call in each constructor. Only the first call has an effect.
// installAccessibleFactory<NuvoCard, AccessibleCard>();
template<typename Widget, typename Interface>
void installAccessibleFactory()
{
    QAccessible::installFactory([](const QString& className, QObject* object) -> QAccessibleInterface* {
        auto* const widget =
            className == Widget::staticMetaObject.className() ? qobject_cast<Widget*>(object) : nullptr;
        return widget ? new Interface(widget) : nullptr;
    });
}
