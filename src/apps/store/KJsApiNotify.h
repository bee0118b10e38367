#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QVariant>

class QWidget;

// The JavaScript object of one page of the store, as used by KLumioJsApiHost.
class CORVANE_EXPORT KJsApiNotify : public QObject
{
    Q_OBJECT

public:
    // Returns the widget that shows the page.
    virtual QWidget* hostWidget() = 0;
    // Returns the page's key. Pages with the same key get the same events.
    virtual QString apiKey() = 0;
    virtual void notifyEvent(const QString& event, const QVariant& data) = 0;
    // Calls a function of the page with `text` as its argument.
    virtual void callJsFunction(const QString& function, const QString& text) = 0;
};
