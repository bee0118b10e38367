#pragma once

#include "apps/centre/KAppAbstractLoader.h"
#include "plugins/apps/KAppObj.h"

#include <QPair>
#include <QPointer>

#include <optional>

// Loads an app of the catalogue, as soon as the catalogue is available.
class CORVANE_EXPORT KAppLoader : public KAppAbstractLoader
{
    Q_OBJECT

public:
    explicit KAppLoader(QObject* parent = nullptr);

    void setAppId(const QString& appId) override;
    void setAppObj(KAppObj* app);
    // Loads the app. If the catalogue isn't available yet or lacks the app, waits for the catalogue's next
    // version. Only the first waiting request is stored.
    void load(bool force, bool localOnly) override;
    bool isFinished() const override;

protected:
    const QString& appId() const { return m_appId; }
    KAppObj* app() const;

protected Q_SLOTS:
    void onAppMgrLoadFinished();
    void onAppLoadingProgress(double part);
    virtual void onAppLoadSuccess();
    void onAppLoadFailed();
    void onAppLoadCanceled();

private:
    void updateCatalogue(bool force, bool localOnly);

    QString m_appId;
    QPointer<KAppObj> m_app;
    std::optional<QPair<bool, bool>> m_pending;
};
