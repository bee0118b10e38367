#pragma once

#include "platform/Export.h"
#include "services/domains/appconfig/KConfigModel.h"

// An image of an app's icon. It is downloaded once, and cached until the icon gets another address. Owned by
// the icon's engine.
class KAppIconConfig : public KConfigModel
{
    Q_OBJECT

public:
    // `name` is the name of the cached file. The file at localFilePath is used if there is neither a cached
    // file nor a response.
    KAppIconConfig(const QString& name, const QString& localFilePath, const QString& serverUrl,
                   QObject* parent);

    // Returns the folder with all cached images.
    CORVANE_PART_EXPORT static QString cacheFolder();
    static QString cacheFilePath(const QString& name);

protected:
    QString type() override { return "icon"; }
    QString localFilePath() override { return m_localFilePath; }
    QString cacheFilePath() override { return cacheFilePath(m_name); }
    ServerParam serverParam() override;
    int cacheValidityMinute() override;
    QByteArray extractDataFromServerData(const QByteArray& body) override;
    KGetCacheTask* createGetCacheTask() override;
    KUpdateCacheTask* createUpdateCacheTask(bool flag) override;
    void checkHasUpdateOnServer() override;

private:
    const QString m_name;
    const QString m_localFilePath;
    const QString m_serverUrl;
};
