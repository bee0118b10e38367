/*
 * Carries one load of a plug-in from the request to Loaded or Invalid. Once the shared lock is
 * held, a copy on disk is chosen, on a pool thread unless Option_OnlyLocal is set, and doLoad()
 * then accepts it, waits for the distributer or a download, or fails. The results of both kinds of
 * download meet in finishedDownload(), which ends in accept() or fail(). load(), cancel() and
 * term() raise m_loadNumber, and timers and pool results that carry an older number do nothing.
 * Receivers of signals may delete the object, so code that goes on after such a signal checks a
 * QPointer first.
 */
#include "plugins/instance/KPluginPrivate.h"

#include "core/UsageEvents.h"
#include "platform/LowPriority.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "plugins/instance/IKPluginKeeper.h"
#include "plugins/instance/KFallBackPoolStorage.h"
#include "plugins/instance/KPluginContext.h"
#include "plugins/instance/KPluginDistInfo.h"
#include "plugins/instance/KPluginReport.h"
#include "plugins/instance/KPluginSetupStorage.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/instance/PluginLog.h"
#include "plugins/instance/PluginPackage.h"
#include "plugins/services/kpluginplatformutil.h"

#include <QCoreApplication>
#include <QFile>
#include <QMetaEnum>
#include <QTimer>

#include <sys/statvfs.h>

namespace {

// In milliseconds. At this pace, about 60 attempts fit into PatienceWithOthers (30,000 / 500).
constexpr int RetryInterval = 500;
// In milliseconds. clearLater() waits this long again each time it finds a download still active.
constexpr int ClearDelay = 1000;
constexpr int PatienceWithService = 3000; // in milliseconds
// The time in milliseconds after which an older copy is used if another program is downloading the new one.
constexpr int PatienceWithOthers = 30'000;

// Enum must be registered with Qt's meta-object system. For a value without an enumerator,
// valueToKey() returns null, and the result is an empty string.
template<typename Enum>
QString nameOf(uint value)
{
    return QMetaEnum::fromType<Enum>().valueToKey(int(value));
}

// Returns whether the plug-in is a library that the system doesn't load from this folder, because its disk is
// mounted with "noexec".
bool isBlocked(const Attribute& attribute, const QString& folder)
{
    // Filled in only if statvfs() returns 0, so f_flag must be read after that test. A folder that
    // can't be examined counts as not blocked.
    struct statvfs disk;
    return attribute.type.compare(QLatin1String("dll"), Qt::CaseInsensitive) == 0 &&
           ::statvfs(QFile::encodeName(folder), &disk) == 0 && (disk.f_flag & ST_NOEXEC);
}

} // namespace

// The conditions for choosing a copy.
struct KPluginPrivate::Choice
{
    // chooseCopy() works from these values instead of the members, because it may run on a pool
    // thread while the members change.
    Attribute attribute;
    bool isSetup;
    bool isOnline;
    bool mayFallBack;
};

// A storage with the answer to whether it replaces the listed version. setCopy() turns isOld into
// m_hasOldPlugin.
struct KPluginPrivate::Copy
{
    std::shared_ptr<KPluginPoolStorage> storage;
    bool isOld = false;
};

// Returns the state that was reached within the call: Loaded or Invalid if everything could be
// decided at once, or Loading if the lock, the pool or a download is still awaited. Success is
// also signalled with loadSuccess(), even during the call.
KPlugin::State KPluginPrivate::load(uint options, uint loadMode)
{
    if (options == KPlugin::Option_Online && !kpluginplatformutil::isSupportOnlinePlugin()) {
        logPluginWarning("KPluginPrivate::load this product or platform not support online plugin");
        return KPlugin::Uninit;
    }
    // term() leaves the state at Uninit, as cancel() does, so only the flag tells a terminated
    // plug-in, which can't be loaded again, from a cancelled one, which can.
    const KPlugin::State now = state();
    if (now == KPlugin::Loaded || now == KPlugin::Loading || m_isTerminated) {
        logPluginWarning(QString("KPluginPrivate::load %1_%2 state is %3, skip")
                             .arg(m_attribute.name, m_attribute.version, QString::number(now)));
        return now;
    }
    m_times.start();
    // Started once for the whole load and not for each retry, so that the attempts of
    // loadAgainLater() add up to PatienceWithOthers.
    m_sinceLoad.start();
    m_times.log("load", QString("start load options:%1,loadmode:%2,callsource:%3,reason:%4")
                            .arg(QString::number(options), QString::number(loadMode),
                                 nameOf<KPlugin::CallSource>(m_callSource),
                                 nameOf<KPlugin::DownloadReason>(m_downloadReason)));
    m_loadMode = loadMode;
    m_options = options;
    m_isRenewing = false;
    // Makes callbacks of earlier loads obsolete. For example, a timer that has captured 4 does
    // nothing once the number is 5.
    ++m_loadNumber;

    // A receiver of loadSuccess() may delete the plug-in, which is the parent of this object. No
    // member may be touched after that.
    const QPointer<KPluginPrivate> guard(this);
    m_isInsideLoad = true;
    tryLoad();
    if (!guard)
        return KPlugin::Uninit;
    m_isInsideLoad = false;
    return state();
}

void KPluginPrivate::tryLoad()
{
    {
        // The mutex must be released before fail() is called, because leaveLoading() takes it
        // again.
        const std::lock_guard lock(m_mutex);
        m_state = KPlugin::Loading;
    }
    // The plug-in's name and version become folders.
    if (versionStoragePath(m_attribute.name, m_attribute.version, isSetupPlugin()).isEmpty())
        return fail();
    // The name contains the version: "abc" in version 1.2 locks "abc_1.2.lock", so loads of
    // different versions don't wait for each other. If another program has the lock, the state
    // stays at Loading until locked() leads to doPreLoad().
    if (m_loadLock.lock(QString("%1_%2.lock").arg(m_attribute.name, m_attribute.version)))
        doPreLoad();
    else if (!m_loadLock.isPossible())
        fail();
}

// Finds out which copies exist, and chooses one.
void KPluginPrivate::doPreLoad()
{
    // The lock or the retry timer can also lead here, and the load may have been cancelled in the
    // meantime.
    if (state() != KPlugin::Loading)
        return;
    m_times.log("doPreLoad", "start doPreLoad");
    const Choice choice{m_attribute, isSetupPlugin(), isOnlinePlugin(), mayFallBack()};
    // Without the pool, the copy is chosen and taken within this call, so load() can return the
    // outcome if it got the lock immediately.
    if (m_options & KPlugin::Option_OnlyLocal)
        return takeCopy(chooseCopy(choice));
    corvane::KThreadPool* const pool = pluginThreadPool(m_loadMode);
    if (!pool)
        return fail();
    const int number = m_loadNumber;
    // The pool only chooses the copy. Storing it, and all that follows, is left to the returned
    // function, which drops the copy if the load is no longer the current one.
    m_tasks.start(
        *pool,
        [this, number, choice]() -> OwnedTasks::Result {
            // Stays in effect while the copy is being chosen, because chooseCopy() runs as the
            // returned function is built.
            const platform::LowPriority background;
            return [this, number, copy = chooseCopy(choice)] {
                if (number == m_loadNumber)
                    takeCopy(copy);
            };
        },
        [this, number] {
            // Without this, the load would stay at Loading and keep the shared lock.
            if (number == m_loadNumber)
                finishedDownload(false, m_attribute.name + ": the thread pool for plug-ins has stopped");
        });
}

// Returns the copy of the list's version, or else an older one, or else the one that was installed with the
// suite.
KPluginPrivate::Copy KPluginPrivate::chooseCopy(const Choice& choice)
{
    const Attribute& attribute = choice.attribute;
    // This must precede the first question to the storage, which examines the folder once and
    // remembers the result.
    if (!choice.isSetup && !choice.isOnline)
        putNextCopyInPlace(versionStoragePath(attribute.name, attribute.version, false));
    const Copy wanted{std::make_shared<KPluginPoolStorage>(attribute, choice.isSetup, choice.isOnline)};
    // isValid() has to come first. It triggers the check that fills in what localAttribute(),
    // nameMismatch() and isModified() return.
    const bool isValid = wanted.storage->isValid();
    const Attribute local = wanted.storage->localAttribute();
    if (wanted.storage->nameMismatch())
        KPluginReport::reportAttrPlgMatchError(attribute, local);
    // Only changed files are reported. A copy without a readable record, or one that was
    // abandoned, isn't valid either, but isModified() is false for it.
    if (!isValid && wanted.storage->isModified()) {
        const QStringList files = wanted.storage->modifiedFiles();
        KPluginReport::sendPluginsInfo(1, 100, QStringList{attribute.name, attribute.version} + files);
        logPluginWarning(QString("KPluginPrivate::doPreLoad name:%1,version:%2,modify file list:%3")
                             .arg(attribute.name, attribute.version, files.join(';')));
    }
    // An invalid copy is returned too, because doLoad() needs a storage to decide between a
    // download and a failure.
    if (isValid || !choice.mayFallBack)
        return wanted;

    if (!attribute.fallback_version.isEmpty()) {
        const auto older = std::make_shared<KFallBackPoolStorage>(attribute, choice.isSetup, choice.isOnline);
        const bool isThere = older->isValid();
        logPlugin(QString("KPluginPrivate::doPreLoad try fallback to pool %1 pluginName:%2_%3")
                      .arg(isThere ? "success" : "failed", attribute.name, attribute.version));
        if (isThere)
            return {older, true};
    }
    // Tried last, after the fallback version. If this isn't valid either, the listed version is
    // returned, so that it can be downloaded.
    const auto installed = std::make_shared<KPluginSetupStorage>(attribute, choice.isSetup, choice.isOnline);
    if (!installed->isValid())
        return wanted;
    logPlugin(QString("KPluginPrivate::doPreLoad fallback to setup.name:%1,version:%2,fall back version:%3")
                  .arg(attribute.name, attribute.version, attribute.fallback_version));
    return {installed, true};
}

// Governs both chooseCopy(), which then looks beyond the listed version, and olderCopy(), which
// otherwise doesn't search at all.
bool KPluginPrivate::mayFallBack() const
{
    return m_allowFallback && m_options != KPlugin::Option_NoFallback;
}

// Returns the folder of the newest older version that may be used, or an empty string if there is none.
QString KPluginPrivate::olderCopy() const
{
    // Versions after the listed one were withdrawn.
    return mayFallBack() && !isOnlinePlugin()
               ? findNewestCopy(m_attribute.name, KPluginDistInfo(), m_attribute.version)
               : QString();
}

// Uses the copy, or the one that was installed with the suite if the system doesn't load the other one.
void KPluginPrivate::setCopy(const Copy& copy)
{
    Copy used = copy;
    if (isBlocked(m_attribute, copy.storage->localPath()) && copy.storage->isValid()) {
        // If the suite brought no valid copy, the blocked one stays in use.
        const auto installed =
            std::make_shared<KPluginSetupStorage>(m_attribute, isSetupPlugin(), isOnlinePlugin());
        if (installed->isValid())
            used = {installed, true};
    }
    // The disk has been examined before this point, so other threads that ask for the state don't
    // wait for it. Storage and flag change together under the mutex.
    const std::lock_guard lock(m_mutex);
    m_storage = used.storage;
    m_hasOldPlugin = used.isOld;
}

void KPluginPrivate::takeCopy(const Copy& copy)
{
    setCopy(copy);
    m_times.log("doPreLoad", "end doPreLoad");
    doLoad();
}

// Weighs the chosen copy against the options. For example, if an older copy is valid and the
// distributer isn't loaded, the copy is accepted first, and the listed version is then downloaded
// while the state is already Loaded.
void KPluginPrivate::doLoad()
{
    const QString who = m_attribute.name + '_' + m_attribute.version;
    const bool isValid = m_storage->isValid();
    // This comes before all other decisions, so an abandoned plug-in is neither accepted nor
    // downloaded again. clearLater() must precede fail(), whose signal may lead to the deletion of
    // this object.
    if (m_isAbandoned || m_storage->isAbandoned()) {
        logPlugin("KPluginPrivate::doLoad storage is abandon " + who);
        clearLater();
        return fail();
    }
    const bool isNeverDownloaded =
        m_attribute.location.compare(QLatin1String("only_local"), Qt::CaseInsensitive) == 0;
    const bool isOnlyLocal = m_options & KPlugin::Option_OnlyLocal || isNeverDownloaded;
    if (!isValid && isOnlyLocal) {
        logPlugin("KPluginPrivate::doLoad load only local " + who);
        return fail();
    }
    // A storage that answers true to both isValid() and isInvalid() can be used but isn't whole:
    // it is accepted below, and the download follows.
    const bool isWhole = !m_storage->isInvalid() && !isOnlinePlugin();
    // The distributer can also update a complete copy.
    const bool isDistributed = createPluginTask();
    // Nothing can be used yet, so the load stays at Loading until onDistributeFinished() is
    // called. With a valid copy, the distributer goes on in the background.
    if (isDistributed && (isOnlinePlugin() || !isValid))
        return;

    const bool isRenewed = isWhole && !isDistributed && !isNeverDownloaded && hasDynamicUrl(m_attribute) &&
                           !(m_options & KPlugin::Option_NotDownloadRemote);
    // The state stays at Loading here, so the service has up to 3 seconds to offer a newer package
    // before the existing copy is accepted.
    if (isRenewed && !isOnlyLocal)
        return renew();

    const QPointer<KPluginPrivate> guard(this);
    const int number = m_loadNumber;
    // A valid copy can be used immediately, even if the download fails.
    if (isValid && !isOnlinePlugin())
        accept();
    // Receivers of loadSuccess() may have deleted the object, cancelled or terminated it, or
    // started another load. This one must not go on then.
    if (!guard || number != m_loadNumber || m_isTerminated)
        return;
    // The caller doesn't wait for a download, so a newer package is used from the next start.
    if (isRenewed)
        return renew();
    // A whole copy needs no download, and the distributer reports its own result.
    if (isWhole || isDistributed)
        return;
    if (isSetupPlugin()) {
        // Plug-ins that were installed with the suite aren't downloaded.
        if (!isValid)
            fail();
    } else if (m_download.tryLock()) {
        // createPluginTask() has just set the number, so the report tells why the distributer
        // isn't used, for example 11 if it isn't loaded or 14 if it gave no task.
        if (!isOnlinePlugin())
            KPluginReport::sendPluginInfo(m_attribute, 5, m_distributerProblem,
                                          {QCoreApplication::applicationName()});
        m_download.start(downloadLoad());
    } else if (state() == KPlugin::Loading && m_download.isLockPossible()) {
        // The other program uses an older copy and leaves the server minutes to respond.
        const QString older = m_sinceLoad.hasExpired(PatienceWithOthers) ? olderCopy() : QString();
        // This also holds during the first 30 seconds, when no older copy is looked for. Without
        // one, the attempts go on for as long as the other program keeps the lock.
        if (older.isEmpty())
            return loadAgainLater();
        // The copy must be set before accept(), which shares its folder and lets receivers ask for
        // its path.
        setCopy({std::make_shared<KFallBackPoolStorage>(m_attribute, older), true});
        accept();
    } else if (state() == KPlugin::Loading) {
        // The download lock can't be created, so there is nothing to wait for.
        fail();
    }
}

void KPluginPrivate::renew()
{
    // Must be set before downloadLoad() is called, which then passes the existing folder and its
    // last URL.
    m_isRenewing = true;
    // If the service doesn't respond soon, the existing copy is used, and a newer package from the next
    // start.
    QTimer::singleShot(PatienceWithService, this, [this, number = m_loadNumber] {
        // A download that is already active may take longer than the patience, and
        // finishedDownload() ends the load then. If the copy was accepted before renew(), the
        // state is Loaded and nothing is left to do.
        if (number != m_loadNumber || state() != KPlugin::Loading || m_download.isActive())
            return;
        // An abandoned copy mustn't be accepted, and abandon() may have stopped the request whose
        // result would have ended the load.
        if (m_isAbandoned)
            fail();
        else
            accept();
    });
    m_download.renew(downloadLoad());
}

// Tries again later, because another program is downloading the plug-in.
void KPluginPrivate::loadAgainLater()
{
    // Goes back to doPreLoad() and not to doLoad(), because a new storage has to look at the disk
    // to find what the other program has downloaded. The load lock stays held meanwhile.
    QTimer::singleShot(RetryInterval, this, [this, number = m_loadNumber] {
        if (number == m_loadNumber)
            doPreLoad();
    });
}

PluginDownload::Load KPluginPrivate::downloadLoad() const
{
    PluginDownload::Load load;
    load.mode = m_loadMode;
    load.isOnline = isOnlinePlugin();
    load.isLocalOnly = m_options & KPlugin::Option_NotDownloadRemote;
    load.hasOldPlugin = m_hasOldPlugin;
    if (m_isRenewing) {
        load.renewedFolder = m_storage->workingPath();
        load.renewedUrl = m_storage->lastUrl();
    } else if (state() == KPlugin::Loading) {
        // Matters only while someone waits for the load. After accept(), the state is Loaded, and
        // finishedDownload() doesn't look for an older copy.
        load.canUseOlder = !olderCopy().isEmpty();
    }
    return load;
}

void KPluginPrivate::finishedDownload(bool ok, const QString& message)
{
    // Must come before fail(), which resets the call source and the reason that are reported here.
    reportLoadScene();
    downloadErrlog = message;
    if (!message.isEmpty())
        logPluginWarning(message);
    // A download in the background ends here, because the plug-in was accepted before it.
    if (state() != KPlugin::Loading)
        return;
    const KDownloadErrorInfo& error = m_download.errorInfo;
    // A time-out after 0 bytes is late, and one after a single byte isn't.
    const bool isLate = !ok && error.errorCode == KDownloadErrorInfo::TimedOut && error.transferredBytes == 0;
    // A refusal doesn't lead to an older copy, nor does a failure without an error code.
    const bool isUnreachable = error.errorCode != 0 && error.errorCode != KDownloadErrorInfo::Refused;
    if (!ok && m_isRenewing) {
        // If updating a copy has failed, the existing one can still be used.
        m_storage->reset();
        // After reset(), this examines the disk again, as the failed update may have changed the
        // folder.
        ok = m_storage->isValid();
    } else if (!ok && isUnreachable) {
        const QString folder = olderCopy();
        ok = !folder.isEmpty();
        if (ok)
            setCopy({std::make_shared<KFallBackPoolStorage>(m_attribute, folder), true});
    }
    if (ok) {
        // The storage still remembers its check from before the download.
        m_storage->reset();
        // Setting the same copy again lets setCopy() replace a library that has just arrived on a
        // disk mounted with "noexec".
        setCopy({m_storage, m_hasOldPlugin});
    }
    if (ok && !m_isAbandoned && (isOnlinePlugin() || m_storage->isValid())) {
        const QPointer<KPluginPrivate> guard(this);
        const int number = m_loadNumber;
        accept();
        // The package may start late, for example behind proxies that check files. Nobody waits for it now.
        if (!guard || !isLate || number != m_loadNumber || m_isTerminated || m_isAbandoned)
            return;
        // This can't go round in circles: the state is Loaded now, so the next result stops at the
        // check for Loading above.
        if (m_isRenewing)
            renew();
        else if (m_download.tryLock())
            m_download.start(downloadLoad());
        return;
    }
    if (ok) {
        downloadErrlog =
            QString("%1 %2: the downloaded files are incomplete or modified: %3")
                .arg(m_attribute.name, m_attribute.version, m_storage->modifiedFiles().join(';'));
        logPluginWarning(downloadErrlog);
    }
    KPluginReport::sendPluginInfo(m_attribute, 1, 7, {});
    // Plug-ins that depend on each other would otherwise load each other endlessly.
    const bool isNeed = property("dependQuery").toBool();
    // The mark is read and cleared before fail(), after which this object may no longer exist.
    setProperty("dependQuery", false);
    const QPointer<KPluginPrivate> guard(this);
    fail();
    if (guard && !isNeed)
        downloadDepends();
}

void KPluginPrivate::accept()
{
    m_times.log("doLoad", "load success");
    // The folder is shared while the load lock still keeps out other programs that load the same
    // version.
    if (hasDynamicUrl(m_attribute) && !isOnlinePlugin())
        m_use.share(m_storage->localPath());
    // The state must change before the signal, because localPath() returns an empty string in any
    // state but Loaded.
    leaveLoading(KPlugin::Loaded);
    const QPointer<KPluginPrivate> guard(this);
    Q_EMIT q->loadSuccess();
    if (guard)
        downloadDepends();
}

void KPluginPrivate::downloadDepends()
{
    // A receiver of the preceding signal may have called term().
    if (m_isTerminated)
        return;
    setProperty("dependQuery", false);
    abilityDepender.downloadDepends();
}

void KPluginPrivate::fail()
{
    logPluginWarning(
        QString("KPluginPrivate::setState Invalid: %1 %2").arg(m_attribute.name, m_attribute.version));
    // The next load starts without a known source or reason unless setLoadScene() is called again.
    m_callSource = KPlugin::Call_Unknow;
    m_downloadReason = KPlugin::UnknowReason;
    leaveLoading(KPlugin::Invalid);
    // During load(), the caller learns of the failure from the returned state instead.
    if (!m_isInsideLoad)
        Q_EMIT q->loadFailed();
}

// accept(), fail(), cancel() and term() all end the load here, so the shared lock isn't kept
// beyond Loading.
void KPluginPrivate::leaveLoading(KPlugin::State state)
{
    {
        const std::lock_guard lock(m_mutex);
        m_state = state;
    }
    m_loadLock.unlock();
}

void KPluginPrivate::cancel()
{
    ++m_loadNumber;
    m_download.stop();
    // Deleted before the task is told to cancel, so that a result the task emits in response
    // doesn't reach finishedDownload().
    m_distributed.reset();
    if (m_pluginTask)
        QMetaObject::invokeMethod(m_pluginTask, "cancel", Qt::DirectConnection);
    leaveLoading(KPlugin::Uninit);
    logPlugin("KPluginPrivate::cancel " + m_attribute.name);
    Q_EMIT q->loadCanceled();
}

void KPluginPrivate::term()
{
    ++m_loadNumber;
    // Unlike cancel(), this is final: load() refuses from now on. No signal is emitted.
    m_isTerminated = true;
    m_distributed.reset();
    if (m_pluginTask)
        QMetaObject::invokeMethod(m_pluginTask, "term", Qt::DirectConnection);
    m_download.stop();
    leaveLoading(KPlugin::Uninit);
    running.stop();
}

void KPluginPrivate::abandon()
{
    if (!m_storage)
        return;
    // Kept beside the storage's own mark, because setCopy() may replace the storage during a load.
    m_isAbandoned = true;
    m_storage->abandon();
    // A newer package would bring the plug-in back.
    if (m_isRenewing && !m_download.isActive())
        m_download.stop();
    clearLater();
}

void KPluginPrivate::clearLater()
{
    QTimer::singleShot(ClearDelay, this, [this, storage = m_storage] {
        // Wait for the end of the download, whose files must be deleted too.
        if (m_download.isActive())
            return clearLater();
        // Marked again, because a download that ended in the meantime may have written a new
        // record.
        storage->abandon();
        if (!storage->clear())
            logPlugin("KPluginPrivate::onPluginAbandoned clear plugin directory fail, plugin name: " +
                      m_attribute.name);
    });
}

// Offers the load to the distributer. If it returns true, the result arrives through
// m_distributed, and otherwise m_distributerProblem tells the reason.
bool KPluginPrivate::createPluginTask()
{
    // Cuts the connections of an earlier task, whose late result would otherwise be taken for this
    // load's.
    m_distributed.reset();
    // Why the distributer can't be used. The numbers are used in reports.
    enum Problem { None, NotLoaded = 11, NotRegistered = 12, NotCalled = 13, NoTask = 14 };
    IKPluginKeeper* const keeper = IKPluginKeeper::current();
    QObject* const distributer = keeper && keeper->isDistributerLoadSuccess()
                                     ? keeper->getPluginInstance("kplugindistributer")
                                     : nullptr;
    bool isTaken = false;
    Problem problem = None;
    if (!keeper || !keeper->isDistributerLoadSuccess())
        problem = NotLoaded;
    else if (!distributer)
        problem = NotRegistered;
    else if (!QMetaObject::invokeMethod(distributer, "tryDownload", Qt::DirectConnection,
                                        Q_RETURN_ARG(bool, isTaken), Q_ARG(QObject*, getPluginContext()),
                                        Q_ARG(QPointer<QObject>&, m_pluginTask)))
        problem = NotCalled;
    else if (!isTaken || !m_pluginTask)
        problem = NoTask;
    m_distributerProblem = problem;
    if (problem == NotLoaded)
        return false;
    if (problem != None) {
        logPluginWarning(QString("KPluginPrivate::doLoad can not use kplugindistributer.name:%1,version:%2")
                             .arg(m_attribute.name, m_attribute.version));
        // getOnlineData() prefers the task whenever there is one, so a task that wasn't accepted
        // must be forgotten.
        m_pluginTask.clear();
        return false;
    }
    m_distributed = std::make_unique<DistributedDownload>();
    DistributedDownload* const load = m_distributed.get();
    // The task is known only as a QObject, so the signals are connected by their text, which must
    // match the task's signatures. All connections end at `load`, and deleting it cuts them.
    connect(m_pluginTask, SIGNAL(distributeFinished(bool, const QString&)), load,
            SIGNAL(finished(bool, const QString&)));
    connect(m_pluginTask, SIGNAL(distributeProgress(qint64, qint64)), load, SIGNAL(progress(qint64, qint64)));
    // A deleted task can't emit its result.
    connect(m_pluginTask, &QObject::destroyed, load, [load, name = m_attribute.name] {
        Q_EMIT load->finished(false, name + ": the distributer has deleted the download");
    });
    // The order changes: 30 of 100 bytes arrive as (30, 100) and are passed on as (100, 30).
    connect(load, &DistributedDownload::progress, this, [this](qint64 received, qint64 total) {
        if (state() == KPlugin::Loading)
            Q_EMIT q->loadProgress(total, received);
    });
    connect(load, &DistributedDownload::finished, this, [this, load](bool ok, const QString& message) {
        // The deletion of the task emits finished() once more after its result. Only the first one
        // may count.
        load->disconnect(this);
        onDistributeFinished(ok, message);
    });
    return true;
}

void KPluginPrivate::onDistributeFinished(bool ok, const QString& message)
{
    const bool isPart = m_attribute.type.compare(QLatin1String("resource"), Qt::CaseInsensitive) == 0 ||
                        m_attribute.type.compare(QLatin1String("dll"), Qt::CaseInsensitive) == 0;
    // The installation replaces its own files at the next start.
    if (ok && m_attribute.setup_plugin == "true" && isPart)
        krt::KCommonSettings().setValue("ResourceManager/setupPluginUpdate/" + m_attribute.name, 1);
    // Comes last, because its signals may lead to the deletion of this object.
    finishedDownload(ok, message);
}

// Called when a download ends or fails, so a load that is satisfied from the disk alone sends
// nothing.
void KPluginPrivate::reportLoadScene() const
{
    constexpr int oneIn = 1000;
    if (!krt::kcmc::support("PluginLoadSceneInfos"))
        return;
    corvane::postUsageEvent("corvane_kpluginmgr_kplugin_loadscene",
                            {{"eventver", "v1"},
                             {"pb", QString::number(oneIn)},
                             {"name", m_attribute.name},
                             {"version", m_attribute.version},
                             {"resmode", m_attribute.mode},
                             {"flowtype", touchByManual() ? "Load_Manual" : "Load_Auto"},
                             {"callsource", nameOf<KPlugin::CallSource>(m_callSource)},
                             {"downloadreason", nameOf<KPlugin::DownloadReason>(m_downloadReason)}},
                            oneIn);
}
