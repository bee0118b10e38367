#pragma once

#include "apps/centre/KAppCommonEntry.h"
#include "plugins/apps/IKAppMgr.h"

#include <QJsonObject>

// What apps there are and how they are presented, as the server says it:
//
//     {"apps": [{"appId": "sums", "plugin": "appsums", "name": "Sums", "description": "Adds columns up",
//                "version": "1.0", "entryDll": "libappsums.so", "category": "tools", "scenes": ["home"],
//                "icon": "https://...svg", "schemes": [{"id": 7, "action": "new", "key": "blank"}]}],
//      "categories": [{"id": "tools", "name": "Tools"}], "navigation": ["tools"], "recommended": ["sums"],
//      "topics": [{"id": "week", "name": "This week", "pages": ["home"], "apps": ["sums"]}],
//      "groups": [{"id": 1, "name": "Start", "scene": "home", "entries": [{"entryId": 3, "appId": "sums"}]}],
//      "subGroups": [...], "changes": [...], "components": {"extends": {...}}}
//
// Everything but the apps' ids may be missing. An app's plug-in has its id unless it is named.
class Catalogue
{
public:
    explicit Catalogue(const QByteArray& json = {});

    bool isEmpty() const { return m_apps.isEmpty(); }

    QStringList appIds() const { return m_appIds; }
    QJsonObject app(const QString& appId) const { return m_apps.value(appId); }
    QStringList appsOfScene(const QString& scene) const;
    // Those whose name or description has every word, in one category or in all.
    QStringList find(const QString& text, const QString& category) const;
    // Empty unless the app has the action or the id.
    QJsonObject scheme(const QString& appId, const QString& action) const;
    QJsonObject scheme(const QString& appId, qint64 schemeId) const;

    QStringList scenes() const;
    QStringList categories() const;
    QMap<QString, QString> categoryNames() const;
    QStringList strings(const char* key) const;
    QStringList topicsOfPage(const QString& page) const;
    QVariant topicValue(const QString& topicId, AppMgr::TopicInfoKeyType key) const;
    QByteArray components() const;

    AppMgr::EntryGroups groups(const char* key, const QString& scene) const;
    AppMgr::DeltaGroups changes(const QString& scene) const;

private:
    QJsonObject m_document;
    QStringList m_appIds;
    QHash<QString, QJsonObject> m_apps;
};
