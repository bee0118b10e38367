#pragma once

#include "web/containers/commonjsapi/KxCommonJsApi.h"

class KxWebViewContainer;

// The JavaScript object for the pages of a KLumioCommonCefWebWidget. They can also show or hide the close
// button and send messages to other pages.
class CORVANE_EXPORT KLumioCommonCefWebWidgetJsApi : public corvane::KxCommonJsApi
{
    Q_OBJECT

public:
    explicit KLumioCommonCefWebWidgetJsApi(KxWebViewContainer* webView);

Q_SIGNALS:
    void closeBtnVisible(bool isVisible);
    // Emitted when the page sends a message to other pages: the name of their function and its argument as
    // JSON.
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
