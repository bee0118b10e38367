#pragma once

#include <QApplication>
#include <QMouseEvent>
#include <QPointer>

// Passes the mouse's events in the space around a field's text to the text widget, so that a click there sets
// the cursor, too. Owned by the field.
class MouseBesideText
{
public:
    // Passes an event of the field to the text widget if the mouse was pressed beside it.
    void pass(const QWidget* field, QWidget* text, QMouseEvent* event)
    {
        // If the text widget ignores the event, Qt sends it to the field again.
        if (m_isPassing)
            return;
        if (event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick)
            m_isPressed = !field->childAt(event->pos());
        if (!text || !m_isPressed)
            return;
        const QPointer<const QWidget> alive(field);
        m_isPassing = true;
        QMouseEvent passed(event->type(), text->mapFrom(field, event->pos()), event->windowPos(),
                           event->screenPos(), event->button(), event->buttons(), event->modifiers(),
                           event->source());
        QApplication::sendEvent(text, &passed);
        // Qt has also offered the event to the field's parents if the text widget has ignored it.
        event->accept();
        if (!alive)
            return;
        m_isPassing = false;
        m_isPressed = event->buttons() != Qt::NoButton;
    }

private:
    bool m_isPressed = false;
    bool m_isPassing = false;
};
