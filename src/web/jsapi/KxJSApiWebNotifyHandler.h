#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

class QColor;

// Handles "common.webnotify", with which a page notifies its host of its own state.
class CORVANE_EXPORT KxJSApiWebNotifyHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    virtual void notify(KxWebViewJSContext& context);

Q_SIGNALS:
    // Emitted when the page shows a modal layer, and when the last one is closed. The host should cover its
    // window with maskColor, which is invalid if the page hasn't passed a valid colour.
    void modalStatusNotified(bool modal, const QColor& maskColor);

private:
    bool routeNotify(const QString& name, const QVariantMap& data);
    bool parseModalStatus(const QVariantMap& data, bool& modal, QColor& maskColor) const;
};
