#include "ui/controls/FocusOrder.h"

#include <QLayout>

#include <private/qwidget_p.h>

namespace {

// Makes second follow first in the focus chain. QWidget::setTabOrder() ignores widgets that don't take the
// focus themselves, and those inside them.
void link(QWidget* first, QWidget* second)
{
    QWidgetPrivate::get(first)->focus_next = second;
    QWidgetPrivate::get(second)->focus_prev = first;
}

// Moves the widget and its children behind last. Returns the last one moved.
QWidget* moveBehind(QWidget* last, QWidget* widget)
{
    QWidgetList moved{widget};
    for (QWidget* next = widget->nextInFocusChain(); next != widget; next = next->nextInFocusChain()) {
        if (widget->isAncestorOf(next))
            moved << next;
    }
    for (QWidget* const each : qAsConst(moved)) {
        if (last->nextInFocusChain() != each) {
            link(each->previousInFocusChain(), each->nextInFocusChain());
            link(each, last->nextInFocusChain());
            link(last, each);
        }
        last = each;
    }
    return last;
}

QWidget* moveBehind(QWidget* last, const QLayout& layout)
{
    for (int i = 0; i < layout.count(); ++i) {
        QLayoutItem* const item = layout.itemAt(i);
        if (item->layout())
            last = moveBehind(last, *item->layout());
        else if (item->widget())
            last = moveBehind(last, item->widget());
    }
    return last;
}

} // namespace

void moveFocusBehind(QWidget* previous, QWidget* widget)
{
    moveBehind(previous, widget);
}

void orderFocusAsLaidOut(QWidget* parent)
{
    if (parent->layout())
        moveBehind(parent, *parent->layout());
}
