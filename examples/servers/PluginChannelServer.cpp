#include "servers/PemFiles.h"
#include "servers/PluginPackages.h"
#include "servers/Servers.h"
#include "updates/UpdateMaker.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QJsonArray>
#include <QJsonDocument>
#include <QRegularExpression>

namespace servers {

namespace {

const QByteArray PayloadKey = "small-channel-ky";
const QByteArray PayloadIv = "small-channel-iv";
constexpr char Files[] = "/channel/";
constexpr int NothingNew = 1110;

QByteArray enciphered(const QByteArray& data)
{
    return encipheredWith(EVP_aes_128_cbc(), PayloadKey, PayloadIv, data);
}

QString digestOf(const QByteArray& data)
{
    return QCryptographicHash::hash(data, QCryptographicHash::Md5).toHex();
}

QJsonObject instance(qint64 id, const QString& version, const QJsonObject& configuration = {})
{
    return {{"id", id}, {"ver", version}, {"cfg", configuration}};
}

// Each publication contains a new version of the calendar. The calendar's second instance is for testers.
// Only the gallery offers it, and every user is a tester.
constexpr qint64 Calendar = 1001;
constexpr qint64 CalendarForTesters = 3000000001;
constexpr qint64 Translator = 2001;

QByteArray document(int publication, const QString& base)
{
    const QString version = QString("1.0.0.%1").arg(publication);
    const QJsonObject forAll{{"type", "resource"},
                             {"mode", "manual"},
                             {"url", base + "/plugins/$plugin_name$/$plugin_version$.7z"},
                             {"host", "vekoffice;vek;plix;vorn;pdf;gallery;hello;notes;tests"}};
    const QJsonArray calendars{
        instance(Calendar, version),
        instance(CalendarForTesters, version, {{"host", "gallery"}, {"tag", "early"}})};
    const QJsonArray plugins{QJsonObject{{"id", 1}, {"name", "calendar"}, {"instances", calendars}},
                             QJsonObject{{"id", 2},
                                         {"name", "translator"},
                                         {"cfg", QJsonObject{{"host", "vekoffice;tests"}}},
                                         {"instances", QJsonArray{instance(Translator, "1.0.0.1")}}}};
    const QJsonObject published{{"cfg", forAll}, {"plugins", plugins}};
    return QJsonDocument(QJsonObject{{"publish_info", published}}).toJson(QJsonDocument::Compact);
}

class Channel
{
public:
    explicit Channel(const Publication& publication)
        : m_publication(publication)
    {}

    Answer probe(const Request& request) const
    {
        const int publication = *m_publication;
        const qint64 known = request.query.queryItemValue("ver").toLongLong() - m_first;
        if (known == publication)
            return Answer::json({{"code", NothingNew}, {"msg", "nothing new"}});
        const QString file = request.base + Files + QString::number(publication);
        QJsonObject data{{"ver", m_first + publication},
                         {"url", file},
                         {"md5", digestOf(document(publication, request.base))}};
        if (known > 0 && known < publication) {
            data["patch_url"] = QString("%1-from-%2").arg(file, QString::number(known));
            data["patch_md5"] = digestOf(patch(int(known), publication, request.base));
        }
        return Answer::json({{"code", 0}, {"msg", "ok"}, {"data", data}});
    }

    static Answer file(const Request& request)
    {
        static const QRegularExpression pattern("^/channel/(\\d+)(?:-from-(\\d+))?$");
        const QRegularExpressionMatch match = pattern.match(request.path);
        if (!match.hasMatch())
            return {404, "Files here are called /channel/2 and /channel/2-from-1.\n"};
        const int publication = match.captured(1).toInt();
        // qCompress() writes the size into the first four bytes, which other programs don't expect.
        const QByteArray packed = match.captured(2).isEmpty()
                                      ? qCompress(document(publication, request.base)).mid(4)
                                      : patch(match.captured(2).toInt(), publication, request.base);
        Answer answer{200, enciphered(packed), "application/octet-stream"};
        answer.headers = {{"ETag", '"' + digestOf(answer.body).toLatin1() + '"'}};
        return answer;
    }

    static Answer ids(const Request&)
    {
        Answer answer = Answer::json(
            {{"code", 0},
             {"msg", "ok"},
             {"data", QJsonObject{{"ids", QJsonArray{CalendarForTesters, Calendar, Translator}}}}});
        answer.body = enciphered(answer.body);
        answer.headers = {{"X-Comb-Encrypted", "1"}};
        return answer;
    }

private:
    static QByteArray patch(int oldPublication, int publication, const QString& base)
    {
        return updates::makePatch(document(oldPublication, base), document(publication, base));
    }

    const Publication m_publication;
    // Programs remember what they have downloaded from servers that have ended, so the numbers must increase.
    const qint64 m_first = QDateTime::currentSecsSinceEpoch();
};

} // namespace

void addPluginChannelServer(Servers& servers, const Publication& publication)
{
    const auto channel = std::make_shared<Channel>(publication);
    servers.on("GET", "/api/v1/plugins/vek/ver", "Whether the plug-in channel has a newer list",
               [channel](const Request& request) { return channel->probe(request); });
    servers.on("GET", Files, "The plug-in channel's list, or its changes: 2-from-1", Channel::file);
    servers.on("POST", "/api/v1/plugins/vek/ids", "The channel's plug-ins for a user", Channel::ids);
    servers.setProductValue("Support", "PluginChannelV2Protocol", "true");
    constexpr char group[] = "Value/PluginChannel";
    for (const char* name : {"MasterDomain", "SlaveDomain2"})
        servers.setProductValue(group, name, "%2");
    for (const char* name : {"SlaveDomain1", "SlaveDomain3"})
        servers.setProductValue(group, name,
                                [&servers] { return QString("127.0.0.1:%1").arg(servers.port()); });
    servers.setProductValue(group, "IdsUrl", "%1");
    servers.setProductValue(group, "PayloadKey", PayloadKey);
    servers.setProductValue(group, "PayloadIv", PayloadIv);
    servers.setProductValue(group, "PayloadKeyVersion", "small-1");
}

} // namespace servers
