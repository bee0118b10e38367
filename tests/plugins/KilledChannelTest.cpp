/*
 * Kills a program at random moments while it fetches plug-in data from a local server, and checks
 * that the next program to start still finds a version no older than before. The server runs in a
 * child process and hands its port over a pipe; an environment variable then passes it on to the
 * later children. Publishing, requesting and reading the version each run in a child of their own
 * and answer by exit status, so the program under test can be killed without ending the test.
 */
#include "platform/download/HttpRequest.h"
#include "plugins/channel/KPluginChannelManager.h"
#include "plugins/channel/KPluginChannelSettings.h"
#include "servers/Servers.h"
#include "support/ChildProcess.h"
#include "support/ProductFile.h"
#include "support/Sanitizer.h"

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QSslConfiguration>

#include <random>

namespace {

using servers::Servers;

// Asks the servers to offer one more version. The result is an exit status, so 0 stands for
// success.
int publish(const QCoreApplication&)
{
    const http::Request request{QString::fromLocal8Bit(qgetenv("TEST_SERVERS")) + "/plugins/publish"};
    return platform::HttpRequest(request).fetch("POST").isGood() ? 0 : 1;
}

// Returns the version of the sample plug-in that the program has when it starts, or 0 if there is none.
int versionAtStart(const QCoreApplication&)
{
    KPluginChannelManager channel;
    QString version;
    return channel.init() && channel.getData("vekoffice.calendar.version", version)
               ? version.section('.', -1).toInt()
               : 0;
}

// Sends a request to the servers and waits for its end.
int ask(const QCoreApplication& application)
{
    KPluginChannelManager channel;
    bool isFine = false;
    // Connected before requesting is allowed, so that the end of the request can't be missed. The
    // handler also ends exec() below, whether the request succeeded or not.
    QObject::connect(&channel, &KPluginChannelManager::requestFinished, &application,
                     [&](qint64, bool succeeded) {
                         isFine = succeeded;
                         QCoreApplication::quit();
                     });
    channel.init();
    channel.allowRequesting();
    QCoreApplication::exec();
    return isFine ? 0 : 1;
}

// The application object is made inside the child, after the fork. The servers' certificate is
// trusted before the work begins, and count and arguments outlive the application, which keeps
// referring to them.
pid_t start(int (*work)(const QCoreApplication&))
{
    return support::inProcess([work] {
        QSslConfiguration trusted = QSslConfiguration::defaultConfiguration();
        trusted.addCaCertificates(Servers::usualFolder() + "/certificate.pem");
        QSslConfiguration::setDefaultConfiguration(trusted);
        int count = 1;
        char name[] = "vekoffice";
        char* arguments[] = {name, nullptr};
        QCoreApplication application(count, arguments);
        QCoreApplication::setApplicationName(name);
        return work(application);
    });
}

int run(int (*work)(const QCoreApplication&))
{
    return support::wait(start(work));
}

} // namespace

TEST(KilledChannelSlow, ItsFilesAreOfUseToTheNextStart)
{
    int pipe[2];
    ASSERT_EQ(::pipe(pipe), 0);
    const pid_t server = support::inProcess([&] {
        Servers servers;
        servers.start(0, Servers::usualFolder());
        support::writeProductFile(servers.productText());
        const quint16 port = servers.port();
        if (::write(pipe[1], &port, sizeof port) == sizeof port)
            ::pause();
        return 0;
    });
    quint16 port = 0;
    // This blocks until the server has started and its product file is written, as the port is
    // sent last.
    ASSERT_EQ(::read(pipe[0], &port, sizeof port), ssize_t(sizeof port));
    qputenv("TEST_SERVERS", "http://localhost:" + QByteArray::number(port));
    ASSERT_EQ(support::wait(support::inProcess(
                  [] { return int(!kpluginchannel::KChannelSettings().setValue("mergedTime", -1)); })),
              0);
    ASSERT_EQ(run(ask), 0);

    std::mt19937 random{std::random_device()()};
    constexpr int kills = 200 / support::Slowdown;
    constexpr int longest = 250000; // microseconds; most are over by then
    std::uniform_int_distribution<int> moment(0, longest);
    int version = run(versionAtStart);
    ASSERT_EQ(version, 1);
    for (int round = 0; round < kills; ++round) {
        ASSERT_EQ(run(publish), 0);
        // Unlike run(), start() returns at once, so the kill can fall into the middle of the
        // request.
        const pid_t program = start(ask);
        ::usleep(useconds_t(moment(random)));
        ::kill(program, SIGKILL);
        support::wait(program);
        const int next = run(versionAtStart);
        // An equal version is fine, because the killed program may not have got the new one. Lost
        // data gives 0 and a crash gives -1, and both fail here.
        ASSERT_GE(next, version) << round;
        version = next;
    }
    ASSERT_EQ(run(ask), 0);
    // The version starts at 1 and rises by one per round: 200 kills end at 201, which still fits
    // into the 8 bits of an exit status.
    EXPECT_EQ(run(versionAtStart), kills + 1);
    ::kill(server, SIGKILL);
    support::wait(server);
}
