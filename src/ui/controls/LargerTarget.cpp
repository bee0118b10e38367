/*
 * Enlarges the clickable area of a small button without changing its size. Mouse events beside the
 * button go to its parents, so the object filters the events of those that the area reaches into
 * and sends matching ones to the button. It updates this set when the button or a watched parent
 * is shown, moved, resized or given a new parent.
 */
#include "ui/controls/LargerTarget.h"

#include "ui/draw/Scaling.h"
#include "ui/draw/kuiopt.h"

#include <QAbstractButton>
#include <QCoreApplication>
#include <QMouseEvent>

namespace {

constexpr int SmallestTarget = 24;

} // namespace

LargerTarget::LargerTarget(QAbstractButton* button)
    : QObject(button)
    , m_button(button)
{
    button->installEventFilter(this);
}

QRect LargerTarget::area() const
{
    // In the button's coordinates: at a scale of 1, a button of 16 by 16 gets an area of 24 by 24
    // that starts at (-4, -4).
    const QSize smallest = Scaling::dpiScaledSize(SmallestTarget, SmallestTarget);
    return kuiopt::calcCenterRect(m_button->rect(), m_button->size().expandedTo(smallest));
}

// Watches the parents that the area extends into.
void LargerTarget::watchParents()
{
    // During a press, the parent that received it must stay watched, or the button would miss the
    // release.
    if (m_pressedParent)
        return;
    for (const QPointer<QWidget>& parent : qAsConst(m_parents)) {
        if (parent)
            parent->removeEventFilter(this);
    }
    m_parents.clear();
    const QRect target = area();
    if (target == m_button->rect() || m_button->isWindow())
        return;
    for (QWidget* parent = m_button->parentWidget(); parent; parent = parent->parentWidget()) {
        parent->installEventFilter(this);
        m_parents << parent;
        // A parent that holds the whole area is the last one needed, as the area doesn't reach
        // beyond it.
        const QRect inside(m_button->mapTo(parent, target.topLeft()), target.size());
        if (parent->isWindow() || parent->rect().contains(inside))
            break;
    }
}

bool LargerTarget::passOn(QWidget* from, const QMouseEvent& event)
{
    const QPoint position = m_button->mapFrom(from, event.pos());
    const bool isPress =
        event.type() == QEvent::MouseButtonPress || event.type() == QEvent::MouseButtonDblClick;
    if (isPress) {
        // A click that another widget has left to its parent isn't meant for the button.
        if (event.button() != Qt::LeftButton || !m_button->isVisible() || !m_button->isEnabled() ||
            !area().contains(position) || from->childAt(event.pos()))
            return false;
        m_pressedParent = from;
        // An event sent by the program doesn't move the focus as a real click does.
        if (m_button->focusPolicy() & Qt::ClickFocus)
            m_button->setFocus(Qt::MouseFocusReason);
    } else if (m_pressedParent != from) {
        return false;
    }
    if (event.buttons() == Qt::NoButton)
        m_pressedParent = nullptr;
    QMouseEvent passed(event.type(), position, event.windowPos(), event.screenPos(), event.button(),
                       event.buttons(), event.modifiers(), event.source());
    // This object is the button's child and is deleted with it if a click handler deletes the
    // button, so no member may be used after this call.
    QCoreApplication::sendEvent(m_button, &passed);
    return true;
}

bool LargerTarget::eventFilter(QObject* watched, QEvent* event)
{
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseMove:
    case QEvent::MouseButtonRelease:
        return watched != m_button &&
               passOn(static_cast<QWidget*>(watched), static_cast<QMouseEvent&>(*event));
    case QEvent::Show:
    case QEvent::Move:
    case QEvent::Resize:
    case QEvent::ParentChange:
        watchParents();
        break;
    default:
        break;
    }
    return false;
}

#include "moc_LargerTarget.cpp"
