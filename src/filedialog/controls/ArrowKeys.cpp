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
        auto* const view = static_cast<QAbstractItemView*>(watched);
        const bool isArrow = press->key() == Qt::Key_Down || press->key() == Qt::Key_Up;
        if (!isArrow || press->modifiers() != Qt::NoModifier || !view->currentIndex().isValid() ||
            view->selectionModel()->hasSelection())
            return false;
        const QModelIndex focused = view->currentIndex();
        view->setCurrentIndex({});
        view->setCurrentIndex(focused);
        return true;
    }
};

} // namespace

void selectFocusedRowByArrows(QAbstractItemView* view)
{
    view->installEventFilter(new ArrowKeys(view));
}
