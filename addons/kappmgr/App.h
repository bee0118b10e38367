#pragma once

#include "plugins/apps/KAppObj.h"
#include "plugins/manager/KPluginDependLoader.h"

#include <QJsonObject>

// An app of the catalogue. It is a plug-in, so it is only loaded, with its dependencies, if its maker has
// signed it.
class App : public KAppObj
{
    Q_OBJECT

public:
    App(const QString& appId, QObject* parent);

    // Updates the app from its record in the catalogue. If the record is empty, the app was removed.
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
