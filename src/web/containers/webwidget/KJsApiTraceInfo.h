#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>

class KxWebViewContainer;

// Reports how each load of a web view ended and how long its steps took. Owned by the widget that shows the
// view.
class CORVANE_EXPORT KJsApiTraceInfo : public QObject
{
public:
    KJsApiTraceInfo(KxWebViewContainer* container, const QString& viewId, QObject* parent);
    ~KJsApiTraceInfo() override;

    void onLoadFinished();
    void onLoadTimeout();
    void onLoadError(const QString& url, int errorCode, const QString& errorText);

private:
    enum Type { Success, Timeout, Error };

    void report(Type type, const QString& url = {}, int errorCode = 0, const QString& errorText = {});

    const QPointer<KxWebViewContainer> m_container;
    const QString m_viewId;
};
