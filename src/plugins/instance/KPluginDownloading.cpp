#include "platform/AddressForLog.h"
#include "platform/krt/kcmc.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KPluginPoolStorage.h"
#include "plugins/instance/KPluginStorageChecker.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/instance/PluginLog.h"
#include "plugins/instance/PluginPackage.h"
#include "plugins/instance/PluginTasks.h"
#include "plugins/services/kpluginurlutil.h"

#include <QDir>
#include <QUrl>

namespace {

constexpr qint32 AnswerTimeout = 5;

bool isTrue(const QString& text)
{
    return text.compare(QLatin1String("true"), Qt::CaseInsensitive) == 0;
}

// Packages that somebody has put there before the plug-in was wanted.
struct PreDownloadFolder
{
    const char* name;
    bool isShared; // with others, who want it too
    int code;      // as it is reported
};
constexpr PreDownloadFolder PreDownloadFolders[] = {
    {"update", false, 11}, {"normal", false, 12}, {"mutual", true, 13}};

struct PreDownloadResult
{
    PluginPackageResult installation;
    int code = 0; // of the folder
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
    QDir().mkpath(package.workingPath);
    QFile::remove(package.path());
    if (!(folder.isShared ? QFile::copy(source, package.path()) : QFile::rename(source, package.path()))) {
        logPluginWarning(QString("doPreDownload. %1 copy failed").arg(source));
        return {};
    }
    const PluginPackageResult result = installPluginPackage(package);
    logPlugin(QString("doPreDownload. %1 verify %2").arg(source).arg(result.ok));
    return result;
}

// Installs the first of them that is right.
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

bool KPluginPrivate::useDiffUpdate() const
{
    return krt::kcmc::support("PluginDiffUpdate")
               ? m_attribute.diff_update.isEmpty() || isTrue(m_attribute.diff_update)
               : !m_attribute.diff_list.isEmpty();
}

bool KPluginPrivate::pluginSpecifyPreDownload() const
{
    return isTrue(m_attribute.predownload);
}

bool KPluginPrivate::pluginSpecifyP2pPreDownload() const
{
    return isTrue(m_attribute.p2p_predownload);
}

// One download at a time, in all programs of the suite.
bool KPluginPrivate::tryLockDownload()
{
    if (m_isDownloading)
        return false;
    m_isDownloading =
        m_downloadLock.lock(QString("%1_%2_download.lock").arg(m_attribute.name, m_attribute.version));
    return m_isDownloading;
}

void KPluginPrivate::unlockDownload()
{
    if (m_installNumber)
        return;
    m_isDownloading = false;
    m_downloadLock.unlock();
}

template<typename Work, typename Then>
void KPluginPrivate::installInBackground(Work work, Then then)
{
    if (inBackground(work, then))
        m_installNumber = m_loadNumber;
    else
        finishedDownload(false, "no thread for it");
}

void KPluginPrivate::startDownload()
{
    // Of an earlier load.
    m_data.clear();
    m_diffVersion.clear();
    m_currentUrl = m_attribute.url;
    m_diffResults.clear();
    const bool mayBeOwn = pluginSpecifyPreDownload();
    const bool mayBeShared = pluginSpecifyP2pPreDownload();
    if (isOnlinePlugin() || (!mayBeOwn && !mayBeShared))
        return tryDownload();
    const auto install = [package = package(), mayBeOwn, mayBeShared] {
        return doPreDownload(package, mayBeOwn, mayBeShared);
    };
    const auto goOn = [this](const PreDownloadResult& result) {
        if (!result.installation.ok)
            return tryDownload();
        reportInformation(3, result.code, {});
        reportDownloadStage(Installed);
        reportInstallation(result.installation);
        finishedDownload(true, {});
    };
    installInBackground(install, goOn);
}

void KPluginPrivate::tryDownload()
{
    if (m_options & KPlugin::Option_NotDownloadRemote)
        return finishedDownload(false,
                                "KPluginPrivate::tryDownload do not download remote " + m_attribute.name);
    m_diffUrls.clear();
    // The files that stay in memory have no older ones to be patched from.
    if (!useDiffUpdate() || isOnlinePlugin())
        return tryFullDownload();
    for (const QString& version : m_attribute.diff_list.split(';', Qt::SkipEmptyParts)) {
        if (version != m_attribute.version)
            m_diffUrls[KPluginVersion(version)] =
                resolveDynamicUrl(m_attribute.url_diff, m_attribute.name, m_attribute.version, version);
    }
    tryDiffDownload();
}

// From the newest version that lies here whole and has a patch.
void KPluginPrivate::tryDiffDownload()
{
    if (m_diffUrls.empty() && !m_hasAskedForDiffs)
        return askForDiffVersions();
    if (m_diffUrls.empty()) {
        reportDiffUpdate(false, {});
        return tryFullDownload();
    }
    const QString version = m_diffUrls.rbegin()->first.toString();
    m_diffVersion = version;
    logPlugin(QString("KPluginPrivate::tryDiffDownload: %1 trying diff version: %2")
                  .arg(m_attribute.name, version));
    const QString folder = versionStoragePath(m_attribute.name, version, isSetupPlugin());
    const auto check = [folder, name = m_attribute.name, version] {
        return KPluginStorageChecker(name, version, folder).check();
    };
    const auto go = [this](KPluginStorageChecker::Result result) {
        if (result != KPluginStorageChecker::STORAGE_CHECK_NONE) {
            m_diffResults[m_diffVersion] << "10" << QString::number(result);
            return onTryNextDiffVersion();
        }
        m_currentUrl = m_diffUrls.rbegin()->second;
        beginDownload();
    };
    if (!inBackground(check, go))
        finishedDownload(false, "no thread for it");
}

void KPluginPrivate::onTryNextDiffVersion()
{
    if (!m_diffUrls.empty())
        m_diffUrls.erase(std::prev(m_diffUrls.end()));
    tryDiffDownload();
}

void KPluginPrivate::tryFullDownload()
{
    m_diffVersion.clear();
    m_currentUrl = m_attribute.url;
    m_currentUrlSize = m_attribute.size;
    beginDownload();
}

void KPluginPrivate::doDownload(const QString& url)
{
    downloadErrorInfo = {};
    QUrl address(url);
    if (kpluginurlutil::isPluginForceHttps() && address.scheme() == "http")
        address.setScheme("https");
    m_currentUrl = address.toString();
    logPlugin(
        QString("KPluginPrivate::doDownload touchByManual: %1 plugin %2 download url: %3")
            .arg(QString::number(touchByManual()), m_attribute.name, platform::addressForLog(m_currentUrl)));

    KDownloadParams params;
    params.setUrl(m_currentUrl)
        .setOperation(KDownloadParams::Download)
        .setPriority(touchByManual() ? KDownloadParams::High : KDownloadParams::Normal)
        .setLargestSize(m_origin.isEmpty() ? m_attribute.size.toLongLong()
                                           : m_origin.left(m_origin.indexOf(' ')).toLongLong())
        .setTag("plugin_download");
    if (!isOnlinePlugin()) {
        QDir().mkpath(package().workingPath);
        params.setSavePath(package().path());
    }
    dropDownloadTask(); // it may be the one that reports right now
    m_downloadTask = new KDownloadTask(this);
    m_downloadTask->setOption(DownloadOption::AnswerTimeout, &AnswerTimeout);
    connect(m_downloadTask, &KDownloadTask::onProgress, this, [this](TASKID, qint64 total, qint64 received) {
        if (state() == KPlugin::Loading)
            Q_EMIT q->loadProgress(total, received);
    });
    connect(m_downloadTask, &KDownloadTask::onSuccess, this, [this] { onDownloadSuccess(); });
    connect(m_downloadTask, &KDownloadTask::onError, this,
            [this](TASKID, const KDownloadErrorInfo& error) { onDownloadError(error); });
    connect(m_downloadTask, &KDownloadTask::onStatus, this,
            [this](TASKID, DownloadStatus, DownloadStatus now) {
                // Somebody has stopped it from outside.
                if (now == DownloadStatus::Cancelled)
                    finishedDownload(false, "the download was cancelled");
            });
    m_downloadTask->attach(KDownloadMgr::defaultInstance()->createTask(params));
    logLoadTime("doDownload", "start download");
    m_downloadTimer.start();
    reportDownloadStage(Started);
    if (!m_downloadTask->run())
        finishedDownload(false, "downloads have stopped");
}

void KPluginPrivate::onDownloadSuccess()
{
    logLoadTime("onDownloadSuccess", "end download");
    m_data = isOnlinePlugin() ? m_downloadTask->getData() : QByteArray();
    const qint64 size = isOnlinePlugin() ? m_data.size() : QFileInfo(package().path()).size();
    reportDownload(true, size);
    reportDownloadStage(Arrived);
    reportDownloadResult(true, {0, 0, size, size});
    install();
}

void KPluginPrivate::onDownloadError(const KDownloadErrorInfo& error)
{
    reportDownload(false, error.transferredBytes);
    reportDownloadResult(false, error);
    if (!m_diffVersion.isEmpty()) {
        m_diffResults[m_diffVersion] << "20" << QString::number(error.errorCode)
                                     << QString::number(error.httpStatusCode);
        return onTryNextDiffVersion();
    }
    reportInformation(1, 5, {QString::number(error.errorCode)});
    downloadErrorInfo = error;
    finishedDownload(false,
                     QString("KPluginPrivate::onDownloadError loadFailed.name:%1 version:%2 errorCode:%3 "
                             "httpStatusCode:%4 description:%5 url:%6")
                         .arg(m_attribute.name, m_attribute.version, QString::number(error.errorCode),
                              QString::number(error.httpStatusCode), error.description,
                              platform::addressForLog(error.url)));
}

PluginPackage KPluginPrivate::package() const
{
    PluginPackage package;
    package.attribute = m_attribute;
    package.workingPath = versionStoragePath(m_attribute.name, m_attribute.version, false);
    package.url = m_currentUrl;
    package.diffVersion = m_diffVersion;
    package.isBaseInstalled = isSetupPlugin();
    package.isOnline = isOnlinePlugin();
    package.data = m_data;
    if (m_diffVersion.isEmpty() && m_currentUrl == m_attribute.url)
        package.size = m_attribute.size.toLongLong();
    return package;
}

void KPluginPrivate::install()
{
    const auto work = [package = package()] { return installPluginPackage(package); };
    const auto goOn = [this](const PluginPackageResult& result) {
        const bool isProven = result.problem != PluginPackageResult::NotProven;
        reportDownloadStage(result.ok ? Installed : isProven ? NotUnpacked : NotProven);
        reportInstallation(result);
        if (!result.ok && !m_diffVersion.isEmpty()) {
            logPluginWarning(result.message);
            return onTryNextDiffVersion();
        }
        if (result.ok && !isOnlinePlugin())
            keepOrigin();
        m_onlineData = result.onlineFiles;
        finishedDownload(result.ok, result.message);
    };
    installInBackground(work, goOn);
}

void KPluginPrivate::finishedDownload(bool ok, const QString& message)
{
    // The copy that was to be renewed is as good as before.
    if (!ok && m_isRenewing && m_storage) {
        m_storage->reset();
        ok = m_storage->isValid();
    }
    reportLoadScene();
    downloadErrlog = message;
    if (!message.isEmpty())
        logPluginWarning(message);
    unlockDownload();
    if (state() != KPlugin::Loading)
        return;
    if (ok)
        m_storage->reset();
    if (ok && !m_isAbandoned && (isOnlinePlugin() || m_storage->isValid()))
        return accept();
    if (ok) {
        downloadErrlog =
            QString("%1 %2: what has come fails its check. %3")
                .arg(m_attribute.name, m_attribute.version, m_storage->modifiedFiles().join(';'));
        logPluginWarning(downloadErrlog);
    }
    const QPointer<KPluginPrivate> guard(this);
    reportInformation(1, 7, {});
    fail();
    if (guard)
        downloadDepends();
}

void KPluginPrivate::dropDownloadTask()
{
    if (!m_downloadTask)
        return;
    m_downloadTask->disconnect(this);
    m_downloadTask->cancel();
    m_downloadTask->deleteLater();
    m_downloadTask = nullptr;
}

void KPluginPrivate::dropDownload()
{
    dropDownloadTask();
    unlockDownload();
}
