/*
 * Filters the view's key presses so that the first plain arrow or Return selects the focused row.
 * An arrow that did so is swallowed; other keys go on to the view.
 */
#include "filedialog/controls/ArrowKeys.h"

#include <QAbstractItemView>
#include <QKeyEvent>

namespace {

class ArrowKeys : public QObject
{
public:
    using QObject::QObject;

protected:
    bool eventFilter(QObject* watched, QEvent* event) override
    {
        if (event->type() != QEvent::KeyPress)
            return false;
        const auto* const press = static_cast<QKeyEvent*>(event);
        const bool isArrow = press->key() == Qt::Key_Down || press->key() == Qt::Key_Up;
        const bool isReturn = press->key() == Qt::Key_Return || press->key() == Qt::Key_Enter;
        // Keys of the numeric pad carry KeypadModifier, so it doesn't count.
        const bool isPlain = (press->modifiers() & ~Qt::KeypadModifier) == Qt::NoModifier;
        // The view gets Return as well, and opens what is now selected.
        return (isArrow || isReturn) && isPlain &&
               selectFocusedRow(static_cast<QAbstractItemView*>(watched)) && isArrow;
    }
};

} // namespace

bool selectFocusedRow(QAbstractItemView* view)
{
    const QModelIndex focused = view->currentIndex();
    if (!focused.isValid() || view->selectionModel()->hasSelection())
        return false;
    // Setting the index that is already current would emit no currentChanged, so the current index
    // is cleared first.
    view->setCurrentIndex({});
    view->setCurrentIndex(focused);
    return true;
}

void selectFocusedRowByArrows(QAbstractItemView* view)
{
    // The view is the filter's parent and deletes it.
    view->installEventFilter(new ArrowKeys(view));
}
