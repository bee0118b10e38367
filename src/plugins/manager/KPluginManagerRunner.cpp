// Loads the two add-ons that the plug-in manager uses for all plug-ins: the runner, which starts them, and
// the distributer, which can take over their downloads.

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "platform/krt/settings.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/instance/KxPluginVerifier.h"
#include "plugins/manager/KPluginManagerPrivate.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/threads/KThreadPool.h"

#include <QCoreApplication>
#include <QDir>
#include <QFileInfo>

#include <atomic>

#include <cerrno>

namespace {

constexpr char Runner[] = "kpluginrunner";
constexpr char Distributer[] = "kplugindistributer";

// Applies to the whole process, even if the manager is replaced.
std::atomic<bool> isRunnerAutomatic{true};
bool hasRunnerStarted = false;

enum ReportKind { RunnerReport = 2, DistributerReport = 5 };
enum DistributerOutcome {
    DistributerRuns = 0,
    DistributerIsOff = 1,
    DistributerIsForeign = 2,
    DistributerFailed = 3,
    DistributerHasNoEntry = 4,
    DistributerIsMissing = 5,
};
enum RunnerOutcome { RunnerFailed = 2, RunnerIsForeign = 3 };

constexpr char LogTag[] = "kpluginmgr";

bool isDistributerOn()
{
    static const bool isOn =
        krt::KPluginsSettings().value("kpluginmgr/distributerEnableV3", "true").toString() == "true";
    return isOn;
}

} // namespace

// Verifies a library in the background and calls then on this thread. Libraries that were installed with the
// suite needn't be verified.
void KPluginManagerPrivate::verify(const QString& path,
                                   void (KPluginManagerPrivate::*then)(bool, const QString&))
{
    corvane::KThreadPool* const pool = m_pools ? m_pools->getThreadPool(KPlugin::Load_Manual) : nullptr;
    if (!pool)
        return;
    if (krt::dirs::inBlackDownloadDir(path)) {
        QTimer::singleShot(0, this, [=] { (this->*then)(true, path); });
        return;
    }
    auto* const verifier = new KxPluginVerifier(path, true);
    connect(verifier, &KxPluginVerifier::onVerified, this, then);
    pool->start(verifier);
}

void KPluginManagerPrivate::doLoadDistributer()
{
    if (!isDistributerOn()) {
        KxLoggerLite::writeWarning(LogTag,
                                   "KPluginManagerPrivate::doLoadDistributer kplugindistributer is disable");
        sendDistributerInfo(DistributerIsOff, QString());
        return;
    }
    const QString path = getPluginPath(Distributer, true) + '/' + krt::getLibFileName(Distributer);
    if (!QFileInfo::exists(path)) {
        KxLoggerLite::writeWarning(
            LogTag, "KPluginManagerPrivate::doLoadDistributer kplugindistributer is not exists");
        sendDistributerInfo(DistributerIsMissing, path);
        return;
    }
    verify(path, &KPluginManagerPrivate::onDistributerVerified);
}

void KPluginManagerPrivate::onDistributerVerified(bool ok, const QString& path)
{
    if (m_isTerminated)
        return;
    DistributerOutcome outcome = DistributerIsForeign;
    QString error;
    if (ok) {
        QString reason;
        m_distributer = KLibraries::holdFile(path, &reason, true);
        m_isDistributerLoaded = !m_distributer.isNull();
        const auto create = corvane::functionOf<void (*)()>(m_distributer, "CreateDistributer");
        if (create) {
            create();
            outcome = DistributerRuns;
        } else if (m_isDistributerLoaded) {
            KxLoggerLite::writeWarning(
                LogTag, "KPluginManagerPrivate::onDistributerVerified kplugindistributer resolve failed");
            outcome = DistributerHasNoEntry;
        } else {
            error = reason + "_errorcode:" + QString::number(errno);
            KxLoggerLite::writeWarning(
                LogTag, "KPluginManagerPrivate::onDistributerVerified kplugindistributer load failed,error:" +
                            reason);
            outcome = DistributerFailed;
        }
    } else {
        KxLoggerLite::writeWarning(
            LogTag, "KPluginManagerPrivate::onDistributerVerified kplugindistributer verify failed");
    }
    sendDistributerInfo(outcome, path, error);
    m_hasDistributerEnded = true;
    Q_EMIT distributerLoadFinished();
}

void KPluginManagerPrivate::sendDistributerInfo(int code, const QString& path, const QString& error)
{
    QStringList values{QDir(QFileInfo(path).absolutePath()).dirName(), QCoreApplication::applicationName()};
    if (!error.isEmpty())
        values << error;
    QTimer::singleShot(0, this, [=] { Q_EMIT sendInfo(DistributerReport, code, values); });
}

void KPluginManagerPrivate::termDistributer()
{
    QObject* const distributer = getPluginInstance(Distributer);
    if (distributer && !QMetaObject::invokeMethod(distributer, "termDistributer", Qt::DirectConnection))
        KxLoggerLite::writeWarning(LogTag,
                                   "KPluginManagerPrivate::termDistributer kplugindistributer invoke error");
}

void KPluginManagerPrivate::setAutoLoadRunner(bool isAutomatic)
{
    isRunnerAutomatic = isAutomatic;
}

void KPluginManagerPrivate::onLoadRunner()
{
    if (isRunnerAutomatic)
        loadRunner();
}

void KPluginManagerPrivate::loadRunner()
{
    const krt::PerfMethodSpan span("KPluginManagerPrivate::onDoLoadRunner");
    if (hasRunnerStarted || m_isTerminated)
        return;
    if (!m_isInited) {
        QTimer::singleShot(m_runnerRetrySeconds++ * 1000, this, &KPluginManagerPrivate::loadRunner);
        return;
    }
    hasRunnerStarted = true;
    const QString path = getPluginPath(Runner, true) + '/' + krt::getLibFileName(Runner);
    verify(path, &KPluginManagerPrivate::onPluginRunnerVerified);
}

void KPluginManagerPrivate::onPluginRunnerVerified(bool ok, const QString& path)
{
    if (m_isTerminated)
        return;
    KxLoggerLite::writeInfo(LogTag, QString("onPluginRunnerVerified verify runner: %1").arg(int(ok)));
    if (ok)
        m_runner = KLibraries::holdFile(path, nullptr, true);
    m_isRunnerLoaded = !m_runner.isNull();
    KxLoggerLite::writeInfo(LogTag,
                            QString("onPluginRunnerVerified load runner: %1").arg(int(m_isRunnerLoaded)));
    if (!m_isRunnerLoaded) {
        const KPlugin* const plugin = getPlugin(Runner);
        const QStringList values =
            plugin ? QStringList{plugin->getProp("name").toString(), plugin->getProp("version").toString()}
                   : QStringList{Runner};
        Q_EMIT sendInfo(RunnerReport, ok ? RunnerFailed : RunnerIsForeign, values);
    }
    m_hasRunnerEnded = true;
    Q_EMIT runnerLoadFinished();
}
