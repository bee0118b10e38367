/*
 * Loads a configuration from a cache file, a server and a local file, in an order set by the mode.
 * loadData() and reload() lead to start(); a source that succeeds usually leads to finish(), and
 * one that fails sets its flag in the status and lets handleFailure() choose the next.
 * updateOnly() asks the server without a load, and a load that begins meanwhile can use the
 * response. A response is held in memory first and written by a background task. Receivers of the
 * signals may delete the object or start another load, so code that follows a signal must check
 * for that.
 */
#include "services/domains/appconfig/KConfigModel.h"

#include "core/BackgroundTasks.h"
#include "core/UsageEvents.h"
#include "platform/AddressForLog.h"
#include "platform/download/HttpRequest.h"
#include "services/domains/appconfig/AppConfigLogger.h"
#include "services/domains/appconfig/KGetCacheTask.h"
#include "services/domains/appconfig/KUpdateCacheTask.h"

#include <QFile>
#include <QRandomGenerator>

// What follows when sources have failed. The steps with a check end the load first and turn to the
// server afterwards, so nobody waits for it.
enum class KConfigModel::Step {
    Nothing,
    Finish,
    FinishEmpty,
    FinishEmptyAndCheck,
    ReadCache,
    AskServer,
    ReadLocalFile,
    ReadLocalFileAndCheck,
    UpdateCache,
};

struct KConfigModel::Private
{
    bool has(quint32 flags) const { return status & flags; }
    bool hasData() const { return has(NotCached | Loaded) || hasEarlierData; }

    LoadMode mode = LoadMode::CacheFirst;
    // Holds the progress and also the sources that have failed since start(), from which
    // stepAfterFailure() works.
    quint32 status = 0;
    QByteArray data;
    QString dataFilePath;
    std::unique_ptr<platform::HttpRequest> request;
    QString requestUrl;
    RequestMethod requestMethod = RequestMethod::Get;
    bool wasCacheValid = false;
    bool hasEarlierData = false;       // whether getData() returns the earlier data during a load
    QPointer<KGetCacheTask> cacheTask; // null unless a load is waiting for it
};

namespace {

http::Request requestOf(const ServerParam& param)
{
    http::Request request{QUrl(param.url)};
    for (auto header = param.headers.begin(); header != param.headers.end(); ++header)
        request.setHeader(header.key().toLatin1(), header.value().toLatin1());
    return request;
}

// Reports the result of one request in a thousand.
void postRequestEvent(const QString& type, int code)
{
    if (QRandomGenerator::global()->bounded(1000) == 0)
        corvane::postUsageEvent("vas_appcenter_platform_datarequest",
                                {{"type", type}, {"errorCode", QString::number(code)}});
}

} // namespace

KConfigModel::KConfigModel(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{}

KConfigModel::~KConfigModel() = default;

void KConfigModel::loadData(LoadMode mode)
{
    // Data that is there is announced again within this call. During a load nothing new starts,
    // because its end will be announced anyway.
    if (d->has(NotCached | Loaded)) {
        // The caller also waits for the file of data that updateOnly() has downloaded.
        if (d->has(NotCached))
            d->status &= ~UpdatingOnly;
        finish();
    } else if (!isLoading()) {
        start(mode);
    }
}

void KConfigModel::reload(LoadMode mode)
{
    if (isLoaded())
        start(mode);
    else
        loadData(mode);
}

void KConfigModel::updateOnly()
{
    // Does nothing, and emits nothing, while an update or a load is under way or a response isn't
    // written yet.
    if (d->has(UpdatingOnly | NotCached | Loading))
        return;
    d->status |= UpdatingOnly;
    askServer();
}

QByteArray KConfigModel::getData() const
{
    // During a load, d->data may already hold an expired copy from the cache. It stays hidden
    // until the load ends, unless there was earlier data.
    return d->hasData() ? d->data : QByteArray();
}

QString KConfigModel::getDataFilePath() const
{
    return isLoaded() ? d->dataFilePath : QString();
}

bool KConfigModel::isLoaded() const
{
    return d->has(Loaded);
}

bool KConfigModel::isLoading() const
{
    return d->has(Loading);
}

quint32 KConfigModel::status() const
{
    return d->status;
}

// An override that returns nothing makes the response count as a failure of the server.
QByteArray KConfigModel::extractDataFromServerData(const QByteArray& body)
{
    return body;
}

KGetCacheTask* KConfigModel::createGetCacheTask()
{
    return new KGetCacheTask(cacheFilePath(), cacheValidityMinute());
}

KUpdateCacheTask* KConfigModel::createUpdateCacheTask(bool flag)
{
    return new KUpdateCacheTask(cacheFilePath(), d->data, flag);
}

// Takes an update for granted, so the server is asked for the data itself. An override must see to
// it that onCheckHasUpdateFinished() is called, or a CacheFirst load with an expired copy never
// ends.
void KConfigModel::checkHasUpdateOnServer()
{
    onCheckHasUpdateFinished(true, true);
}

void KConfigModel::processData() {}

// If an override returns false, the response stays in memory and NotCached stays set, which keeps
// updateOnly() from asking again.
bool KConfigModel::isWriteCacheImmediately()
{
    return true;
}

void KConfigModel::setRequestMethod(RequestMethod method)
{
    d->requestMethod = method;
}

bool KConfigModel::wasCacheValid() const
{
    return d->wasCacheValid;
}

void KConfigModel::start(LoadMode mode)
{
    // Must come before the status is replaced, since hasData() depends on it. The new status also
    // drops the failures of the last load, so that the rules begin afresh.
    d->hasEarlierData = d->hasData();
    d->status = Loading | (d->status & UpdatingOnly);
    d->wasCacheValid = false;
    d->mode = mode;
    if (mode == LoadMode::ServerFirst)
        askServer();
    else
        readCache();
}

// Emits the signals at the end of a load. Returns false if a receiver has deleted this object.
bool KConfigModel::finish()
{
    const QPointer<KConfigModel> guard(this);
    // Set before processData() and the signals, so that getData() works in them and a receiver can
    // start the next load.
    d->status = (d->status & ~Loading) | Loaded;
    processData();
    Q_EMIT loadFinished();
    // A receiver may have started the next load.
    if (guard && isLoaded())
        Q_EMIT dataFilePathFinished();
    return guard;
}

bool KConfigModel::finishEmpty()
{
    d->data.clear();
    d->dataFilePath.clear();
    return finish();
}

// Returns the next step after the sources in status have failed.
KConfigModel::Step KConfigModel::stepAfterFailure(quint32 status, LoadMode mode)
{
    struct Rule
    {
        quint32 failures;
        Step steps[4]; // indexed by LoadMode
    };
    // An example in the first column: CacheFailed gives AskServer; when that fails too,
    // ServerFailed | CacheFailed gives ReadLocalFile; when the file is missing as well, the last
    // rule gives Finish, which keeps whatever data there is. ServerFailed alone there means that
    // an expired copy was read before, and Finish delivers it. In the third column the load has
    // already ended when the server fails, so at most the cache is left to write.
    static constexpr Rule rules[] = {
        {ServerFailed, {Step::Finish, Step::ReadCache, Step::Nothing, Step::Nothing}},
        {CacheFailed, {Step::AskServer, Step::AskServer, Step::ReadLocalFileAndCheck, Step::ReadLocalFile}},
        {ServerFailed | CacheFailed,
         {Step::ReadLocalFile, Step::ReadLocalFile, Step::UpdateCache, Step::Nothing}},
        {CacheFailed | LocalFileFailed,
         {Step::FinishEmpty, Step::FinishEmpty, Step::FinishEmptyAndCheck, Step::FinishEmpty}},
        {ServerFailed | CacheFailed | LocalFileFailed,
         {Step::Finish, Step::Finish, Step::Nothing, Step::Nothing}},
    };
    const quint32 failures = status & (ServerFailed | CacheFailed | LocalFileFailed);
    const auto rule = std::find_if(std::begin(rules), std::end(rules),
                                   [failures](const Rule& next) { return next.failures == failures; });
    // A combination without a rule, such as LocalFileFailed alone, ends the load without data.
    return rule == std::end(rules) ? Step::FinishEmpty : rule->steps[int(mode)];
}

void KConfigModel::handleFailure()
{
    switch (stepAfterFailure(d->status, d->mode)) {
    case Step::Nothing:
        return;
    case Step::Finish:
        finish();
        return;
    case Step::FinishEmpty:
        finishEmpty();
        return;
    case Step::FinishEmptyAndCheck:
        if (finishEmpty())
            checkHasUpdateOnServer();
        return;
    case Step::ReadCache:
        return readCache();
    case Step::AskServer:
        return askServer();
    case Step::ReadLocalFile:
        readLocalFile();
        return;
    case Step::ReadLocalFileAndCheck:
        // If the file can't be opened, readLocalFile() has already taken the next step, which
        // includes the check. Its false keeps the check from being made twice.
        if (readLocalFile())
            checkHasUpdateOnServer();
        return;
    case Step::UpdateCache:
        return updateCache(false);
    }
}

void KConfigModel::readCache()
{
    log("getDataFromCache!");
    KGetCacheTask* const task = createGetCacheTask();
    if (task)
        connect(task, &KGetCacheTask::getCacheFinished, this, &KConfigModel::onCacheDataFinished);
    // Without a task, or if it can't be started, the failure is handled within this call, so
    // signals can be emitted before loadData() returns.
    if (task && corvane::runInBackground(task))
        d->cacheTask = task;
    else
        onCacheDataFinished({}, CacheDataStatus::NotRead);
}

void KConfigModel::onCacheDataFinished(const QByteArray& data, CacheDataStatus status)
{
    d->cacheTask = nullptr;
    // An expired copy counts as a success here, because it is still of use if the server fails.
    if (status != CacheDataStatus::Valid && status != CacheDataStatus::Expired) {
        log("get cache Failed!");
        d->status |= CacheFailed;
        return handleFailure();
    }
    d->data = data;
    d->dataFilePath = cacheFilePath();
    d->wasCacheValid = status == CacheDataStatus::Valid;
    log(d->wasCacheValid ? "get cache Valid!" : "get cache Timeout!");
    // If the server was to be asked first, it has already failed.
    const bool isDone = d->wasCacheValid || d->mode != LoadMode::CacheFirst;
    // A valid copy ends the load and needs no check. An expired one under CacheFirst leaves the
    // load open until the server has been checked, and under CacheAtOnce it ends the load at once
    // and the check follows.
    const bool isAlive = !isDone || finish();
    if (!isAlive || d->wasCacheValid)
        return;
    if (d->mode == LoadMode::CacheFirst || d->mode == LoadMode::CacheAtOnce)
        checkHasUpdateOnServer();
}

void KConfigModel::onCheckHasUpdateFinished(bool hasUpdate, bool force)
{
    log(QString("check update finished with %1!").arg(hasUpdate ? "hasUpdated" : "noUpdate"));
    if (hasUpdate)
        return askServer();
    // In this mode the data was delivered before the check, so only the file remains. It is
    // written if forced, or if the cache couldn't be read and the data came from elsewhere.
    if (d->mode == LoadMode::CacheAtOnce) {
        if (!d->data.isEmpty() && (force || d->has(CacheFailed)))
            updateCache(false);
        return;
    }
    // The copy at hand is up to date after all, so it ends the load. With force it is written once
    // more, with the flag set for the task.
    if (finish() && force)
        updateCache(true);
}

void KConfigModel::askServer()
{
    log("getDataFromServer!");
    const ServerParam param = serverParam();
    d->requestUrl = param.url;
    // Destroys an earlier request, whose response then no longer arrives.
    d->request = std::make_unique<platform::HttpRequest>(requestOf(param));
    d->request->setTimeout(std::chrono::seconds(qMax(param.timeout, 0)));
    connect(d->request.get(), &platform::HttpRequest::finished, this,
            [this](const platform::HttpAnswer& answer) {
                // The status of an incomplete response, such as 200, isn't the result.
                const bool isWhole = answer.isGood() || answer.error == platform::HttpAnswer::Refused;
                // A refusal with status 404 is passed on as 404, while a 200 whose body broke off
                // becomes 0 and so counts as failed.
                onServerDataFinished(answer.body, {isWhole ? answer.statusCode() : 0});
            });
    if (d->requestMethod == RequestMethod::Post)
        d->request->post(param.body);
    else
        d->request->get();
}

void KConfigModel::onServerDataFinished(const QByteArray& body, const ServerErrorInfo& error)
{
    const QPointer<KConfigModel> guard(this);
    postRequestEvent(type(), error.code);
    // Only 200 brings data; another status such as 204 is treated as a failure.
    const QByteArray data = error.code == 200 ? extractDataFromServerData(body) : QByteArray();
    // A load that has started meanwhile uses the response too.
    const bool isUpdateOnly = d->has(UpdatingOnly) && !isLoading();
    // After a successful update the flag stays until onUpdateCacheFinished(), which leaves out
    // dataFilePathFinished() because of it.
    if (!isUpdateOnly || data.isEmpty())
        d->status &= ~UpdatingOnly;

    if (data.isEmpty()) {
        // The address is filled in last, so that a "%20" in it isn't taken for a place marker.
        log(QString("server failed with errorCode(%1) url(%2)!")
                .arg(error.code)
                .arg(platform::addressForLog(d->requestUrl)));
        // A load that is still reading the cache hasn't asked the server yet.
        if (!d->cacheTask) {
            d->status |= ServerFailed;
            if (!isUpdateOnly)
                handleFailure();
        }
        if (guard)
            Q_EMIT updateOnlyFinished(false);
        return;
    }

    log(QString("server succeeded with url(%1)!").arg(platform::addressForLog(d->requestUrl)));
    // If it stayed connected, the task would later replace the new data with the old and end the
    // load a second time.
    if (d->cacheTask) {
        // The cached data is older than the response.
        disconnect(d->cacheTask, nullptr, this, nullptr);
        d->cacheTask = nullptr;
    }
    d->data = data;
    // Makes getData() return the response even if no load has ended yet.
    d->status |= NotCached;
    if (!isUpdateOnly && !finish())
        return;
    Q_EMIT updateOnlyFinished(true);
    if (guard && isWriteCacheImmediately())
        updateCache(false);
}

// The content isn't converted, because it can be an image.
bool KConfigModel::readLocalFile()
{
    log("getDataFromLocal!");
    QFile file(localFilePath());
    if (!file.open(QFile::ReadOnly)) {
        d->status |= LocalFileFailed;
        handleFailure();
        return false;
    }
    d->data = file.readAll();
    d->dataFilePath = file.fileName();
    return finish();
}

void KConfigModel::updateCache(bool flag)
{
    log("start update cache!");
    KUpdateCacheTask* const task = createUpdateCacheTask(flag);
    if (task)
        connect(task, &KUpdateCacheTask::updateCacheFinished, this, &KConfigModel::onUpdateCacheFinished);
    // A task that doesn't run still has to be reported, or NotCached would stay set and
    // updateOnly() would go on doing nothing.
    if (!task || !corvane::runInBackground(task))
        onUpdateCacheFinished(false);
}

void KConfigModel::onUpdateCacheFinished(bool ok)
{
    log(QString("update cache %1!").arg(ok ? "succeeded" : "failed"));
    // Applies after a failed write too, since the data is in memory. This is also how an update
    // without a load makes the model loaded; the path then keeps its earlier value.
    d->status |= Loaded;
    if (ok)
        d->dataFilePath = cacheFilePath();
    const bool isUpdateOnly = d->has(UpdatingOnly);
    d->status &= ~(UpdatingOnly | NotCached);
    const QPointer<KConfigModel> guard(this);
    // After a load from the server this is the second such signal: finish() emitted the first
    // before the file was written, and now the path is that of the cache.
    if (!isUpdateOnly)
        Q_EMIT dataFilePathFinished();
    if (guard)
        Q_EMIT updateCacheFinished(ok);
}

void KConfigModel::log(const QString& text)
{
    // Path and text are filled in by one call, so that a "%3" within the path isn't replaced.
    if (const AppConfigLogger* const logger = AppConfigLogger::getInstance())
        logger->writeLog(QString("mode:%1 file:%2 -> %3\n").arg(int(d->mode)).arg(localFilePath(), text));
}

#include "moc_KConfigModel.cpp"
