#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QVariant>

class QWidget;

// The JavaScript object of one page of the store, as KLumioJsApiHost knows it.
class CORVANE_EXPORT KJsApiNotify : public QObject
{
    Q_OBJECT

public:
    // The widget that shows the page.
    virtual QWidget* hostWidget() = 0;
    // Pages with the same key hear the same events.
    virtual QString apiKey() = 0;
    virtual void notifyEvent(const QString& event, const QVariant& data) = 0;
    // Calls a function of the page with a text.
    virtual void callJsFunction(const QString& function, const QString& text) = 0;
};
