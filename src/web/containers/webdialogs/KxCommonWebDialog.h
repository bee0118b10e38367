#pragma once

#include "web/containers/webdialogs/KxCommonWebDragableWidget.h"

namespace corvane {

// A dialog that shows one web page. Deletes itself when closed. Sizes are in design pixels.
class CORVANE_EXPORT KxCommonWebDialog : public KxCommonWebDragableWidget
{
    Q_OBJECT

public:
    // Creates the JavaScript object for the dialog's page.
    using JsObjectFactory = KxCommonJsApi* (*)(KxWebViewContainer*);

    KxCommonWebDialog(JsObjectFactory factory, QWidget* parent, int width, int height, bool modal,
                      bool closeButtonVisible, int shadowWidth);
    // Creates a dialog whose page has no JavaScript object, so that it can't close the dialog or call the
    // program. For a page that can, pass a factory, such as PageObject::create in the gallery's
    // WebDialogsPage.cpp.
    KxCommonWebDialog(QWidget* parent, int width, int height, bool modal, bool closeButtonVisible,
                      int shadowWidth);
    ~KxCommonWebDialog() override;

    using KxCommonWebDragableWidget::init;
    // Creates the web view, which gets the properties, and loads url.
    void init(const QString& url, const QMap<QString, QVariant>& properties, const QString& appId,
              bool isCef);
    // Shows the dialog. If it is modal, it is centred over its parent.
    void showWindow();

Q_SIGNALS:
    // Emitted when the page returns a result to the page that opened it: the name of that page's function and
    // its argument.
    void returnNewWidgetResult(const QString& callbackHost, const QString& callbackHostArgs);

protected:
    KxCommonJsApi* initJsObject() override;
    void initWebView() override;

private:
    struct Private;
    const std::unique_ptr<Private> d;
};

// A web dialog whose first page can also be loaded with reload().
class CORVANE_EXPORT KxCrossPlatformWebDialog : public KxCommonWebDialog
{
    Q_OBJECT

public:
    using KxCommonWebDialog::KxCommonWebDialog;

    void reload(const QString& url, const QString& appId);
};

} // namespace corvane
