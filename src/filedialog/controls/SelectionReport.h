#pragma once

#include <QItemSelection>
#include <QObject>

#include <functional>

class QAbstractItemView;

// Reports what the user selects in lists. What a finger selects is reported when it is lifted, and only if it
// hasn't scrolled the list. Owned by the selection model.
class SelectionReport : public QObject
{
public:
    SelectionReport(QItemSelectionModel* selection, std::function<void()> selected);
    // Lets a finger scroll the view. Call for each view that shows the selection.
    void watch(QAbstractItemView* view);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void report();

    QItemSelectionModel* const m_selection;
    const std::function<void()> m_selected;
    QItemSelection m_reported;
    bool m_isTouched = false; // until the view has restored what was selected before a finger scrolled it
};
