#pragma once

#include "web/containers/webdialogs/KxCommonWebDragableWidget.h"

namespace corvane {

// A dialog that is a page. Closing deletes it. Sizes are those of the design.
class CORVANE_EXPORT KxCommonWebDialog : public KxCommonWebDragableWidget
{
    Q_OBJECT

public:
    // Makes the JavaScript object of the dialog's page.
    using JsObjectFactory = KxCommonJsApi* (*)(KxWebViewContainer*);

    KxCommonWebDialog(JsObjectFactory factory, QWidget* parent, int width, int height, bool modal,
                      bool closeButtonVisible, int shadowWidth);
    KxCommonWebDialog(QWidget* parent, int width, int height, bool modal, bool closeButtonVisible,
                      int shadowWidth);
    ~KxCommonWebDialog() override;

    using KxCommonWebDragableWidget::init;
    // The web view gets the properties.
    void init(const QString& url, const QMap<QString, QVariant>& properties, const QString& appId,
              bool isCef);
    // A modal one stands over the middle of its parent.
    void showWindow();

Q_SIGNALS:
    // The page has a result for whoever opened it: a function, and what it is called with.
    void returnNewWidgetResult(const QString& callbackHost, const QString& callbackHostArgs);

protected:
    KxCommonJsApi* initJsObject() override;
    void initWebView() override;

private:
    struct Private;
    const std::unique_ptr<Private> d;
};

// The same; its page can also come with reload().
class CORVANE_EXPORT KxCrossPlatformWebDialog : public KxCommonWebDialog
{
    Q_OBJECT

public:
    using KxCommonWebDialog::KxCommonWebDialog;

    void reload(const QString& url, const QString& appId);
};

} // namespace corvane
