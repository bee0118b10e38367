#include "plugins/channel/KPluginChannelSecondCache.h"

#include "plugins/channel/CacheFile.h"
#include "plugins/channel/JsonReading.h"
#include "plugins/channel/KPluginChannelError.h"

namespace {

using Step = KPluginChannelError::Step;

QMap<QString, qint64> instancesIn(const QJsonObject& plugins)
{
    QMap<QString, qint64> instances;
    for (auto plugin = plugins.begin(); plugin != plugins.end(); ++plugin) {
        if (plugin.value().isDouble())
            instances.insert(plugin.key(), kpluginchannel::wholeNumber(plugin.value()));
    }
    return instances;
}

} // namespace

bool KPluginChannelSecondCache::read(KPluginChannelData& data, KPluginChannelError& error) const
{
    error.setStep(Step::ReadPluginList);
    const QByteArray text = kpluginchannel::readCacheFile(m_path, 0, error);
    if (error.hasError() || text.isEmpty())
        return false;
    error.setStep(Step::ResolvePluginList);
    const QJsonObject root = kpluginchannel::parseJsonObject(text, &error);
    QJsonObject configs;
    QJsonObject hosts;
    if (error.hasError() || !kpluginchannel::readJsonObject(root, "data", &configs, &error) ||
        !kpluginchannel::readJsonObject(root, "index", &hosts, &error))
        return false;
    data = {};
    for (auto config = configs.begin(); config != configs.end(); ++config) {
        if (config.value().isObject())
            data.configs.insert(config.key().toLongLong(), config.value().toObject().toVariantMap());
    }
    for (auto host = hosts.begin(); host != hosts.end(); ++host) {
        if (host.value().isObject())
            data.hosts.insert(host.key(), instancesIn(host.value().toObject()));
    }
    return true;
}

bool KPluginChannelSecondCache::write(const KPluginChannelData& data, qint64 version,
                                      KPluginChannelError& error) const
{
    if (data.isEmpty())
        return false;
    QJsonObject configs;
    for (auto config = data.configs.cbegin(); config != data.configs.cend(); ++config)
        configs.insert(QString::number(config.key()), QJsonObject::fromVariantMap(config.value()));
    QJsonObject hosts;
    for (auto host = data.hosts.cbegin(); host != data.hosts.cend(); ++host) {
        QJsonObject plugins;
        for (auto plugin = host->cbegin(); plugin != host->cend(); ++plugin)
            plugins.insert(plugin.key(), plugin.value());
        hosts.insert(host.key(), plugins);
    }
    error.setStep(Step::WritePluginList);
    const QByteArray text = kpluginchannel::toCompactJson({{"data", configs}, {"index", hosts}});
    return kpluginchannel::writeCacheFile(m_path, text, version, error);
}
