#pragma once

#include "plugins/apps/IKAppMgr.h"
#include "plugins/apps/KAppCommonEntry.h"

#include <QJsonObject>

// The apps and their presentation, as the server describes them:
//
//     {"apps": [{"appId": "sums", "plugin": "appsums", "name": "Sums", "description": "Adds columns up",
//                "version": "1.0", "entryDll": "libappsums.so", "category": "tools", "scenes": ["home"],
//                "icon": "https://...svg", "schemes": [{"id": 7, "action": "new", "key": "blank"}]}],
//      "categories": [{"id": "tools", "name": "Tools"}], "navigation": ["tools"], "recommended": ["sums"],
//      "topics": [{"id": "week", "name": "This week", "pages": ["home"], "apps": ["sums"]}],
//      "groups": [{"id": 1, "name": "Start", "scene": "home", "entries": [{"entryId": 3, "appId": "sums"}]}],
//      "subGroups": [...], "changes": [...], "components": {"extends": {...}}}
//
// Only the apps' IDs are required. If an app has no "plugin", its plug-in has the same ID.
class Catalogue
{
public:
    explicit Catalogue(const QByteArray& json = {});

    bool isEmpty() const { return m_apps.isEmpty(); }

    QStringList appIds() const { return m_appIds; }
    QJsonObject app(const QString& appId) const { return m_apps.value(appId); }
    QStringList appsOfScene(const QString& scene) const;
    // Returns the apps whose name or description contains all words of the text. If `category` is empty,
    // searches all categories.
    QStringList find(const QString& text, const QString& category) const;
    // Returns the app's scheme with this action or ID, or an empty object if there is none.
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
