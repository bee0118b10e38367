#pragma once

#include <QAccessible>

// What screen readers are told about widgets of one class, by an Interface that is made for the widget.
// Classes that derive from it are told of in the same way unless they have an interface of their own:
//     installAccessibleFactory<NuvoCard, AccessibleCard>(); // in each constructor; only the first one counts
template<typename Widget, typename Interface>
void installAccessibleFactory()
{
    QAccessible::installFactory([](const QString& className, QObject* object) -> QAccessibleInterface* {
        auto* const widget =
            className == Widget::staticMetaObject.className() ? qobject_cast<Widget*>(object) : nullptr;
        return widget ? new Interface(widget) : nullptr;
    });
}
