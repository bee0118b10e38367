#include "plugins/manager/KPluginLifeHelper.h"

#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginMonitor.h"

#include <QFileInfo>
#include <QSettings>
#include <QTimer>

namespace {

constexpr qint64 LongestSleep = 60000;

} // namespace

bool KPluginLifeCfg::load(const QString& path)
{
    if (!QFileInfo(path).isFile())
        return false;
    QSettings file(path, QSettings::IniFormat);
    file.setIniCodec("UTF-8");
    const auto time = [&](const char* key) {
        return QDateTime::fromString(file.value(key).toString(), "yyyy-MM-dd hh:mm:ss");
    };
    m_isExist = true;
    m_startTime = time("Common/StartTime");
    m_endTime = time("Common/EndTime");
    return true;
}

KPluginLifeHelper::KPluginLifeHelper(const QString& pluginName, KPluginManager* manager, QObject* parent)
    : QObject(parent)
    , m_monitor(new KPluginMonitor(this, manager, pluginName))
{
    connect(m_monitor, &KPluginMonitor::loadFinished, this, &KPluginLifeHelper::onPlgFinished);
    execute();
}

void KPluginLifeHelper::execute()
{
    m_monitor->execute(false);
}

QString KPluginLifeHelper::getPath() const
{
    const KPlugin* const plugin = m_isValid ? getPlugin() : nullptr;
    return plugin ? plugin->localPath() : QString();
}

KPlugin* KPluginLifeHelper::getPlugin() const
{
    return m_monitor->getPlugin();
}

void KPluginLifeHelper::onPlgFinished(bool ok)
{
    m_isValid = false;
    m_timers = std::make_unique<QObject>();
    const KPlugin* const plugin = getPlugin();
    if (ok && plugin && m_life.load(plugin->localPath() + "/life.cfg")) {
        const QDateTime now = QDateTime::currentDateTime();
        const QDateTime start = m_life.getStartTime();
        const QDateTime end = m_life.getEndTime();
        m_isValid = start.msecsTo(now) > 0 && now.msecsTo(end) > 0;
        if (now.msecsTo(start) > 0)
            callAt(start, &KPluginLifeHelper::onStartTimeout);
        if (now.msecsTo(end) > 0)
            callAt(end, &KPluginLifeHelper::onEndTimeout);
    }
    if (m_isValid)
        Q_EMIT effected();
    else
        Q_EMIT invalid();
}

void KPluginLifeHelper::callAt(const QDateTime& moment, void (KPluginLifeHelper::*slot)())
{
    const qint64 left = QDateTime::currentDateTime().msecsTo(moment);
    if (left <= 0)
        return (this->*slot)();
    QTimer::singleShot(int(qMin(left, LongestSleep)), Qt::PreciseTimer, m_timers.get(),
                       [this, moment, slot] { callAt(moment, slot); });
}

void KPluginLifeHelper::onStartTimeout()
{
    m_isValid = true;
    Q_EMIT effected();
}

void KPluginLifeHelper::onEndTimeout()
{
    m_isValid = false;
    Q_EMIT invalid();
}

#include "moc_KPluginLifeHelper.cpp"
