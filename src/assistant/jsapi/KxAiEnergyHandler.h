#pragma once

#include "services/account/AccountRecords.h"
#include "services/account/PrivilegeHandlers.h"
#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// "common.aienergy": the user's AI points, for the suite's own pages: how many are left, what a page is to
// say about it, and where more can be had. Listeners of "notityShowConsumeTip" hear of every change. What is
// said once to a user is kept with the user's settings.
class CORVANE_EXPORT KxAiEnergyHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxAiEnergyHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxAiEnergyHandler() override;

public Q_SLOTS:
    virtual void getOrRinConfig(KxWebViewJSContext& context);
    virtual void openCustomConfigDialog(KxWebViewJSContext& context);
    virtual void updatePrivilegeInfo(KxWebViewJSContext& context);
    virtual void addEventListener(KxWebViewJSContext& context);
    virtual void removeEventListener(KxWebViewJSContext& context);

private:
    // Whom an answer is for: the page that asked, or all who listen.
    enum class Mode { Query, Notify };
    struct Points;

    void onNotifyShowConsumeTip();
    bool parseCallArgs(KxWebViewJSContext& context, QVariantMap& parameters);
    void queryPrivileges(Mode mode);
    void publishPrivilegeResult(const QVariantMap& result, Mode mode);

    void onOrRinConfigReceived(OrRinStatus status, const QList<QJsonObject>& configurations);
    void onPrivilegesReceived(Mode mode, const QMap<QString, kacctoutsdk::_PrivilegeInfo>& privileges);
    bool isWidgetShown(const QMap<QString, kacctoutsdk::_PrivilegeInfo>& privileges) const;
    Points takePoints(const kacctoutsdk::_PrivilegeInfo& record);
    void resetNotices(const Points& points) const;
    void addNotice(const Points& points, QVariantMap& result) const;
    void addHoverTip(QVariantMap& result) const;

    void openPayDialog();
    void openConfiguredDialog(const QVariantMap& configuration, const QString& dialogName);
    void publishCollectInfo(QVariantMap record);
    void fillCollectInfo(QVariantMap& record) const;

    struct Private;
    const std::unique_ptr<Private> d;
};
