#include "GalleryServers.h"
#include "Pages.h"
#include "pages/PageParts.h"
#include "pages/ServedPage.h"
#include "pages/SkinColors.h"

#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/account/KAccountSdkProxy.h"
#include "ui/controls/NuvoButton.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/commonjsapi/KxCommonJsApi.h"
#include "web/containers/webdialogs/KxCommonWebDialog.h"
#include "web/containers/webdialogs/KxCommonWebWindow.h"
#include "web/containers/webdialogs/KxLumioUnifyPayDlg.h"

#include <QLabel>

// Shows a web page that opens another one in a dialog and gets its result, and other windows with pages.

namespace {

constexpr char AskingPath[] = "/gallery/asking";
constexpr char AnsweringPath[] = "/gallery/answering";
constexpr char PurchasePath[] = "/vip/vcl_svr/static/lumiopay/";
constexpr std::chrono::seconds SlowTime{4};
constexpr int ShadowWidth = 20;

constexpr char Beginning[] = R"html(<style>
    body { margin: 0; line-height: 20px; -webkit-user-select: none; cursor: default }
    header { height: 35px; padding: 8px 16px; box-sizing: border-box; font-weight: 600 }
    main { padding: 16px }
    p { margin: 0 0 16px }
    button { min-width: 88px; margin: 0 6px 12px 0 }
</style>
<script>
    // The program's object becomes available a little later than the page.
    const call = (method, params = {}) => external.jsAsynCall
        ? external.jsAsynCall(btoa(unescape(encodeURIComponent(JSON.stringify({method, params})))))
        : setTimeout(call, 10, method, params)
    const show = (id, text) => document.getElementById(id).textContent = text
</script>
)html";

constexpr char AskingText[] = R"html(<script>
    const ask = () => call('navigateOnNewWidget', {url: location.href.replace('asking', 'answering'), width: 360,
                                                   height: 220, bModal: true, closeBtn: true})
    const take = answer => show('answer', decodeURIComponent(escape(atob(answer))))
</script>
<main>
<p>Which fruit would you like? <b id="answer">No answer yet</b></p>
<button onclick="ask()">Ask in a dialog…</button>
</main>
)html";

constexpr char AnsweringText[] = R"html(<script>
    const answer = callbackHostArgs => {
        call('returnNewWidgetResult', {callbackHost: 'take', callbackHostArgs})
        call('closeWindow')
    }
    const size = (width, height) => call('setWindowSize', {width, height})
    addEventListener('resize', () => call('setDragArea', {width: innerWidth - 36, height: 35}))
    call('setDragArea', {width: innerWidth - 36, height: 35})
</script>
<header>Dessert</header>
<main>
<p>Which fruit would you like?</p>
<button onclick="answer('A pear')">A pear</button><button onclick="answer('A plum')">A plum</button><br>
<button onclick="size(480, 300)">Larger</button><button onclick="size(360, 220)">Smaller</button>
</main>
)html";

class PageObject : public corvane::KxCommonJsApi
{
public:
    using KxCommonJsApi::KxCommonJsApi;

    static KxCommonJsApi* create(KxWebViewContainer* view) { return new PageObject(view); }

protected:
    QWidget* widgetParent() override { return static_cast<QWidget*>(webViewContainer()->parent())->window(); }
    corvane::KxCommonWebDialog* createNewUrlWidget(QWidget* parent, int width, int height, bool modal,
                                                   bool closeBtn) override
    {
        return new corvane::KxCommonWebDialog(create, parent, width, height, modal, closeBtn, ShadowWidth);
    }
};

class PageWindow : public corvane::KxCommonWebWindow
{
public:
    PageWindow()
        : KxCommonWebWindow(nullptr, true, true, ShadowWidth)
    {
        setAttribute(Qt::WA_DeleteOnClose);
        setWindowTitle(tr("A page in a window"));
        resize(Scaling::dpiScaledSize(640, 400));
    }

protected:
    corvane::KxCommonJsApi* initJsObject() override { return PageObject::create(getWebview()); }
};

// The dialog's page as a part of the gallery.
class PagePart : public corvane::KxCommonWebDialog
{
public:
    PagePart()
        : KxCommonWebDialog(PageObject::create, nullptr, 0, 0, false, false, 0)
    {
        setWindowFlags(Qt::Widget);
        setAttribute(Qt::WA_DeleteOnClose, false);
        setEscKeyClose(false);
        setFixedHeight(scaled(160));
    }
};

class WebDialogsPage : public ServedPage
{
public:
    WebDialogsPage()
        : m_part(named(tr("A page that opens a dialog"), new PagePart))
    {
        auto* const layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        layout->addWidget(growingGroup(tr("A page that asks in a dialog"), {m_part}));
        layout->addWidget(
            inOneLine({button(tr("A page in a &window"), &WebDialogsPage::openWindow),
                       button(tr("&Buy a membership"), &WebDialogsPage::buy),
                       button(tr("Buy through the &account"), &WebDialogsPage::buyThroughAccount)}));
        layout->addWidget(
            inOneLine({button(tr("Buy on a &slow network"), &WebDialogsPage::buySlowly),
                       button(tr("Buy without a &network"), &WebDialogsPage::buyWithoutNetwork)}));
        layout->addWidget(m_state);
        layout->addStretch(1);
    }

protected:
    void showEvent(QShowEvent* event) override
    {
        QWidget::showEvent(event);
        if (!m_part->getWebview())
            load();
    }
    void runScript(const QString& script) override { m_part->getWebview()->executeJavaScript(script); }

private:
    NuvoButton* button(const QString& text, void (WebDialogsPage::*click)())
    {
        auto* const button = new NuvoButton(text);
        connect(button, &NuvoButton::clicked, this, click);
        return button;
    }

    QString pageAddress(const char* path) { return address(path); }

    void load()
    {
        const QString url = pageAddress(AskingPath);
        if (url.isEmpty())
            return;
        serve(AskingPath, QByteArray(Beginning) + AskingText, "The gallery's page that asks in a dialog");
        serve(AnsweringPath, QByteArray(Beginning) + AnsweringText, "The dialog's page");
        showLoading();
        const bool isFirst = !m_part->getWebview();
        const KeptFocus focus;
        m_part->reload(url, "gallery");
        finishUnlessEngineRuns();
        if (!isFirst)
            return;
        m_part->getWebview()->setFocusPolicy(KxWebViewFocus_Leave);
        connect(m_part->getWebview(), &KxWebViewContainer::loadFinished, this, [this] { finish({}); });
        connect(m_part->getWebview(), &KxWebViewContainer::browserException, this,
                &WebDialogsPage::finishWithoutEngine);
    }

    void openWindow()
    {
        auto* const window = new PageWindow;
        window->init(pageAddress(AskingPath), "gallery");
        // Some desktops would place a window without a frame in a corner.
        window->move(this->window()->geometry().center() - window->rect().center());
        window->show();
    }

    QString purchaseAddress()
    {
        return address(PurchasePath, {"text-soft", "border-strong", "accent", "accent-hover", "accent-mark",
                                      "accent-soft"});
    }

    void follow(KxLumioUnifyPayDlg* dialog)
    {
        m_state->clear();
        connect(dialog, &KxLumioUnifyPayDlg::notifyInfo, this,
                [this](const QString&, const QString& choice) { finish(tr("Chosen: %1").arg(choice)); });
    }

    void buy()
    {
        // Removes the errors that the previous purchase may have caused.
        localServers().heal();
        showPurchase();
    }

    void showPurchase()
    {
        auto* const dialog = new KxLumioUnifyPayDlg(window(), 0, 0, true, true, 0);
        follow(dialog);
        dialog->showWindow(purchaseAddress());
    }

    void buyWithoutNetwork()
    {
        localServers().spoil(PurchasePath, servers::Fault::missing(), 3);
        showPurchase();
    }

    void buySlowly()
    {
        localServers().spoil(PurchasePath, servers::Fault::late(SlowTime));
        showPurchase();
    }

    void buyThroughAccount()
    {
        kacctoutsdk::KAccountSdkProxy* const account = corvane::accountSdk();
        kacctoutsdk::IAccountService* const service = account ? account->getAccountService() : nullptr;
        kacctoutsdk::IUnifiedPayDialog* const wish = service ? service->createUnifiedPayDialog() : nullptr;
        if (!wish) {
            finish(tr("Accounts aren't available."));
            return;
        }
        localServers().heal();
        wish->setMode(1);
        wish->setParent(window());
        wish->setUrl(purchaseAddress());
        follow(static_cast<KxLumioUnifyPayDlg*>(wish->run()));
    }

    PagePart* const m_part;
};

QWidget* createPage()
{
    return new WebDialogsPage;
}

const Page page(PageGroup::Web, "webdialogs", "Web dialogs", "Web pages in dialogs and windows of their own",
                "KxCommonWebDialog, KxCommonWebWindow, KxLumioUnifyPayDlg", createPage);

} // namespace
