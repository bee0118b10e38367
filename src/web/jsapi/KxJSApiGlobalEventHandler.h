#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// "common.globalevent": events that every page of this process hears which waits for them, its sender's too.
// For the suite's own pages.
class CORVANE_EXPORT KxJSApiGlobalEventHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiGlobalEventHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiGlobalEventHandler() override;

    // For native senders. It arrives on a later turn of the event loop.
    void notifyAll(const QString& eventName, const QString& data);
    void clearEvents();
    // The same, and hears of nothing any more.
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
