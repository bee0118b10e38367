#include "filedialog/panes/KDrawSearchListCtrl.h"

#include "filedialog/controls/Announcement.h"
#include "filedialog/controls/ArrowKeys.h"
#include "filedialog/controls/EmptyNotice.h"
#include "filedialog/controls/PathDelegate.h"
#include "filedialog/controls/SpareColumns.h"
#include "filedialog/panes/SearchResultsModel.h"
#include "ui/draw/DesignPixels.h"

#include <QHeaderView>
#include <QKeyEvent>

namespace {

constexpr int LongestKeyword = 26;
// The search reports files in quick succession. Screen readers say only the last number. In milliseconds.
constexpr int CountingTime = 1000;

QString shortened(const QString& keyword)
{
    return keyword.size() <= LongestKeyword
               ? keyword
               : keyword.left(LongestKeyword / 2) + "..." + keyword.right(LongestKeyword / 2);
}

} // namespace

KDrawSearchListCtrl::KDrawSearchListCtrl(QWidget* parent)
    : QTreeView(parent)
    , m_results(new SearchResultsModel(this))
    , m_notice(new EmptyNotice(this, "combobox_stroke_search"))
    , m_count(new Announcement(this))
{
    setModel(m_results);
    setFrameShape(QFrame::NoFrame);
    setRootIsDecorated(false);
    setUniformRowHeights(true);
    selectFocusedRowByArrows(this);
    setAllColumnsShowFocus(true);
    setIconSize({scaled(16), scaled(16)});
    setAccessibleName(tr("Search results"));
    header()->setStretchLastSection(false);
    header()->setMinimumSectionSize(scaledForText(80));
    header()->setSectionResizeMode(SearchResultsModel::Name, QHeaderView::Stretch);
    const int widths[SearchResultsModel::ColumnCount] = {0, 190, 80, 80, 140};
    for (int column = 1; column < SearchResultsModel::ColumnCount; ++column)
        header()->resizeSection(column, scaledForText(widths[column]));
    hideColumnsWhileNarrow(this,
                           {SearchResultsModel::Type, SearchResultsModel::Size, SearchResultsModel::Time});
    setItemDelegateForColumn(SearchResultsModel::Path, new PathDelegate(this));
    m_counting.setSingleShot(true);
    m_counting.setInterval(CountingTime);
    connect(&m_counting, &QTimer::timeout, this,
            [this] { m_count->say(tr("Files found: %1").arg(m_results->rowCount())); });
    connect(this, &QTreeView::doubleClicked, this, [this](const QModelIndex& index) {
        if (index.flags() & Qt::ItemIsEnabled)
            Q_EMIT confirmed();
    });
}

void KDrawSearchListCtrl::setKeyword(const QString& text)
{
    m_keyword = text;
    m_notice->setText({});
    m_counting.stop();
    m_results->setResults({});
}

void KDrawSearchListCtrl::setResults(const QVector<KSearchResult>& results)
{
    m_results->setResults(results);
    if (!results.isEmpty())
        m_counting.start();
    // The source text has no placeholder; only its translations do.
    m_notice->setText(results.isEmpty() ? tr("No Result Message").replace("%1", shortened(m_keyword))
                                        : QString());
}

void KDrawSearchListCtrl::addOpenableExtensions(const QStringList& suffixes)
{
    m_results->addOpenableExtensions(suffixes);
}

QStringList KDrawSearchListCtrl::selectedPaths() const
{
    QStringList paths;
    for (const QModelIndex& row : selectionModel()->selectedRows())
        paths.append(m_results->pathAt(row.row()));
    return paths;
}

void KDrawSearchListCtrl::keyPressEvent(QKeyEvent* event)
{
    const bool isReturn = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (isReturn && !selectedPaths().isEmpty())
        Q_EMIT confirmed();
    else
        QTreeView::keyPressEvent(event);
}

#include "moc_KDrawSearchListCtrl.cpp"
