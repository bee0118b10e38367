/*
 * Turns the JSON text into maps of projects and nodes, and builds from them the tree of data for
 * one set of attributes. The constructor does all the parsing; the other methods only read the
 * maps. data() lets a Builder descend from the requested node, which asks isFor() about modules
 * and notes when the next one begins. Wrong or absent JSON fields turn into empty values or
 * defaults instead of errors.
 */
#include "FeatureDocument.h"

#include "platform/krt/info.h"
#include "runtime/KxLoggerLite.h"
#include "services/remoteconfig/KHexfoldDataImpl.h"
#include "services/remoteconfig/TesselValues.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QJsonArray>
#include <QJsonDocument>
#include <QSet>

#include <algorithm>
#include <limits>

namespace {

constexpr qint64 Never = 253402300799; // the end of the year 9999; JSON can't store the largest numbers

// IDs can be numbers or strings in the JSON: both 101 and "101" become "101", the form of the keys
// in Project::nodes.
QStringList ids(const QJsonValue& list)
{
    QStringList result;
    for (const QJsonValue& id : list.toArray())
        result << id.toVariant().toString();
    return result;
}

FeatureDocument::Node node(const QJsonObject& json, bool isGroup)
{
    FeatureDocument::Node node;
    node.name = json["name"].toString();
    node.isGroup = isGroup;
    node.effectiveTime = json["from"].toVariant().toLongLong();
    // A missing "from" becomes 0 and lies in the past. The same 0 for a missing "until" would mean
    // that the module has expired, so it gets a default of its own.
    node.expireTime = json.contains("until") ? json["until"].toVariant().toLongLong() : Never;
    node.conditions = json["for"].toObject();
    node.values = json["values"].toObject();
    node.groups = ids(json["groups"]);
    node.modules = ids(json["modules"]);
    return node;
}

bool isBetween(const QString& version, const QJsonObject& range)
{
    using krt::info::versionCompare;
    // A missing end sets no limit. With "from" 6.0 and "until" 7.0, version 6.0 is accepted and
    // 7.0 is not.
    return (!range.contains("from") || versionCompare(version, range["from"].toString()) >= 0) &&
           (!range.contains("until") || versionCompare(version, range["until"].toString()) < 0);
}

// Collects the data under one node. A group that contains itself is skipped.
class Builder
{
public:
    Builder(const FeatureDocument::Project& project, const QVariantMap& attributes)
        : m_project(project)
        , m_attributes(attributes)
    {}

    QSharedPointer<KTesselData> build(const QString& id)
    {
        const auto node = m_project.nodes.constFind(id);
        if (isTooLarge() || node == m_project.nodes.constEnd() || m_open.contains(id) || !counts(*node))
            return {};
        // Counts the nodes of the whole tree, not its depth. A group that several groups share is
        // built and counted once for each of them.
        ++m_parts;
        KTesselValueMap values;
        jsonObjectToTesselValues(node->values, &values);
        const auto data = QSharedPointer<KHexfoldDataImpl>::create(
            id.toLongLong(), node->name, node->effectiveTime, node->expireTime, values, node->isGroup);
        // m_open holds the IDs on the path from the root to this node. The ID is removed after the
        // children, so that the same group can still appear in another branch.
        m_open << id;
        for (const QString& child : node->groups + node->modules)
            data->addChild(build(child));
        m_open.remove(id);
        return data;
    }

    bool isTooLarge() const { return m_parts >= KHexfoldDataImpl::MostParts; }

    qint64 nextBeginning = std::numeric_limits<qint64>::max();

private:
    bool counts(const FeatureDocument::Node& node)
    {
        if (node.isGroup)
            return true;
        const qint64 now = QDateTime::currentSecsSinceEpoch();
        // Noted before the conditions are tested, so the time can belong to a module that these
        // attributes exclude.
        if (now < node.effectiveTime)
            nextBeginning = std::min(nextBeginning, node.effectiveTime);
        return now >= node.effectiveTime && now <= node.expireTime &&
               FeatureDocument::isFor(node, m_attributes);
    }

    const FeatureDocument::Project& m_project;
    const QVariantMap& m_attributes;
    QSet<QString> m_open;
    int m_parts = 0;
};

} // namespace

FeatureDocument::FeatureDocument(const QByteArray& json)
{
    // Text that can't be parsed gives an empty object and so no "projects", which leaves m_isWhole
    // false; {"projects": {}} makes it true.
    const QJsonValue all = QJsonDocument::fromJson(json).object()["projects"];
    m_isWhole = all.isObject();
    const QJsonObject projects = all.toObject();
    for (auto each = projects.begin(); each != projects.end(); ++each) {
        const QJsonObject content = each->toObject();
        Project& project = m_projects[each.key().toLongLong()];
        const QJsonObject modules = content["modules"].toObject();
        for (auto module = modules.begin(); module != modules.end(); ++module)
            project.nodes[module.key()] = node(module->toObject(), false);
        const QJsonObject groups = content["groups"].toObject();
        for (auto group = groups.begin(); group != groups.end(); ++group) {
            const QJsonObject description = group->toObject();
            project.nodes[group.key()] = node(description, true);
            if (description.contains("key"))
                project.groupsByKey[description["key"].toString()] = group.key().toLongLong();
        }
        const QJsonObject translations = content["translations"].toObject();
        for (auto text = translations.begin(); text != translations.end(); ++text)
            project.translations[text.key()] = text->toObject().toVariantMap();
        // QJsonObject sorts its keys, so the digest doesn't depend on spaces or the order of keys
        // in the server's text.
        const QByteArray whole = QJsonDocument(content).toJson(QJsonDocument::Compact);
        project.digest =
            QString::fromLatin1(QCryptographicHash::hash(whole, QCryptographicHash::Sha256).toHex());
    }
}

FeatureDocument::Data FeatureDocument::data(qint64 projectId, qint64 id, const QVariantMap& attributes) const
{
    const Project found = project(projectId);
    Builder builder(found, attributes);
    const auto tree = builder.build(QString::number(id));
    if (builder.isTooLarge()) {
        KxLoggerLite::writeWarning(
            "remote configuration",
            QString("project %1, module %2 contains too many modules and groups").arg(projectId).arg(id));
        return {nullptr, builder.nextBeginning};
    }
    return {tree, builder.nextBeginning};
}

bool FeatureDocument::isFor(const Node& module, const QVariantMap& attributes)
{
    for (auto condition = module.conditions.begin(); condition != module.conditions.end(); ++condition) {
        const QString value = attributes.value(condition.key()).toString();
        // Anything but an object is treated as a list, and only strings in it can match:
        // ["laptop"] holds for "laptop", while a bare "laptop" yields an empty array and never
        // holds.
        const bool holds = condition->isObject() ? isBetween(value, condition->toObject())
                                                 : condition->toArray().contains(value);
        if (!holds)
            return false;
    }
    return true;
}
