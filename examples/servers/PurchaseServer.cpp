#include "servers/PageStart.h"
#include "servers/Servers.h"

#include <QCryptographicHash>
#include <QJsonArray>

// The membership service, with the page on which users buy a membership.

namespace servers {

namespace {

// The folder of the page, relative to the address of the service "vip".
constexpr char PagePath[] = "/vip/vcl_svr/static/lumiopay/";
constexpr char ConfigurationPath[] = "/vip/vcl_svr/page/config";

// The purchase page. The program can pass its configuration to it.
constexpr char PageText[] = R"html(<title>Choose your membership</title>
<style>
    body { padding: 48px 56px }
    h1 { margin: 0 0 4px; font-size: 24px; line-height: 32px; font-weight: 600 }
    fieldset { display: flex; gap: 12px; margin: 32px 0; padding: 0; border: 0 }
    label { flex: 1; min-height: 180px; padding: 24px; border: 1px solid var(--border-strong); border-radius: 8px;
            cursor: pointer }
    label:hover { border-color: var(--accent-mark) }
    label:focus-within { box-shadow: 0 0 0 2px var(--accent-mark) }
    label.chosen { background: var(--accent-soft); border-color: var(--accent-mark) }
    input { position: absolute; opacity: 0 }
    b { display: block; font-size: 16px; line-height: 24px }
    strong { display: block; margin: 12px 0; font-size: 28px; line-height: 36px; font-weight: 600 }
</style>
<script>
    const started = Date.now()
    const choose = () => {
        const plan = document.querySelector('input:checked')
        call('notifyInfo', {infoname: 'choice', data: plan.value})
        // Notifies all programs of the new membership.
        call('updatevipinfo')
        closeDialog()
    }
    const showPlans = plans => {
        const list = document.querySelector('fieldset')
        for (const {id, name, price, text} of plans) {
            const label = document.createElement('label')
            const input = Object.assign(document.createElement('input'), {type: 'radio', name: 'plan', value: id})
            const part = (kind, text) => Object.assign(document.createElement(kind), {textContent: text})
            label.append(input, part('b', name), part('strong', price), part('p', text))
            list.append(label)
        }
        list.onchange = () => list.querySelectorAll('label').forEach(label =>
            label.classList.toggle('chosen', label.firstChild.checked))
        list.querySelector('input').click()
        document.querySelector('.main').disabled = false
        whenProgramIsThere(() => {
            call('notifyPageLoadTime', {jsStartTime: started, jsLoadTime: Date.now() - started, url: location.pathname})
            call('notifyLoadFinish')
            call('notifyWebScriptReady')
        })
    }
    // Uses the configuration that the program has already downloaded, if there is one.
    const getConfiguration = async () => window.injectData && window.injectData.mergeConfigData ||
                                         (await fetch('/vip/vcl_svr/page/config')).json()
    addEventListener('load', async () => showPlans((await getConfiguration()).plans))
    addEventListener('keydown', event => event.key === 'Enter' && event.target.type === 'radio' && choose())
</script>
<h1>Choose your membership</h1>
<p>For all programs of the suite, on all your computers.</p>
<fieldset></fieldset>
<footer><button class="main" onclick="choose()" disabled>Continue</button><button onclick="closeDialog()">Not now</button></footer>
)html";

QJsonObject plan(const char* id, const char* name, const char* price, const char* text)
{
    return {{"id", id}, {"name", name}, {"price", price}, {"text", text}};
}

Answer configuration(const Request& request)
{
    const QJsonArray plans{plan("month", "One month", "€ 4", "Ends automatically."),
                           plan("year", "One year", "€ 39", "Two months for free."),
                           plan("family", "Family", "€ 59", "One year, for up to six people.")};
    return Answer::json({{"channel", request.query.queryItemValue("channel_code")}, {"plans", plans}});
}

// The key with which programs sign requests about orders.
constexpr char Credential[] = "0123456789ABCDEF0123456789ABCDEF";

// Returns who handles an order. The numbers of orders for templates begin with "T".
Answer department(const Request& request)
{
    const auto& headers = request.headers;
    const QByteArray digest = QCryptographicHash::hash(request.body, QCryptographicHash::Md5).toHex();
    const QByteArray code =
        QCryptographicHash::hash(Credential + digest + headers["content-type"] + headers["date"],
                                 QCryptographicHash::Sha1)
            .toHex();
    if (headers["content-md5"] != digest || headers["authorization"] != "vipapi:" + code)
        return Answer::json({{"result", "signature"}}, 403);
    const bool isTemplate = QUrlQuery(request.body).queryItemValue("billno").startsWith('T');
    return Answer::json(
        {{"result", "ok"}, {"data", QJsonObject{{"department", isTemplate ? "lumio;vek" : "vek"}}}});
}

} // namespace

void addPurchaseServer(Servers& servers)
{
    const auto page = [](const Request&) {
        return Answer{200, QByteArray(PageStart) + PageText, "text/html; charset=utf-8"};
    };
    servers.on("GET", PagePath, "The page where users buy a membership", page);
    for (const char* const path : {"/vip/vcl_svr/static/lumiopay", "/vip/vcl_svr/static/vekpay"})
        servers.on("GET", path, "The page where users pay for an order: ?billno=T1", page);
    servers.on("POST", "/vip/vas_open/v1/order/get_department", "The seller of an order", department);
    servers.setProductValue("Value/PayType", "Credential", Credential);
    servers.on("GET", ConfigurationPath, "The memberships that users can buy", configuration);
}

} // namespace servers
