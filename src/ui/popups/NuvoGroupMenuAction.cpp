#include "ui/popups/NuvoGroupMenuAction.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/popups/NuvoMenuIconButton.h"

#include <QHBoxLayout>

NuvoGroupMenuAction::NuvoGroupMenuAction(QWidget* parent)
    : NuvoMenuActionBase(parent)
{}

NuvoGroupMenuAction::~NuvoGroupMenuAction() = default;

void NuvoGroupMenuAction::addGroupActions(const QList<QAction*>& actions, Qt::AlignmentFlag alignment)
{
    if (actions.isEmpty() || !parentWidget() || m_row)
        return;
    QWidget* const container = createContainer();
    container->setSizePolicy(QSizePolicy::MinimumExpanding, QSizePolicy::Preferred);
    m_row = new QHBoxLayout(container);
    const int vertical = styleMetric(parentWidget(), NuvoStyle::PM_MenuItemVMargin);
    const int horizontal = styleMetric(parentWidget(), NuvoStyle::PM_MenuItemHPadding);
    m_row->setContentsMargins(horizontal, vertical, horizontal, vertical);
    m_row->setSpacing(scaled(4));
    for (QAction* const action : actions) {
        if (!action || indexForAction(action) >= 0)
            continue;
        NuvoMenuIconButton* const button = createIconButton(action, container);
        m_row->addWidget(button, 0, Qt::AlignVCenter);
        appendAction(action, button);
        syncActionBtnStatus(button, action);
    }
    m_row->insertStretch(alignment == Qt::AlignLeft ? -1 : 0);
    setDefaultWidget(container);
    container->installEventFilter(this);
    updateVisibilityState(actions.first());
}

void NuvoGroupMenuAction::resetActionBtnActiveState(QWidget* button, bool active)
{
    if (auto* const iconButton = qobject_cast<NuvoMenuIconButton*>(button))
        iconButton->setActiveState(active);
}

void NuvoGroupMenuAction::syncActionBtnStatus(QWidget* button, const QAction* action)
{
    if (auto* const iconButton = qobject_cast<NuvoMenuIconButton*>(button))
        iconButton->follow(action);
}

void NuvoGroupMenuAction::updateVisibilityState(const QAction* action)
{
    if (!action)
        return;
    if (QWidget* const button = findRelatedWidget(action))
        button->setVisible(action->isVisible());
    followActions();
    resetActionIconBtnState();
}

void NuvoGroupMenuAction::resetActionIconBtnState()
{
    const bool isAlone = getVisibleActionCount() == 1;
    for (QWidget* const widget : actionButtons()) {
        if (auto* const button = qobject_cast<NuvoMenuIconButton*>(widget))
            button->setTextVisible(isAlone && relatedAction(button) && relatedAction(button)->isVisible());
    }
}

int NuvoGroupMenuAction::rewindNextForInvalidActiveAction(int index, bool forward)
{
    return wrappedIndex(index, forward);
}

#include "moc_NuvoGroupMenuAction.cpp"
