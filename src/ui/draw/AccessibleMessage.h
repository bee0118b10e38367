#pragma once

#include <QAccessibleWidget>

// Describes a message to screen readers. They read it out when it appears and after alert().
class AccessibleMessage : public QAccessibleWidget
{
public:
    explicit AccessibleMessage(QWidget* message)
        : QAccessibleWidget(message, QAccessible::Notification)
    {}

    static void alert(QWidget* message)
    {
        QAccessibleEvent event(message, QAccessible::Alert);
        QAccessible::updateAccessibility(&event);
    }
};
