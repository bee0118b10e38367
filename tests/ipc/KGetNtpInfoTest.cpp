#include "ipc/KGetNtpInfo.h"

#include "servers/SocketServers.h"
#include "support/HostTest.h"

#include <QNetworkDatagram>
#include <QUdpSocket>
#include <QtEndian>

namespace {

class KGetNtpInfoTest : public support::HostTest
{
protected:
    // The time that is understood from such answers in milliseconds, or -1 when the query fails.
    qint64 timeFrom(const QList<QByteArray>& answers)
    {
        QUdpSocket server;
        server.bind(QHostAddress::LocalHost);
        QObject::connect(&server, &QUdpSocket::readyRead, [&] {
            const QNetworkDatagram question = server.receiveDatagram();
            for (const QByteArray& answer : answers)
                server.writeDatagram(question.makeReply(answer));
        });
        KGetNtpInfo info(nullptr, "127.0.0.1", server.localPort());
        int endings = 0;
        QObject::connect(&info, &KGetNtpInfo::finished, [&](bool ok) {
            ++endings;
            EXPECT_EQ(info.getState(), ok ? KGetNtpInfo::Succeeded : KGetNtpInfo::Failed);
        });
        info.run();
        info.run();
        EXPECT_TRUE(waitFor([&] { return info.isFinished(); }));
        EXPECT_EQ(endings, 1);
        const qint64 time = info.getLastSyncInternetMSecsSinceEpoch();
        return info.getState() == KGetNtpInfo::Succeeded ? time / 1000 * 1000 : -1;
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
    EXPECT_EQ(timeFrom({answerWith(2208988800u + 1700000000u)}), 1700000000000);
    EXPECT_EQ(timeFrom({answerWith(100)}), (4294967296 - 2208988800 + 100) * 1000);
}

TEST_F(KGetNtpInfoTest, UnusableAnswersEndTheQuery)
{
    EXPECT_EQ(timeFrom({"short"}), -1);
    EXPECT_EQ(timeFrom({QByteArray(49, 'x')}), -1);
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
