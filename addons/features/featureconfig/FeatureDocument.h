#pragma once

#include "services/remoteconfig/KTesselData.h"

#include <QJsonObject>
#include <QVariantMap>

// The remote configuration as the server returns it, a JSON document:
//   {"projects": {"60": {
//     "modules": {"101": {"name": "Cloud sync", "values": {"visible": true},
//                         "from": 1700000000, "until": 1900000000,
//                         "for": {"device_type": ["laptop"], "version": {"from": "6.0", "until": "7.0"}}}},
//     "groups": {"100": {"name": "Cloud", "modules": [101], "groups": [], "values": {}, "key": "cloud"}},
//     "translations": {"title": {"en_US": "Cloud", "de_DE": "Wolke"}}}}}
// Times are in seconds since 1970. A module without times always applies. All conditions in "for" must be
// met: a value must be one of the listed strings, and a version must be in the range, without its end.
class Q_DECL_EXPORT FeatureDocument
{
public:
    struct Node
    {
        QString name;
        bool isGroup = false;
        qint64 effectiveTime = 0;
        qint64 expireTime = 0;
        QJsonObject conditions;
        QJsonObject values;
        QStringList groups;
        QStringList modules;
    };
    struct Project
    {
        QMap<QString, Node> nodes; // keyed by ID
        QMap<QString, qint64> groupsByKey;
        QMap<QString, QVariantMap> translations; // keyed by placeholder and language
        QString digest;                          // identifies the whole content
    };

    FeatureDocument() = default;
    explicit FeatureDocument(const QByteArray& json);

    // Returns whether the text was a complete document. It can be without projects.
    bool isWhole() const { return m_isWhole; }
    Project project(qint64 id) const { return m_projects.value(id); }

    struct Data
    {
        QSharedPointer<KTesselData> tree; // null if the attributes have no data now
        qint64 nextBeginning;             // the time at which the next module begins to apply
    };
    Data data(qint64 projectId, qint64 id, const QVariantMap& attributes) const;

    // Returns whether the module applies to a user with these attributes.
    static bool isFor(const Node& module, const QVariantMap& attributes);

private:
    bool m_isWhole = false;
    QMap<qint64, Project> m_projects;
};
