#include "plugins/lists/ChannelPluginList.h"

#include "core/UsageEvents.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "plugins/channel/KPluginChannelManager.h"
#include "plugins/instance/AttributeFields.h"
#include "plugins/instance/AttributeFile.h"
#include "runtime/KxLoggerLite.h"

#include <QCoreApplication>
#include <QTimer>

namespace {

void log(const QString& message)
{
    KxLoggerLite::writeInfo("kpluginmgr", "KPluginListParser::" + message);
}

// Returns how long a program without a list waits for the channel, in milliseconds.
int longestWait()
{
    static const int milliseconds = krt::KPluginsSettings().value("kpluginmgr/maxInterval", 10000).toInt();
    return milliseconds;
}

// Returns whether this program isn't one of the suite's main ones. Such programs never download the list
// themselves.
bool isIndependentProcess()
{
    static const bool isIndependent =
        !QStringList{"vekoffice", "vek", "plix", "vorn", "pdf", "zarn"}.contains(
            QCoreApplication::applicationName(), Qt::CaseInsensitive);
    return isIndependent;
}

void reportChannelStatus(const char* state)
{
    if (krt::kcmc::support("PluginChannelStatusInfoCollect"))
        corvane::postUsageEvent("corvane_kpluginmgr_newchannel",
                                {{"state", state},
                                 {"hostname", QCoreApplication::applicationName()},
                                 {"ismulti", QString::number(krt::product::isQuillShelllessMode())}});
}

} // namespace

struct ChannelPluginList::Private
{
    KPluginChannelManager channel;
    bool isStarted = false;
    bool isReady = false;
};

ChannelPluginList::ChannelPluginList(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    connect(&d->channel, &KPluginChannelManager::requestFinished, this, &ChannelPluginList::onRequestFinish);
}

ChannelPluginList::~ChannelPluginList() = default;

void ChannelPluginList::start()
{
    const krt::PerfMethodSpan span("KPluginListParser::initPluginListV2");
    log(QString("initPluginListV2 m_bV2Inited:%1").arg(int(d->isStarted)));
    if (std::exchange(d->isStarted, true))
        return;
    d->channel.init();
    connect(&d->channel, &KPluginChannelManager::dataChanged, this, &ChannelPluginList::onDataChanged);
    if (d->channel.hasData()) {
        log("initPluginListV2 has cashe data");
        onDataChanged();
    } else {
        log("initPluginListV2 has no cashe data,wait for 10s");
        QTimer::singleShot(longestWait(), this, &ChannelPluginList::onTimeout);
    }
}

void ChannelPluginList::request()
{
    log("startChannelRequest");
    d->channel.allowRequesting();
}

void ChannelPluginList::stop()
{
    d->channel.deinit();
}

bool ChannelPluginList::isReady() const
{
    return d->isReady;
}

void ChannelPluginList::onDataChanged()
{
    log(QString("onDataChanged.m_bInitPluginListV2:%1").arg(int(d->isReady)));
    list();
    finish();
}

void ChannelPluginList::onTimeout()
{
    if (d->isReady)
        return;
    log("initPluginListV2 timeout");
    reportChannelStatus("timeout");
    list();
    finish();
}

// If a request of the suite's main programs has succeeded, the new data arrives separately.
void ChannelPluginList::onRequestFinish(qint64 serial, bool succeeded)
{
    log(QString("onRequestFinish.m_bInitPluginListV2:%1,serial:%2,result:%3,isIndependentProcess:%4")
            .arg(int(d->isReady))
            .arg(serial)
            .arg(int(succeeded))
            .arg(int(isIndependentProcess())));
    if (d->isReady)
        return;
    if (!succeeded)
        reportChannelStatus("requestfailed");
    if (!succeeded || isIndependentProcess())
        finish();
}

void ChannelPluginList::list()
{
    const krt::PerfMethodSpan span("KPluginListParser::assemblePluginList");
    const QString host = QCoreApplication::applicationName();
    QStringList names;
    d->channel.getPluginNameList(host, names);
    const QList<Attribute> records = getChannelPluginAttrList(host, names);
    log(QString("assemblePluginList get plugin from new channel, host:%1,count:%2,names:%3")
            .arg(host, QString::number(names.size()), names.join('|')));
    if (!records.isEmpty())
        Q_EMIT listed(records);
}

void ChannelPluginList::finish()
{
    if (!std::exchange(d->isReady, true))
        Q_EMIT ready();
}

bool ChannelPluginList::getChannelPluginAttr(const QString& host, const QString& name, Attribute& record)
{
    QMap<QString, QString> values;
    if (!d->channel.getData(host + '.' + name, values))
        return false;
    record = {};
    record.name = name;
    record.host = host;
    for (const AttributeField& field : AttributeFields) {
        if (field.sources & InChannel)
            record.*field.text = values.value(field.name);
    }
    record.url = resolveDynamicUrl(record.url, name, record.version, QString());
    if (record.mode.isEmpty())
        record.mode = "manual";
    return true;
}

QList<Attribute> ChannelPluginList::getChannelPluginAttrList(const QString& host, const QStringList& names)
{
    QList<Attribute> records;
    for (const QString& name : names) {
        Attribute record;
        if (getChannelPluginAttr(host, name, record))
            records << record;
    }
    return records;
}

bool ChannelPluginList::getData(const QString& name, const QString& key, QString& value)
{
    return d->channel.getData(QCoreApplication::applicationName() + '.' + name + '.' + key, value);
}

#include "moc_ChannelPluginList.cpp"
