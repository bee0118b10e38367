#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

class KxWebViewJSContext;
class KxWebViewJsApiRunner;

// The object that the page of one web view calls. Subclasses add slots that take a KxWebViewJSContext&, whose
// result is sent when the slot returns. Requests have the same form as for KxWebViewAsynJSObject, but the
// page's callback always gets an object, never Base64. Doesn't own the view.
class CORVANE_EXPORT KxWebViewJSObject : public QObject
{
    Q_OBJECT

public:
    KxWebViewJSObject(QObject* parent, KxWebViewJsApiRunner* webView);
    ~KxWebViewJSObject() override;

    virtual void setWebViewContainer(KxWebViewJsApiRunner* webView);
    // Calls a slot and sends its result. The slot can delete this object.
    virtual void doCallFunction(const QString& method, KxWebViewJSContext& context);
    // Sends the context's result to the page, unless the view now shows another site.
    void publishResult(const KxWebViewJSContext& context);

public Q_SLOTS:
    // Called by the engine for each request of the page.
    void jsAsynCall(const QString& request);
    virtual void fromJSAsynCall(const QString& request);
    virtual void fromJSAsynCallBase64(const QString& request);
    // Calls a function of the page. `result` must be JSON.
    virtual void callbackToJS(const QString& callback, const QString& result);

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
