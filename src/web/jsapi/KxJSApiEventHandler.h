#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// "common.event": a page names functions that wait for events, and native code tells it by event of whatever
// it wasn't asked for. Each page hears its own events only; see KxWebViewAsynJSObject::eventHandler().
//
// A page that waits for "notes.saved" calls "common.event.addEventListener" with the parameters
// {eventName: 'notes.saved', callbackName: 'saved'}. The program then calls the page's function saved() with
//
//     calls.eventHandler()->broadcastEventToCurrentWebview("notes.saved", text);
class CORVANE_EXPORT KxJSApiEventHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiEventHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiEventHandler() override;

    // For hosts that do it for the page that is shown.
    void addEventListener(const QString& eventName, const QString& callbackName, bool isBase64);
    // Listeners get the text alone; by convention it is a JSON object.
    virtual void broadcastEventToCurrentWebview(const QString& eventName, const QString& data);
    void clearEvents();

public Q_SLOTS:
    virtual void addEventListener(KxWebViewJSContext& context);
    virtual void removeEventListener(KxWebViewJSContext& context);
    virtual void removeEventListenerByCallbackName(KxWebViewJSContext& context);
    virtual void broadcastEvent(KxWebViewJSContext& context);

private:
    struct Private;
    const std::unique_ptr<Private> d;
};

namespace corvane {

// Tells the handler's page of an event, as long as there is one.
CORVANE_EXPORT void tellPage(const KxWebViewJSApiHandler& handler, const QString& event, const QString& text);

} // namespace corvane
