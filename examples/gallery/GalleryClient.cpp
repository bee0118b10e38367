/*
 * Shows web pages in plain windows, each filled by one web view. Full browser pages and small
 * windows share showPageIn(), which builds the view and then loads the address.
 */
#include "GalleryClient.h"

#include "pages/ServedPage.h"

#include "ui/draw/Scaling.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/jsapi/util/KxUtilWebWidget.h"

#include <QVBoxLayout>

namespace {

void showPageIn(QWidget& window, const QString& url)
{
    auto* const view =
        new KxWebViewContainer(&window, KxWebView_Cef, "gallery", KxWebViewJsApi_None, "quillimg");
    view->setJavaScriptObject(new AskedProgram(view));
    auto* const layout = new QVBoxLayout(&window);
    layout->setContentsMargins(0, 0, 0, 0);
    // The view can be without a widget, in which case the layout stays empty.
    if (QWidget* const page = view->getWebView())
        layout->addWidget(page);
    QObject::connect(view, &KxWebViewContainer::titleChanged, &window, &QWidget::setWindowTitle);
    // Loading comes last, so that the script object and the title connection are in place before
    // the page starts.
    view->createBrowser(url);
}

class SmallWindow : public KxUtilWebWidget
{
public:
    using KxUtilWebWidget::KxUtilWebWidget;

    void init() override
    {
        showPageIn(*this, startupUrl());
        KxUtilWebWidget::init();
    }
};

class SmallWindows : public KxUtilWebWidgetFactoryBase
{
public:
    KxUtilWebWidget* create(QWidget* parent) override { return new SmallWindow(parent); }
};

} // namespace

void GalleryClient::addBrowserPage(QWidget*, const QString& url, bool, const QVariantMap&)
{
    // The window has no parent, so nothing else deletes it; the attribute set next does so when
    // the user closes it. The web view is its child and goes with it.
    auto* const window = new QWidget;
    window->setAttribute(Qt::WA_DeleteOnClose);
    window->resize(Scaling::dpiScaledSize(480, 640));
    showPageIn(*window, url);
    window->show();
}

KxUtilWebWidgetFactoryBase& GalleryClient::smallWindows()
{
    // One factory serves all callers and lives until the program ends, so the reference stays
    // valid.
    static SmallWindows windows;
    return windows;
}

#include "moc_GalleryClient.cpp"
