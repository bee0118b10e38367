#include "ui/editors/NuvoTagWidget.h"

#include "ui/draw/AccessibleFactory.h"

#include <QAccessibleWidget>

// Describes a chip to screen readers as a word that can be checked.
class AccessibleTag : public QAccessibleWidget
{
public:
    explicit AccessibleTag(NuvoTagWidget* tag)
        : QAccessibleWidget(tag, QAccessible::CheckBox)
    {}

    QAccessible::State state() const override
    {
        QAccessible::State state = QAccessibleWidget::state();
        state.checkable = true;
        state.checked = tag()->isSelected();
        return state;
    }

    QStringList actionNames() const override
    {
        return QStringList(toggleAction()) + QAccessibleWidget::actionNames();
    }

    void doAction(const QString& name) override
    {
        if (name != toggleAction())
            QAccessibleWidget::doAction(name);
        else if (tag()->isEnabled())
            tag()->toggle();
    }

private:
    NuvoTagWidget* tag() const { return static_cast<NuvoTagWidget*>(widget()); }
};

void NuvoTagWidget::introduceToScreenReaders()
{
    installAccessibleFactory<NuvoTagWidget, AccessibleTag>();
}

void NuvoTagWidget::tellScreenReaders()
{
    QAccessible::State changed;
    changed.checked = true;
    QAccessibleStateChangeEvent event(this, changed);
    QAccessible::updateAccessibility(&event);
}
