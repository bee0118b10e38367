/*
 * Lists the pages under headings of their groups and narrows them to those that match the search.
 * Each change of the search text runs fill(), which takes the order from foundPages() and stores
 * in each page's row its index in allPages(). Choosing a row emits pageChosen() with that index.
 * m_currentPage outlasts the rebuilding, so a page that was filtered out is selected again when it
 * returns. The list's signals are blocked while code fills it or selects a page, so that this
 * isn't reported as a choice.
 */
#include "PageList.h"

#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/draw/DesignPixels.h"
#include "ui/editors/NuvoLineEditor.h"

#include <QKeyEvent>
#include <QListWidget>
#include <QSignalBlocker>
#include <QVBoxLayout>

namespace {

constexpr int RowHeight = 24;
constexpr int HeadingHeight = 32;
// Holds the index in allPages(). Rows without it, which are the headings and the note that nothing
// was found, count as headings.
constexpr int PageRole = Qt::UserRole;

bool isHeading(const QModelIndex& index)
{
    return !index.data(PageRole).isValid();
}

// Draws the pages. Headings can't be selected, but must be readable.
class PageDelegate : public QStyledItemDelegate
{
public:
    using QStyledItemDelegate::QStyledItemDelegate;

    // Returns the width of the list, so that long titles are elided if the text is large.
    QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const override
    {
        const int height = scaled(isHeading(index) ? HeadingHeight : RowHeight);
        // Large text wins over the fixed height: if a pixel isn't scaled, text 30 high gives a row
        // of 34 instead of 24.
        return {0, qMax(height, option.fontMetrics.height() + scaled(4))};
    }

protected:
    void initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const override
    {
        // Must run first, because it fills the option from the model and would overwrite the
        // changes below.
        QStyledItemDelegate::initStyleOption(option, index);
        if (!isHeading(index))
            return;
        showAsNote(option);
        option->displayAlignment = Qt::AlignLeft | Qt::AlignBottom;
        option->font.setBold(true);
    }
};

bool hasWords(const Page& page, const QStringList& words)
{
    // The words may be found in different fields. The space between fields keeps a word from
    // matching across two of them. Without words, every page matches, so an empty search lists
    // all.
    const QString text =
        QStringList{page.title, page.summary, page.classes, groupTitle(page.group)}.join(' ');
    return std::all_of(words.begin(), words.end(),
                       [&](const QString& word) { return text.contains(word, Qt::CaseInsensitive); });
}

// Returns the pages with all words of the text, first those whose titles begin with it. The pages of a group
// are together.
QVector<int> foundPages(const QString& text)
{
    const QStringList words = text.split(' ', Qt::SkipEmptyParts);
    QVector<int> found;
    for (int index = 0; index < int(allPages().size()); ++index) {
        if (hasWords(*allPages()[index], words))
            found.append(index);
    }
    // Stable, so both parts keep the order of allPages().
    std::stable_partition(found.begin(), found.end(), [&](int index) {
        return allPages()[index]->title.startsWith(text, Qt::CaseInsensitive);
    });
    // If a page of Windows matches best, followed by one of Controls and another of Windows, the
    // order of groups is Windows, Controls, and both pages of Windows come first.
    QVector<PageGroup> groups; // in the order of their best pages
    for (const int index : found) {
        if (!groups.contains(allPages()[index]->group))
            groups.append(allPages()[index]->group);
    }
    // Must be stable too, or the pages whose titles match would lose their place at the front of
    // their group.
    std::stable_sort(found.begin(), found.end(), [&](int one, int other) {
        return groups.indexOf(allPages()[one]->group) < groups.indexOf(allPages()[other]->group);
    });
    return found;
}

} // namespace

PageList::PageList()
    : m_search(new NuvoLineEditor(nullptr, true, NuvoThemeSupports::ST_Large))
    , m_list(new QListWidget)
{
    m_search->setPlaceholderText(tr("Search"));
    m_search->setAccessibleName(tr("Search the pages"));
    m_search->setToolTip(tr("What you are looking for, or the name of a class"));
    m_search->setPrefixIcon(NuvoLineEditor::SearchIcon);
    m_search->setClearButtonEnabled(true);
    m_search->innerEdit()->installEventFilter(this);
    m_list->setAccessibleName(tr("Pages"));
    m_list->setFrameShape(QFrame::NoFrame);
    m_list->setItemDelegate(new PageDelegate(m_list));

    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(m_search);
    layout->addWidget(m_list, 1);

    connect(m_search, &NuvoLineEditor::textChanged, this, &PageList::fill);
    connect(m_list, &QListWidget::currentRowChanged, this, &PageList::chooseCurrent);
    fill();
}

void PageList::fill()
{
    // Without this, clearing and filling could change the current row and emit pageChosen().
    const QSignalBlocker blocker(m_list);
    m_list->clear();
    // Pages of this group at the top get no heading, since its title is empty.
    PageGroup group = PageGroup::Start;
    for (const int index : foundPages(m_search->text().trimmed())) {
        const Page& page = *allPages()[index];
        if (page.group != group) {
            group = page.group;
            auto* heading = new QListWidgetItem(groupTitle(group), m_list);
            heading->setFlags(Qt::NoItemFlags);
        }
        auto* item = new QListWidgetItem(page.title, m_list);
        item->setData(PageRole, index);
        item->setToolTip(page.summary);
    }
    if (m_list->count() == 0)
        (new QListWidgetItem(tr("Nothing found"), m_list))->setFlags(Qt::NoItemFlags);
    // Clearing the list has lost the selection, so it is set again from the remembered page.
    setCurrentPage(m_currentPage);
    // Selecting the current page may have scrolled down to it.
    if (!m_search->text().trimmed().isEmpty())
        m_list->scrollToTop(); // the best matches
}

void PageList::setCurrentPage(int index)
{
    m_currentPage = index;
    const QSignalBlocker blocker(m_list);
    // Headings shift the rows, so a page's row differs from its index and has to be searched for.
    // If the page is filtered out, the row is -1 and nothing is selected, but m_currentPage keeps
    // the page.
    const QModelIndexList found =
        m_list->model()->match(m_list->model()->index(0, 0), PageRole, index, 1, Qt::MatchExactly);
    m_list->setCurrentRow(found.isEmpty() ? -1 : found.first().row());
}

void PageList::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    // A smaller list may have left the selected row out of view.
    m_list->scrollToItem(m_list->currentItem());
}

void PageList::chooseCurrent()
{
    if (const QListWidgetItem* item = m_list->currentItem())
        Q_EMIT pageChosen(item->data(PageRole).toInt());
}

// Handles keys in the search field: the down key moves to the list, Return opens the first page, and Escape
// shows all pages.
bool PageList::eventFilter(QObject* object, QEvent* event)
{
    if (event->type() != QEvent::KeyPress)
        return QWidget::eventFilter(object, event);
    switch (static_cast<QKeyEvent*>(event)->key()) {
    case Qt::Key_Down:
        m_list->setFocus(Qt::TabFocusReason);
        return true;
    case Qt::Key_Return:
    case Qt::Key_Enter:
        // Skips headings and the note, which have no flags. Changing the row opens the page
        // through chooseCurrent(); if the row is current already, nothing is emitted.
        for (int row = 0; row < m_list->count(); ++row) {
            if (m_list->item(row)->flags() & Qt::ItemIsEnabled) {
                m_list->setCurrentRow(row);
                break;
            }
        }
        return true;
    case Qt::Key_Escape:
        // The change of text makes fill() list all pages again.
        m_search->innerEdit()->clear();
        return true;
    default:
        return QWidget::eventFilter(object, event);
    }
}

#include "moc_PageList.cpp"
