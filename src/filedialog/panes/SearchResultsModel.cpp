/*
 * Feeds a table view with search results and fills in file sizes and times later. When a view asks
 * for a size or time that isn't known yet, data() returns an empty text and notes the row. A timer
 * then hands the noted rows to one background task, whose answer comes back through setFacts() and
 * updates the cells. Facts are stored by row number, so they are kept while a search only grows
 * and dropped when the rows get a new meaning.
 */
#include "filedialog/panes/SearchResultsModel.h"

#include "core/BackgroundTasks.h"
#include "filedialog/FileIcons.h"
#include "filedialog/FileTexts.h"
#include "runtime/threads/KAsyncTask.h"
#include "ui/draw/PlainText.h"

#include <QDir>
#include <QPointer>

#include <algorithm>

namespace {

using Facts = SearchResultsModel::Facts;

bool isSame(const KSearchResult& one, const KSearchResult& other)
{
    // A file of the same name in another folder is a different result.
    return one.fileName == other.fileName && one.folder == other.folder;
}

// Gets copies of the paths, because the model's rows may change while the task runs.
class FactsTask : public corvane::KAsyncTask
{
public:
    FactsTask(SearchResultsModel* model, int search, QVector<QPair<int, QString>> files)
        : m_model(model)
        , m_search(search)
        , m_files(std::move(files))
    {}

    void doRun() override
    {
        for (const auto& [row, path] : qAsConst(m_files)) {
            const QFileInfo file(path);
            // A file that no longer exists gives the size 0 and an invalid time. This is stored
            // like other answers, so the row isn't looked up again.
            m_facts.append({row, {file.size(), file.lastModified()}});
        }
    }
    void onRunComplete() override
    {
        // The model may have been deleted while the files were read.
        if (m_model)
            m_model->setFacts(m_search, m_facts);
    }

private:
    const QPointer<SearchResultsModel> m_model;
    const int m_search;
    const QVector<QPair<int, QString>> m_files;
    QVector<QPair<int, Facts>> m_facts;
};

} // namespace

SearchResultsModel::SearchResultsModel(QObject* parent)
    : QAbstractTableModel(parent)
{
    // Rows that become visible together are read together.
    m_lookUp.setSingleShot(true);
    connect(&m_lookUp, &QTimer::timeout, this, &SearchResultsModel::lookUp);
}

void SearchResultsModel::setResults(const QVector<KSearchResult>& results)
{
    // If the search has only found more files, the rows stay.
    const int known = m_results.size();
    // True if the old rows are the start of the new ones. After A, B, the results A, B, C, D
    // insert rows 2 to 3, but B, A, C reset the model. Row numbers keep their meaning here, so the
    // facts stay valid.
    if (known > 0 && known <= results.size() &&
        std::equal(m_results.cbegin(), m_results.cend(), results.cbegin(), isSame)) {
        if (known == results.size())
            return;
        beginInsertRows({}, known, results.size() - 1);
        m_results = results;
        endInsertRows();
        return;
    }
    beginResetModel();
    m_results = results;
    // Running tasks carry the old number, so setFacts() drops their answers, whose row numbers may
    // now mean other files.
    ++m_search;
    m_facts.clear();
    m_wanted.clear();
    m_asked.clear();
    endResetModel();
}

QString SearchResultsModel::pathAt(int row) const
{
    // value() gives an empty result for a row that doesn't exist, and so an empty path.
    const KSearchResult result = m_results.value(row);
    return result.fileName.isEmpty() ? QString() : QDir(result.folder).filePath(result.fileName);
}

bool SearchResultsModel::isOpenable(int row) const
{
    // Only the last suffix counts: "a.tar.GZ" is looked up as "gz".
    return m_openable.isEmpty() || m_openable.contains(QFileInfo(m_results[row].fileName).suffix().toLower());
}

// The result points into m_facts, so use it before facts are added or cleared.
const SearchResultsModel::Facts* SearchResultsModel::factsOf(int row) const
{
    const auto facts = m_facts.constFind(row);
    if (facts != m_facts.constEnd())
        return &*facts;
    // Rows stay in m_asked after their lookup has started, so repainting a cell doesn't request
    // its file again.
    if (!m_asked.contains(row)) {
        m_asked.insert(row);
        m_wanted.append(row);
        m_lookUp.start(0);
    }
    return nullptr;
}

void SearchResultsModel::lookUp()
{
    QVector<QPair<int, QString>> files;
    for (const int row : std::exchange(m_wanted, {}))
        files.append({row, pathAt(row)});
    corvane::runInBackground(new FactsTask(this, m_search, std::move(files)));
}

void SearchResultsModel::setFacts(int search, const QVector<QPair<int, Facts>>& facts)
{
    if (search != m_search)
        return;
    for (const auto& [row, fact] : facts) {
        m_facts.insert(row, fact);
        // Size and Time are adjacent columns, so one signal covers both. The view then calls
        // data() again, which finds the new facts.
        Q_EMIT dataChanged(index(row, Size), index(row, Time));
    }
}

int SearchResultsModel::rowCount(const QModelIndex& parent) const
{
    return parent.isValid() ? 0 : m_results.size();
}

int SearchResultsModel::columnCount(const QModelIndex&) const
{
    return ColumnCount;
}

QVariant SearchResultsModel::data(const QModelIndex& index, int role) const
{
    const KSearchResult& result = m_results[index.row()];
    if (role == Qt::ToolTipRole)
        return isOpenable(index.row()) ? plainToolTip(pathAt(index.row())) : tr("Can't open this file");
    if (role == Qt::DecorationRole && index.column() == Name)
        return fileIconFor(this, QFileInfo(pathAt(index.row())));
    if (role != Qt::DisplayRole)
        return {};
    const Facts* facts = nullptr;
    switch (index.column()) {
    case Name:
        return result.fileName;
    case Path:
        return result.folder;
    case Type:
        return QFileInfo(result.fileName).suffix().toUpper();
    case Size:
        facts = factsOf(index.row());
        return facts ? formatFileSize(facts->size) : QString();
    default:
        facts = factsOf(index.row());
        return facts ? formatFileTime(facts->time) : QString();
    }
}

QVariant SearchResultsModel::headerData(int section, Qt::Orientation orientation, int role) const
{
    // The order must match the Column enum, because the section is used as the index.
    const QString titles[] = {tr("Name"), tr("Path"), tr("Type"), tr("Size"), tr("Last Modify Time")};
    return orientation == Qt::Horizontal && role == Qt::DisplayRole ? titles[section] : QVariant();
}

Qt::ItemFlags SearchResultsModel::flags(const QModelIndex& index) const
{
    return isOpenable(index.row()) ? Qt::ItemIsEnabled | Qt::ItemIsSelectable : Qt::NoItemFlags;
}

void SearchResultsModel::onIconGot(const QIcon&)
{
    // The icon doesn't tell which rows need it, so the whole column is updated. Without rows, the
    // last index would be invalid.
    if (!m_results.isEmpty())
        Q_EMIT dataChanged(index(0, Name), index(m_results.size() - 1, Name), {Qt::DecorationRole});
}

#include "moc_SearchResultsModel.cpp"
