#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

class KxWebViewJSContext;
class KxWebViewJsApiRunner;

// Answers one web view's page at once, with slots of its own that take a KxWebViewJSContext&. Subclasses add
// them. Requests are those of KxWebViewAsynJSObject, but the page's callback always gets an object, and never
// Base64. It isn't the owner of the view.
class CORVANE_EXPORT KxWebViewJSObject : public QObject
{
    Q_OBJECT

public:
    KxWebViewJSObject(QObject* parent, KxWebViewJsApiRunner* webView);
    ~KxWebViewJSObject() override;

    virtual void setWebViewContainer(KxWebViewJsApiRunner* webView);
    // Calls a slot and sends the answer, whatever the slot did. The slot may delete this object.
    virtual void doCallFunction(const QString& method, KxWebViewJSContext& context);
    // Not to another site's page than the one that asked.
    void publishResult(const KxWebViewJSContext& context);

public Q_SLOTS:
    // What the engine calls for a page.
    void jsAsynCall(const QString& request);
    virtual void fromJSAsynCall(const QString& request);
    virtual void fromJSAsynCallBase64(const QString& request);
    // Calls a function of the page with what the JSON text says.
    virtual void callbackToJS(const QString& callback, const QString& result);

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
