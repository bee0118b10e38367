#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// "common.util": what pages need of the program and the machine beside their own matters. Functions stand in
// blocks by topic, each with a source file of its own (KxJSApiUtil<Topic>.cpp); what a topic remembers is in
// KxJSApiUtilPrivate.h.
class CORVANE_EXPORT KxJSApiUtilHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiUtilHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiUtilHandler() override;

public Q_SLOTS:
    // What there is to call, and which features the product has.
    virtual void getUtilApiVersion(KxWebViewJSContext& context);
    virtual void getBrowserInfo(KxWebViewJSContext& context);
    virtual void support(KxWebViewJSContext& context);
    virtual void isSupported(KxWebViewJSContext& context);
    virtual void querySupportInterface(KxWebViewJSContext& context);
    virtual void getFuncSwitchState(KxWebViewJSContext& context);
    virtual void getEntryControlStatus(KxWebViewJSContext& context);
    virtual void getEntryControlStatusList(KxWebViewJSContext& context);

private:
    // Whether the makers want to hear of pages that put or start programs on the machine.
    static bool isRiskReport();
    // Tells them, with the page's address.
    void reportRisk(const QString& function, const QString& file, QMap<QString, QString> more = {});

    struct Private;
    const std::unique_ptr<Private> d;
};
