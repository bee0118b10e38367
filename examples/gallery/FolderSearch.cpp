/*
 * Searches a folder tree by file name in short batches, so that results appear while the search
 * still runs. search() starts a SearchTask, which passes each batch to addFound(); the search
 * collects them in m_found and answers requests for counts and ranges from there. A new search or
 * cancel() emits canceled(), which makes earlier tasks forget the search and stop.
 */
#include "FolderSearch.h"

#include "core/BackgroundTasks.h"
#include "runtime/threads/KAsyncTask.h"

#include <QDirIterator>
#include <QElapsedTimer>
#include <QPointer>

namespace {

// In milliseconds. The time is checked between files, so a slow folder can make a batch longer.
constexpr int BatchTime = 200;

// Returns a name as it is compared. Other systems store accents as letters of their own, and in Turkish, "i"
// and "I" are different letters, each in both cases.
QString comparable(const QString& name)
{
    // Composing comes first, because "I" followed by a combining dot only then becomes the single
    // letter that is replaced. A file named "DİZİ" becomes "DiZi" and is found by "dizi".
    return name.normalized(QString::NormalizationForm_C).replace(QChar(u'İ'), "i").replace(QChar(u'ı'), "i");
}

class SearchTask : public corvane::KAsyncTask
{
public:
    SearchTask(FolderSearch* search, const QString& folder, const QString& text)
        : m_search(search)
        , m_files(folder, QDir::Files, QDirIterator::Subdirectories)
        , m_text(comparable(text))
    {}

    // Cancels the notifications. Called by the search when its results aren't needed any more.
    void forget() { m_search = nullptr; }

    void doRun() override
    {
        QElapsedTimer time;
        time.start();
        while (m_files.hasNext() && !time.hasExpired(BatchTime)) {
            m_files.next();
            const QFileInfo file = m_files.fileInfo();
            if (comparable(file.fileName()).contains(m_text, Qt::CaseInsensitive))
                m_found.append({file.fileName(), file.path()});
        }
    }
    void onRunComplete() override
    {
        // The exchange leaves m_found empty, so the next batch doesn't report the same files
        // again.
        if (m_search)
            m_search->addFound(std::exchange(m_found, {}), !m_files.hasNext());
    }
    bool needRunAgain(int& delay) override
    {
        delay = 0;
        // Ends the task when all files have been visited, or when the search was canceled or
        // deleted. m_files keeps its position between batches.
        return m_search && m_files.hasNext();
    }

private:
    QPointer<FolderSearch> m_search;
    QDirIterator m_files;
    const QString m_text;
    QVector<KSearchResult> m_found;
};

} // namespace

FolderSearch::FolderSearch(const QString& folder, QObject* parent)
    : IKSearchEngine(parent)
    , m_folder(folder)
{}

void FolderSearch::initialize()
{
    m_isInitialized = true;
    // Queued, so that the signal arrives after this call has returned.
    QMetaObject::invokeMethod(this, &FolderSearch::initialized, Qt::QueuedConnection);
}

void FolderSearch::search(const QString& text)
{
    // Earlier tasks must be forgotten before the results are cleared, or their late batches would
    // mix with the new ones.
    cancel();
    m_found.clear();
    auto* const task = new SearchTask(this, m_folder, text);
    connect(this, &FolderSearch::canceled, task, [task] { task->forget(); });
    corvane::runInBackground(task);
}

void FolderSearch::addFound(const QVector<KSearchResult>& files, bool isLast)
{
    m_found += files;
    // Empty batches are silent except for the last, so that a search without matches is reported
    // too.
    if (!files.isEmpty() || isLast)
        Q_EMIT searchDataChanged();
}

void FolderSearch::refreshFilesCount()
{
    Q_EMIT sigFilesCount(m_found.size());
}

void FolderSearch::fetchFiles(int first, int count)
{
    // A range past the end is shortened: with 25 files found, 10 files from 20 on gives 5.
    Q_EMIT sigFileResults(m_found.mid(first, count));
}

#include "moc_FolderSearch.cpp"
