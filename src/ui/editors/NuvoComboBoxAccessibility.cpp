/*
 * Makes the combo box readable and operable for assistive tools through Qt's accessibility
 * interface. Once the factory is installed, questions about value and state are answered from the
 * live box and its popup, and the show-menu action opens or closes that popup. In return, the box
 * announces a new value with an event that carries the same text the interface gives.
 */
#include "ui/editors/NuvoComboBoxPrivate.h"

#include "ui/draw/AccessibleFactory.h"

#include <QAccessibleWidget>

namespace {

// Describes a NuvoComboBox to screen readers. Qt knows only its own combo box.
class AccessibleComboBox : public QAccessibleWidget
{
public:
    explicit AccessibleComboBox(NuvoComboBox* box)
        : QAccessibleWidget(box, QAccessible::ComboBox)
    {}

    QString text(QAccessible::Text kind) const override
    {
        return kind == QAccessible::Value ? box()->spokenValue() : QAccessibleWidget::text(kind);
    }

    QAccessible::State state() const override
    {
        QAccessible::State state = QAccessibleWidget::state();
        state.hasPopup = true;
        state.expandable = true;
        state.expanded = isOpen();
        state.collapsed = !isOpen();
        state.editable = box()->isEditable();
        return state;
    }

    QStringList actionNames() const override
    {
        return QStringList(showMenuAction()) + QAccessibleWidget::actionNames();
    }

    void doAction(const QString& name) override
    {
        // The action toggles: an open popup closes even in a disabled box, but a disabled box
        // can't be opened.
        if (name != showMenuAction())
            QAccessibleWidget::doAction(name);
        else if (isOpen())
            box()->hidePopup();
        else if (box()->isEnabled())
            box()->showPopup();
    }

private:
    NuvoComboBox* box() const { return static_cast<NuvoComboBox*>(widget()); }
    // The popup can be missing, and then the box counts as collapsed.
    bool isOpen() const { return box()->popup() && box()->popup()->isVisible(); }
};

} // namespace

QString NuvoComboBox::spokenValue() const
{
    return currentText();
}

void NuvoComboBox::Private::introduceToScreenReaders()
{
    installAccessibleFactory<NuvoComboBox, AccessibleComboBox>();
}

void NuvoComboBox::Private::tellScreenReaders() const
{
    QAccessibleValueChangeEvent event(box, box->spokenValue());
    QAccessible::updateAccessibility(&event);
}
