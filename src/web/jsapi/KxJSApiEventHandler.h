#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// Handles "common.event", with which a page listens to events that the program sends. Each page gets only its
// own events. See KxWebViewAsynJSObject::eventHandler().
//
// To listen to "notes.saved", a page calls "common.event.addEventListener" with the parameters
// {eventName: 'notes.saved', callbackName: 'saved'}. The program then calls the page's function saved() with
//
//     calls.eventHandler()->broadcastEventToCurrentWebview("notes.saved", text);
class CORVANE_EXPORT KxJSApiEventHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiEventHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiEventHandler() override;

    // Adds a listener for the page in the view. Used by hosts; pages call the slot of this name.
    void addEventListener(const QString& eventName, const QString& callbackName, bool isBase64);
    // Sends an event to the page's listeners. By convention, `data` is a JSON object.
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

// Sends an event to the handler's page, if there is one. Pages of other sites get it without private data.
CORVANE_EXPORT void tellPage(const KxWebViewJSApiHandler& handler, const QString& event, const QString& text);

} // namespace corvane
