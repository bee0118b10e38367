#include "ui/editors/NuvoComboBoxPopupPrivate.h"

#include "platform/krt/product.h"
#include "ui/draw/style/KStyleOptionLiteComboBox.h"
#include "ui/gestures/KxGesture.h"
#include "ui/gestures/NuvoGestureSupport.h"
#include "ui/popups/NuvoMenuGestureFilter.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QMouseEvent>
#include <QScrollBar>
#include <QTreeView>

#include <functional>

// Mouse, keyboard and touch in the list.

namespace {

class ListPanFilter : public NuvoMenuGestureFilter
{
public:
    using Scroll = std::function<void(int distance)>;
    explicit ListPanFilter(Scroll scroll)
        : m_scroll(std::move(scroll))
    {}

    bool onUnifiedGesture(KxGesture* gesture) override
    {
        NuvoMenuGestureFilter::onUnifiedGesture(gesture);
        if (gesture->type() != KxGesture::Pan)
            return false;
        m_scroll(static_cast<const KxPanGesture*>(gesture)->pixels().y());
        return true;
    }

private:
    const Scroll m_scroll;
};

} // namespace

// Lets a finger scroll the list. The popup grabs the pan, because Qt doesn't send touches to widgets inside a
// popup.
void NuvoComboBoxPopup::Private::scrollWithFinger()
{
    gestureFilter = std::make_shared<ListPanFilter>([this](int distance) {
        if (!view)
            return;
        view->setVerticalScrollMode(QAbstractItemView::ScrollPerPixel);
        QScrollBar* const bar = view->verticalScrollBar();
        bar->setValue(bar->value() - distance);
    });
    NuvoGestureSupport::installGestureFilter(popup, gestureFilter);
    NuvoGestureSupport::grabGesture(popup, KxGesture::Pan);
    NuvoGestureSupport::setGestureAttribute(popup, NuvoGestureSupport::IgnoreMouseWhilePanning, false);
}

bool NuvoComboBoxPopup::Private::isOfPan(const QEvent* mouseEvent) const
{
    return gestureFilter && gestureFilter->isOfPan(mouseEvent);
}

void NuvoComboBoxPopup::noteOpened()
{
    d->sinceOpened.start();
    d->ignoresRelease = true;
}

void NuvoComboBoxPopup::noteOpeningPress(const QPoint& globalPosition)
{
    d->pressPosition = globalPosition;
    d->blockRelease.start(QApplication::doubleClickInterval());
    d->ignoresRelease = false;
}

bool NuvoComboBoxPopup::eventFilter(QObject* watched, QEvent* event)
{
    switch (event->type()) {
    case QEvent::MouseButtonPress:
        d->ignoresRelease = false;
        break;
    case QEvent::MouseMove:
        if (d->isOfPan(event))
            return true;
        if (const auto* const widget = qobject_cast<const QWidget*>(watched); widget && isVisible())
            onViewMouseMove(widget, static_cast<QMouseEvent*>(event)->pos());
        break;
    case QEvent::MouseButtonRelease:
        if (d->isOfPan(event) || onViewMouseRelease(static_cast<QMouseEvent*>(event)->pos()))
            return true;
        break;
    case QEvent::ShortcutOverride:
        if (onViewKey(static_cast<QKeyEvent*>(event)))
            return true;
        break;
    default:
        break;
    }
    return VuviZiDelayInit<QFrame>::eventFilter(watched, event);
}

void NuvoComboBoxPopup::onViewMouseMove(const QWidget* watched, const QPoint& position)
{
    constexpr int smallMove = 9;
    if ((watched->mapToGlobal(position) - d->pressPosition).manhattanLength() > smallMove)
        d->blockRelease.stop();
    if (!d->view || !d->view->viewport()->rect().contains(position))
        return;
    const QModelIndex index = d->view->indexAt(position);
    if (!index.isValid() || index.data(NuvoComboBox::ItemTypeRole).toInt() == 1 ||
        index.data(Qt::AccessibleDescriptionRole).toString() == QLatin1String("separator"))
        return;
    if (index != d->view->currentIndex())
        d->view->setCurrentIndex(index);
    resetFocusReason(Qt::NoFocusReason);
}

bool NuvoComboBoxPopup::onViewMouseRelease(const QPoint& position)
{
    const bool isIgnored =
        d->ignoresRelease && d->sinceOpened.elapsed() < QApplication::doubleClickInterval();
    resetFocusReason(Qt::NoFocusReason);
    NuvoComboBox* const box = comboBox();
    if (!d->view || !isVisible() || d->blockRelease.isActive() || isIgnored || !box)
        return false;
    const QModelIndex index = d->view->currentIndex();
    const QRect row = d->view->visualRect(index);
    constexpr Qt::ItemFlags choosable = Qt::ItemIsEnabled | Qt::ItemIsSelectable;
    if (!row.contains(position) || !index.isValid() || (index.flags() & choosable) != choosable)
        return false;
    if (qobject_cast<const QTreeView*>(d->view)) {
        // A click on the branch indicator expands or collapses the row.
        constexpr int branch = 20;
        const int left = qMax(row.left() - branch, 0);
        if (QRect(left, row.top(), branch, row.height()).contains(position))
            return false;
    }
    choose(index);
    return true;
}

// Closes the list and reports that the user has chosen the item. Closing may change the rows.
void NuvoComboBoxPopup::choose(const QModelIndex& row)
{
    const QPersistentModelIndex item = itemOf(row);
    const QPointer<NuvoComboBoxPopup> alive = this;
    comboBox()->hidePopup();
    if (alive)
        Q_EMIT itemSelected(item);
}

bool NuvoComboBoxPopup::onViewKey(const QKeyEvent* event)
{
    NuvoComboBox* const box = comboBox();
    if (!box)
        return false;
    switch (event->key()) {
    case Qt::Key_Escape:
    case Qt::Key_F4:
        box->hidePopup();
        return true;
    case Qt::Key_Return:
    case Qt::Key_Enter: {
        const QModelIndex index = d->view ? d->view->currentIndex() : QModelIndex();
        if (index.flags() & Qt::ItemIsEnabled)
            choose(index);
        return true;
    }
    case Qt::Key_Down:
        if (event->modifiers() & Qt::AltModifier) {
            box->hidePopup();
            return true;
        }
        Q_FALLTHROUGH();
    case Qt::Key_Left:
    case Qt::Key_Up:
    case Qt::Key_Right:
        resetFocusReason(Qt::TabFocusReason);
        return false;
    default:
        return false;
    }
}

void NuvoComboBoxPopup::mousePressEvent(QMouseEvent* event)
{
    NuvoComboBox* const box = comboBox();
    if (!box || !isVisible())
        return;
    KStyleOptionLiteComboBox option;
    if (krt::product::isClassicUI())
        option.type = QStyleOption::SO_ComboBox;
    box->initStyleOption(option);
    // The click that closes the popup must not open it again.
    const QRect opener = box->isEditable() ? option.arrowAreaRect : option.rect;
    if (opener.contains(box->mapFromGlobal(event->globalPos())))
        setAttribute(Qt::WA_NoMouseReplay);
    box->hidePopup();
}

void NuvoComboBoxPopup::mouseReleaseEvent(QMouseEvent* event)
{
    NuvoComboBox* const box = comboBox();
    if (box && !d->blockRelease.isActive() && !d->isOfPan(event))
        box->hidePopup();
}
