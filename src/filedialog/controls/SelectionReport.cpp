/*
 * Calls a function when the selection differs from the one last reported, but holds the call back
 * during a touch. watch() filters a view's mouse events to recognise touches by their synthesized
 * presses. A change that is undone before the finger lifts is therefore not reported.
 */
#include "filedialog/controls/SelectionReport.h"

#include "ui/gestures/KScrollAreaScroller.h"

#include <QAbstractItemView>
#include <QMouseEvent>

SelectionReport::SelectionReport(QItemSelectionModel* selection, std::function<void()> selected)
    : QObject(selection)
    , m_selection(selection)
    , m_selected(std::move(selected))
{
    connect(selection, &QItemSelectionModel::selectionChanged, this, &SelectionReport::report);
}

void SelectionReport::watch(QAbstractItemView* view)
{
    KScrollAreaScroller::grabGesture(view);
    view->viewport()->installEventFilter(this);
}

void SelectionReport::report()
{
    if (m_isTouched || m_selection->selection() == m_reported)
        return;
    m_reported = m_selection->selection();
    m_selected();
}

bool SelectionReport::eventFilter(QObject*, QEvent* event)
{
    if (event->type() == QEvent::MouseButtonPress)
        m_isTouched = static_cast<QMouseEvent*>(event)->source() != Qt::MouseEventNotSynthesized;
    const auto lift = [this] {
        m_isTouched = false;
        report();
    };
    // Queued, because this filter runs before the view handles the release, which can still change
    // the selection.
    if (event->type() == QEvent::MouseButtonRelease && m_isTouched)
        QMetaObject::invokeMethod(this, lift, Qt::QueuedConnection);
    return false;
}
