#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// Handles "common.globalevent", with which the suite's own pages send events to all listening pages of this
// process, including the sender.
class CORVANE_EXPORT KxJSApiGlobalEventHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiGlobalEventHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiGlobalEventHandler() override;

    // Sends an event from native code. It arrives on a later turn of the event loop.
    void notifyAll(const QString& eventName, const QString& data);
    void clearEvents();
    // Removes all listeners of the page and stops receiving events.
    void reset();

public Q_SLOTS:
    virtual void notifyAll(KxWebViewJSContext& context);
    virtual void addListener(KxWebViewJSContext& context);
    virtual void removeListener(KxWebViewJSContext& context);

private Q_SLOTS:
    void onNotify(const QString& eventName, const QString& data);

private:
    void _addEventListener(const QString& eventName, const QString& callbackName, bool isBase64);
    void _removeEventListener(const QString& eventName, const QString& callbackName);

    struct Private;
    const std::unique_ptr<Private> d;
};
