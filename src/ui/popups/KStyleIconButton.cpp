#include "ui/popups/KStyleIconButton.h"

#include <QEvent>

KStyleIconButton::KStyleIconButton(QWidget* parent)
    : NuvoButton(parent, NuvoThemeSupports::ST_Custom)
{
    setMouseTracking(true);
}

bool KStyleIconButton::event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::MouseButtonPress:
        setIcon(m_pressed);
        break;
    case QEvent::MouseButtonRelease:
    case QEvent::Leave:
    case QEvent::HoverLeave:
        setIcon(m_normal);
        break;
    case QEvent::Enter:
    case QEvent::HoverEnter:
    case QEvent::HoverMove:
        setIcon(m_hover);
        break;
    default:
        break;
    }
    return NuvoButton::event(event);
}
