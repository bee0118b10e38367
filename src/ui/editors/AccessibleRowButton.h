#pragma once

#include "ui/editors/NuvoTreeWidget.h"

#include <QAccessible>
#include <QPersistentModelIndex>
#include <QPointer>

// Describes the focused button of a tree's current row to screen readers. Qt describes only whole rows.
class AccessibleRowButton : public QAccessibleInterface
{
public:
    // Expects the button's rectangle on the screen.
    AccessibleRowButton(const NuvoTreeWidget* tree, const QRect& rect)
        : m_tree(tree)
        , m_row(tree->currentIndex().siblingAtColumn(0))
        , m_element(tree->focusedSubElement(m_row))
        , m_rect(rect)
    {}

    bool isValid() const override { return m_tree && m_row.isValid(); }
    QObject* object() const override { return nullptr; }
    QWindow* window() const override { return isValid() ? parent()->window() : nullptr; }
    QAccessibleInterface* parent() const override
    {
        return QAccessible::queryAccessibleInterface(const_cast<NuvoTreeWidget*>(m_tree.data()));
    }
    QAccessibleInterface* child(int) const override { return nullptr; }
    QAccessibleInterface* childAt(int, int) const override { return nullptr; }
    int childCount() const override { return 0; }
    int indexOfChild(const QAccessibleInterface*) const override { return -1; }

    QAccessible::Role role() const override { return QAccessible::Button; }
    QString text(QAccessible::Text kind) const override
    {
        return kind == QAccessible::Name ? m_row.data().toString() : QString();
    }
    void setText(QAccessible::Text, const QString&) override {}
    QRect rect() const override { return m_rect; }
    QAccessible::State state() const override
    {
        QAccessible::State state;
        state.focusable = true;
        state.focused = isValid() && m_tree->focusedSubElement(m_row) == m_element;
        return state;
    }

private:
    const QPointer<const NuvoTreeWidget> m_tree;
    const QPersistentModelIndex m_row;
    const int m_element;
    const QRect m_rect;
};
