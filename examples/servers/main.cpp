#include "servers/PluginPackages.h"
#include "servers/ProductFile.h"
#include "servers/Servers.h"
#include "servers/SocketServers.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QFile>
#include <QFileInfo>

#include <cstdio>

namespace {

int complain(const QString& message)
{
    std::fprintf(stderr, "servers: %s\n", qUtf8Printable(message));
    return 1;
}

// Offers the catalogue of apps in a file, which is read again for each request, so that the user can edit it.
bool offerApps(servers::Servers& all, const QString& path)
{
    if (!QFile(path).open(QFile::ReadOnly))
        return false;
    all.on("GET", "/apps/catalogue", "The catalog in " + path, [path](const servers::Request&) {
        QFile file(path);
        return file.open(QFile::ReadOnly) ? servers::Answer{200, file.readAll(), "application/json"}
                                          : servers::Answer{404};
    });
    return true;
}

// Publishes plug-ins of the user's own, each for the program at the same place in the other list.
bool offerPlugins(const QStringList& libraries, const QStringList& programs)
{
    for (int i = 0; i < libraries.size(); ++i) {
        const QString name = QFileInfo(libraries[i]).fileName();
        if (!name.startsWith("lib") || !name.endsWith(".so") || !QFile(libraries[i]).open(QFile::ReadOnly))
            return false;
        servers::ownPlugins().push_back({libraries[i], programs.value(i)});
    }
    return libraries.size() == programs.size();
}

} // namespace

int main(int argc, char** argv)
{
    QCoreApplication application(argc, argv);
    QCommandLineParser parser;
    parser.setApplicationDescription("Runs test servers for the suite's programs on this computer.");
    parser.addHelpOption();
    const QCommandLineOption appsOption("apps", "Offer the apps in this catalog instead of the samples.",
                                        "file");
    const QCommandLineOption pluginOption(
        "plugin", "Publish this plug-in too, such as libtasktools.so. Each build of it is a newer version.",
        "file");
    const QCommandLineOption forOption("for", "The name of the program for which the plug-in is published.",
                                       "program");
    const QCommandLineOption portOption("port", "Port to listen on, 0 for a free one.", "port",
                                        QString::number(servers::Servers::UsualPort));
    const QCommandLineOption useOption("use", "Use these servers for all programs, from their next start.");
    const QCommandLineOption leaveOption("leave", "Use the real servers for all programs again, and exit.");
    parser.addOptions({appsOption, pluginOption, forOption, portOption, useOption, leaveOption});
    parser.process(application);

    // Scripts that read the output through a pipe must get the address immediately.
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    servers::Servers all;
    if (parser.isSet(leaveOption))
        return servers::useInSuite(all, false) ? 0 : complain("can't write the product file");
    if (parser.isSet(appsOption) && !offerApps(all, parser.value(appsOption)))
        return complain("can't read " + parser.value(appsOption));
    if (!offerPlugins(parser.values(pluginOption), parser.values(forOption)))
        return complain("each --plugin needs a file named lib....so that can be read, and --for");
    if (!all.start(parser.value(portOption).toUShort(), servers::Servers::usualFolder()))
        return complain(all.error());
    if (parser.isSet(useOption) && !servers::useInSuite(all, true))
        return complain("can't write the product file");
    std::printf("%s\ncurl --cacert %s/certificate.pem %s\n", qUtf8Printable(all.url()),
                qUtf8Printable(servers::Servers::usualFolder()), qUtf8Printable(all.url()));
    // Web views show the servers' pages only if the program is started with this variable.
    all.trustCertificate();
    std::printf("export QTWEBENGINE_CHROMIUM_FLAGS='%s'\n",
                qgetenv("QTWEBENGINE_CHROMIUM_FLAGS").trimmed().constData());
    const servers::SocketServers sockets(servers::SocketServers::UsualWebSocketPort,
                                         servers::SocketServers::UsualTimePort);
    if (sockets.webSocketPort() && sockets.timePort())
        std::printf("%s echoes, udp port %u tells the time\n", qUtf8Printable(sockets.webSocketUrl()),
                    unsigned(sockets.timePort()));
    return application.exec();
}
