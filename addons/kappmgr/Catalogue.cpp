/*
 * Answers queries about apps from one JSON document, which the constructor parses. Apps are
 * indexed by ID, with a separate list for their order; topics, categories and groups are read from
 * the document on each call. Missing or mistyped fields aren't errors: Qt's JSON classes turn them
 * into empty values, which pass through the helpers as empty lists and objects. Groups of entries
 * and of changes share groupsOf(), which makes new objects on each call, so callers can't alter
 * the catalogue through them.
 */
#include "Catalogue.h"

#include "plugins/apps/KAppCommandDelta.h"
#include "plugins/apps/KAppGroup.h"

#include <QJsonArray>
#include <QJsonDocument>

#include <algorithm>

namespace {

// Converts through QVariant, so a single string counts as a list of one: both "home" and ["home"]
// give one item. A missing value gives an empty list.
QStringList stringsOf(const QJsonValue& list)
{
    return list.toVariant().toStringList();
}

// Returns whether the record belongs to a scene or page. If place is empty, returns true.
bool belongsTo(const QJsonObject& record, const char* listKey, const QString& place)
{
    const QStringList places = stringsOf(record[listKey]);
    // A record without a list belongs everywhere: an app with no "scenes" is found for "home" and
    // for any other scene.
    return place.isEmpty() || places.isEmpty() || places.contains(place);
}

// Keeps the order of the records. A record without an ID gives an empty string.
QStringList idsOf(const QJsonArray& records)
{
    QStringList ids;
    for (const QJsonValue& record : records)
        ids << record["id"].toString();
    return ids;
}

// Takes the record by value, because take() removes the icons from it. What remains becomes the
// attributes, so the icons must be taken out before setAttrMap().
std::shared_ptr<KAppCommonEntry> entryOf(QJsonObject record)
{
    auto entry = std::make_shared<KAppCommonEntry>();
    QVariantMap icons;
    const QJsonObject iconRecord = record.take("icons").toObject();
    for (auto icon = iconRecord.begin(); icon != iconRecord.end(); ++icon)
        icons[icon.key()] = icon->isArray() ? QVariant(stringsOf(*icon)) : icon->toVariant();
    entry->setAttrMap(record.toVariantMap());
    entry->setIconMap(icons);
    return entry;
}

std::shared_ptr<KAppCommandDelta> deltaOf(const QJsonObject& record)
{
    // The pairs are sorted by key, because they pass through a QVariantMap.
    KAppCommandDelta::Properties which;
    const QVariantMap properties = record["which"].toObject().toVariantMap();
    for (auto property = properties.begin(); property != properties.end(); ++property)
        which << qMakePair(property.key(), *property);
    const QString path = record["path"].toString();
    const int position = record["position"].toInt();
    const bool isAfter = record["after"].toBool();
    // A function, so that an entry is made only for the modes that need one; "remove" doesn't.
    const auto entry = [&] { return entryOf(record["entry"].toObject()); };
    const QString mode = record["mode"].toString();
    if (mode == "insert")
        return std::make_shared<KAppCommandInsertDelta>(which, path, position, isAfter, entry());
    if (mode == "remove")
        return std::make_shared<KAppCommandRemoveDelta>(which, path);
    if (mode == "replace")
        return std::make_shared<KAppCommandReplaceDelta>(which, path, position, isAfter, entry());
    // An unknown mode gives a null pointer.
    return mode == "extend" ? std::make_shared<KAppCommandExtendDelta>(which, path, entry()) : nullptr;
}

// Fills each group of the scene with the entries in its record.
template<typename Group, typename Fill>
QHash<qint64, std::shared_ptr<Group>> groupsOf(const QJsonValue& records, const QString& scene, Fill fill)
{
    // Keyed by ID, so the order of the records is lost, and a later group replaces an earlier one
    // with the same ID.
    QHash<qint64, std::shared_ptr<Group>> groups;
    for (const QJsonValue& value : records.toArray()) {
        const QJsonObject record = value.toObject();
        // Unlike in belongsTo(), a group without a scene is left out when a scene is requested. An
        // empty request accepts all groups.
        if (!scene.isEmpty() && record["scene"].toString() != scene)
            continue;
        auto group = std::make_shared<Group>();
        // The conversion through QVariant accepts an ID written as a number or as text: 1 and "1"
        // are the same group.
        group->setGroupId(record["id"].toVariant().toLongLong());
        group->setGroupName(record["name"].toString());
        group->setMaxShowCount(record["maxShowCount"].toInt(-1));
        fill(*group, record);
        groups.insert(group->groupId(), group);
    }
    return groups;
}

} // namespace

// If the text isn't valid JSON or its root isn't an object, the document is empty, and so is the
// catalogue.
Catalogue::Catalogue(const QByteArray& json)
    : m_document(QJsonDocument::fromJson(json).object())
{
    for (const QJsonValue& value : m_document["apps"].toArray()) {
        const QString id = value["appId"].toString();
        // The first record with an ID wins. m_appIds and m_apps must contain the same IDs, so both
        // skip the others.
        if (id.isEmpty() || m_apps.contains(id))
            continue;
        // The hash has no order of its own, so this list keeps the server's. appsOfScene() and
        // find() return apps in this order.
        m_appIds << id;
        m_apps.insert(id, value.toObject());
    }
}

QStringList Catalogue::appsOfScene(const QString& scene) const
{
    QStringList ids;
    std::copy_if(m_appIds.begin(), m_appIds.end(), std::back_inserter(ids),
                 [&](const QString& id) { return belongsTo(app(id), "scenes", scene); });
    return ids;
}

QStringList Catalogue::find(const QString& text, const QString& category) const
{
    // Text that is empty or only spaces gives no words. all_of() is then true, so all apps of the
    // category are found.
    const QStringList words = text.simplified().split(' ', Qt::SkipEmptyParts);
    QStringList ids;
    std::copy_if(m_appIds.begin(), m_appIds.end(), std::back_inserter(ids), [&](const QString& id) {
        const QJsonObject record = app(id);
        // The space keeps a word from matching across the end of the name and the start of the
        // description. For "Sums" and "Adds columns up", the text "add sums" matches, because case
        // and the order of words don't matter.
        const QString about = record["name"].toString() + ' ' + record["description"].toString();
        return (category.isEmpty() || record["category"].toString() == category) &&
               std::all_of(words.begin(), words.end(),
                           [&](const QString& word) { return about.contains(word, Qt::CaseInsensitive); });
    });
    return ids;
}

QJsonObject Catalogue::scheme(const QString& appId, const QString& action) const
{
    // An unknown app gives an empty record, so the loop has nothing to visit. If several schemes
    // have the action, the first is returned.
    for (const QJsonValue& scheme : app(appId)["schemes"].toArray()) {
        if (scheme["action"].toString() == action)
            return scheme.toObject();
    }
    return {};
}

QJsonObject Catalogue::scheme(const QString& appId, qint64 schemeId) const
{
    for (const QJsonValue& scheme : app(appId)["schemes"].toArray()) {
        // A scheme without an ID counts as 0.
        if (scheme["id"].toVariant().toLongLong() == schemeId)
            return scheme.toObject();
    }
    return {};
}

QStringList Catalogue::scenes() const
{
    QStringList all;
    for (const QJsonObject& record : m_apps)
        all << stringsOf(record["scenes"]);
    // The hash is visited in no fixed order, so sorting is what makes the result the same each
    // time.
    all.removeDuplicates();
    all.sort();
    return all;
}

QStringList Catalogue::categories() const
{
    return idsOf(m_document["categories"].toArray());
}

QMap<QString, QString> Catalogue::categoryNames() const
{
    // Sorted by ID. The server's order is available from categories().
    QMap<QString, QString> names;
    for (const QJsonValue& category : m_document["categories"].toArray())
        names[category["id"].toString()] = category["name"].toString();
    return names;
}

// Reads a list at the root of the document: with "navigation", the header's example gives "tools".
QStringList Catalogue::strings(const char* key) const
{
    return stringsOf(m_document[key]);
}

QStringList Catalogue::topicsOfPage(const QString& page) const
{
    QJsonArray topics;
    for (const QJsonValue& topic : m_document["topics"].toArray()) {
        if (belongsTo(topic.toObject(), "pages", page))
            topics << topic;
    }
    return idsOf(topics);
}

QVariant Catalogue::topicValue(const QString& topicId, AppMgr::TopicInfoKeyType key) const
{
    // Indexed by the key, so the order must match the values from TopicName to TopicApps. The
    // check below keeps other values from reading outside the array.
    constexpr const char* Keys[] = {"name", "description", "icon", "apps"};
    if (key < AppMgr::TopicName || key > AppMgr::TopicApps)
        return {};
    for (const QJsonValue& topic : m_document["topics"].toArray()) {
        // The apps are converted, so that the variant contains a QStringList and not a list of
        // variants.
        if (topic["id"].toString() == topicId)
            return key == AppMgr::TopicApps ? QVariant(stringsOf(topic[Keys[key]]))
                                            : topic[Keys[key]].toVariant();
    }
    return {};
}

QByteArray Catalogue::components() const
{
    const QJsonObject components = m_document["components"].toObject();
    // Without components, the result has no bytes at all, instead of the text "{}".
    return components.isEmpty() ? QByteArray() : QJsonDocument(components).toJson(QJsonDocument::Compact);
}

// The key names a list at the root, such as "groups" or "subGroups". A missing list gives no
// groups.
AppMgr::EntryGroups Catalogue::groups(const char* key, const QString& scene) const
{
    return groupsOf<KAppCommonEntryGroup>(m_document[key], scene, [](auto& group, const QJsonObject& record) {
        for (const QJsonValue& entry : record["entries"].toArray())
            group.appendAppEntry(entryOf(entry.toObject()));
    });
}

AppMgr::DeltaGroups Catalogue::changes(const QString& scene) const
{
    return groupsOf<KAppDeltaGroup>(m_document["changes"], scene, [](auto& group, const QJsonObject& record) {
        for (const QJsonValue& delta : record["deltas"].toArray())
            group.appendDelta(deltaOf(delta.toObject()));
    });
}
