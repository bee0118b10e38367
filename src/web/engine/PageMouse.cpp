#include "web/engine/PageMouse.h"

#include <QChildEvent>
#include <QMouseEvent>
#include <QWidget>

void PageMouse::follow(QWidget* widget, std::function<void(const Event&)> listener)
{
    if (m_widget) {
        m_widget->removeEventFilter(this);
        for (QWidget* inner : m_widget->findChildren<QWidget*>())
            inner->removeEventFilter(this);
    }
    m_widget = widget;
    m_listener = std::move(listener);
    if (widget)
        watch(widget);
}

void PageMouse::watch(QObject* widget)
{
    widget->installEventFilter(this);
    for (QWidget* inner : widget->findChildren<QWidget*>())
        inner->installEventFilter(this);
}

bool PageMouse::eventFilter(QObject* watched, QEvent* event)
{
    switch (event->type()) {
    case QEvent::ChildAdded:
        if (QObject* child = static_cast<QChildEvent*>(event)->child(); child->isWidgetType())
            watch(child);
        break;
    case QEvent::MouseMove:
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
        return m_widget && watched->isWidgetType() &&
               tell(static_cast<const QWidget*>(watched), *static_cast<const QMouseEvent*>(event));
    default:
        break;
    }
    return false;
}

// Reports the event. Returns whether it must not reach the page.
bool PageMouse::tell(const QWidget* widget, const QMouseEvent& event)
{
    // The widget of a window that the page opens is a child of this one for a moment.
    if (widget != m_widget && !m_widget->isAncestorOf(widget))
        return false;
    const bool isMove = event.type() == QEvent::MouseMove;
    if (!isMove && event.button() != Qt::LeftButton)
        return false;
    const bool isRelease = event.type() == QEvent::MouseButtonRelease;
    const bool isLeftButtonDown = event.buttons() & Qt::LeftButton;
    const QPointer<QWidget> page = m_widget; // the listener can delete this object
    m_listener({isMove      ? Move
                : isRelease ? LeftButtonUp
                            : LeftButtonDown,
                widget->mapTo(m_widget, event.pos()), event.globalPos(), isLeftButtonDown});
    // The page would begin to drag an image, and drop it with the next click.
    return isMove && isLeftButtonDown && page && page->parent() &&
           page->parent()->property(MovesWindow).toBool();
}
