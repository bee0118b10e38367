#include "plugins/channel/KPluginChannelProcessNotify.h"

#include "platform/SettingsWatcher.h"
#include "plugins/channel/KPluginChannelRunnerHandler.h"
#include "plugins/channel/KPluginChannelSettings.h"

namespace {

using kpluginchannel::KChannelSettings;

constexpr char ValuePath[] = "process/notify/notify";

const char* filtersPath(KPluginChannelProcessNotify::Filters kind)
{
    return kind == KPluginChannelProcessNotify::DataFilters ? "process/dataFilters" : "process/filters";
}

QString textOf(const QDateTime& time)
{
    return time.isValid() ? QString::number(time.toMSecsSinceEpoch()) : QString();
}

QDateTime timeOf(const QString& text)
{
    bool isNumber = false;
    const qint64 milliseconds = text.toLongLong(&isNumber);
    return isNumber ? QDateTime::fromMSecsSinceEpoch(milliseconds) : QDateTime();
}

} // namespace

KPluginChannelNotifyRecord KPluginChannelNotifyRecord::read()
{
    const QStringList texts = KChannelSettings().value(ValuePath).toStringList();
    KPluginChannelNotifyRecord record;
    const QStringList times = texts.value(0).split(' ');
    if (times.size() == 2) {
        record.lastRequestTime = timeOf(times[0]);
        record.nextRequestTime = timeOf(times[1]);
    }
    record.dataVersion = texts.value(1).toLongLong();
    record.idsSerial = texts.value(2).toLongLong();
    record.dataSerial = texts.value(3).toLongLong();
    const QStringList end = texts.value(4).split(' ');
    if (end.size() == 2) {
        record.requestSerial = end[0].toLongLong();
        record.requestResult = end[1].toInt() != 0;
    }
    return record;
}

bool KPluginChannelNotifyRecord::write() const
{
    return KChannelSettings().setValue(
        ValuePath,
        QStringList{textOf(lastRequestTime) + ' ' + textOf(nextRequestTime), QString::number(dataVersion),
                    QString::number(idsSerial), QString::number(dataSerial),
                    QString("%1 %2").arg(requestSerial).arg(int(requestResult))});
}

void KPluginChannelNotifyRecord::setNextRequestTime(qint64 secondsFromNow)
{
    lastRequestTime = nextRequestTime;
    nextRequestTime = QDateTime::currentDateTime().addSecs(secondsFromNow);
}

KPluginChannelProcessNotify::KPluginChannelProcessNotify(KPluginChannelRunnerHandler* handler,
                                                         QObject* parent)
    : QObject(parent)
    , m_handler(handler)
{
    KChannelSettings place;
    place.beginGroup("process/notify");
    connect(new platform::SettingsWatcher(place, this), &platform::SettingsWatcher::changed, this,
            &KPluginChannelProcessNotify::onChanged);
    m_lastSeen = KPluginChannelNotifyRecord::read();
}

bool KPluginChannelProcessNotify::update(
    const std::function<void(KPluginChannelNotifyRecord& record)>& change)
{
    // Handles the changes of other programs first, so that they aren't attributed to this one.
    onChanged();
    KPluginChannelNotifyRecord record = m_lastSeen;
    change(record);
    const bool isRescheduled = record.nextRequestTime != m_lastSeen.nextRequestTime;
    if (!record.write())
        return false;
    m_lastSeen = record;
    if (isRescheduled)
        m_handler->onNextRequestTimeChanged(record.nextRequestTime);
    return true;
}

void KPluginChannelProcessNotify::onChanged()
{
    const KPluginChannelNotifyRecord before = m_lastSeen;
    m_lastSeen = KPluginChannelNotifyRecord::read();
    const KPluginChannelNotifyRecord now = m_lastSeen;
    if (now.nextRequestTime.isValid() && now.nextRequestTime != before.nextRequestTime)
        m_handler->onNextRequestTimeChanged(now.nextRequestTime);
    if (now.requestSerial != before.requestSerial)
        m_handler->onProcessRequestFinished(now.requestResult);
    if (now.dataSerial != before.dataSerial)
        m_handler->onDataChanged();
}

QVariantMap KPluginChannelProcessNotify::readFilters(Filters kind)
{
    return KChannelSettings().value(filtersPath(kind)).toMap();
}

// Writes the fields only if they have changed, because each change of the settings wakes up all programs.
void KPluginChannelProcessNotify::writeFilters(Filters kind, const QVariantMap& filters)
{
    if (readFilters(kind) != filters)
        KChannelSettings().setValue(filtersPath(kind), filters);
}

#include "moc_KPluginChannelProcessNotify.cpp"
