#include "servers/Servers.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QStandardPaths>

#include <cstdio>

int main(int argc, char** argv)
{
    QCoreApplication application(argc, argv);
    QCommandLineParser parser;
    parser.setApplicationDescription("Answers on this machine what the suite's programs ask its servers.");
    parser.addHelpOption();
    const QCommandLineOption portOption("port", "Port to listen on, 0 for a free one.", "port", "8443");
    parser.addOption(portOption);
    parser.process(application);

    // Who waits for the address has it at once, also through a pipe.
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    const QString folder =
        QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + "/corvane/servers";
    servers::Servers all;
    if (!all.start(parser.value(portOption).toUShort(), folder)) {
        std::fprintf(stderr, "servers: %s\n", qUtf8Printable(all.error()));
        return 1;
    }
    std::printf("%s\ncurl --cacert %s/certificate.pem %s\n", qUtf8Printable(all.url()),
                qUtf8Printable(folder), qUtf8Printable(all.url()));
    return application.exec();
}
