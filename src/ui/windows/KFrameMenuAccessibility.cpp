#include "ui/windows/KFrameMenu.h"

#include "ui/draw/AccessibleFactory.h"
#include "ui/draw/AccessiblePart.h"

#include <QAccessibleWidget>
#include <QAction>
#include <QPointer>
#include <QTimer>

namespace {

QString withoutMarks(QString text)
{
    return text.remove('&');
}

// Describes an item to screen readers, because items have no widgets.
class AccessibleItem : public AccessiblePart, public QAccessibleActionInterface
{
public:
    AccessibleItem(KFrameMenu* menu, QAction* action)
        : m_menu(menu)
        , m_action(action)
    {}

    const QAction* action() const { return m_action; }

    bool isValid() const override { return m_menu && m_action; }
    QObject* object() const override { return m_action; }
    QAccessibleInterface* parent() const override { return QAccessible::queryAccessibleInterface(m_menu); }

    QAccessible::Role role() const override
    {
        return m_action->isSeparator() ? QAccessible::Separator : QAccessible::MenuItem;
    }
    QString text(QAccessible::Text kind) const override
    {
        if (kind == QAccessible::Name)
            return withoutMarks(m_action->text());
        return kind == QAccessible::Accelerator ? m_action->shortcut().toString(QKeySequence::NativeText)
                                                : QString();
    }
    QRect rect() const override
    {
        const QRect item = m_menu->actionRectAt(m_action);
        return QRect(m_menu->mapToGlobal(item.topLeft()), item.size());
    }
    QAccessible::State state() const override
    {
        QAccessible::State state;
        state.disabled = !m_action->isEnabled();
        state.invisible = !m_menu->isVisible();
        state.focusable = true;
        state.focused = m_menu->currentAction() == m_action;
        state.checkable = m_action->isCheckable();
        state.checked = m_action->isChecked();
        return state;
    }

    QStringList actionNames() const override { return {pressAction()}; }
    void doAction(const QString& name) override
    {
        // Delayed, because a dialog or menu that the action opens would keep the caller waiting.
        if (name == pressAction())
            QTimer::singleShot(0, m_menu, [menu = m_menu, action = m_action] { menu->choose(action); });
    }
    QStringList keyBindingsForAction(const QString&) const override { return {}; }

private:
    const QPointer<KFrameMenu> m_menu;
    const QPointer<QAction> m_action;
};

class AccessibleFrameMenu : public QAccessibleWidget
{
public:
    explicit AccessibleFrameMenu(KFrameMenu* menu)
        : QAccessibleWidget(menu, QAccessible::PopupMenu)
    {}
    ~AccessibleFrameMenu() override
    {
        for (const QAccessible::Id item : m_items)
            QAccessible::deleteAccessibleInterface(item);
    }

    int childCount() const override { return menu()->actions().size(); }
    QAccessibleInterface* child(int index) const override
    {
        QAction* const action = menu()->actions().value(index);
        if (!action)
            return nullptr;
        for (const QAccessible::Id known : m_items) {
            QAccessibleInterface* const item = QAccessible::accessibleInterface(known);
            if (item && static_cast<AccessibleItem*>(item)->action() == action)
                return item;
        }
        m_items << QAccessible::registerAccessibleInterface(new AccessibleItem(menu(), action));
        return QAccessible::accessibleInterface(m_items.last());
    }
    int indexOfChild(const QAccessibleInterface* item) const override
    {
        return menu()->actions().indexOf(qobject_cast<QAction*>(item->object()));
    }
    QAccessibleInterface* focusChild() const override
    {
        return child(menu()->actions().indexOf(menu()->currentAction()));
    }

private:
    KFrameMenu* menu() const { return static_cast<KFrameMenu*>(widget()); }

    mutable QVector<QAccessible::Id> m_items;
};

} // namespace

void KFrameMenu::introduceToScreenReaders()
{
    installAccessibleFactory<KFrameMenu, AccessibleFrameMenu>();
}

void KFrameMenu::tellCurrentAction()
{
    QAccessibleEvent event(this, QAccessible::Focus);
    event.setChild(actions().indexOf(currentAction()));
    QAccessible::updateAccessibility(&event);
}
