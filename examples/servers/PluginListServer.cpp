#include "servers/PemFiles.h"
#include "servers/PluginPackages.h"
#include "servers/Servers.h"

#include <QCryptographicHash>
#include <QRandomGenerator>

#include <mutex>

namespace servers {

namespace {

const QByteArray PackageKey = "small-pk";
constexpr char Folder[] = "/per-plugin/dl/addons/list/win-x64/";
constexpr char Index[] = "/_plgpack/index.ini";
constexpr char Package[] = "/_plgpack/plgpack.plgx";

const QString HandbookRights =
    QStringLiteral("{&quot;url&quot;: {&quot;redirect_url&quot;: [&quot;localhost&quot;]}, "
                   "&quot;api&quot;: [{&quot;name&quot;: &quot;Application.Handbook&quot;, "
                   "&quot;authtype&quot;: &quot;canuse&quot;}]}");

// Encrypts data with DES, which programs expect: triple DES with three equal keys. The initialisation vector
// is at the beginning of the result.
QByteArray enciphered(const QByteArray& data)
{
    const QByteArray key = PackageKey + PackageKey + PackageKey;
    QByteArray start(8, '\0');
    for (char& byte : start)
        byte = char(QRandomGenerator::system()->generate());
    return start + encipheredWith(EVP_des_ede3_cbc(), key, start, data);
}

// Returns the entries of the user's own plug-ins.
QString ownEntries(const QString& base)
{
    QString entries;
    for (const OwnPlugin& plugin : ownPlugins())
        entries += QString("  <plugin name=\"%1\" version=\"%2\" type=\"dll\" mode=\"manual\" host=\"%3\" "
                           "url=\"%4/plugins/%1/$plugin_version$.7z\" desc=\"%1\"/>\n")
                       .arg(plugin.name(), plugin.version(), plugin.program, base);
    return entries;
}

// Returns the list of plug-ins for every program. Each publication contains a new version of the first one.
QByteArray list(const Request& request, int publication, const QString& product)
{
    const QString plugin = "  <plugin name=\"%1\" version=\"%2\" type=\"resource\" mode=\"%3\" host=\"%4\" "
                           "url=\"%5/plugins/%1/$plugin_version$.7z\" desc=\"%6\" depend_list_v2='%7'/>\n";
    // The download is slow enough to see its progress.
    const QString slow = QString(plugin).replace(".7z", ".7z?speed=500000");
    const QString hosts = "common;gallery;tests;hello;notes;page";
    const QString needs = "{\"plugin_list\":[%1]}";
    // Reports need charts, which need a palette first. The dictionary is loaded later.
    const QString forCharts = needs.arg("{\"plugin_name\":\"palette\",\"wait_plugin_resource\":true}");
    const QString forReports = needs.arg(
        "{\"plugin_name\":\"chart\",\"wait_plugin_resource\":true,\"feature_list\":[\"show chart\"]},"
        "{\"plugin_name\":\"dictionary\",\"feature_list\":[\"show dictionary\"]}");
    return (QString("<plugins version=\"%1\" ver=\"%2\">\n").arg(product).arg(publication) +
            slow.arg(SampleSkin, "1.0.0.1", "manual", hosts, request.base, "A skin in plum", "") +
            slow.arg("appsums", "1.0.0.1", "manual", hosts, request.base, "Adds up what you type", "") +
            plugin.arg("appresourceshop", "1.0.0.1", "manual", hosts, request.base, "The template store",
                       "") +
            // "applost" has a package that doesn't exist.
            plugin.arg("applost", "1.0.0.1", "manual", hosts, request.base + "/nowhere", "Translates", "") +
            plugin.arg("chart", QString("1.0.0.%1").arg(publication), "manual", hosts, request.base,
                       "Draws charts", forCharts) +
            plugin.arg("visitors", "1.0.0.1", "manual", hosts, request.base, "Draws a chart of visitors", "")
                .replace("resource", "dll") +
            plugin.arg("dictionary", "1.0.0.1", "manual", hosts, request.base, "Looks words up", "") +
            plugin.arg(DynamicPlugin, "1.0.0.1", "manual", hosts, request.base, "Tells what day it is", "")
                .replace("/>", " dynamic_url='true'/>") +
            // The pages of "handbook" can open this server by this name only, and call one function.
            plugin.arg("handbook", "1.0.0.1", "manual", hosts, request.base, "Pages to read", "")
                .replace("/>", " auth_info='" + HandbookRights + "'/>") +
            (publication > 1
                 ? plugin.arg("slides", "1.0.0.1", "manual", hosts, request.base, "Shows charts", forCharts)
                 : QString()) +
            // "hen" and "egg" need each other, and neither has a package.
            plugin.arg("hen", "1.0.0.1", "manual", "tests", request.base + "/nowhere", "Lays eggs",
                       needs.arg("{\"plugin_name\":\"egg\"}")) +
            plugin.arg("egg", "1.0.0.1", "manual", "tests", request.base + "/nowhere", "Hatches",
                       needs.arg("{\"plugin_name\":\"hen\"}")) +
            plugin.arg("palette", "1.0.0.1", "manual", hosts, request.base, "Colors for charts", "") +
            plugin.arg("report", "1.0.0.1", "manual", hosts, request.base, "Charts with words", forReports) +
            plugin.arg("stamp", "1.0.0.1", "manual", "elsewhere", request.base, "For another program", "") +
            plugin.arg("kentrycontrol", "1.0.0.1", "manual", hosts, request.base, "Hides entries", "") +
            plugin.arg("kentcloudconfig", "1.0.0.1", "manual", hosts, request.base, "A company's choices",
                       "") +
            plugin.arg("kzarnaccountsdk", "1.0.0.1", "manual", "elsewhere", request.base, "Accounts", "") +
            ownEntries(request.base) + "</plugins>\n")
        .toUtf8();
}

QByteArray package(const Request& request, int publication, const QString& product,
                   const PluginSigner& signer)
{
    PluginFiles lists;
    const QByteArray text = signer.signedPackage(list(request, publication, product));
    QStringList programs{"elsewhere", "gallery", "hello", "notes",     "page", "pdf",
                         "plix",      "tests",   "vek",   "vekoffice", "vorn"};
    for (const OwnPlugin& plugin : ownPlugins())
        programs << plugin.program;
    for (const QString& program : std::as_const(programs))
        lists[program + "/plugin.plg"] = text;
    return signer.signedPackage(enciphered(packedFiles(lists)));
}

// Creates one package of lists for each publication, product and address, because the index contains its
// digest. A new build of one of the user's own plug-ins needs another one.
class Publisher
{
public:
    explicit Publisher(const Publication& publication)
        : m_publication(publication)
    {}

    Answer answer(const Request& request)
    {
        const QString product = request.path.mid(qstrlen(Folder)).section('/', 0, 0);
        const QByteArray package = packageFor(request, product);
        if (request.path.endsWith(Package))
            return {200, package, "application/octet-stream"};
        if (!request.path.endsWith(Index))
            return {404, "Nothing is here.\n"};
        const QString url = request.base + Folder + product + Package;
        const QString digest = QCryptographicHash::hash(package, QCryptographicHash::Md5).toHex();
        return {200, QString("[pluginmgr]\r\nver=%1\r\npackedurl=%2\r\npackedmd5=%3\r\n")
                         .arg(QString::number(*m_publication), url, digest)
                         .toUtf8()};
    }

private:
    QByteArray packageFor(const Request& request, const QString& product)
    {
        const std::lock_guard lock(m_mutex);
        if (!m_signer)
            m_signer = std::make_unique<PluginSigner>();
        QByteArray& made = m_packages[QString("%1 %2 %3")
                                          .arg(int(*m_publication))
                                          .arg(product, ownEntries(request.base) + request.base)];
        if (made.isEmpty())
            made = package(request, *m_publication, product, *m_signer);
        return made;
    }

    const Publication m_publication;
    std::mutex m_mutex;
    std::unique_ptr<PluginSigner> m_signer;
    QMap<QString, QByteArray> m_packages;
};

} // namespace

void addPluginListServer(Servers& servers, const Publication& publication)
{
    const auto publisher = std::make_shared<Publisher>(publication);
    servers.on("GET", Folder, "The lists of plug-ins for each version",
               [publisher](const Request& request) { return publisher->answer(request); });
    servers.on(
        "POST", "/plugins/publish",
        "Publishes newer versions of \"chart\", and on the channel of \"calendar\"; a newer package of "
        "\"almanac\"; the first time \"slides\" too",
        [publication](const Request&) {
            ++*publication;
            return Answer{};
        });
    servers.setProductValue("Value/PluginListCipher", "PackageKey", PackageKey);
    servers.setProductValue("Value/PluginLists", "DefaultDomain", "%2");
    for (const char* name : {"OnlinePlugin", "PluginDownloadRquestForPlg", "IntranetPluginsVersion"})
        servers.setProductValue("Support", name, "true");
}

} // namespace servers
