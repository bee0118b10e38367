#pragma once

#include "services/remoteconfig/KTesselData.h"

#include <QJsonObject>
#include <QVariantMap>

// The remote configuration as its server gives it, a JSON document:
//   {"projects": {"60": {
//     "modules": {"101": {"name": "Cloud sync", "values": {"visible": true}, "from": 1700000000, "until":
//     1900000000,
//                         "for": {"device_type": ["laptop"], "version": {"from": "6.0", "until": "7.0"}}}},
//     "groups": {"100": {"name": "Cloud", "modules": [101], "groups": [], "values": {}, "key": "cloud"}},
//     "translations": {"title": {"en_US": "Cloud", "de_DE": "Wolke"}}}}}
// Times are seconds since 1970; without them a module counts always. All that stands under "for" has to hold:
// one of some texts, or a version from the first up to below the second.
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
        QMap<QString, Node> nodes; // by id
        QMap<QString, qint64> groupsByKey;
        QMap<QString, QVariantMap> translations; // placeholder, language, text
        QString digest;                          // of all of it
    };

    FeatureDocument() = default;
    explicit FeatureDocument(const QByteArray& json);

    // Returns whether the text was a whole document, which may have no projects.
    bool isWhole() const { return m_isWhole; }
    Project project(qint64 id) const { return m_projects.value(id); }

    struct Data
    {
        QSharedPointer<KTesselData> tree; // null when there is none for these attributes now
        qint64 nextBeginning;             // when one more module of it begins
    };
    Data data(qint64 projectId, qint64 id, const QVariantMap& attributes) const;

    // Whether a module is for whom the attributes describe.
    static bool isFor(const Node& module, const QVariantMap& attributes);

private:
    bool m_isWhole = false;
    QMap<qint64, Project> m_projects;
};
