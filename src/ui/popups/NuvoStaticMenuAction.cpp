#include "ui/popups/NuvoStaticMenuAction.h"

#include <QEvent>

NuvoStaticMenuAction::NuvoStaticMenuAction(QWidget* parent)
    : QWidgetAction(parent)
{
    setEnabled(false);
}

NuvoStaticMenuAction::~NuvoStaticMenuAction() = default;

void NuvoStaticMenuAction::setDefaultWidget(QWidget* widget, bool keepEnabled)
{
    if (widget == defaultWidget())
        return;
    if (defaultWidget())
        defaultWidget()->removeEventFilter(this);
    const bool wasEnabled = widget && widget->isEnabled();
    QWidgetAction::setDefaultWidget(widget);
    if (!defaultWidget())
        return;
    if (keepEnabled)
        defaultWidget()->setEnabled(wasEnabled);
    defaultWidget()->installEventFilter(this);
}

bool NuvoStaticMenuAction::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == defaultWidget()) {
        if (event->type() == QEvent::Enter)
            Q_EMIT sigMouseHover();
        else if (event->type() == QEvent::Leave)
            Q_EMIT sigMouseLeave();
    }
    return QWidgetAction::eventFilter(watched, event);
}

#include "moc_NuvoStaticMenuAction.cpp"
