#pragma once

#include "apps/centre/KAppAbstractLoader.h"
#include "plugins/apps/KAppObj.h"

#include <QPair>
#include <QPointer>

#include <optional>

// Has an app of the catalogue fetched, once the catalogue is there.
class CORVANE_EXPORT KAppLoader : public KAppAbstractLoader
{
    Q_OBJECT

public:
    explicit KAppLoader(QObject* parent = nullptr);

    void setAppId(const QString& appId) override;
    void setAppObj(KAppObj* app);
    // Of the requests that come before the catalogue, the first one counts.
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
    QString m_appId;
    QPointer<KAppObj> m_app;
    std::optional<QPair<bool, bool>> m_pending;
};
