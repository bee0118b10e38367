#include "ui/popups/NuvoToastWidgetPrivate.h"

#include "ui/draw/AccessibleFactory.h"
#include "ui/draw/AccessibleMessage.h"

#include <QApplication>
#include <QKeyEvent>

// Accessibility: the toast is read out, and while it has a button, the next Tab in its window moves the focus
// there.

namespace {

class AccessibleToast : public AccessibleMessage
{
public:
    using AccessibleMessage::AccessibleMessage;

    QString text(QAccessible::Text kind) const override
    {
        return kind == QAccessible::Name ? static_cast<NuvoToastWidget*>(widget())->text()
                                         : QAccessibleWidget::text(kind);
    }
};

// Returns whether the widget inserts tabs, as text fields may do.
bool takesTabs(const QWidget& widget)
{
    const QVariant leaves = widget.property("tabChangesFocus");
    return leaves.isValid() && !leaves.toBool();
}

} // namespace

void NuvoToastWidget::startKeyboard()
{
    installAccessibleFactory<NuvoToastWidget, AccessibleToast>();
    // The context is a member of d: the buttons lose the focus while the toast is being deleted, after d.
    connect(qApp, &QApplication::focusChanged, &d->stayTimer, [this](QWidget* before, QWidget* now) {
        if (now && isAncestorOf(now)) {
            d->stayTimer.stop();
            if (before && !isAncestorOf(before))
                d->focusBefore = before;
        } else if (before && isAncestorOf(before) && isVisible()) {
            restartStay();
        }
    });
}

void NuvoToastWidget::showEvent(QShowEvent* event)
{
    NuvoWidgetContainerWindow::showEvent(event);
    d->wayIn.reset(new WayIn(this));
    AccessibleMessage::alert(this);
}

void NuvoToastWidget::hideEvent(QHideEvent* event)
{
    d->wayIn.reset();
    NuvoWidgetContainerWindow::hideEvent(event);
}

QWidget* NuvoToastWidget::firstButton() const
{
    for (QWidget* next = nextInFocusChain(); next && next != this; next = next->nextInFocusChain()) {
        if (isAncestorOf(next) && next->isVisible() && next->isEnabled() &&
            next->focusPolicy() & Qt::TabFocus)
            return next;
    }
    return nullptr;
}

// Moves the focus from the last button back to where it was before.
bool NuvoToastWidget::focusNextPrevChild(bool next)
{
    const QWidget* const current = focusWidget();
    const bool hasMoved = NuvoWidgetContainerWindow::focusNextPrevChild(next);
    if (!isWindow() || !d->focusBefore || (next ? focusWidget() != firstButton() : focusWidget() == current))
        return hasMoved;
    d->focusBefore->activateWindow();
    d->focusBefore->setFocus(next ? Qt::TabFocusReason : Qt::BacktabFocusReason);
    return true;
}

NuvoToastWidget::WayIn::WayIn(NuvoToastWidget* toast)
    : m_toast(toast)
{
    qApp->installEventFilter(this);
}

bool NuvoToastWidget::WayIn::eventFilter(QObject* watched, QEvent* event)
{
    if (m_isUsed || event->type() != QEvent::KeyPress || watched != QApplication::focusWidget())
        return false;
    const auto* const key = static_cast<const QKeyEvent*>(event);
    auto* const from = static_cast<QWidget*>(watched);
    const QWidget* const below = m_toast->placementReference();
    if (key->key() != Qt::Key_Tab || key->modifiers() != Qt::NoModifier || takesTabs(*from) ||
        m_toast->isAncestorOf(from) || !below || from->window() != below->window())
        return false;
    QWidget* const button = m_toast->firstButton();
    if (!button)
        return false;
    m_isUsed = true; // from now on, Tab works as usual
    button->activateWindow();
    button->setFocus(Qt::TabFocusReason);
    return true;
}
