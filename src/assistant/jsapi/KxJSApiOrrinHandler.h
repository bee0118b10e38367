#pragma once

#include "services/account/privileges/PrivilegeHandlers.h"
#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

namespace corvane {
struct PageCallback;
}

// Handles "common.orrin". Returns the configurations for places in the user interface, which pages request by
// ad code, and reports that users have seen or clicked them.
class CORVANE_EXPORT KxJSApiOrrinHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiOrrinHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiOrrinHandler() override;

public Q_SLOTS:
    virtual void get(KxWebViewJSContext& context);
    virtual void showCollect(KxWebViewJSContext& context);
    virtual void clickCollect(KxWebViewJSContext& context);
    virtual void getOrRinConfigAsync(KxWebViewJSContext& context);
    virtual void getInsufficientOrRinConfig(KxWebViewJSContext& context);
    virtual void createOrRinInfoDialog(KxWebViewJSContext& context);
    virtual void openOrRinInfoDialog(KxWebViewJSContext& context);
    // Called by the service, which finds the slot by its name.
    void onInsufficientWebCallback(int value);

private:
    void publishGetResult(const corvane::PageCallback& callback, int code, const QString& message,
                          const QMap<QString, QJsonObject>& results);
    void publishConfig(const corvane::PageCallback& callback, OrRinStatus status,
                       const QList<QJsonObject>& configurations);
    void showInformation(KxWebViewJSContext& context, void (*show)(const QJsonObject& information));

    const std::unique_ptr<corvane::PageCallback> m_insufficientCallback;
};
