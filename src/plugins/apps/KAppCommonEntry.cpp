#include "plugins/apps/KAppCommonEntry.h"

#include "plugins/apps/KAppMgr.h"
#include "plugins/apps/KAppScheme.h"

namespace {

bool isKey(const QString& key, const char* name)
{
    return key.compare(QLatin1String(name), Qt::CaseInsensitive) == 0;
}

bool isMap(const QVariant& value)
{
    return value.userType() == QMetaType::QVariantMap;
}

// Returns the value at a path such as "group.x". If a part of the path isn't a map, the search continues with
// the next part.
QVariant valueAt(QVariantMap map, const QString& path)
{
    QVariant value;
    if (map.isEmpty())
        return value;
    for (const QString& part : path.split('.')) {
        value = map.value(part);
        if (isMap(value))
            map = value.toMap();
        else if (value.isNull())
            break;
    }
    return value;
}

} // namespace

void KAppCommonEntry::setAttrMap(const QVariantMap& attributes)
{
    m_attrMap = attributes;
    if (attributes.contains("entryId"))
        m_entryIdNum = attributes["entryId"].toLongLong();
    parsePropKeys();
}

void KAppCommonEntry::setIconMap(const QVariantMap& icons)
{
    m_iconMap = icons;
    processIcon(icons);
}

QVariant KAppCommonEntry::getProp(const QString& key) const
{
    const QString iconName = checkIsIconKey(key) ? getEntryIconName(key) : QString();
    if (!iconName.isEmpty())
        return iconName;
    const QVariant extra = getExtra(key);
    return extra.isNull() ? valueAt(m_attrMap, key) : extra;
}

QString KAppCommonEntry::getStringProp(const QString& key) const
{
    return getProp(key).toString();
}

QStringList KAppCommonEntry::getIconUrlList(const QString& iconName) const
{
    return m_iconUrls.value(iconName);
}

QString KAppCommonEntry::appId() const
{
    return getStringProp("appId");
}

QString KAppCommonEntry::cmdId() const
{
    return getStringProp("cmdId");
}

QString KAppCommonEntry::cmdType() const
{
    return getStringProp("cmdType");
}

QString KAppCommonEntry::appCmdObjId() const
{
    return getStringProp("appCmdObj");
}

QString KAppCommonEntry::qtSpyName() const
{
    return getStringProp("qtspyName");
}

KAppCommonEntry::EntryType KAppCommonEntry::entryType() const
{
    return EntryType(getProp("type").toInt());
}

KAppCommonEntry::SizeType KAppCommonEntry::sizeType() const
{
    return SizeType(getProp("sizeType").toInt());
}

qint64 KAppCommonEntry::schemeId() const
{
    return getProp("schemeId").toLongLong();
}

qint64 KAppCommonEntry::subGroupId() const
{
    return getProp("subGroup").toLongLong();
}

QString KAppCommonEntry::entryId()
{
    if (!m_cachedEntryId.isEmpty())
        return m_cachedEntryId;
    QString id = appId();
    KAppMgr* const apps = KAppMgr::getInstance();
    const auto scheme = apps ? apps->getAppScheme(id, schemeId()) : nullptr;
    const QString schemeKey = scheme ? scheme->schemeKey() : QString();
    if (!id.isEmpty() && !schemeKey.isEmpty())
        id += '&' + schemeKey;
    if (apps && apps->isLoaded())
        m_cachedEntryId = id;
    return id;
}

QVariant KAppCommonEntry::getExtra(const QString& key) const
{
    return m_attrMap.value("extra").toMap().value(key);
}

QString KAppCommonEntry::getEntryIconName(const QString& key) const
{
    return m_iconNames.value(key);
}

bool KAppCommonEntry::checkIsIconKey(const QString& key) const
{
    return m_iconKeys.contains(key);
}

QStringList KAppCommonEntry::getIconUrls(const QString& key) const
{
    return checkIsIconKey(key) ? convert2list(valueAt(m_iconMap, key)) : QStringList();
}

QStringList KAppCommonEntry::convert2list(const QVariant& value)
{
    switch (value.userType()) {
    case QMetaType::QVariantMap: {
        QStringList list;
        for (const QVariant& entry : value.toMap())
            list << entry.toString();
        return list;
    }
    case QMetaType::QString:
    case QMetaType::QStringList:
        return value.toStringList();
    default:
        return {};
    }
}

QStringList KAppCommonEntry::parseAttrMap(const QVariantMap& attributes)
{
    QStringList keys;
    for (auto entry = attributes.begin(); entry != attributes.end(); ++entry) {
        const QString& key = entry.key();
        if (isKey(key, "posInfo") || isKey(key, "entryId") || isKey(key, "type") || entry->isNull())
            continue;
        if (isKey(key, "extra")) {
            keys << entry->toMap().keys();
        } else if (isMap(*entry)) {
            for (const QString& inner : parseAttrMap(entry->toMap()))
                keys << key + '.' + inner;
        } else {
            keys << key;
        }
    }
    return keys;
}

void KAppCommonEntry::parsePropKeys()
{
    m_propKeys = parseAttrMap(m_attrMap);
}

void KAppCommonEntry::processIcon(const QVariantMap& icons)
{
    m_iconKeys = parseAttrMap(icons);
    for (const QString& key : qAsConst(m_iconKeys)) {
        const QStringList urls = getIconUrls(key);
        if (urls.isEmpty())
            continue;
        const QString name = spliceSchemeIconName("appcmd", key);
        addIconUrl(name, urls);
        m_iconNames[key] = name;
        m_iconUrls[name] = urls;
    }
}

void KAppCommonEntry::addIconUrl(const QString& iconName, const QStringList& urls) const
{
    if (const KAppMgr* const apps = KAppMgr::getInstance())
        apps->addIconUrl(iconName, urls);
}

QString KAppCommonEntry::spliceSchemeIconName(const QString& first, const QString& second) const
{
    return QString("%1_%2_%3").arg(first, second, QString::number(m_entryIdNum));
}
