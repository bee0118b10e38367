#include "servers/Servers.h"

#include <QCryptographicHash>

namespace servers {

namespace {

// The SVG elements of each icon, 24 × 24.
const QMap<QString, QByteArray> Drawings = {
    // "cloud" and "gift" use the skin's colours, through their classes.
    {"cloud", "<path class='icon-blue-quaternary' fill='#D6E4FD' d='M7 19a5 5 0 0 1-.6-9.96 6 6 0 0 1 "
              "11.5 1.1A4.5 4.5 0 0 1 17.5 19z'/>"
              "<path class='icon-primary' fill='#1D222B' d='M11 21v-6H8l4-5 4 5h-3v6z'/>"},
    {"gift",
     "<path class='icon-red-quaternary' fill='#FBE0DF' d='M4 11h16v10H4z'/>"
     "<path class='icon-primary' fill='#1D222B' d='M3 7h18v4H3z'/>"
     "<path class='icon-red-primary' fill='#A81F27' d='M11 7h2v14h-2zM12 7C7 7 6 2 9 2c2 0 3 3 3 5 0-2 "
     "1-5 3-5 3 0 2 5-3 5z'/>"},
    // "lamp" has another drawing for dark skins.
    {"lamp", "<path fill='#535B68' d='M11 14h2v6h3v2H8v-2h3z'/><path fill='#8A4B00' d='M8 3h8l4 11H4z'/>"},
    {"lamp_darkback",
     "<path fill='#C2C8D2' d='M11 14h2v6h3v2H8v-2h3z'/><path fill='#FFD98A' d='M8 3h8l4 11H4z'/>"},
    // "balloon" has only one drawing, which is visible in every skin.
    {"balloon", "<path fill='#D0424A' d='M12 2a7 7 0 0 1 7 7c0 4-3 7-6 8l1 2h-4l1-2c-3-1-6-4-6-8a7 7 0 0 1 "
                "7-7z'/><path fill='#8E96A4' d='M11.5 19h1v4h-1z'/>"},
};

Answer icon(const Request& request)
{
    const QString name = request.path.section('/', -1);
    const QString drawing = name.endsWith(".svg") ? name.chopped(4) : QString();
    if (!Drawings.contains(drawing))
        return {404, "The icons are: " + QStringList(Drawings.keys()).join(".svg, ").toLatin1() + ".svg\n"};
    const QByteArray elements = Drawings[drawing];
    const QByteArray scheme = elements.contains("class=") ? " data-zq-color-scheme='true'" : "";
    Answer answer{200,
                  "<svg xmlns='http://www.w3.org/2000/svg' width='24' height='24' viewBox='0 0 24 24'" +
                      scheme + '>' + elements + "</svg>\n",
                  "image/svg+xml"};
    const QByteArray tag = '"' + QCryptographicHash::hash(answer.body, QCryptographicHash::Md5).toHex() + '"';
    if (request.headers["if-none-match"] == tag) {
        answer.status = 304;
        answer.body.clear();
    }
    answer.headers = {{"ETag", tag}, {"Cache-Control", "public, max-age=60"}};
    return answer;
}

} // namespace

void addCdnServer(Servers& servers)
{
    servers.on("GET", "/cdn/icons/pro/", "Online icons, such as cloud.svg", icon);
}

} // namespace servers
