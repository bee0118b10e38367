#include "servers/PageStart.h"
#include "servers/Servers.h"

#include <QCryptographicHash>
#include <QJsonArray>

namespace servers {

namespace {

struct Template
{
    const char* id;
    const char* file;
    const char* title;
    const char* text;
};

constexpr Template Templates[] = {
    {"letter", "Letter.html", "A letter",
     "<p align='right'>Ann Example<br>1 Long Lane<br>Anytown</p><p>Dear Bob,</p><p>&nbsp;</p><p>Yours, "
     "Ann</p>\n"},
    {"minutes", "Minutes.html", "Minutes of a meeting",
     "<h1>Meeting</h1><p>Present:</p><h2>Decisions</h2><ul><li>&nbsp;</li></ul>\n"},
    {"budget", "Budget.csv", "A budget", "What,Planned,Spent\nRent,,\nFood,,\nBooks,,\n"},
};

constexpr char ShopText[] = R"html(<title>Templates</title>
<style>
    body { padding: 24px; gap: 12px }
    h1 { margin: 0 0 6px; font-size: 20px }
    li { display: flex; align-items: center; gap: 12px; padding: 12px 0; border-bottom: 1px solid var(--border) }
    li span { flex: 1 }
    ul { margin: 0; padding: 0 }
</style>
<h1>Templates</h1>
<ul id="list"></ul>
<p id="state" role="status">Choose a template to add it to your own.</p>
<script>
    const list = document.getElementById('list')
    const say = text => document.getElementById('state').textContent = text
    const decode = text => JSON.parse(decodeURIComponent(escape(atob(text))))
    let titles = {}
    function storeEvent(text) {
        const {event, data} = decode(text)
        if (event == 'progress')
            say(titles[data.id] + ': ' + data.percent + ' %')
        else
            say(titles[data.id] + (event == 'installed' ? ' was added to your templates.' : ' couldn’t be downloaded.'))
    }
    function storeAnswer(text) {
        if (!decode(text).ok)
            say('This program doesn’t use templates.')
    }
    function use(resource) {
        say('Downloading ' + resource.title + '…')
        call('callStore', {method: 'install', params: {...resource, callback: 'storeAnswer'}})
    }
    fetch('resources').then(answer => answer.json()).then(({resources}) => {
        for (const resource of resources) {
            titles[resource.id] = resource.title
            const row = list.appendChild(document.createElement('li'))
            row.appendChild(document.createElement('span')).textContent = resource.title
            const button = row.appendChild(document.createElement('button'))
            button.textContent = 'Use'
            button.setAttribute('aria-label', 'Use: ' + resource.title)
            button.onclick = () => use(resource)
        }
    }, () => say('The store can’t be reached. Check your connection.'))
</script>
)html";

Answer resources(const Request& request)
{
    QJsonArray list;
    for (const Template& next : Templates)
        list << QJsonObject{
            {"id", next.id},
            {"name", next.file},
            {"title", next.title},
            {"url", request.base + "/store/files/" + next.file},
            {"md5", QString(QCryptographicHash::hash(next.text, QCryptographicHash::Md5).toHex())}};
    return Answer::json({{"resources", list}});
}

Answer file(const Request& request)
{
    for (const Template& next : Templates) {
        if (request.path.endsWith(QString('/') + next.file))
            return {200, next.text, "application/octet-stream"};
    }
    return {404, "The store has no such file.\n"};
}

} // namespace

void addStoreServer(Servers& servers)
{
    servers.on("GET", "/store/", "The template store's page", [](const Request& request) {
        return request.path == "/store/"
                   ? Answer{200, QByteArray(PageStart) + ShopText, "text/html; charset=utf-8"}
                   : Answer{404, "Nothing is here.\n"};
    });
    servers.on("GET", "/store/resources", "The list of templates", resources);
    servers.on("GET", "/store/files/", "The template store's files", file);
    // The browser engine doesn't trust the test servers' certificate, so the address uses http.
    servers.setProductValue("Value/ResourceStore", "Url", "http://%2/store/");
}

} // namespace servers
