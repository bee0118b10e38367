#include "plugins/channel/KPluginChannelManager.h"

#include "platform/krt/product.h"
#include "plugins/channel/KPluginChannelError.h"
#include "plugins/channel/KPluginChannelFirstRequestResult.h"
#include "plugins/channel/KPluginChannelRunner.h"
#include "plugins/instance/PluginFolders.h"
#include "runtime/threads/ThreadsAtEnd.h"

#include <QCoreApplication>
#include <QThread>

namespace {

// Returns whether this program may send requests. Only the programs that usually run longest do.
bool isAllowedToRequest()
{
    static const bool isAllowed = [] {
        const QStringList hosts = krt::product::isQuillShelllessMode()
                                      ? QStringList{"zarn", "vek", "plix", "vorn", "pdf", "vekoffice"}
                                      : QStringList{"vekoffice", "zarn"};
        return hosts.contains(QCoreApplication::applicationName(), Qt::CaseInsensitive);
    }();
    return isAllowed;
}

// Returns whether other programs use the result of this program's first request.
bool tellsFirstResult()
{
    return !krt::product::isQuillShelllessMode() &&
           QStringList{"vekoffice", "zarn"}.contains(QCoreApplication::applicationName());
}

} // namespace

struct KPluginChannelManager::Private
{
    // Returns the configuration of "program.plugin", or null if there is none.
    const QVariantMap* configurationOf(const QStringList& names) const
    {
        const QMap<QString, qint64> plugins = data.hosts.value(names[0]);
        const auto configuration = data.configs.constFind(plugins.value(names[1]));
        return plugins.contains(names[1]) && configuration != data.configs.cend() ? &*configuration : nullptr;
    }

    KPluginChannelData data;
    ChannelSettingsPointer settings;
    QString folder;
    KPluginChannelRunner* runner = nullptr; // deleted on its own thread
    std::unique_ptr<QThread> thread;
    KPluginChannelFirstRequestResult firstResult;
    bool isFirstResultDue = true;
};

KPluginChannelManager::KPluginChannelManager(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    qRegisterMetaType<KPluginChannelData>();
}

KPluginChannelManager::~KPluginChannelManager()
{
    deinit();
}

bool KPluginChannelManager::init()
{
    if (d->runner)
        return true;
    d->settings = std::make_shared<const KPluginChannelSettings>();
    if (!d->settings->isEnable())
        return false;
    d->folder = corvane::getPluginDirPath(corvane::PluginFolder_ChannelList, true);
    d->runner = new KPluginChannelRunner(d->folder, d->settings, nullptr);
    connect(d->runner, &KPluginChannelRunner::dispatch, this, &KPluginChannelManager::onDispatch);
    connect(d->runner, &KPluginChannelRunner::requestFinished, this,
            &KPluginChannelManager::onRequestFinished);
    d->runner->read();
    startWorker();
    return true;
}

void KPluginChannelManager::allowRequesting()
{
    if (d->thread)
        return;
    if (isAllowedToRequest()) {
        d->thread = std::make_unique<QThread>();
        startWorker();
        return;
    }
    const std::optional<bool> result = KPluginChannelFirstRequestResult::readResultSharedMemory();
    if (d->settings) {
        const KPluginChannelLogger log(d->settings, "KPluginChannelManagerImpl::");
        log.logWarning(__func__, QString("the host(%1) is not in whiteList allowed to request")
                                     .arg(QCoreApplication::applicationName()));
        log.logInfo(__func__,
                    result ? QString("firstRequestResult: %1").arg(int(*result))
                           : QString("no running program has reported the result of its first request"));
    }
    Q_EMIT requestFinished(0, result.value_or(true));
}

void KPluginChannelManager::startWorker()
{
    if (!d->thread || !d->runner)
        return;
    d->isFirstResultDue = true;
    d->runner->moveToThread(d->thread.get());
    connect(d->thread.get(), &QThread::started, d->runner, &KPluginChannelRunner::start);
    connect(d->thread.get(), &QThread::finished, d->runner, &QObject::deleteLater);
    d->thread->setObjectName("plug-in channel");
    d->thread->start();
}

void KPluginChannelManager::deinit()
{
    if (d->thread && d->thread->isRunning()) {
        // A running request ends with the runner.
        d->thread->quit();
        const auto hasEnded = [this](int milliseconds) { return d->thread->wait(ulong(milliseconds)); };
        if (!corvane::awaitThreads(hasEnded, "plug-in channel"))
            d->thread.release(); // continues until the process ends
    } else {
        delete d->runner;
    }
    d->runner = nullptr;
    d->thread.reset();
}

void KPluginChannelManager::onDispatch(const KPluginChannelData& data)
{
    if (d->data == data)
        return;
    d->data = data;
    Q_EMIT dataChanged();
}

void KPluginChannelManager::onRequestFinished(qint64 serial, bool succeeded)
{
    if (d->thread && tellsFirstResult() && std::exchange(d->isFirstResultDue, false))
        d->firstResult.writeResultToSharedMemory(succeeded);
    Q_EMIT requestFinished(serial, succeeded);
}

void KPluginChannelManager::addDataChangedWatch(QObject* receiver, const QString& slot)
{
    connect(this, SIGNAL(dataChanged()), receiver, slot.toLatin1().constData(), Qt::UniqueConnection);
}

void KPluginChannelManager::addRequestFinishedWatch(QObject* receiver, const QString& slot)
{
    connect(this, SIGNAL(requestFinished(qint64, bool)), receiver, slot.toLatin1().constData(),
            Qt::UniqueConnection);
}

// Returns false until the cache's folder is known.
bool KPluginChannelManager::readCachedData()
{
    if (d->folder.isEmpty())
        return false;
    if (d->data.isEmpty()) {
        KPluginChannelError error;
        KPluginChannelSecondCache(d->folder).read(d->data, error);
        KPluginChannelReporter(d->settings).reportCacheFileIo(error, d->data.isEmpty());
    }
    return true;
}

bool KPluginChannelManager::getData(const QString& key, QString& value)
{
    const QStringList names = key.split('.');
    if (names.size() != 3 || !readCachedData())
        return false;
    const QVariantMap* const configuration = d->configurationOf(names);
    if (!configuration || !configuration->contains(names[2]))
        return false;
    value = configuration->value(names[2]).toString();
    return true;
}

bool KPluginChannelManager::getData(const QString& key, QMap<QString, QString>& values)
{
    const QStringList names = key.split('.');
    if (names.size() != 2 || !readCachedData())
        return false;
    const QVariantMap* const configuration = d->configurationOf(names);
    if (!configuration)
        return false;
    for (auto value = configuration->cbegin(); value != configuration->cend(); ++value)
        values.insert(value.key(), value->toString());
    return true;
}

bool KPluginChannelManager::getHostList(QStringList& hosts)
{
    if (!readCachedData())
        return false;
    hosts = d->data.hosts.keys();
    return true;
}

bool KPluginChannelManager::getPluginNameList(const QString& host, QStringList& names)
{
    if (!readCachedData())
        return false;
    names += d->data.hosts.value(host).keys();
    return true;
}

bool KPluginChannelManager::hasData() const
{
    return !d->data.isEmpty();
}

#include "moc_KPluginChannelManager.cpp"
