#include "servers/AppIcons.h"
#include "servers/Servers.h"

namespace servers {

namespace {

struct Icon
{
    QByteArray color;
    QByteArray sign; // drawn on a tile of 24 × 24
};

const QMap<QString, Icon> Icons = {
    {"translate",
     {"#1F63DC", "M5 6h8v2h-1c-.4 2-1.3 3.7-2.6 5.1l2 1.4-1.2 1.6-2.4-1.7L5.4 "
                 "16 4.3 14.4l2-1.3-1.5-2 1.7-1L7.9 12c.9-1 1.7-2.4 2-4H5zM15 "
                 "9h2l3 9h-2l-.6-2h-2.8L14 18h-2z"}},
    {"chart", {"#16633A", "M5 13h3v5H5zM10.5 6h3v12h-3zM16 10h3v8h-3z"}},
    {"visitors", {"#1F63DC", "M5 13h3v5H5zM10.5 6h3v12h-3zM16 10h3v8h-3z"}},
    {"calendar", {"#A81F27", "M5 7h14v3H5zM5 11.5h14V18H5zM8 5h2v3H8zM14 5h2v3h-2z"}},
};

Answer icon(const Request& request)
{
    const QByteArray drawing = appIcon(request.path.section('/', -1).section('.', 0, 0));
    if (drawing.isEmpty())
        return {404, "The icons are: " + QStringList(Icons.keys()).join(", ").toLatin1() + '\n'};
    return {200, drawing, "image/svg+xml"};
}

} // namespace

QByteArray appIcon(const QString& name)
{
    if (!Icons.contains(name))
        return {};
    return "<svg xmlns='http://www.w3.org/2000/svg' width='24' height='24' viewBox='0 0 24 24'><rect x='1' "
           "y='1' width='22' height='22' rx='5' fill='" +
           Icons[name].color + "'/><path fill='#FFFFFF' d='" + Icons[name].sign + "'/></svg>\n";
}

void addAppIconServer(Servers& servers)
{
    servers.on("GET", "/appicons/", "Icons of apps, such as translate.svg", icon);
}

} // namespace servers
