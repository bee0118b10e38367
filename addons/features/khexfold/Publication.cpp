/*
 * Writes one project to the shared storage in three groups: the data of its nodes, the selections
 * of modules for known attributes, and the IDs of groups by key. doRun() first checks without the
 * lock whether anything is to be done, then takes the lock, checks again and replaces the groups
 * in one call. The task works on its own copies, so later changes in the program don't affect it.
 */
#include "Publication.h"

#include "platform/krt/kcc.h"
#include "services/remoteconfig/KHexfoldModuleNode.h"
#include "services/remoteconfig/KHexfoldSharedData.h"
#include "services/remoteconfig/khexfoldreader.h"

#include <QDateTime>
#include <QJsonArray>
#include <QJsonDocument>

namespace reader = corvane::khexfoldreader;

namespace {

constexpr int PatienceMilliseconds = 10000;
// How long a selection is valid for programs that get no newer one, in milliseconds.
constexpr qint64 ChoiceLife = qint64(60) * 24 * 60 * 60 * 1000;

QString toText(const QJsonObject& object)
{
    return QString::fromUtf8(QJsonDocument(object).toJson(QJsonDocument::Compact));
}

QString toText(const QStringList& list)
{
    return QString::fromUtf8(QJsonDocument(QJsonArray::fromStringList(list)).toJson(QJsonDocument::Compact));
}

QString attributesOf(const FeatureDocument::Node& node)
{
    // For a module, "is_filtered" means that it has conditions. Only such modules can appear in
    // the lists from choices().
    QJsonObject attributes = {{"name", node.name},
                              {"effective_time", node.effectiveTime},
                              {"expire_time", node.expireTime},
                              {"is_group", node.isGroup},
                              {"is_filtered", !node.conditions.isEmpty()}};
    if (node.isGroup) {
        attributes["sub_module_groups"] = QJsonArray::fromStringList(node.groups);
        attributes["sub_modules"] = QJsonArray::fromStringList(node.modules);
    }
    return toText(attributes);
}

} // namespace

// The parameter `document` is moved from first, so m_project is read through m_document, which
// must stay declared before it.
Publication::Publication(std::shared_ptr<const FeatureDocument> document, qint64 projectId,
                         const QVariantMap& attributes, const QString& hash, std::function<void()> finished)
    : m_document(std::move(document))
    , m_projectId(projectId)
    , m_project(m_document->project(projectId))
    , m_attributes(attributes)
    , m_hash(hash)
    , m_finished(std::move(finished))
    , m_group(reader::groupPrefix(projectId))
{}

void Publication::doRun()
{
    // A project that the server has removed is replaced by an empty one.
    const bool isEmpty = m_project.nodes.isEmpty() && !reader::hasLocalData(m_projectId);
    if (isEmpty || m_group.isEmpty() || isCurrent())
        return;
    // Readers use the old data until it is replaced in one step.
    KHexfoldSharedData others(QString::number(m_projectId));
    // If another program holds the lock for longer than 10 seconds, nothing is written.
    if (!others.lock(PatienceMilliseconds))
        return;
    others.setUpdateIds(0, {});
    // Another program may have published the same content while this one waited for the lock.
    if (!isCurrent())
        replace();
    others.unlock();
}

bool Publication::isCurrent() const
{
    const qint64 end = reader::readValue(m_group + "_ids", "expiration/" + m_hash).toLongLong();
    // The selection must last for more than half of ChoiceLife. One written now ends in 60 days,
    // counts as current for about 30 and is then renewed. If there is none for these attributes,
    // its end reads as 0 and the project is written again.
    return reader::readValue(m_group + "_data", "config/source").toString() == m_project.digest &&
           end > QDateTime::currentMSecsSinceEpoch() + ChoiceLife / 2;
}

void Publication::replace() const
{
    QVariantMap keys;
    for (auto group = m_project.groupsByKey.begin(); group != m_project.groupsByKey.end(); ++group)
        keys[group.key()] = *group;
    krt::kcc::replaceProject(
        m_group, {{m_group + "_data", data()}, {m_group + "_ids", choices()}, {m_group + "_id_key", keys}});
}

QVariantMap Publication::data() const
{
    QVariantMap values = {{"config/source", m_project.digest}};
    // Without a version, the project has no data for readers.
    if (!m_project.nodes.isEmpty())
        values["config/ver"] = reader::dataVersion(m_projectId) + 1;
    for (auto node = m_project.nodes.begin(); node != m_project.nodes.end(); ++node) {
        // Kept in variables because the digest must be made from the same texts that are stored.
        const QString attributes = attributesOf(*node);
        const QString value = toText(node->values);
        values[node.key() + "/attrs"] = attributes;
        values[node.key() + "/value"] = value;
        values[node.key() + "/md5"] = corvane::moduleDigest(node.key(), attributes, value);
    }
    for (auto text = m_project.translations.begin(); text != m_project.translations.end(); ++text) {
        // The placeholder "title" with the languages en_US and de_DE gives the list "i18n/title"
        // and the texts "en_US/title" and "de_DE/title".
        values["i18n/" + text.key()] = QStringList(text->keys());
        for (auto translation = text->begin(); translation != text->end(); ++translation)
            values[translation.key() + '/' + text.key()] = translation->toString();
    }
    return values;
}

// Returns the selections for these attributes and for all others that were used lately, so that every program
// has one.
QVariantMap Publication::choices() const
{
    const QString group = m_group + "_ids";
    const qint64 now = QDateTime::currentMSecsSinceEpoch();
    QVariantMap values;
    QStringList hashes;
    // Lists the modules whose conditions these attributes meet. Modules without conditions are
    // left out, as they don't depend on attributes. Times aren't tested, so a module can be listed
    // before it begins; its times are in "attrs".
    const auto choose = [&](const QString& hash, const QVariantMap& attributes, qint64 end) {
        QStringList ids;
        for (auto node = m_project.nodes.begin(); node != m_project.nodes.end(); ++node) {
            if (!node->isGroup && !node->conditions.isEmpty() && FeatureDocument::isFor(*node, attributes))
                ids << node.key();
        }
        hashes << hash;
        values["ids/" + hash] = toText(ids);
        values["expiration/" + hash] = end;
        values["filters/" + hash] = attributes;
    };
    // Only the selection of this program gets a new end. The others are worked out again for the
    // new configuration but keep their end, so those that no program renews run out.
    choose(m_hash, m_attributes, now + ChoiceLife);
    for (const QString& hash : reader::readValue(group, "hashes").toStringList()) {
        const qint64 end = reader::readValue(group, "expiration/" + hash).toLongLong();
        // Skips this program's own hash, whose new end would be overwritten by the old one, and
        // drops selections that have ended.
        if (hash != m_hash && end > now)
            choose(hash, reader::readValue(group, "filters/" + hash).toMap(), end);
    }
    // The next publication finds the other selections through this list.
    values["hashes"] = hashes;
    return values;
}
