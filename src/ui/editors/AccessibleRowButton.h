/*
 * Keeps the tree, row, button and rectangle from the moment of its construction, and answers later
 * questions by comparing them with the tree's present state.
 */
#pragma once

#include "ui/draw/AccessiblePart.h"
#include "ui/editors/NuvoTreeWidget.h"

#include <QPersistentModelIndex>
#include <QPointer>

// Describes the focused button of a tree's current row to screen readers. Qt describes only whole rows.
class AccessibleRowButton : public AccessiblePart
{
public:
    // Expects the button's rectangle on the screen.
    AccessibleRowButton(const NuvoTreeWidget* tree, const QRect& rect)
        : m_tree(tree)
        , m_row(tree->currentIndex().siblingAtColumn(0))
        , m_element(tree->focusedSubElement(m_row))
        , m_rect(rect)
    {}

    // The pointer becomes null when the tree is deleted, and the index becomes invalid when its
    // row is removed.
    bool isValid() const override { return m_tree && m_row.isValid(); }
    QAccessibleInterface* parent() const override
    {
        return QAccessible::queryAccessibleInterface(const_cast<NuvoTreeWidget*>(m_tree.data()));
    }

    QAccessible::Role role() const override { return QAccessible::Button; }
    QString text(QAccessible::Text kind) const override
    {
        // The name is the text in the row's first column, which is empty once the row is gone.
        return kind == QAccessible::Name ? m_row.data().toString() : QString();
    }
    QRect rect() const override { return m_rect; }
    QAccessible::State state() const override
    {
        QAccessible::State state;
        state.focusable = true;
        // The validity check must come first, because the tree can be null. Focus on another
        // button of the row makes this false.
        state.focused = isValid() && m_tree->focusedSubElement(m_row) == m_element;
        return state;
    }

private:
    const QPointer<const NuvoTreeWidget> m_tree;
    // Must be declared before m_element, whose initial value is computed from it.
    const QPersistentModelIndex m_row;
    const int m_element;
    const QRect m_rect;
};
