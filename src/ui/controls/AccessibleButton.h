/*
 * Tells screen readers a NuvoButton's name, role, state and actions, reading them from the button
 * at each query, so nothing here needs updating when the button changes. mainAction() picks the
 * action that stands for a click, and the action list, its execution and its key binding go
 * through it. A subclass that overrides it therefore changes all three together.
 */
#pragma once

#include "ui/controls/NuvoButton.h"

#include <QAccessibleWidget>

#include <qpa/qplatformtheme.h>

// Describes a NuvoButton to screen readers. Qt reports menus and default buttons only for QPushButton.
class AccessibleButton : public QAccessibleWidget
{
public:
    explicit AccessibleButton(NuvoButton* button)
        : QAccessibleWidget(button, QAccessible::Button)
    {}

    QString text(QAccessible::Text kind) const override
    {
        QString text = QAccessibleWidget::text(kind);
        // An accessible name set by the owner wins. Otherwise the visible text is used, so "&Open"
        // is read as "Open" in mnemonic mode.
        if (kind == QAccessible::Name && button()->accessibleName().isEmpty()) {
            text = button()->text();
            if (button()->isMnemonicModeEnabled())
                text = QPlatformTheme::removeMnemonics(text);
            // The tool tip of a button without text says what the button is for.
            if (text.isEmpty())
                text = button()->toolTip();
        } else if (kind == QAccessible::Description && text == this->text(QAccessible::Name)) {
            text.clear(); // the tool tip repeats the name
        } else if (kind == QAccessible::Accelerator) {
            text = button()->shortcut().toString(QKeySequence::NativeText);
        }
        return text;
    }

    QAccessible::Role role() const override
    {
        // The menu is tested first, so a checkable button with a menu is reported as a menu
        // button.
        if (button()->menu())
            return QAccessible::ButtonMenu;
        if (button()->isCheckable())
            return button()->autoExclusive() ? QAccessible::RadioButton : QAccessible::CheckBox;
        return QAccessible::Button;
    }

    QAccessible::State state() const override
    {
        QAccessible::State state = QAccessibleWidget::state();
        state.pressed = button()->isDown();
        state.checkable = button()->isCheckable();
        state.checked = button()->isChecked();
        state.defaultButton = button()->isDefault();
        state.hasPopup = button()->menu() != nullptr;
        state.busy = button()->hasWaitingStyle();
        return state;
    }

    QStringList actionNames() const override
    {
        QStringList names;
        if (button()->isEnabled())
            names << mainAction();
        return names + QAccessibleWidget::actionNames();
    }

    void doAction(const QString& name) override
    {
        // The button may have been disabled since the client read the action names, hence the
        // second check of isEnabled(). animateClick() returns before the click happens, so a slot
        // that opens a modal dialog doesn't block the caller.
        if (name != mainAction())
            QAccessibleWidget::doAction(name);
        else if (button()->isEnabled())
            button()->animateClick();
    }

    QStringList keyBindingsForAction(const QString& name) const override
    {
        const QKeySequence shortcut = button()->shortcut();
        return name == mainAction() && !shortcut.isEmpty() ? QStringList(shortcut.toString()) : QStringList();
    }

protected:
    // The cast holds because the constructor accepts nothing but a NuvoButton.
    NuvoButton* button() const { return static_cast<NuvoButton*>(widget()); }

    virtual QString mainAction() const
    {
        if (button()->menu())
            return showMenuAction();
        return button()->isCheckable() ? toggleAction() : pressAction();
    }
};
