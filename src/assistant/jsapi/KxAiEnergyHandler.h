#pragma once

#include "services/account/AccountRecords.h"
#include "services/account/privileges/PrivilegeHandlers.h"
#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// Handles "common.aienergy", which gives the suite's own pages access to the user's AI points: how many are
// left, what a page should show about them, and where to get more. Listeners of "notityShowConsumeTip" are
// notified of every change. Messages that are shown only once are remembered in the user's settings.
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
    // Whether a response is for the page that requested it or for all listeners.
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
