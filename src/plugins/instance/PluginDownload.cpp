#include "plugins/instance/PluginDownload.h"

#include "platform/AddressForLog.h"
#include "platform/LowPriority.h"
#include "platform/UserFolder.h"
#include "platform/krt/kcmc.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/IKPluginKeeper.h"
#include "plugins/instance/KPluginReport.h"
#include "plugins/instance/KPluginStorageChecker.h"
#include "plugins/instance/KPluginStorageFinder.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/instance/PluginLog.h"
#include "plugins/instance/PluginPackage.h"
#include "plugins/manager/KPluginThreadPoolMgr.h"
#include "plugins/services/KPluginDiffQueryManager.h"
#include "plugins/services/KPluginDiffQueryer.h"
#include "plugins/services/kpluginurlutil.h"

#include <QFileInfo>
#include <QUrl>

namespace {

constexpr qint32 AnswerTimeout = 5;
constexpr qint32 AnswerTimeoutWithOlder = 30;

// A folder with packages that were downloaded before the plug-in was needed.
struct PreDownloadFolder
{
    const char* name;
    bool isShared; // whether other programs use the package too
    int code;      // for reports
};
constexpr PreDownloadFolder PreDownloadFolders[] = {
    {"update", false, 11}, {"normal", false, 12}, {"mutual", true, 13}};

struct PreDownloadResult
{
    PluginPackageResult installation;
    int code = 0; // of the folder that the package is from
};

PluginPackageResult handlePreDownloadFile(const PluginPackage& package, const PreDownloadFolder& folder)
{
    const QString source = QString("%1/predownload/%2/%3_%4.7z")
                               .arg(corvane::getPluginDirPath(corvane::PluginFolder_Data, false), folder.name,
                                    package.attribute.name, package.attribute.version);
    if (!QFile::exists(source)) {
        logPlugin("KPluginPrivate::handlePreDownloadFile not exists preDownloadedFile:" + source);
        return {};
    }
    platform::makeUserFolder(package.workingPath);
    QFile::remove(package.path());
    if (!(folder.isShared ? QFile::copy(source, package.path()) : QFile::rename(source, package.path()))) {
        logPluginWarning(QString("doPreDownload. %1 copy failed").arg(source));
        return {};
    }
    const PluginPackageResult result = installPluginPackage(package);
    logPlugin(QString("doPreDownload. %1 verify %2").arg(source).arg(result.ok));
    return result;
}

// Installs the first valid package from these folders.
PreDownloadResult doPreDownload(const PluginPackage& package, bool mayBeOwn, bool mayBeShared)
{
    for (const PreDownloadFolder& folder : PreDownloadFolders) {
        if (!(folder.isShared ? mayBeShared : mayBeOwn))
            continue;
        const PluginPackageResult result = handlePreDownloadFile(package, folder);
        if (result.ok)
            return {result, folder.code};
    }
    return {};
}

} // namespace

corvane::KThreadPool* pluginThreadPool(uint loadMode)
{
    IKPluginKeeper* const keeper = IKPluginKeeper::current();
    KPluginThreadPoolMgr* const pools = keeper ? keeper->getThreadPoolMgr() : nullptr;
    return pools ? pools->getThreadPool(KPlugin::LoadMode(loadMode)) : nullptr;
}

PluginDownload::PluginDownload(KPlugin* plugin, const Attribute& attribute, LoadTimes& times)
    : m_plugin(plugin)
    , m_attribute(attribute)
    , m_times(times)
{
    m_lock.setOnceLock(true);
}

PluginDownload::~PluginDownload() = default;

bool PluginDownload::useDiffUpdate() const
{
    return krt::kcmc::support("PluginDiffUpdate")
               ? m_attribute.diff_update.isEmpty() || isTrue(m_attribute.diff_update)
               : !m_attribute.diff_list.isEmpty();
}

bool PluginDownload::tryLock()
{
    if (m_isActive)
        return false;
    m_isActive = m_lock.lock(QString("%1_%2_download.lock").arg(m_attribute.name, m_attribute.version));
    return m_isActive;
}

void PluginDownload::unlock()
{
    if (m_installNumber)
        return;
    m_isActive = false;
    m_lock.unlock();
}

bool PluginDownload::isCurrent(int number)
{
    const bool isInstalled = number == m_installNumber;
    if (isInstalled)
        m_installNumber = 0;
    if (number == m_number)
        return true;
    if (isInstalled)
        unlock();
    return false;
}

template<typename Work, typename Then>
bool PluginDownload::inBackground(Work work, Then then)
{
    corvane::KThreadPool* const pool = pluginThreadPool(m_load.mode);
    if (!pool) {
        finish(false, m_attribute.name + ": the thread pool for plug-ins isn't available");
        return false;
    }
    const int number = m_number;
    m_tasks.start(
        *pool,
        [this, number, work, then]() -> OwnedTasks::Result {
            const platform::LowPriority background;
            return [this, number, then, outcome = work()] {
                if (isCurrent(number))
                    then(outcome);
            };
        },
        [this, number] {
            if (isCurrent(number))
                finish(false, m_attribute.name + ": the thread pool for plug-ins has stopped");
        });
    return true;
}

template<typename Work, typename Then>
void PluginDownload::installInBackground(Work work, Then then)
{
    if (inBackground(work, then))
        m_installNumber = m_number;
}

// Replaces the previous load, whose pending results are ignored from now on.
void PluginDownload::takeLoad(const Load& load)
{
    ++m_number;
    m_load = load;
    errorInfo = {};
    data.clear();
    diffVersion.clear();
    currentUrl = m_attribute.url;
    currentUrlSize = m_attribute.size;
    m_diffResults.clear();
    m_dynamicSize = 0;
    m_origin.clear();
}

void PluginDownload::start(const Load& load)
{
    takeLoad(load);
    // The package may be on this machine already, for this plug-in only or for other programs too.
    const bool mayBeOwn = isTrue(m_attribute.predownload);
    const bool mayBeShared = isTrue(m_attribute.p2p_predownload);
    if (m_load.isOnline || (!mayBeOwn && !mayBeShared))
        return tryDownload();
    const auto install = [package = package(), mayBeOwn, mayBeShared] {
        return doPreDownload(package, mayBeOwn, mayBeShared);
    };
    const auto goOn = [this](const PreDownloadResult& result) {
        if (!result.installation.ok)
            return tryDownload();
        KPluginReport::sendPluginInfo(m_attribute, 3, result.code, {});
        reportStage(Installed);
        reportInstallation(result.installation);
        finish(true);
    };
    installInBackground(install, goOn);
}

void PluginDownload::tryDownload()
{
    if (m_load.isLocalOnly)
        return finish(false, "KPluginPrivate::tryDownload do not download remote " + m_attribute.name);
    m_diffUrls.clear();
    // Plug-ins that are stored in memory only have no older files to patch.
    if (!useDiffUpdate() || m_load.isOnline)
        return tryFullDownload();
    for (const QString& version : m_attribute.diff_list.split(';', Qt::SkipEmptyParts)) {
        if (version != m_attribute.version)
            m_diffUrls[KPluginVersion(version)] =
                resolveDynamicUrl(m_attribute.url_diff, m_attribute.name, m_attribute.version, version);
    }
    tryDiffDownload();
}

// Downloads a patch for the newest complete version on this machine that has one.
void PluginDownload::tryDiffDownload()
{
    if (m_diffUrls.empty() && !m_hasAskedForDiffs)
        return askForDiffVersions();
    if (m_diffUrls.empty()) {
        reportDiffUpdate(false, {});
        return tryFullDownload();
    }
    const QString version = m_diffUrls.rbegin()->first.toString();
    diffVersion = version;
    logPlugin(QString("KPluginPrivate::tryDiffDownload: %1 trying diff version: %2")
                  .arg(m_attribute.name, version));
    const QString folder = versionStoragePath(m_attribute.name, version, false);
    const auto check = [folder, name = m_attribute.name, version] {
        return KPluginStorageChecker(name, version, folder).check();
    };
    const auto go = [this](KPluginStorageChecker::Result result) {
        if (result != KPluginStorageChecker::STORAGE_CHECK_NONE) {
            m_diffResults[diffVersion] << "10" << QString::number(result);
            return onTryNextDiffVersion();
        }
        currentUrl = m_diffUrls.rbegin()->second;
        beginDownload();
    };
    inBackground(check, go);
}

void PluginDownload::askForDiffVersions()
{
    m_hasAskedForDiffs = true;
    const auto find = [name = m_attribute.name, version = m_attribute.version,
                       listed = m_attribute.diff_list.split(';', Qt::SkipEmptyParts)] {
        QStringList versions = KPluginStorageFinder(name, version).find();
        for (const QString& known : listed)
            versions.removeAll(known);
        return versions;
    };
    const auto ask = [this](const QStringList& versions) {
        KPluginDiffQueryManager* const manager =
            versions.isEmpty() ? nullptr : KPluginDiffQueryManager::instance();
        KPluginDiffQueryer* const query = manager ? manager->newQuery(m_plugin) : nullptr;
        if (!query) {
            reportDiffUpdate(false, versions);
            return tryFullDownload();
        }
        query->setManual(m_load.isManual());
        query->setMissed(versions);
        const int number = m_number;
        connect(query, &KPluginDiffQueryer::queryResult, this,
                [this, number](bool isAnswered, const QVariantMap& answer) {
                    if (isCurrent(number))
                        onDiffQueryResult(isAnswered, answer);
                });
        manager->start(query);
        m_missedVersions = versions;
        reportDynamicDiffResult("start");
    };
    inBackground(find, ask);
}

void PluginDownload::onTryNextDiffVersion()
{
    if (!m_diffUrls.empty())
        m_diffUrls.erase(std::prev(m_diffUrls.end()));
    tryDiffDownload();
}

void PluginDownload::tryFullDownload()
{
    diffVersion.clear();
    currentUrl = m_attribute.url;
    currentUrlSize = m_attribute.size;
    beginDownload();
}

void PluginDownload::doDownload()
{
    m_requestedUrl = currentUrl;
    QUrl address(currentUrl);
    if (kpluginurlutil::isPluginForceHttps() && address.scheme() == "http") {
        address.setScheme("https");
        m_requestedUrl = address.toString(QUrl::FullyEncoded);
    }
    logPlugin(QString("KPluginPrivate::doDownload touchByManual: %1 plugin %2 download url: %3")
                  .arg(QString::number(m_load.isManual()), m_attribute.name,
                       platform::addressForLog(m_requestedUrl)));

    KDownloadParams params;
    params.setUrl(m_requestedUrl)
        .setOperation(KDownloadParams::Download)
        .setPriority(m_load.isManual() ? KDownloadParams::High : KDownloadParams::Normal)
        .setLargestSize(wholeSize())
        .setTag("plugin_download");
    if (!m_load.isOnline) {
        platform::makeUserFolder(package().workingPath);
        params.setSavePath(package().path());
    }
    dropTask(); // doesn't delete the task immediately, because it may be emitting a signal
    m_task = new KDownloadTask(this);
    // A silent server mustn't delay what can be used instead: the whole package, or the existing copy. Other
    // packages can start late, for example behind proxies that check files.
    const bool isCopyAwaited = !m_load.renewedFolder.isEmpty() && m_plugin->state() == KPlugin::Loading;
    if (!diffVersion.isEmpty() || isCopyAwaited)
        m_task->setOption(DownloadOption::AnswerTimeout, &AnswerTimeout);
    else if (m_load.canUseOlder)
        m_task->setOption(DownloadOption::AnswerTimeout, &AnswerTimeoutWithOlder);
    connect(m_task, &KDownloadTask::onProgress, this,
            [this](TASKID, qint64 total, qint64 received) { Q_EMIT progress(total, received); });
    connect(m_task, &KDownloadTask::onSuccess, this, [this] { onDownloadSuccess(); });
    connect(m_task, &KDownloadTask::onError, this,
            [this](TASKID, const KDownloadErrorInfo& error) { onDownloadError(error); });
    connect(m_task, &KDownloadTask::onStatus, this, [this](TASKID, DownloadStatus, DownloadStatus now) {
        // The download was cancelled by another object.
        if (now == DownloadStatus::Cancelled)
            finish(false, m_attribute.name + ": the download was cancelled");
    });
    m_task->attach(KDownloadMgr::defaultInstance()->createTask(params));
    m_times.log("doDownload", "start download");
    m_timer.start();
    reportStage(Started);
    if (!m_task->run())
        finish(false, m_attribute.name + ": the download couldn't be started");
}

void PluginDownload::onDownloadSuccess()
{
    m_times.log("onDownloadSuccess", "end download");
    data = m_load.isOnline ? m_task->getData() : QByteArray();
    const qint64 size = m_load.isOnline ? data.size() : QFileInfo(package().path()).size();
    reportDownload(true, size);
    reportStage(Arrived);
    reportResult(true, {0, 0, size, size});
    install();
}

void PluginDownload::onDownloadError(const KDownloadErrorInfo& error)
{
    reportDownload(false, error.transferredBytes);
    reportResult(false, error);
    if (!diffVersion.isEmpty()) {
        m_diffResults[diffVersion] << "20" << QString::number(error.errorCode)
                                   << QString::number(error.httpStatusCode);
        return onTryNextDiffVersion();
    }
    KPluginReport::sendPluginInfo(m_attribute, 1, 5, {QString::number(error.errorCode)});
    errorInfo = error;
    finish(false, QString("KPluginPrivate::onDownloadError loadFailed.name:%1 version:%2 errorCode:%3 "
                          "httpStatusCode:%4 description:%5 url:%6")
                      .arg(m_attribute.name, m_attribute.version, QString::number(error.errorCode),
                           QString::number(error.httpStatusCode), error.description,
                           platform::addressForLog(error.url)));
}

// Returns the size of the whole package. The size in the list is that of the package at the list's address.
qint64 PluginDownload::wholeSize() const
{
    return hasDynamicUrl(m_attribute) ? m_dynamicSize : m_attribute.size.toLongLong();
}

PluginPackage PluginDownload::package() const
{
    PluginPackage package;
    package.attribute = m_attribute;
    package.workingPath = versionStoragePath(m_attribute.name, m_attribute.version, false);
    package.url = currentUrl;
    package.diffVersion = diffVersion;
    package.origin = m_origin;
    if (!m_load.renewedFolder.isEmpty())
        package.replacing =
            m_plugin->state() == KPlugin::Loading ? PluginPackage::IfUnused : PluginPackage::AtNextLoad;
    package.isOnline = m_load.isOnline;
    package.data = data;
    if (diffVersion.isEmpty())
        package.size = wholeSize();
    return package;
}

void PluginDownload::install()
{
    const auto work = [package = package()] { return installPluginPackage(package); };
    const auto goOn = [this](const PluginPackageResult& result) {
        const bool isProven = result.problem != PluginPackageResult::NotProven;
        reportStage(result.ok ? Installed : isProven ? NotUnpacked : NotProven);
        reportInstallation(result);
        if (!result.ok && !diffVersion.isEmpty()) {
            logPluginWarning(result.message);
            return onTryNextDiffVersion();
        }
        onlineFiles = result.onlineFiles;
        finish(result.ok, result.message);
    };
    installInBackground(work, goOn);
}

void PluginDownload::finish(bool ok, const QString& message)
{
    unlock();
    Q_EMIT finished(ok, message);
}

void PluginDownload::dropTask()
{
    if (!m_task)
        return;
    m_task->disconnect(this);
    m_task->cancel();
    m_task->deleteLater();
    m_task = nullptr;
}

void PluginDownload::stop()
{
    ++m_number;
    dropTask();
    unlock();
}

#include "moc_PluginDownload.cpp"
