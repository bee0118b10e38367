#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QStringList>
#include <QVariantMap>

// An entry of a group in the catalogue, such as a command in a pane. Created by the app manager and shared
// with its callers.
class CORVANE_EXPORT KAppCommonEntry
{
public:
    // The type of the entry, as numbered by the catalogue.
    enum EntryType : int { DefaultEntry = 0 };
    // The size of the entry, as numbered by the catalogue.
    enum SizeType : int { DefaultSize = 0 };

    virtual ~KAppCommonEntry() = default;

    void setAttrMap(const QVariantMap& attributes);
    // Sets the addresses of the icons. Each becomes an icon of the app manager. getProp() returns its name
    // for the same key.
    void setIconMap(const QVariantMap& icons);

    // Returns the icon's name for the key, or else the value in "extra", or else the attribute at a path such
    // as "group.x".
    QVariant getProp(const QString& key) const;
    QString getStringProp(const QString& key) const;
    QStringList getPropKeys() const { return m_propKeys; }
    QStringList getIconUrlList(const QString& iconName) const;

    QString appId() const;
    QString cmdId() const;
    QString cmdType() const;
    QString appCmdObjId() const;
    QString qtSpyName() const;
    EntryType entryType() const;
    SizeType sizeType() const;
    qint64 schemeId() const;
    qint64 subGroupId() const;
    // Returns the app's ID, followed by the scheme's key if there is one: "calc&s1". The result doesn't
    // change after the catalogue has been loaded.
    QString entryId();

protected:
    QVariant getExtra(const QString& key) const;
    QString getEntryIconName(const QString& key) const;
    bool checkIsIconKey(const QString& key) const;
    QStringList getIconUrls(const QString& key) const;
    static QStringList convert2list(const QVariant& value);
    static QStringList parseAttrMap(const QVariantMap& attributes);
    void parsePropKeys();
    void processIcon(const QVariantMap& icons);
    void addIconUrl(const QString& iconName, const QStringList& urls) const;
    QString spliceSchemeIconName(const QString& first, const QString& second) const;

private:
    QString m_cachedEntryId;
    qint64 m_entryIdNum = 0;
    QVariantMap m_attrMap;
    QVariantMap m_iconMap;
    QStringList m_propKeys;
    QStringList m_iconKeys;
    QHash<QString, QString> m_iconNames;
    QHash<QString, QStringList> m_iconUrls;
};
