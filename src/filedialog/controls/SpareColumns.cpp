/*
 * Hides the given columns of a tree view whenever a resize leaves too little room for the first
 * column, and shows them again once there is enough.
 */
#include "filedialog/controls/SpareColumns.h"

#include "ui/draw/DesignPixels.h"

#include <QEvent>
#include <QHeaderView>
#include <QTreeView>

namespace {

constexpr int NarrowestNames = 200; // in design pixels

class SpareColumns : public QObject
{
public:
    SpareColumns(QTreeView* list, const QVector<int>& columns)
        : QObject(list)
        , m_list(list)
        , m_columns(columns)
    {
        // Summed once, while all columns are visible. A hidden column reports a width of 0, so
        // measuring again later would lower the limit and make the columns flicker.
        for (int column = 1; column < list->header()->count(); ++column)
            m_otherWidths += list->columnWidth(column);
        list->installEventFilter(this);
    }

protected:
    bool eventFilter(QObject*, QEvent* event) override
    {
        if (event->type() != QEvent::Resize)
            return false;
        const bool isNarrow = m_list->width() < m_otherWidths + scaledForText(NarrowestNames);
        for (const int column : m_columns)
            m_list->setColumnHidden(column, isNarrow);
        // The event is only observed, so the list still handles its own resize.
        return false;
    }

private:
    QTreeView* const m_list;
    const QVector<int> m_columns;
    int m_otherWidths = 0;
};

} // namespace

void hideColumnsWhileNarrow(QTreeView* list, const QVector<int>& columns)
{
    // The list is the parent and deletes the filter.
    new SpareColumns(list, columns);
}
