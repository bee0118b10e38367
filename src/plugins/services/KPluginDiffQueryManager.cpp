#include "plugins/services/KPluginDiffQueryManager.h"

#include "core/UsageEvents.h"
#include "platform/AddressForLog.h"
#include "platform/download/KDownloadErrorInfo.h"
#include "platform/download/KDownloadTask.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/instance/PluginSettings.h"
#include "plugins/services/KPluginDiffQueryer.h"
#include "plugins/services/kpluginurlutil.h"
#include "runtime/KxLoggerLite.h"

#include <QCoreApplication>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QPointer>
#include <QTimer>

#include <atomic>

namespace {

constexpr int LongestAnswer = 10; // in seconds

std::atomic<bool> isEnding{false};

platform::Settings settings()
{
    return pluginSettings("kpdq");
}

void log(const QString& message)
{
    KxLoggerLite::writeInfo("kpluginmgr", "KPluginDiffQueryManager: " + message);
}

void fail(const QString& message)
{
    KxLoggerLite::writeError("kpluginmgr", "KPluginDiffQueryManager: " + message);
}

// Identifies a plug-in's version. Ignores the case of names and leading zeros in versions.
struct Key
{
    Key(const QString& name, const QString& version)
        : name(name.toCaseFolded())
        , version(version)
    {}
    bool operator==(const Key& other) const
    {
        return name == other.name && !(version < other.version) && !(other.version < version);
    }

    QString name;
    KPluginVersion version;
};

QByteArray pack(const QList<QPointer<KPluginDiffQueryer>>& batch)
{
    QJsonArray queries;
    for (const QPointer<KPluginDiffQueryer>& query : batch) {
        if (!query->missed().isEmpty())
            queries << QJsonObject{{"manual", query->isManual() ? 1 : 0},
                                   {"name", query->name()},
                                   {"version", query->version()},
                                   {"missed", QJsonArray::fromStringList(query->missed())}};
    }
    return QJsonDocument(QJsonObject{{"vekver", krt::info::version()},
                                     {"distsrc", krt::product::distribNumber()},
                                     {"query", queries}})
        .toJson(QJsonDocument::Compact);
}

// Returns the items of a response, each with the values that apply to all.
QVariantList unpack(const QByteArray& text)
{
    const QJsonDocument document = QJsonDocument::fromJson(text);
    if (document.isNull())
        fail("failed unpack: " + QString::fromUtf8(text));
    const QVariantMap reply = document.object().toVariantMap();
    if (reply["success"].toUInt() == 0) {
        fail("server returned error, code: " + reply["code"].toString());
        return {};
    }
    QVariantList items;
    for (const QVariant& value : reply["data"].toList()) {
        QVariantMap item = value.toMap();
        if (const QString root = reply["root"].toString(); !root.isEmpty())
            item["root"] = root;
        items << item;
    }
    return items;
}

QVariantMap itemFor(const KPluginDiffQueryer& query, const QVariantList& items)
{
    QVariantMap found;
    for (const QVariant& value : items) {
        const QVariantMap item = value.toMap();
        if (Key(item["name"].toString(), item["version"].toString()) == Key(query.name(), query.version()))
            found = item;
    }
    return found;
}

void report(const char* state, const QString& url, const QStringList& entries)
{
    const int oneIn = KPluginDiffQueryManager::readDiffQueryProbability();
    if (oneIn != 0)
        corvane::postUsageEvent("corvane_kpluginmgr_kplugin_diffquery",
                                {{"state", state},
                                 {"url", platform::addressForLog(url)},
                                 {"extrainfo", entries.join('&')},
                                 {"pb", QString::number(oneIn)}},
                                oneIn);
}

QString serviceUrl()
{
    const QString url = settings().value("url", krt::kcmc::value("PluginDiffQuery", "Url")).toString();
    return kpluginurlutil::isPluginForceHttps() && url.startsWith("http:") ? "https:" + url.mid(5) : url;
}

} // namespace

QString KPluginDiffQueryer::toString() const
{
    return QString("name: %1, ver: %2, manual: %3, missed: %4")
        .arg(m_name, m_version, m_isManual ? "1" : "0", m_missed.join(';'));
}

struct KPluginDiffQueryManager::Private
{
    QList<QPointer<KPluginDiffQueryer>> waiting;
    QTimer timer;
    const QString url = serviceUrl();
};

KPluginDiffQueryManager::KPluginDiffQueryManager(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    d->timer.setSingleShot(true);
    d->timer.setInterval(settings().value("packint", 5000).toInt());
    connect(&d->timer, &QTimer::timeout, this, &KPluginDiffQueryManager::packAndSend);
    connect(qApp, &QCoreApplication::aboutToQuit, this, &KPluginDiffQueryManager::stopAll);
    log(QString("interval: %1, url: %2").arg(d->timer.interval()).arg(platform::addressForLog(d->url)));
}

KPluginDiffQueryManager::~KPluginDiffQueryManager() = default;

KPluginDiffQueryManager* KPluginDiffQueryManager::instance()
{
    static QPointer<KPluginDiffQueryManager> manager;
    if (!manager && QCoreApplication::instance() && isSwitchOn()) {
        isEnding = false; // it was set for an earlier application object
        manager = new KPluginDiffQueryManager(QCoreApplication::instance());
    }
    return isEnding ? nullptr : manager.data();
}

bool KPluginDiffQueryManager::isSwitchOn()
{
    static const bool isOn = krt::kcmc::support("PluginDiffQuery") && settings().value("sw", true).toBool();
    return isOn;
}

int KPluginDiffQueryManager::readDiffQueryProbability()
{
    static const int probability = settings().value("probability", 1000).toInt();
    return probability;
}

KPluginDiffQueryer* KPluginDiffQueryManager::newQuery(const KPlugin* plugin)
{
    if (isEnding)
        return nullptr;
    auto* const query =
        new KPluginDiffQueryer(plugin->getProp("name").toString(), plugin->getProp("version").toString());
    query->moveToThread(thread());
    // The parent must be set on the thread that both objects live on.
    QMetaObject::invokeMethod(this, [this, query = QPointer<KPluginDiffQueryer>(query)] {
        if (query)
            query->setParent(this);
    });
    return query;
}

void KPluginDiffQueryManager::start(KPluginDiffQueryer* query)
{
    QMetaObject::invokeMethod(this, [this, query = QPointer<KPluginDiffQueryer>(query)] {
        if (isEnding || !query)
            return;
        log("queue query " + query->toString());
        d->waiting << query;
        // Restarts the timer, because more queries may follow immediately.
        d->timer.start();
    });
}

void KPluginDiffQueryManager::packAndSend()
{
    QList<QPointer<KPluginDiffQueryer>> batch;
    QStringList entries;
    for (const QPointer<KPluginDiffQueryer>& query : std::exchange(d->waiting, {})) {
        if (!query)
            continue;
        batch << query;
        entries << query->name() + '_' + query->version();
    }
    if (isEnding || batch.isEmpty())
        return;
    KDownloadParams parameters;
    parameters.setUrl(d->url)
        .setOperation(KDownloadParams::Post)
        .setHeader("Content-Type", "application/json")
        .setEnableRetry(false)
        .setUploadData(pack(batch))
        .setTag("plugin_manager_diff_query");
    auto* const task = new KDownloadTask(this);
    task->setOption(DownloadOption::AnswerTimeout, &LongestAnswer);
    task->setOption(DownloadOption::SilenceTimeout, &LongestAnswer);
    task->attach(KDownloadMgr::defaultInstance()->createTask(parameters));
    connect(task, &KDownloadTask::onSuccess, this, [this, task, batch](TASKID, const QString& text) {
        task->deleteLater();
        const QByteArray body = task->getData();
        answer(batch, body.isEmpty() ? text.toUtf8() : body);
    });
    connect(task, &KDownloadTask::onError, this,
            [this, task, batch](TASKID id, const KDownloadErrorInfo& error) {
                task->deleteLater();
                fail(QString("task err %1, %2, %3, %4, %5")
                         .arg(id)
                         .arg(error.errorCode)
                         .arg(error.httpStatusCode)
                         .arg(error.description, error.url));
                answer(batch, {});
            });
    report("start", d->url, entries);
    if (!task->run()) {
        task->deleteLater();
        QTimer::singleShot(0, this, [this, batch] { answer(batch, {}); });
    }
}

void KPluginDiffQueryManager::answer(const QList<QPointer<KPluginDiffQueryer>>& batch,
                                     const QByteArray& reply)
{
    const QVariantList items = reply.isEmpty() ? QVariantList() : unpack(reply);
    QStringList entries;
    for (const QPointer<KPluginDiffQueryer>& query : batch) {
        if (!query)
            continue;
        const QVariantMap item = itemFor(*query, items);
        if (item.isEmpty())
            log(QString("no resp for query %1, %2").arg(query->name(), query->version()));
        entries << QString("%1_%2_%3").arg(query->name(), query->version(), item.isEmpty() ? "0" : "1");
        query->deleteLater();
        Q_EMIT query->queryResult(!item.isEmpty(), item);
    }
    report(reply.isEmpty() ? "failed" : "succeed", d->url, entries);
}

void KPluginDiffQueryManager::stopAll()
{
    isEnding = true;
    d->timer.stop();
    qDeleteAll(findChildren<KDownloadTask*>(QString(), Qt::FindDirectChildrenOnly));
    qDeleteAll(findChildren<KPluginDiffQueryer*>(QString(), Qt::FindDirectChildrenOnly));
}

#include "moc_KPluginDiffQueryManager.cpp"
