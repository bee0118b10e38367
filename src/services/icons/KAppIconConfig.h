#pragma once

#include "services/domains/KConfigModel.h"

// The picture that one address of an application's icon gives: fetched once, then kept for as long as the
// icon names that address. The icon's engine owns it.
class KAppIconConfig : public KConfigModel
{
    Q_OBJECT

public:
    // The kept file gets the name. The local one is used when there is neither that nor an answer.
    KAppIconConfig(const QString& name, const QString& localFilePath, const QString& serverUrl,
                   QObject* parent);

    // The folder of all kept pictures.
    static QString cacheFolder();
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
