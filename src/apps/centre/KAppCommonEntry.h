#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QStringList>
#include <QVariantMap>

// What the catalogue says of one entry of a group, such as a command in a pane. The app manager fills it and
// shares it.
class CORVANE_EXPORT KAppCommonEntry
{
public:
    // The catalogue's own numbers.
    enum EntryType : int { DefaultEntry = 0 };
    enum SizeType : int { DefaultSize = 0 };

    virtual ~KAppCommonEntry() = default;

    void setAttrMap(const QVariantMap& attributes);
    // Addresses of icons. Each becomes an icon of the app manager, whose name the property of the same key
    // has.
    void setIconMap(const QVariantMap& icons);

    // An icon's name, else what "extra" says, else the attribute at a path such as "group.x".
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
    // The app's id, and the scheme's key where there is one: "calc&s1". It is settled once the catalogue is
    // there.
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
