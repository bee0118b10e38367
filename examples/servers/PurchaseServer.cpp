#include "servers/Servers.h"

#include <QJsonArray>

// The membership service: what people see when they buy one.

namespace servers {

namespace {

// Below the address of the service "vip".
constexpr char PagePath[] = "/vip/vcl_svr/static/lumiopay/";
constexpr char ConfigurationPath[] = "/vip/vcl_svr/page/config";

// Programs give it "window.external", and its configuration when they have it. The colours may stand in its address.
constexpr char PageText[] = R"html(<!doctype html>
<html lang="en">
<meta charset="utf-8">
<title>Choose your membership</title>
<style>
    html { --surface: #ffffff; --text: #1d222b; --text-soft: #535b68; --border-strong: #818a99; --accent: #1f63dc;
           --accent-hover: #1853bf; --accent-mark: #1f63dc; --accent-soft: #e7effd }
    * { box-sizing: border-box }
    body { margin: 0; padding: 48px 56px; height: 100vh; display: flex; flex-direction: column;
           font: 14px/20px sans-serif; background: var(--surface); color: var(--text) }
    h1 { margin: 0 0 4px; font-size: 24px; line-height: 32px; font-weight: 600 }
    p { margin: 0; color: var(--text-soft) }
    fieldset { display: flex; gap: 12px; margin: 32px 0; padding: 0; border: 0 }
    label { flex: 1; min-height: 180px; padding: 24px; border: 1px solid var(--border-strong); border-radius: 8px;
            cursor: pointer }
    label:hover { border-color: var(--accent-mark) }
    label:focus-within { outline: 2px solid var(--accent-mark); outline-offset: 1px }
    label.chosen { background: var(--accent-soft); border-color: var(--accent-mark) }
    input { position: absolute; opacity: 0 }
    b { display: block; font-size: 16px; line-height: 24px }
    strong { display: block; margin: 12px 0; font-size: 28px; line-height: 36px; font-weight: 600 }
    footer { display: flex; justify-content: flex-end; gap: 12px; margin-top: auto }
    button { min-width: 96px; height: 32px; padding: 0 16px; font: inherit; color: var(--text); background: none;
             border: 1px solid var(--border-strong); border-radius: 6px }
    button.main { color: #ffffff; background: var(--accent); border-color: transparent }
    button.main:hover { background: var(--accent-hover) }
    button:focus-visible { outline: 2px solid var(--accent-mark); outline-offset: 2px }
    button:disabled { opacity: 0.5 }
</style>
<script>
    const started = Date.now()
    for (const [name, value] of new URLSearchParams(location.search)) {
        if (/^#[0-9a-f]{6}$/i.test(value))
            document.documentElement.style.setProperty('--' + name, value)
    }
    const call = (method, params = {}) =>
        external.jsAsynCall(btoa(unescape(encodeURIComponent(JSON.stringify({method, params})))))
    const whenProgramIsThere = act => external.jsAsynCall ? act() : setTimeout(whenProgramIsThere, 10, act)
    const close = () => call('closeWindow')
    const choose = () => {
        const plan = document.querySelector('input:checked')
        call('notifyInfo', {infoname: 'choice', data: plan.value})
        close()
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
    // The program may have fetched it already.
    const getConfiguration = async () => window.injectData && window.injectData.mergeConfigData ||
                                         (await fetch('/vip/vcl_svr/page/config')).json()
    addEventListener('load', async () => showPlans((await getConfiguration()).plans))
    addEventListener('keydown', event => event.key === 'Enter' && event.target.type === 'radio' && choose())
</script>
<h1>Choose your membership</h1>
<p>It counts for all programs of the suite, on all your machines.</p>
<fieldset></fieldset>
<footer><button onclick="close()">Not now</button><button class="main" onclick="choose()" disabled>Continue</button></footer>
)html";

QJsonObject plan(const char* id, const char* name, const char* price, const char* text)
{
    return {{"id", id}, {"name", name}, {"price", price}, {"text", text}};
}

Answer configuration(const Request& request)
{
    const QJsonArray plans{plan("month", "One month", "€ 4", "Ends by itself."),
                           plan("year", "One year", "€ 39", "Two months for free."),
                           plan("family", "Family", "€ 59", "One year, for up to six people.")};
    return Answer::json({{"channel", request.query.queryItemValue("channel_code")}, {"plans", plans}});
}

} // namespace

void addPurchaseServer(Servers& servers)
{
    servers.on("GET", PagePath, "The page of the purchase dialog", [](const Request&) {
        return Answer{200, PageText, "text/html; charset=utf-8"};
    });
    servers.on("GET", ConfigurationPath, "What that page offers", configuration);
}

} // namespace servers
