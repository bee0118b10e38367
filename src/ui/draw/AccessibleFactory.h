#pragma once

#include <QAccessible>

// Has screen readers use an Interface for each object of the class Widget. It also applies to derived classes
// that have none of their own. Call it in each constructor, only the first call has an effect:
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
