#include "plugins/channel/KPluginChannelIdsCache.h"

#include "plugins/channel/CacheFile.h"
#include "plugins/channel/JsonReading.h"
#include "plugins/channel/KPluginChannelError.h"

#include <QCryptographicHash>
#include <QJsonArray>
#include <QLocale>

namespace {

using Step = KPluginChannelError::Step;

// The format of QDateTime::toString() in English, which doesn't depend on the user's language.
constexpr char TimeFormat[] = "ddd MMM d HH:mm:ss yyyy";

QString digestOf(const QVariantMap& filters)
{
    const QByteArray text = kpluginchannel::toCompactJson(QJsonObject::fromVariantMap(filters));
    return QCryptographicHash::hash(text, QCryptographicHash::Md5).toHex();
}

} // namespace

QString KPluginChannelIdsCache::filePath(qint64 version) const
{
    return QString("%1/%2/ids").arg(m_root, QString::number(version));
}

bool KPluginChannelIdsCache::Entry::isExpired() const
{
    return !deadline.isValid() || deadline < QDateTime::currentDateTime();
}

KPluginChannelIdsCache::Entry KPluginChannelIdsCache::find(qint64 version, const QVariantMap& filters,
                                                           KPluginChannelError& error) const
{
    return load(version, error).value(digestOf(filters));
}

QMap<QString, KPluginChannelIdsCache::Entry> KPluginChannelIdsCache::load(qint64 version,
                                                                          KPluginChannelError& error) const
{
    QMap<QString, Entry> entries;
    error.setStep(Step::ReadIds);
    const QByteArray text = kpluginchannel::readCacheFile(filePath(version), version, error);
    if (error.hasError() || text.isEmpty())
        return entries;
    error.setStep(Step::ResolveIds);
    const QJsonObject root = kpluginchannel::parseJsonObject(text, &error);
    for (auto member = root.begin(); member != root.end(); ++member) {
        const QJsonObject object = member.value().toObject();
        Entry entry;
        entry.version = kpluginchannel::wholeNumber(object.value("version"));
        entry.filters = object.value("filters").toObject().toVariantMap();
        entry.deadline = QLocale::c().toDateTime(object.value("deadline").toString(), TimeFormat);
        kpluginchannel::readJsonInt64List(object, "ids", &entry.ids);
        entries.insert(member.key(), entry);
    }
    return entries;
}

bool KPluginChannelIdsCache::update(const QVariantMap& filters, const QList<qint64>& ids, qint64 version,
                                    qint64 seconds, KPluginChannelError& error) const
{
    if (ids.isEmpty() || filters.isEmpty())
        return false;
    QMap<QString, Entry> entries = load(version, error);
    const QDateTime now = QDateTime::currentDateTime();
    entries[digestOf(filters)] = {version, ids, filters, now.addSecs(seconds)};

    QJsonObject root;
    for (auto entry = entries.cbegin(); entry != entries.cend(); ++entry) {
        if (!entry->deadline.isValid() || entry->deadline.addSecs(seconds) < now)
            continue;
        QJsonArray numbers;
        for (qint64 id : entry->ids)
            numbers << id;
        root.insert(entry.key(), QJsonObject{{"ids", numbers},
                                             {"version", entry->version},
                                             {"deadline", QLocale::c().toString(entry->deadline, TimeFormat)},
                                             {"filters", QJsonObject::fromVariantMap(entry->filters)}});
    }
    error.setStep(Step::WriteIds);
    return kpluginchannel::writeCacheFile(filePath(version), kpluginchannel::toCompactJson(root), version,
                                          error);
}
