#include "plugins/channel/KPluginChannelIdsCache.h"

#include "plugins/channel/CacheFile.h"
#include "plugins/channel/JsonReading.h"
#include "plugins/channel/KPluginChannelError.h"

#include <QCryptographicHash>
#include <QJsonArray>
#include <QLocale>

namespace {

using Step = KPluginChannelError::Step;

// As Qt writes it in English, in which everybody can read it.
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

void KPluginChannelIdsCache::select(qint64 version, const QVariantMap& filters, KPluginChannelError& error)
{
    m_currentKey = digestOf(filters);
    load(version, error);
}

void KPluginChannelIdsCache::load(qint64 version, KPluginChannelError& error)
{
    m_entries.clear();
    error.setStep(Step::ReadIds);
    const QByteArray text = kpluginchannel::readCacheFile(filePath(version), version, error);
    if (error.hasError() || text.isEmpty())
        return;
    error.setStep(Step::ResolveIds);
    const QJsonObject root = kpluginchannel::parseJsonObject(text, &error);
    for (auto member = root.begin(); member != root.end(); ++member) {
        const QJsonObject object = member.value().toObject();
        Entry entry;
        entry.version = kpluginchannel::wholeNumber(object.value("version"));
        entry.filters = object.value("filters").toObject().toVariantMap();
        entry.deadline = QLocale::c().toDateTime(object.value("deadline").toString(), TimeFormat);
        kpluginchannel::readJsonInt64List(object, "ids", &entry.ids);
        m_entries.insert(member.key(), entry);
    }
}

QList<qint64> KPluginChannelIdsCache::ids() const
{
    return m_entries.value(m_currentKey).ids;
}

bool KPluginChannelIdsCache::isExpired() const
{
    const QDateTime deadline = m_entries.value(m_currentKey).deadline;
    return !deadline.isValid() || deadline < QDateTime::currentDateTime();
}

bool KPluginChannelIdsCache::update(const QVariantMap& filters, const QList<qint64>& ids, qint64 version,
                                    qint64 seconds, KPluginChannelError& error)
{
    if (ids.isEmpty() || filters.isEmpty())
        return false;
    select(version, filters, error);
    const QDateTime now = QDateTime::currentDateTime();
    m_entries[m_currentKey] = {version, ids, filters, now.addSecs(seconds)};

    QJsonObject root;
    for (auto entry = m_entries.cbegin(); entry != m_entries.cend(); ++entry) {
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
