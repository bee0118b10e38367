/*
 * Lets the host choose where downloads go, even after the engine has started to write them.
 * pathFor() asks the host; if the answer comes at once, the engine writes to that path, otherwise
 * to a temporary folder. tell() records the progress, and report() passes it on once a path is
 * known, moving a complete temporary file there first. An entry in m_files lives from pathFor()
 * until the end of the download is reported or the host refuses. Signals and callbacks may delete
 * the view, so entries are looked up again and guards checked after them.
 */
#include "Downloads.h"

#include "core/BackgroundTasks.h"
#include "platform/UserFolder.h"
#include "platform/WholeFile.h"
#include "runtime/threads/KAsyncTask.h"

#include <QDir>
#include <QFileDialog>
#include <QSet>
#include <QStandardPaths>
#include <QTemporaryDir>
#include <QWebEngineDownloadItem>
#include <QWebEnginePage>
#include <QWebEngineProfile>

namespace {

// The task callback receives these as plain numbers, so a new order would change what it is told.
enum TaskState { Running, Finished, Failed, Cancelled };

// Returns the paths that running downloads of this process will have. GUI thread only.
QSet<QString>& awaitedPaths()
{
    static QSet<QString> paths;
    return paths;
}

// The file's name in its temporary folder.
constexpr char TemporaryName[] = "download";

// The engine creates the file only when the download is complete. Until then, another one stands for it.
bool isTaken(const QString& path)
{
    return awaitedPaths().contains(path) || QFileInfo::exists(path) || QFileInfo::exists(path + ".download");
}

// Returns a path in the user's download folder that neither exists yet nor belongs to a running download.
QString freePath(const QString& suggestedName)
{
    const QDir folder(QStandardPaths::writableLocation(QStandardPaths::DownloadLocation));
    const QFileInfo name(QFileInfo(suggestedName).fileName());
    const QString suffix = name.suffix().isEmpty() ? QString() : '.' + name.suffix();
    QString path = folder.filePath(name.fileName());
    // The number goes before the last suffix: if report.pdf is taken, report (1).pdf is tried,
    // then report (2).pdf. For a.tar.gz the result is a.tar (1).gz, and a name without a suffix
    // just gets the number at its end.
    for (int number = 1; isTaken(path); ++number)
        path = folder.filePath(name.completeBaseName() + QStringLiteral(" (%1)").arg(number) + suffix);
    return path;
}

// Receives the host's decision on a download, immediately or later.
class Answer final : public KxWebViewBeforeDownloadCallback
{
public:
    Answer(Downloads& downloads, int id, const QString& suggestedName)
        : m_downloads(&downloads)
        , m_id(id)
        , m_suggestedName(suggestedName)
    {}
    ~Answer() override
    {
        // A host that drops its last reference without answering has refused. Otherwise the
        // download would wait for a path without end.
        if (m_downloads && !m_isAnswered)
            m_downloads->refuse(m_id);
    }

    void continueDownload(const QString& path, bool showDialog) override
    {
        QString chosen = path.isEmpty() ? freePath(m_suggestedName) : path;
        if (showDialog)
            chosen = QFileDialog::getSaveFileName(nullptr, QString(), chosen);
        // Only the first valid answer counts. A closed dialog leaves `chosen` empty and the answer
        // open, so the host may try again or the destructor refuses. The dialog runs its own event
        // loop, in which the view can be deleted, so m_downloads must be tested after it.
        if (!chosen.isEmpty() && m_downloads && !std::exchange(m_isAnswered, true))
            m_downloads->save(m_id, QFileInfo(chosen).absoluteFilePath());
    }

private:
    const QPointer<Downloads> m_downloads;
    const int m_id;
    const QString m_suggestedName;
    bool m_isAnswered = false;
};

// Copies a file to another disk.
class Copying final : public corvane::KAsyncTask
{
public:
    Copying(const QString& source, const QString& target, std::function<void(bool)> done)
        : m_source(source)
        , m_target(target)
        , m_done(std::move(done))
    {}
    void doRun() override
    {
        QFile source(m_source);
        m_isFine =
            source.open(QFile::ReadOnly) && platform::writeWholeFile(m_target, platform::contentOf(source));
    }
    // `m_done` changes awaitedPaths(), which belongs to the GUI thread, so it is called here and
    // not in doRun().
    void onRunComplete() override { m_done(m_isFine); }

private:
    const QString m_source;
    const QString m_target;
    const std::function<void(bool)> m_done;
    bool m_isFine = false;
};

class Control final : public KxWebViewDownloadItemCallback
{
public:
    explicit Control(QWebEngineDownloadItem* item)
        : m_item(item)
    {}

    void cancel() override
    {
        if (m_item)
            m_item->cancel();
    }
    void pause() override
    {
        if (m_item)
            m_item->pause();
    }
    void resume() override
    {
        if (m_item)
            m_item->resume();
    }

private:
    // The host may keep this control longer than the engine keeps the download; the calls then do
    // nothing.
    const QPointer<QWebEngineDownloadItem> m_item;
};

} // namespace

Downloads::Downloads(KxWebViewWidget& view)
    : m_view(view)
{}

Downloads::~Downloads()
{
    // Without a path there is no place for the file, so the download is cancelled. With one, a
    // running download is completed later by `finish`, whose copy of the entry keeps the temporary
    // folder alive. Otherwise `finish` runs now and also releases the awaited path.
    for (const File& file : std::as_const(m_files)) {
        const auto finish = [file] { place(file, [](bool) {}); };
        if (file.path.isEmpty()) {
            if (file.item)
                file.item->cancel();
        } else if (file.item && !file.item->isFinished()) {
            // The engine continues without the view.
            connect(file.item, &QWebEngineDownloadItem::finished, finish);
        } else {
            finish();
        }
    }
}

QWebEngineDownloadItem* Downloads::item(int id) const
{
    return m_files.value(id).item;
}

void Downloads::follow(QWebEnginePage& page)
{
    // The browser has called pathFor() before, but not for windows that the page has opened.
    connect(page.profile(), &QWebEngineProfile::downloadRequested, this,
            [this](QWebEngineDownloadItem* item) {
                // Remembered even if the entry doesn't exist yet: for windows that the page has
                // opened, this signal comes before pathFor(), which then takes the item from here.
                m_lastRequested = item;
                const auto file = m_files.find(int(item->id()));
                if (file != m_files.end())
                    file->item = item;
            });
}

QString Downloads::pathFor(const IJSApiCefClient::Download& download)
{
    const int id = int(download.id);
    const KxWebViewDownloadItem news = describe(download);
    m_files[id].news = news;
    const QPointer<Downloads> self = this;
    // The host can answer during the signal. save() then fills in the path, and refuse() removes
    // the entry, as also happens when nobody keeps the answer. Both can change m_files, so the
    // entry is searched for again below.
    Q_EMIT m_view.beforeDownload(news, download.fileName,
                                 QSharedPointer<Answer>::create(*this, id, download.fileName));
    const auto file = self ? m_files.find(id) : m_files.end();
    if (!self || file == m_files.end()) // refused
        return {};
    if (m_lastRequested && m_lastRequested->id() == download.id)
        file->item = m_lastRequested;
    if (!file->path.isEmpty())
        return file->path;
    // The engine can't wait for the host, and can't request the same file again if a form was sent for it.
    file->folder = std::make_shared<QTemporaryDir>();
    return file->folder->filePath(TemporaryName);
}

void Downloads::save(int id, const QString& path)
{
    const auto file = m_files.find(id);
    if (file == m_files.end())
        return;
    file->path = path;
    awaitedPaths().insert(path);
    // A folder means that pathFor() has already returned a temporary path and that tell() has held
    // back the news since then. Without one, pathFor() is still running and will return this path
    // itself.
    if (file->folder)
        report(id);
}

void Downloads::refuse(int id)
{
    // The entry is taken out first, so that tell() ignores the news that the cancelling causes.
    if (QWebEngineDownloadItem* const item = m_files.take(id).item)
        item->cancel();
}

void Downloads::tell(const IJSApiCefClient::Download& download)
{
    const auto file = m_files.find(int(download.id));
    if (file == m_files.end())
        return;
    file->news = describe(download);
    // Without a path the news is only stored; save() reports the latest when the host decides.
    if (!file->path.isEmpty())
        report(file.key());
}

void Downloads::report(int id)
{
    File& file = m_files[id];
    const QPointer<Downloads> guard(this);
    if (file.folder && file.news.isComplete) {
        const File complete = file;
        // Cleared so that the second call of report() doesn't move the file again. The copy in
        // `complete` keeps the temporary folder, and the file in it, until the move is over.
        file.folder = nullptr;
        place(complete, [=](bool isFine) {
            if (!guard)
                return;
            // A failed move turns a complete download into one that is neither complete, cancelled
            // nor in progress, which is reported as Failed.
            m_files[id].news.isComplete = isFine;
            report(id);
        });
        return;
    }
    KxWebViewDownloadItem news = file.news;
    news.fullPath = file.path;
    const auto control = QSharedPointer<Control>::create(file.item);
    // This is the last report, so the path becomes available to other downloads. `file` is invalid
    // after the removal; what is needed later has been copied to `news` and `control`.
    if (!news.isInProgress) {
        awaitedPaths().remove(file.path);
        m_files.remove(id);
    }
    // The callback can delete the view, and this object with it.
    if (const auto updated = m_taskCallback) {
        const int state = news.isInProgress ? Running
                          : news.isComplete ? Finished
                          : news.isCanceled ? Cancelled
                                            : Failed;
        updated({id, news.url, news.fullPath, news.totalBytes, news.receivedBytes, state});
    }
    if (guard)
        Q_EMIT m_view.downloadUpdated(news, control);
}

void Downloads::place(const File& file, const std::function<void(bool)>& done)
{
    // Captures the entry by value, because a copy in the background can outlast both the caller
    // and the Downloads object.
    const auto finish = [=](bool isFine) {
        awaitedPaths().remove(file.path);
        done(isFine);
    };
    if (!file.folder)
        return finish(true);
    const QString source = file.folder->filePath(TemporaryName);
    platform::makeUserFolder(QFileInfo(file.path).path());
    // Renaming is immediate but works only within one file system. EXDEV means that the target is
    // on another one, so the content is copied in the background and `finish` is called at its
    // end. Any other error, or a task that can't be started, fails at once.
    if (::rename(QFile::encodeName(source), QFile::encodeName(file.path)) == 0)
        finish(true);
    else if (errno != EXDEV || !corvane::runInBackground(new Copying(source, file.path, finish)))
        finish(false);
}

KxWebViewDownloadItem Downloads::describe(const IJSApiCefClient::Download& download) const
{
    KxWebViewDownloadItem described;
    described.id = int(download.id);
    described.url = download.url;
    described.originalUrl = download.url;
    described.suggestedFileName = download.fileName;
    described.mimeType = download.mimeType;
    described.totalBytes = download.totalSize;
    described.receivedBytes = download.receivedSize;
    described.isInProgress = !download.isFinished;
    described.isComplete = download.isFinished && !download.isFailed;
    // The browser cancels a download whose connection is lost.
    const QWebEngineDownloadItem* const item = this->item(described.id);
    described.isCanceled = item && item->state() == QWebEngineDownloadItem::DownloadCancelled &&
                           !item->property("isLost").toBool();
    return described;
}
