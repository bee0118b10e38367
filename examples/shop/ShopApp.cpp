#include "gallery/pages/SkinColors.h"

#include "apps/centre/KAppProxyFrameWidget.h"
#include "apps/store/KLumioJsApiHost.h"
#include "platform/krt/kcmc.h"
#include "plugins/apps/KAppContext.h"
#include "runtime/JsonHelper.h"
#include "ui/theme/NuvoSkin.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageConditions.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/commonjsapi/KxCommonJsApi.h"
#include "web/containers/webdialogs/KWaitingWidget.h"
#include "web/containers/webdialogs/KxCommonWebWidget.h"

#include <QUrl>

namespace {

QUrl storeAddress()
{
    return krt::kcmc::value("ResourceStore", "Url");
}

// The functions that the shop's page can call. callStore({method, params}) calls the store's add-on. The
// add-on's events are passed to the page's function storeEvent, in base64.
class ShopPage : public corvane::KxCommonJsApi
{
    Q_OBJECT

public:
    ShopPage(KxWebViewContainer* view, QWidget* host)
        : KxCommonJsApi(view)
        , m_host(host)
        , m_notify(*this)
    {
        setPageRules({{"callStore"}});
        KLumioJsApiHost::instance().addApi(&m_notify);
    }
    ~ShopPage() override { KLumioJsApiHost::instance().removeApi(&m_notify); }

public Q_SLOTS:
    void callStore(KxWebViewJSContext& context)
    {
        const QVariantMap arguments = parseContextArgs(context);
        // The user may have followed a link to another site.
        if (webViewContainer()->getMainFrameLoadedUrl().authority() == storeAddress().authority())
            setResult(context,
                      KLumioJsApiHost::instance()
                          .callToPlugin(&m_notify, "lumiojsapiservice", arguments.value("method").toString(),
                                        arguments.value("params").toMap())
                          .toMap());
    }

protected:
    QWidget* widgetParent() override { return m_host->window(); }
    corvane::KxCommonWebDialog* createNewUrlWidget(QWidget*, int, int, bool, bool) override
    {
        return nullptr;
    }

private:
    class Notify : public KJsApiNotify
    {
    public:
        explicit Notify(ShopPage& page)
            : m_page(page)
        {}
        QWidget* hostWidget() override { return m_page.m_host; }
        QString apiKey() override { return "lumioresourceshop"; }
        void notifyEvent(const QString& event, const QVariant& data) override
        {
            callJsFunction("storeEvent", JsonHelper::variantMapSerialize({{"event", event}, {"data", data}}));
        }
        void callJsFunction(const QString& function, const QString& text) override
        {
            m_page.onCallBackToJs(function, text);
        }

    private:
        ShopPage& m_page;
    };

    QWidget* const m_host;
    Notify m_notify;
};

class Shop : public corvane::KxCommonWebWidget
{
public:
    using KxCommonWebWidget::KxCommonWebWidget;

protected:
    corvane::KxCommonJsApi* initJsObject() override { return new ShopPage(getWebview(), this); }
    QWidget* createWaitingWidget() override { return new KWaitingWidget(this); }
    // As a part of another window, the shop leaves the keyboard to the control that has shown it.
    bool takeFocus() override { return qobject_cast<KAppProxyFrameWidget*>(window()); }
};

} // namespace

extern "C" Q_DECL_EXPORT QWidget* CreateAppWidget(QWidget* parent, const KAppContext&)
{
    if (storeAddress().isEmpty())
        return nullptr;
    auto* const shop = new Shop(parent);
    const auto load = [shop] {
        QUrl url = storeAddress();
        url.setQuery(skinColors({"surface", "text", "text-soft", "border", "border-strong", "accent",
                                 "accent-hover", "accent-mark", "accent-soft"}));
        shop->reload(url.toString(QUrl::FullyEncoded), "lumioresourceshop");
    };
    load();
    if (NuvoSkin* const skin = KDrawHelper::currentSkin())
        QObject::connect(skin, &NuvoSkin::inner_skinChanged, shop, load);
    return shop;
}

#include "ShopApp.moc"
