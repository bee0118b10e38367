#pragma once

#include "services/domains/KDomainMgr.h"
#include "support/HostTest.h"
#include "support/LocalServers.h"
#include "support/ShippedSkin.h"

#include <QIcon>

// Tests with a program that uses the test servers. The icons are squares of different colours.
class OnlineIconTest : public support::HostTest
{
protected:
    OnlineIconTest() { useServers("/cdn"); }

    void useServers(const QString& cdnPath)
    {
        const QString config = R"({"services": [{"name": "cdn", "servings": [{"zoneGroup": "DEFAULT",
            "addresses": {"ROOT": {"scheme": "https", "host": "localhost", "port": %1, "path": "%2"}}}]}]})";
        QString copy;
        EXPECT_TRUE(application.getDomainMgr()->setCustomDomain(
            "x", config.arg(QString::number(servers.port()), cdnPath), copy));
    }

    static servers::Answer square(const QByteArray& color, const QByteArray& styleClass = "plain",
                                  const servers::Headers& headers = {})
    {
        return {200,
                "<svg xmlns='http://www.w3.org/2000/svg' width='16' height='16' data-zq-color-scheme='" +
                    QByteArray(styleClass == "plain" ? "false" : "true") + "'><rect class='" + styleClass +
                    "' width='16' height='16' fill='" + color + "'/></svg>",
                "image/svg+xml", headers};
    }

    // Offers a file on the content-delivery network.
    void offer(const QString& name, const servers::Answer& answer)
    {
        servers.on("GET", "/cdn/icons/pro/" + name, "", [answer](const servers::Request&) { return answer; });
    }

    // Returns the number of requests for the file with this method.
    int count(const QByteArray& method, const QString& name) const
    {
        const auto all = servers.requests("/cdn/icons/pro/" + name);
        return int(std::count_if(all.begin(), all.end(),
                                 [&](const servers::Request& next) { return next.method == method; }));
    }

    // Returns the colour in the icon's middle, or "none".
    static std::string color(const QIcon& icon)
    {
        const QImage image = icon.pixmap(16).toImage();
        return image.isNull() ? "none" : image.pixelColor(8, 8).name().toStdString();
    }

    bool becomes(const QIcon& icon, const std::string& wanted)
    {
        return waitFor([&] { return color(icon) == wanted; });
    }

    support::LocalServers servers;
    support::ShippedSkin skin;
};
