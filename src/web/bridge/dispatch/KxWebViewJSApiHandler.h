#pragma once

#include "platform/Export.h"
#include "web/bridge/dispatch/KxWebViewSecurityLevel.h"

#include <QObject>
#include <QPair>
#include <QVariant>

#include <memory>

class KxWebViewAsynJSObject;
class KxWebViewJSContext;
class KxWebViewJsApiRunner;

// Answers what pages call in one namespace ("common.account"): each of its slots that takes nothing but a
// KxWebViewJSContext& is a method of that name. It writes its answer into the context; one that answers later
// leaves the context alone, keeps a copy and hands that to KxWebViewAsynJSObject::publishResult(). A handler
// owns those that are registered below it. GUI thread.
//
// With the property "dispatchMethod" the slot of that name gets all calls that no other slot answers, with
// the method's name in the context's property "method".
class CORVANE_EXPORT KxWebViewJSApiHandler : public QObject
{
    Q_OBJECT

public:
    KxWebViewJSApiHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxWebViewJSApiHandler() override;

    // Registers what stands below this handler, when that is first needed.
    virtual void initHandlers();
    // Takes the handler over. The one that had the name is deleted.
    virtual void setHandler(const QString& name, KxWebViewJSApiHandler* handler);
    // The handler with the longest name that the method's begins with, up to a dot; else an empty name and
    // null.
    virtual QPair<QString, KxWebViewJSApiHandler*> findHandler(const QString& method);
    virtual bool isHandlersValid() const;

    // The object that the page talks to; null once it is gone.
    KxWebViewAsynJSObject* jsObject() const;
    void setJsObject(KxWebViewAsynJSObject* jsObject);
    // The page's web view, or null.
    KxWebViewJsApiRunner* container() const;

    // Whether pages are told of calls without parameters: only for their developers.
    void enableJsAlert(bool enable);
    bool isJsAlertEnable() const;
    void jsAlert(const QString& message);

    // The request's "params".
    QVariantMap parseContextArgs(KxWebViewJSContext& context, bool warnIfEmpty);

protected Q_SLOTS:
    void disableGlobalInfoCollect(KxWebViewJSContext& context);

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
