#include "net/sockets/KGetNtpInfo.h"

#include "servers/SocketServers.h"
#include "support/HostTest.h"

#include <QElapsedTimer>
#include <QNetworkDatagram>
#include <QUdpSocket>
#include <QtEndian>

#include <optional>

namespace {

class KGetNtpInfoTest : public support::HostTest
{
protected:
    // Expects this time in milliseconds after the server's response, or a failed request if it is missing.
    void expectTime(const QByteArray& answer, std::optional<qint64> expected)
    {
        QUdpSocket server;
        server.bind(QHostAddress(QHostAddress::LocalHost));
        QObject::connect(&server, &QUdpSocket::readyRead, [&] {
            const QNetworkDatagram question = server.receiveDatagram();
            server.writeDatagram(question.makeReply(answer));
        });
        KGetNtpInfo info(nullptr, "127.0.0.1", server.localPort());
        int endings = 0;
        QObject::connect(&info, &KGetNtpInfo::finished, [&](bool ok) {
            ++endings;
            EXPECT_EQ(info.getState(), ok ? KGetNtpInfo::Succeeded : KGetNtpInfo::Failed);
        });
        QElapsedTimer passed;
        passed.start();
        info.run();
        info.run();
        EXPECT_TRUE(waitFor([&] { return info.isFinished(); }));
        EXPECT_EQ(endings, 1);
        EXPECT_EQ(info.getState() == KGetNtpInfo::Succeeded, expected.has_value());
        const qint64 time = info.getLastSyncInternetMSecsSinceEpoch();
        EXPECT_GE(time, expected.value_or(0));
        EXPECT_LE(time, expected ? *expected + passed.elapsed() : 0);
    }

    static QByteArray answerWith(quint32 seconds)
    {
        QByteArray answer(48, '\xff');
        qToBigEndian(seconds, answer.data() + 40);
        return answer;
    }
};

} // namespace

TEST_F(KGetNtpInfoTest, TheServersSecondsCountFrom1900AndAnewFrom2036)
{
    expectTime(answerWith(2208988800u + 1700000000u), 1700000000000);
    expectTime(answerWith(100), (4294967296 - 2208988800 + 100) * 1000);
}

TEST_F(KGetNtpInfoTest, UnusableAnswersEndTheQuery)
{
    expectTime("short", {});
    expectTime(QByteArray(49, 'x'), {});
    expectTime(answerWith(1700000000u).mid(8), {});
    expectTime(answerWith(0), {});
    expectTime(answerWith(1700000000u).replace(1, 1, QByteArray(1, '\0')), {});
}

TEST_F(KGetNtpInfoTest, ARealServersTimeIsThisMachines)
{
    const servers::SocketServers servers;
    KGetNtpInfo info(nullptr, "127.0.0.1", servers.timePort());
    const qint64 before = QDateTime::currentMSecsSinceEpoch();
    info.run();
    ASSERT_TRUE(waitFor([&] { return info.isFinished(); }));
    const qint64 told = info.getLastSyncInternetMSecsSinceEpoch();
    EXPECT_GE(told, before - 1000);
    EXPECT_LE(told, QDateTime::currentMSecsSinceEpoch() + 1000);
}
