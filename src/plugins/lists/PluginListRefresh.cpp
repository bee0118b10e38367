#include "plugins/lists/PluginListRefresh.h"

#include "core/BackgroundTasks.h"
#include "net/NetworkReturn.h"
#include "platform/AddressForLog.h"
#include "platform/download/KDownloadErrorInfo.h"
#include "platform/download/KDownloadTask.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "plugins/instance/KPluginLoadLock.h"
#include "plugins/instance/KPluginReport.h"
#include "plugins/instance/KSignature.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/instance/PluginSettings.h"
#include "plugins/lists/KIniParser.h"
#include "plugins/lists/KPlgxUnpacker.h"
#include "plugins/lists/KPluginListParser.h"
#include "plugins/services/KPluginCDNSlave.h"
#include "runtime/KxLoggerLite.h"

#include <QCoreApplication>
#include <QFile>
#include <QFileInfo>
#include <QScopedPointer>
#include <QUrl>
#include <QUuid>

#include <functional>

using platform::addressForLog;

namespace {

constexpr char LockName[] = "__KPLUGINMANAGER_LOADCONFIGFILE__";
constexpr int CantWrite = -3;
constexpr int NotFound = 404;
constexpr qint32 SecondsToAnswer = 5;

QString packagePath()
{
    return corvane::getPluginDirPath(corvane::PluginFolder_List, false) + "/plgpack.plgx";
}

void log(const char* function, const QString& message)
{
    KxLoggerLite::writeInfo("kpluginmgr", QLatin1String(function) + message);
}

void warn(const char* function, const QString& message)
{
    KxLoggerLite::writeWarning("kpluginmgr", QLatin1String(function) + message);
}

void logFailure(const char* function, const KDownloadErrorInfo& error)
{
    KxLoggerLite::writeError("kpluginmgr", QLatin1String(function) +
                                               QString(" error code:%1,http code:%2,description:%3,url:%4")
                                                   .arg(QString::number(error.errorCode),
                                                        QString::number(error.httpStatusCode),
                                                        error.description, addressForLog(error.url)));
}

// The largest size of a package with lists in bytes. Real ones have less than a hundredth of it.
constexpr qint64 LargestList = 64 << 20;

// Returns whether this program may download lists.
bool mayDownload()
{
    using krt::kcmc::support;
    const QStringList blocked = krt::kcmc::value("PluginPlgxMode", "AppsBlockPluginMgr").split(';');
    return support("PluginDownloadRquestForPlg") &&
           (support("GlobalInfoCollect") || support("IntranetPluginsVersion")) &&
           !blocked.contains(QCoreApplication::applicationName());
}

// The settings group with the digest of the newest package without a list for a program, which therefore
// isn't unpacked at each start.
constexpr char PackagesWithoutList[] = "packagesWithoutList";

bool isKnownWithoutList(const QString& digest)
{
    return pluginSettings(PackagesWithoutList).value(QCoreApplication::applicationName()) == digest;
}

void noteIfWithoutList(const QString& digest)
{
    // If the list exists in the package but couldn't be written, try again next time.
    if (!QFileInfo::exists(corvane::getPluginDirPath(corvane::PluginFolder_ApplicationList, false)))
        pluginSettings(PackagesWithoutList).setValue(QCoreApplication::applicationName(), digest);
}

// Renames a file that has the name of the folder for all plug-ins.
void clearPlaceOfPlugins()
{
    const QString path = krt::dirs::halvaneHome() + '/' + krt::product::pluginPlatformName();
    if (!QFileInfo(path).isFile())
        return;
    const bool isMoved = QFile::rename(path, path + '_' + QUuid::createUuid().toString(QUuid::Id128));
    KPluginReport::sendPluginsInfo(0, 100, {isMoved ? "1" : "0"});
}

QStringList attemptOf(const KPluginCDNSlave& chain)
{
    return {chain.getCurrentDomainLevel(), QString::number(chain.getCurrentDomainRetryCount())};
}

} // namespace

struct PluginListRefresh::Private
{
    explicit Private(PluginListRefresh* refresh)
        : q(refresh)
        , lock(refresh)
    {}

    // Starts a download. Calls either take or fail once, after this function has returned.
    void download(const QString& url, const QString& path, std::function<void(const QByteArray&)> take,
                  std::function<void(const KDownloadErrorInfo&)> fail)
    {
        task.reset(new KDownloadTask);
        // Only for the small index, which shows whether the servers respond. On slow networks, and behind
        // proxies that check files, packages start later.
        if (path.isEmpty())
            task->setOption(DownloadOption::AnswerTimeout, &SecondsToAnswer);
        connect(task.data(), &KDownloadTask::onSuccess, q, [this, take] { take(task->getData()); });
        connect(task.data(), &KDownloadTask::onError, q,
                [this, fail](TASKID, const KDownloadErrorInfo& error) {
                    // The program has no plug-ins yet, and the next refresh is hours away.
                    if (!KPluginListParser::isPluginListReady())
                        networkReturn.await();
                    fail(error);
                });
        KDownloadParams parameters;
        parameters.setUrl(url)
            .setSavePath(path)
            .setLargestSize(LargestList)
            .setTag("plugin_manager_download");
        task->attach(KDownloadMgr::defaultInstance()->createTask(parameters));
        if (task->run())
            return;
        KDownloadErrorInfo error;
        error.url = url;
        error.description = "not started";
        QMetaObject::invokeMethod(
            q, [fail, error] { fail(error); }, Qt::QueuedConnection);
    }

    PluginListRefresh* const q;
    QScopedPointer<KDownloadTask, QScopedPointerDeleteLater> task;
    KPluginLoadLock lock;
    NetworkReturn networkReturn{nullptr};
    KPluginCDNSlave indexChain;
    KPluginCDNSlave packageChain;
    QString indexUrl;
    QString index;
    QString packageUrl;
    bool isRunning = false;
    bool isUnpacking = false;
    bool isWanted = false; // whether to refresh again afterwards
    bool isStopped = false;
};

PluginListRefresh::PluginListRefresh(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>(this))
{
    connect(&d->lock, &KPluginLoadLock::locked, this, &PluginListRefresh::onConfigFileLocked);
    connect(&d->networkReturn, &NetworkReturn::returned, this, &PluginListRefresh::start);
    connect(&d->indexChain, &KPluginCDNSlave::timeFinished, this, &PluginListRefresh::doDownloadIndexFile);
    connect(&d->packageChain, &KPluginCDNSlave::timeFinished, this, &PluginListRefresh::doDownloadPlgx);
}

PluginListRefresh::~PluginListRefresh()
{
    // Deleted immediately, because deleteLater() has no effect while the program ends.
    delete d->task.take();
}

void PluginListRefresh::start()
{
    if (d->isStopped || !krt::kcmc::support("OnlinePlugin"))
        return;
    d->isWanted = d->isRunning;
    if (!d->isRunning)
        onUpdateIndexFile();
}

void PluginListRefresh::stop()
{
    d->isStopped = true;
    if (d->task)
        d->task->cancel();
    // While lists are being written, the lock is held until that has finished.
    if (!d->isUnpacking)
        d->lock.unlock();
}

void PluginListRefresh::end(bool hasNewLists)
{
    if (d->isStopped)
        return;
    d->lock.unlock();
    d->isRunning = false;
    Q_EMIT finished(hasNewLists);
    if (std::exchange(d->isWanted, false))
        start();
}

void PluginListRefresh::onUpdateIndexFile()
{
    log("KPluginManagerPrivate::onUpdateIndexFile", {});
    d->isRunning = true;
    d->indexChain.reset();
    if (!mayDownload())
        d->indexChain.setToUnusable();
    else if (KPluginCDNSlave::getSwitchStatus("indexFileHttpSwitch"))
        d->indexChain.setScheme("http");
    startDownloadIndexFile();
}

void PluginListRefresh::startDownloadIndexFile()
{
    if (d->isStopped)
        return;
    if (d->indexChain.isUsable())
        d->indexChain.go();
    else
        end(false);
}

void PluginListRefresh::doDownloadIndexFile(const QString& prefix)
{
    if (d->isStopped)
        return;
    if (prefix.isEmpty()) {
        end(false);
        return;
    }
    d->indexUrl = prefix + "/per-plugin/dl" + corvane::getPluginRelativeDir(corvane::PluginFolder_List) +
                  "/_plgpack/index.ini";
    log("doDownloadIndexFile url:", addressForLog(d->indexUrl));
    d->download(
        d->indexUrl, QString(), [this](const QByteArray& text) { onDownloadIndexFileSuccess(text); },
        [this](const KDownloadErrorInfo& error) {
            logFailure("KPluginManagerPrivate::onDownloadIndexFileFailed", error);
            KPluginReport::sendPluginsInfo(0, 5,
                                           QStringList{addressForLog(d->indexUrl),
                                                       QString::number(error.errorCode),
                                                       QString::number(error.httpStatusCode)} +
                                               attemptOf(d->indexChain));
            if (error.httpStatusCode == NotFound)
                d->indexChain.skipToNextDomain();
            startDownloadIndexFile();
        });
}

void PluginListRefresh::onDownloadIndexFileSuccess(const QByteArray& text)
{
    if (text.isEmpty()) {
        KxLoggerLite::writeError("kpluginmgr",
                                 "KPluginManagerPrivate::onDownloadIndexFileSuccess data is empty");
        KPluginReport::sendPluginsInfo(
            0, 5, QStringList{addressForLog(d->indexUrl), "emptydata"} + attemptOf(d->indexChain));
        end(false);
        return;
    }
    d->index = QString::fromUtf8(text);
    d->packageUrl = KIniParser(d->index).value("pluginmgr", "packedurl").trimmed();
    if (d->lock.lock(LockName))
        onConfigFileLocked();
    else if (!d->lock.isPossible())
        end(false);
}

// Other programs may have downloaded the package while this one was waiting for the lock.
void PluginListRefresh::onConfigFileLocked()
{
    const krt::PerfMethodSpan span("KPluginManagerPrivate::onConfigFileLocked");
    constexpr char function[] = "KPluginManagerPrivate::onConfigFileLocked";
    if (d->isStopped)
        return;
    KPluginReport::sendPluginsInfo(
        3, 2,
        QStringList{addressForLog(d->indexUrl), QCoreApplication::applicationName()} +
            attemptOf(d->indexChain));
    const QString path = packagePath();
    const bool isOlder =
        KPluginListParser::getIndexFileVersion() < KPluginListParser::getIndexFileVersion(d->index);
    if (isOlder || !QFile::exists(path)) {
        startDownloadPlgx();
        return;
    }
    const QString digest = KPluginListParser::getIndexFileMd5(d->index);
    if (KSignature::getFileMd5(path) != digest) {
        warn(function, " check plgx failed: " + path);
        KPluginReport::sendPluginsInfo(0, 2, {addressForLog(d->packageUrl)});
        QFile::remove(path);
        startDownloadPlgx();
    } else if (KPluginListParser::isPluginListReady() || isKnownWithoutList(digest)) {
        log(function, " check plgx succeed: " + path);
        end(false);
    } else {
        log(function, " unpack plgx again: " + path);
        unpack(false);
    }
}

void PluginListRefresh::startDownloadPlgx()
{
    const QUrl url(d->packageUrl);
    if (!url.isValid() || url.host().isEmpty()) {
        warn("KPluginManagerPrivate::startDownloadPlgx",
             " qurl is invalid, m_configFileUrl:" + addressForLog(d->packageUrl));
        end(false);
        return;
    }
    log("startDownloadPlgx url:", addressForLog(d->packageUrl));
    d->packageChain.reset();
    d->packageChain.setMainUrl(url.host(QUrl::FullyDecoded));
    d->packageChain.setScheme(KPluginCDNSlave::getSwitchStatus("plgForceHttps") ? "https" : url.scheme());
    tryPackage();
}

void PluginListRefresh::tryPackage()
{
    if (d->isStopped)
        return;
    if (d->packageChain.isUsable())
        d->packageChain.go();
    else
        end(false);
}

void PluginListRefresh::doDownloadPlgx(const QString& prefix)
{
    if (d->isStopped)
        return;
    const QUrl server(prefix);
    QUrl url(d->packageUrl);
    if (server.host().isEmpty()) {
        warn("KPluginManagerPrivate::doDownloadPlgx",
             QString(" qurl is invalid,m_configFileUrl:%1,url%2").arg(addressForLog(d->packageUrl), prefix));
        end(false);
        return;
    }
    url.setScheme(server.scheme());
    url.setHost(server.host());
    d->packageUrl = url.toString();
    log("doDownloadPlgx url:", addressForLog(d->packageUrl));
    d->download(
        d->packageUrl, packagePath(),
        [this](const QByteArray&) {
            log("KPluginManagerPrivate::onDownloadConfigFileSuccess,plgx url:", addressForLog(d->packageUrl));
            KPluginReport::sendPluginsInfo(
                3, 3,
                QStringList{addressForLog(d->packageUrl), QCoreApplication::applicationName()} +
                    attemptOf(d->packageChain));
            unpack(true);
        },
        [this](const KDownloadErrorInfo& error) {
            logFailure("KPluginManagerPrivate::onDownloadConfigFileFailed", error);
            KPluginReport::sendPluginsInfo(0, 6,
                                           QStringList{QString::number(error.errorCode),
                                                       addressForLog(d->packageUrl),
                                                       QString::number(error.httpStatusCode)} +
                                               attemptOf(d->packageChain));
            if (error.httpStatusCode == NotFound)
                d->packageChain.skipToNextDomain();
            if (!d->packageChain.isUsable() && error.errorCode == CantWrite)
                clearPlaceOfPlugins();
            tryPackage();
        });
}

void PluginListRefresh::unpack(bool isDownloaded)
{
    auto* const unpacker = new KPlgxUnpacker(packagePath(), KPluginListParser::getIndexFileMd5(d->index),
                                             isDownloaded ? d->index : QString());
    connect(unpacker, &KPlgxUnpacker::unpackFinished, this,
            [this, isDownloaded](bool isUnpacked) { onUnpackFinished(isUnpacked, isDownloaded); });
    d->isUnpacking = corvane::runInBackground(unpacker);
    if (!d->isUnpacking)
        end(false);
}

void PluginListRefresh::onUnpackFinished(bool isUnpacked, bool isDownloaded)
{
    d->isUnpacking = false;
    if (d->isStopped) {
        d->lock.unlock();
        return;
    }
    log("KPluginManagerPrivate::onUnpackFinished",
        QString(" success:%1,packedurl:%2").arg(QString::number(isUnpacked), addressForLog(d->packageUrl)));
    if (!isDownloaded && !isUnpacked)
        return startDownloadPlgx();
    const bool isReady = KPluginListParser::isPluginListReady();
    if (isUnpacked && !isReady)
        noteIfWithoutList(KPluginListParser::getIndexFileMd5(d->index));
    if (isDownloaded && isUnpacked && isReady)
        KPluginReport::sendPluginsInfo(3, 0, {addressForLog(d->packageUrl)});
    else if (isDownloaded)
        KPluginReport::sendPluginsInfo(
            0, 32, {addressForLog(d->packageUrl), QString::number(isUnpacked), QString::number(isReady)});
    end(isDownloaded && isUnpacked && isReady);
}

#include "moc_PluginListRefresh.cpp"
