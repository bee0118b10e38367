#pragma once

#include <QAccessibleWidget>

// Describes a message to screen readers. They read it out after alert().
class AccessibleMessage : public QAccessibleWidget
{
public:
    explicit AccessibleMessage(QWidget* message)
        : QAccessibleWidget(message, QAccessible::AlertMessage)
    {}

    static void alert(QWidget* message)
    {
        QAccessibleEvent event(message, QAccessible::Alert);
        QAccessible::updateAccessibility(&event);
    }
};
