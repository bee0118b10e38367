#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

class QColor;

// "common.webnotify": a page tells the window around it of its own state.
class CORVANE_EXPORT KxJSApiWebNotifyHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    virtual void notify(KxWebViewJSContext& context);

Q_SIGNALS:
    // The page lies below a modal layer of its own, or no longer does. What is around it should be covered
    // with the colour, which is invalid when the page wrote none that can be read.
    void modalStatusNotified(bool modal, const QColor& maskColor);

private:
    bool routeNotify(const QString& name, const QVariantMap& data);
    bool parseModalStatus(const QVariantMap& data, bool& modal, QColor& maskColor) const;
};
