#pragma once

#include "web/containers/commonjsapi/KxCommonJsApi.h"

class KxWebViewContainer;

// What the pages that KLumioCommonCefWebWidget shows talk to: they also say whether there is a close button,
// and have something for all pages that know of them.
class CORVANE_EXPORT KLumioCommonCefWebWidgetJsApi : public corvane::KxCommonJsApi
{
    Q_OBJECT

public:
    explicit KLumioCommonCefWebWidgetJsApi(KxWebViewContainer* webView);

Q_SIGNALS:
    void closeBtnVisible(bool isVisible);
    // A function, and its argument as JSON.
    void boardcastCustomMessage(const QString& msgProc, const QString& msgProcArgs);

public Q_SLOTS: // Called by pages
    void setCloseBtnVisible(KxWebViewJSContext& context);

protected:
    QWidget* widgetParent() override;
    corvane::KxCommonWebDialog* createNewUrlWidget(QWidget* parent, int width, int height, bool modal,
                                                   bool closeBtn) override;

private Q_SLOTS:
    void boardcastCustomMessage(KxWebViewJSContext& context);
};
