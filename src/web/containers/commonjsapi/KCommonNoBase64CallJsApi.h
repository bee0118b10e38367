#pragma once

#include "web/containers/commonjsapi/KxCommonJsApi.h"

class KxWebViewContainer;

// The JavaScript object for dialogs of the cloud service's client, whose pages can also send calls as plain
// JSON. Its owner connects sig_saveToLocal() and saves the file.
class CORVANE_EXPORT KCommonNoBase64CallJsApi : public corvane::KxCommonJsApi
{
    Q_OBJECT

public:
    explicit KCommonNoBase64CallJsApi(KxWebViewContainer* webView);

Q_SIGNALS:
    void sig_saveToLocal(const QString& fileCachePath, const QString& appType);

public Q_SLOTS: // Called by pages
    void moveToCenter(KxWebViewJSContext& context);
    void openUrlThroughCloudSvr(KxWebViewJSContext& context);
    void saveToLocal(KxWebViewJSContext& context);
    void isNewDocToCloudEnable(KxWebViewJSContext& context);

protected:
    QWidget* widgetParent() override;
    corvane::KxCommonWebDialog* createNewUrlWidget(QWidget* parent, int width, int height, bool modal,
                                                   bool closeBtn) override;
    void dispatchJsonMethod(const QString& request) override;
};
