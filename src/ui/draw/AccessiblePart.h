#pragma once

#include <QAccessible>

// The base of classes that describe a part of a widget to screen readers, such as an item, that is no widget
// itself and contains nothing.
class AccessiblePart : public QAccessibleInterface
{
public:
    QObject* object() const override { return nullptr; }
    QWindow* window() const override { return isValid() ? parent()->window() : nullptr; }
    QAccessibleInterface* child(int) const override { return nullptr; }
    QAccessibleInterface* childAt(int, int) const override { return nullptr; }
    int childCount() const override { return 0; }
    int indexOfChild(const QAccessibleInterface*) const override { return -1; }
    void setText(QAccessible::Text, const QString&) override {}

    void* interface_cast(QAccessible::InterfaceType type) override
    {
        return type == QAccessible::ActionInterface ? dynamic_cast<QAccessibleActionInterface*>(this)
                                                    : nullptr;
    }
};
