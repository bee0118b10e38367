#include "web/containers/webdialogs/KxCommonWebDialog.h"

#include "ui/draw/AccessibleFactory.h"
#include "ui/draw/Scaling.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/commonjsapi/KxCommonJsApi.h"

#include <QAccessibleWidget>
#include <QGuiApplication>
#include <QScreen>

namespace corvane {

namespace {

// Centres the dialog over its parent or on the screen, and keeps it inside the screen.
void place(QWidget& dialog)
{
    const QWidget* const parent = dialog.parentWidget() ? dialog.parentWidget()->window() : nullptr;
    const QScreen* screen = parent ? QGuiApplication::screenAt(parent->frameGeometry().center())
                                   : QGuiApplication::screenAt(QCursor::pos());
    const QRect available = (screen ? screen : dialog.screen())->availableGeometry();
    QRect place = dialog.rect();
    place.moveCenter(parent ? parent->geometry().center() : available.center());
    place.moveRight(qMin(place.right(), available.right()));
    place.moveBottom(qMin(place.bottom(), available.bottom()));
    dialog.move(qMax(place.x(), available.x()), qMax(place.y(), available.y()));
}

class AccessibleDialog : public QAccessibleWidget
{
public:
    using QAccessibleWidget::QAccessibleWidget;

    QAccessible::Role role() const override
    {
        return widget()->isWindow() ? QAccessible::Dialog : QAccessible::Grouping;
    }
};

} // namespace

struct KxCommonWebDialog::Private
{
    JsObjectFactory factory = nullptr;
    QMap<QString, QVariant> properties;
};

KxCommonWebDialog::KxCommonWebDialog(JsObjectFactory factory, QWidget* parent, int width, int height,
                                     bool modal, bool closeButtonVisible, int shadowWidth)
    : KxCommonWebDragableWidget(parent, false, closeButtonVisible, shadowWidth)
    , d(std::make_unique<Private>())
{
    installAccessibleFactory<KxCommonWebDialog, AccessibleDialog>();
    d->factory = factory;
    setAttribute(Qt::WA_DeleteOnClose);
    setAttribute(Qt::WA_ShowModal, modal);
    setWindowFlags(Qt::Dialog | Qt::MSWindowsFixedSizeDialogHint | Qt::FramelessWindowHint);
    setEscKeyClose(true);
    // The sizes can come from a page, which may give none.
    if (width > 0 && height > 0)
        resize(Scaling::dpiScaledSize({width, height}).boundedTo(screen()->availableSize()));
}

KxCommonWebDialog::KxCommonWebDialog(QWidget* parent, int width, int height, bool modal,
                                     bool closeButtonVisible, int shadowWidth)
    : KxCommonWebDialog(nullptr, parent, width, height, modal, closeButtonVisible, shadowWidth)
{}

KxCommonWebDialog::~KxCommonWebDialog() = default;

void KxCommonWebDialog::init(const QString& url, const QMap<QString, QVariant>& properties,
                             const QString& appId, bool)
{
    d->properties = properties;
    init(url, appId, true, KxWebViewJsApi_None);
}

KxCommonJsApi* KxCommonWebDialog::initJsObject()
{
    return d->factory ? d->factory(getWebview()) : nullptr;
}

void KxCommonWebDialog::initWebView()
{
    KxWebViewContainer* const view = getWebview();
    // This must be connected first, so that the page's first request has the cookies.
    connect(view, &KxWebViewContainer::browserCreated, this, &KxCommonWebDialog::updateUserInfoCookie);
    for (auto property = d->properties.begin(); property != d->properties.end(); ++property)
        view->setProperty(property.key().toUtf8(), property.value());
    connect(view, &KxWebViewContainer::titleChanged, this, &QWidget::setAccessibleName);
    KxCommonWebDragableWidget::initWebView();
    if (jsObject())
        connect(jsObject(), qOverload<const QString&, const QString&>(&KxCommonJsApi::returnNewWidgetResult),
                this, &KxCommonWebDialog::returnNewWidgetResult);
    // A copy already has its browser.
    if (view->isBrowserCreated())
        updateUserInfoCookie();
}

void KxCommonWebDialog::showWindow()
{
    if (testAttribute(Qt::WA_ShowModal))
        place(*this);
    show();
}

void KxCrossPlatformWebDialog::reload(const QString& url, const QString& appId)
{
    if (getWebview())
        KxCommonWebDialog::reload(url, appId);
    else
        init(url, {}, appId, false);
}

} // namespace corvane

#include "moc_KxCommonWebDialog.cpp"
