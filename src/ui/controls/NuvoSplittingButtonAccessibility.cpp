/*
 * Presents a split button to screen readers as a button with two child buttons, its content and
 * its arrow. tellScreenReaders() installs the factory that pairs the widget with its interface,
 * and the children are created when they are first asked for. They keep no copy of the button's
 * state but read text, rectangle and focus from it on each query. A child's index is its
 * SubControl value minus 1, and both focusChild() and the focus event rely on that.
 */
#include "ui/controls/AccessibleButton.h"
#include "ui/controls/NuvoSplittingButton.h"
#include "ui/draw/AccessibleFactory.h"
#include "ui/draw/AccessiblePart.h"

#include <QTimer>

namespace {

// Describes a part of a split button to screen readers as a button.
class AccessibleSubControl : public AccessiblePart, public QAccessibleActionInterface
{
public:
    AccessibleSubControl(NuvoSplittingButton* button, int subControl)
        : m_button(button)
        , m_subControl(subControl)
    {}

    bool isValid() const override { return m_button; }
    QAccessibleInterface* parent() const override { return QAccessible::queryAccessibleInterface(m_button); }

    QAccessible::Role role() const override
    {
        return isArrow() ? QAccessible::ButtonMenu : QAccessible::Button;
    }
    QString text(QAccessible::Text kind) const override { return parent()->text(kind); }
    QRect rect() const override
    {
        const QRect part = m_button->subControlRect(m_subControl);
        return QRect(m_button->mapToGlobal(part.topLeft()), part.size());
    }
    QAccessible::State state() const override
    {
        // Keyboard focus belongs to the whole widget, so a part counts as focused only if the
        // button has the focus and the part is its current one.
        QAccessible::State state = parent()->state();
        state.focused = state.focused && m_button->focusedSubControl() == m_subControl;
        state.hasPopup = isArrow();
        return state;
    }

    QStringList actionNames() const override { return {isArrow() ? showMenuAction() : pressAction()}; }
    // The button is the timer's context, so the click is dropped if the button is destroyed first.
    // The lambda copies what it needs instead of capturing this interface.
    void doAction(const QString& name) override
    {
        // Delayed, because a menu would keep the caller waiting.
        if (actionNames().contains(name))
            QTimer::singleShot(0, m_button,
                               [button = m_button, part = m_subControl] { button->clickSubControl(part); });
    }
    QStringList keyBindingsForAction(const QString&) const override { return {}; }

private:
    bool isArrow() const { return m_subControl == NuvoSplittingButton::Arrow; }

    // Becomes null when the button is destroyed, which makes isValid() return false.
    const QPointer<NuvoSplittingButton> m_button;
    const int m_subControl;
};

class AccessibleSplittingButton : public AccessibleButton
{
public:
    using AccessibleButton::AccessibleButton;
    ~AccessibleSplittingButton() override
    {
        // The registered interfaces are held by QAccessible, so they are removed through their
        // ids.
        for (const QAccessible::Id part : m_parts)
            QAccessible::deleteAccessibleInterface(part);
    }

    QAccessible::Role role() const override
    {
        return childCount() ? QAccessible::Button : AccessibleButton::role();
    }
    int childCount() const override
    {
        // Without a valid arrow rectangle there are no children, and role() and mainAction() fall
        // back to those of a plain button.
        return splittingButton()->subControlRect(NuvoSplittingButton::Arrow).isValid() ? 2 : 0;
    }
    QAccessibleInterface* child(int index) const override
    {
        if (index < 0 || index >= childCount())
            return nullptr;
        // The parts are registered once and kept even if the button stops being split, so their
        // ids stay the same when it is split again.
        if (m_parts.isEmpty()) {
            for (const int subControl : splittingButton()->subControls())
                m_parts << QAccessible::registerAccessibleInterface(
                    new AccessibleSubControl(splittingButton(), subControl));
        }
        return QAccessible::accessibleInterface(m_parts.at(index));
    }
    int indexOfChild(const QAccessibleInterface* part) const override
    {
        return m_parts.indexOf(QAccessible::uniqueId(const_cast<QAccessibleInterface*>(part)));
    }
    QAccessibleInterface* focusChild() const override
    {
        const int focused = splittingButton()->focusedSubControl();
        return focused ? child(focused - 1) : nullptr;
    }

protected:
    QString mainAction() const override
    {
        return childCount() ? pressAction() : AccessibleButton::mainAction();
    }

private:
    NuvoSplittingButton* splittingButton() const { return static_cast<NuvoSplittingButton*>(widget()); }

    mutable QVector<QAccessible::Id> m_parts;
};

} // namespace

void NuvoSplittingButton::tellScreenReaders()
{
    installAccessibleFactory<NuvoSplittingButton, AccessibleSplittingButton>();
}

void NuvoSplittingButton::tellFocusedSubControl()
{
    QAccessibleEvent event(this, QAccessible::Focus);
    // Arrow (2) becomes child 1. If no part is focused, 0 becomes -1, which stands for the button
    // itself.
    event.setChild(focusedSubControl() - 1);
    QAccessible::updateAccessibility(&event);
}
