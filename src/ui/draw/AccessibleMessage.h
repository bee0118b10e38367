#pragma once

#include <QAccessibleWidget>

#include <utility>

// Describes a message to screen readers. They read it out when it appears and after alert().
class AccessibleMessage : public QAccessibleWidget
{
public:
    explicit AccessibleMessage(QWidget* message)
        : QAccessibleWidget(message, QAccessible::Notification)
    {
        // Qt gives a new interface the ID of a deleted one, which screen readers may still know as a label.
        // The placeholder takes that ID, so that the message gets a new one.
        static QAccessible::Id placeholder = 0;
        QAccessible::deleteAccessibleInterface(
            std::exchange(placeholder, QAccessible::registerAccessibleInterface(new Placeholder)));
    }

    static void alert(QWidget* message)
    {
        QAccessibleEvent event(message, QAccessible::Alert);
        QAccessible::updateAccessibility(&event);
    }

private:
    // An interface without an object, which isn't a part of any window.
    class Placeholder : public QAccessibleObject
    {
    public:
        Placeholder()
            : QAccessibleObject(nullptr)
        {}

        QAccessibleInterface* parent() const override { return nullptr; }
        QAccessibleInterface* child(int /*index*/) const override { return nullptr; }
        int childCount() const override { return 0; }
        int indexOfChild(const QAccessibleInterface* /*child*/) const override { return -1; }
        QString text(QAccessible::Text /*kind*/) const override { return {}; }
        QAccessible::Role role() const override { return QAccessible::NoRole; }
        QAccessible::State state() const override { return {}; }
    };
};
