#include "plugins/channel/KPluginChannelResolveData.h"

#include "plugins/channel/JsonReading.h"
#include "plugins/channel/KPluginChannelError.h"
#include "plugins/channel/KPluginChannelLogger.h"
#include "plugins/channel/PayloadCodecs.h"

namespace {

using kpluginchannel::parseJsonObject;
using kpluginchannel::wholeNumber;
using Error = KPluginChannelError::Error;

constexpr char Scope[] = "KPluginChannelResolveData::";

struct Instance
{
    QString version;
    QVariantMap configuration;
};
// Instances, keyed by ID. If an ID occurs more than once, the last instance is used.
using Instances = QMap<qint64, Instance>;

QJsonObject contentOf(const KPluginChannelResponse& response, KPluginChannelError& error)
{
    const QByteArray text = response.isEncrypted
                                ? kpluginchannel::aesCbcDecrypt(response.key, response.iv, response.body)
                                : response.body;
    return parseJsonObject(text, &error);
}

// Adds values whose keys are missing in values. Existing ones are left unchanged.
void addMissing(QVariantMap& values, const QVariantMap& others)
{
    for (auto other = others.cbegin(); other != others.cend(); ++other) {
        if (!other.key().isEmpty() && !values.contains(other.key()))
            values.insert(other.key(), other.value());
    }
}

QVariantMap configurationOf(const QJsonObject& object)
{
    return object.value("cfg").toObject().toVariantMap();
}

// Returns the plug-in's instances. An instance's own configuration has precedence over the plug-in's, and
// that over the general one.
Instances instancesOf(const QJsonObject& plugin, const QVariantMap& forAll)
{
    Instances instances;
    QList<QJsonObject> published;
    kpluginchannel::readJsonObjectList(plugin, "instances", &published);
    for (const QJsonObject& object : qAsConst(published)) {
        Instance instance{object.value("ver").toString(), {}};
        addMissing(instance.configuration, configurationOf(object));
        addMissing(instance.configuration, configurationOf(plugin));
        addMissing(instance.configuration, forAll);
        instances.insert(wholeNumber(object.value("id")), instance);
    }
    return instances;
}

} // namespace

void KPluginChannelResolveData::logRequestError(const char* function, qint64 code, const QString& msg) const
{
    KPluginChannelLogger(m_settings, Scope)
        .logInfo(function, QString("request error %1 %2").arg(QString::number(code), msg));
}

bool KPluginChannelResolveData::resolveProbeData(const KPluginChannelResponse& response,
                                                 KPluginChannelProbeResult& result,
                                                 KPluginChannelError& error) const
{
    const QJsonObject answer = contentOf(response, error);
    if (error.hasError()) {
        KPluginChannelLogger(m_settings, Scope).logError(__func__, error);
        return false;
    }
    result.code = wholeNumber(answer.value("code"));
    result.msg = answer.value("msg").toString();
    if (result.code != 0)
        logRequestError(__func__, result.code, result.msg);
    if (result.code == KPluginChannelProbeResult::NothingNew)
        return true;
    if (result.code != 0) {
        error.setError(
            Error::ServerError, 0,
            QString("server error, code: %1, msg: %2").arg(QString::number(result.code), result.msg));
        return false;
    }
    const QJsonObject data = answer.value("data").toObject();
    if (!kpluginchannel::readJsonInt64(data, "ver", &result.ver, &error))
        return false;
    if (result.ver < 1) {
        error.setError(Error::ServerError, 0, QString("server error, version: %1").arg(result.ver));
        return false;
    }
    kpluginchannel::readJsonString(data, "url", &result.url);
    kpluginchannel::readJsonString(data, "md5", &result.md5);
    kpluginchannel::readJsonString(data, "patch_url", &result.patchUrl);
    kpluginchannel::readJsonString(data, "patch_md5", &result.patchMd5);
    return true;
}

bool KPluginChannelResolveData::resolveRequestData(const KPluginChannelResponse& response, QList<qint64>& ids,
                                                   KPluginChannelError& error) const
{
    const KPluginChannelLogger log(m_settings, Scope);
    error.setStep(KPluginChannelError::Step::Request);
    const QJsonObject answer = contentOf(response, error);
    if (error.hasError()) {
        log.logError(__func__, error);
        return false;
    }
    const qint64 code = wholeNumber(answer.value("code"));
    const QString msg = answer.value("msg").toString();
    if (code != 0) {
        logRequestError(__func__, code, msg);
        error.setError(Error::ServerError, 0,
                       QString("server error, code: %1, msg: %2").arg(QString::number(code), msg));
        return false;
    }
    const bool isRead =
        kpluginchannel::readJsonInt64List(answer.value("data").toObject(), "ids", &ids, &error);
    if (ids.isEmpty())
        log.logInfo(__func__, "ids is empty");
    return isRead;
}

QByteArray KPluginChannelResolveData::buildIdsRequest(const QVariantMap& filters)
{
    QJsonObject texts;
    for (auto filter = filters.cbegin(); filter != filters.cend(); ++filter)
        texts.insert(filter.key(), filter.value().toString());
    return kpluginchannel::toCompactJson({{"filters", texts}});
}

bool KPluginChannelResolveData::resolveData(const QByteArray& document, const QList<qint64>& ids,
                                            KPluginChannelData& data, KPluginChannelError& error)
{
    const QJsonObject root = parseJsonObject(document, &error);
    QJsonObject published;
    QList<QJsonObject> plugins;
    if (error.hasError() || !kpluginchannel::readJsonObject(root, "publish_info", &published, &error) ||
        !kpluginchannel::readJsonObjectList(published, "plugins", &plugins, &error))
        return false;
    QHash<qint64, int> ranks;
    for (int i = ids.size() - 1; i >= 0; --i)
        ranks[ids[i]] = i;

    const QVariantMap forAll = configurationOf(published);
    KPluginChannelData resolved;
    for (const QJsonObject& plugin : qAsConst(plugins)) {
        const QString name = plugin.value("name").toString();
        const Instances instances = instancesOf(plugin, forAll);
        for (auto instance = instances.cbegin(); instance != instances.cend(); ++instance) {
            const auto rank = ranks.constFind(instance.key());
            if (rank == ranks.cend())
                continue;
            const QStringList hosts =
                instance->configuration.value("host").toString().split(';', Qt::SkipEmptyParts);
            for (const QString& host : hosts) {
                QMap<QString, qint64>& chosen = resolved.hosts[host];
                if (chosen.contains(name) && ranks.value(chosen[name]) < *rank)
                    continue;
                chosen[name] = instance.key();
                QVariantMap& configuration = resolved.configs[instance.key()];
                configuration = instance->configuration;
                configuration["version"] = instance->version;
            }
        }
    }
    data = resolved;
    return true;
}
