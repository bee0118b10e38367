#pragma once

#include "plugins/apps/KAppObj.h"
#include "plugins/manager/KPluginDependLoader.h"

#include <QJsonObject>

// An app is a plug-in, so only what its maker has signed is loaded, with what it needs.
class App : public KAppObj
{
    Q_OBJECT

public:
    App(const QString& appId, QObject* parent);

    // What the catalogue says of it now; nothing when it has gone.
    void describe(const QJsonObject& record);

    void load(bool force, bool localOnly) override;
    bool cancelLoad() override;
    bool isLoaded() override;
    bool isLoading() override { return m_isLoading; }
    bool isDownloaded() override;
    bool isExist() override { return isDownloaded(); }
    bool isValid() override;
    QString appId() const override { return m_appId; }
    QVariant getProp(const char* name, const QVariant& defaultValue) const override;
    QString appFilePath() const override;
    const AppMgr::AppInfo& appInfo() const override { return m_info; }
    bool run(const KAppContext& context) override;

private:
    QString pluginName() const;
    void onLoaded();
    void onFailed();
    QString folder() const;

    const QString m_appId;
    QJsonObject m_record;
    AppMgr::AppInfo m_info;
    std::unique_ptr<KPluginDependLoader> m_loader;
    bool m_isLoading = false;
    bool m_isCanceled = false;
};
