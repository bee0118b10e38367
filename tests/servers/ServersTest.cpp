#include "platform/krt/product.h"
#include "plugins/instance/KSignature.h"
#include "runtime/archives/K7z.h"
#include "runtime/patching/CUpdateBinPatchManager.h"
#include "servers/PluginPackages.h"
#include "servers/ProductFile.h"
#include "support/Files.h"
#include "support/GuiTest.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"

#include <QDir>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QTcpSocket>
#include <QTemporaryDir>

namespace {

using namespace std::chrono_literals;
using servers::Answer;
using servers::Fault;
using servers::Request;

class ServersTest : public support::GuiTest
{
protected:
    struct Result
    {
        int status;
        QNetworkReply::NetworkError error;
        QByteArray body;
    };

    Result get(const QString& url, const QByteArray& range = {})
    {
        QNetworkRequest request{QUrl(url)};
        if (!range.isEmpty())
            request.setRawHeader("Range", range);
        const std::unique_ptr<QNetworkReply> reply(network.get(request));
        EXPECT_TRUE(waitFor([&] { return reply->isFinished(); }, 60000));
        return {reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt(), reply->error(),
                reply->readAll()};
    }

    support::LocalServers local;
    QNetworkAccessManager network;
};

TEST_F(ServersTest, AnswerHttpsAndHttpAndRememberWhatWasAsked)
{
    local.on("GET", "/echo/", "", [](const Request& request) {
        return Answer{200, request.path.toUtf8() + ' ' + request.query.queryItemValue("a").toUtf8()};
    });
    for (const QString scheme : {"https", "http"})
        EXPECT_EQ(get(local.url("/echo/b?a=1", scheme)).body, "/echo/b 1");
    EXPECT_EQ(get(local.url("/nothing")).status, 404);
    EXPECT_EQ(local.requests("/echo/").size(), 2u);
}

TEST_F(ServersTest, ARequestWithoutALengthHasNoBody)
{
    local.on("POST", "/empty", "", [](const Request& request) {
        return Answer{200, "<" + request.body + ">"};
    });
    QTcpSocket socket;
    socket.connectToHost("127.0.0.1", local.port());
    socket.write("POST /empty HTTP/1.1\r\nHost: localhost\r\n\r\n");
    EXPECT_TRUE(waitFor([&] { return socket.peek(1000).endsWith("<>"); })) << socket.readAll().constData();
}

TEST_F(ServersTest, SendsRangesOfAFile)
{
    const QByteArray whole = get(local.url("/files/100.bin")).body;
    const Result end = get(local.url("/files/100.bin"), "bytes=90-");
    EXPECT_EQ(end.status, 206);
    EXPECT_EQ(end.body, whole.mid(90));
    EXPECT_EQ(get(local.url("/files/100.bin"), "bytes=5-7").body, whole.mid(5, 3));
    EXPECT_EQ(get(local.url("/files/100.bin"), "bytes=100-").status, 416);
}

TEST_F(ServersTest, EachResponseCanBeMadeToFail)
{
    const QString path = "/files/100000.bin";
    const QByteArray whole = get(local.url(path)).body;

    local.spoil(path, Fault::late(50ms));
    EXPECT_EQ(get(local.url(path)).body, whole);
    local.spoil(path, Fault::wrong({503, "busy"}));
    EXPECT_EQ(get(local.url(path)).status, 503);
    local.spoil("/files/", Fault::cut(70000));
    const Result cut = get(local.url(path));
    EXPECT_EQ(cut.error, QNetworkReply::RemoteHostClosedError);
    EXPECT_EQ(cut.body, whole.left(70000));
    // Clients repeat a request if the connection is closed without a response.
    local.spoil(path, Fault::missing(), 10);
    EXPECT_EQ(get(local.url(path)).error, QNetworkReply::RemoteHostClosedError);

    local.setPlugged(false);
    EXPECT_NE(get(local.url("/")).error, QNetworkReply::NoError);
    local.setPlugged(true);
    EXPECT_EQ(get(local.url("/")).status, 200);
}

TEST_F(ServersTest, ProgramsFindThemThroughTheProductFile)
{
    const QByteArray before = "[Value/Shop]\nUrl=\"https://shop.example\"\nOther=1";
    support::writeProductFile(before);
    local.setProductValue("Value/Shop", "Url", "%1/shop");
    ASSERT_TRUE(servers::useInSuite(local, false));
    EXPECT_FALSE(servers::isUsedInSuite());
    EXPECT_EQ(servers::portInSuite(), servers::Servers::UsualPort);
    for (int again = 0; again < 2; ++again)
        ASSERT_TRUE(servers::useInSuite(local, true));
    EXPECT_TRUE(servers::isUsedInSuite());
    EXPECT_EQ(servers::portInSuite(), local.port());
    EXPECT_EQ(krt::product::value("Value/Shop", "Url"), local.url("/shop"));
    EXPECT_EQ(krt::product::value("Value/Shop", "Other"), 1);

    ASSERT_TRUE(servers::useInSuite(local, false));
    EXPECT_EQ(support::contentOf(qEnvironmentVariable("XDG_CONFIG_HOME") + "/corvane/product.ini").trimmed(),
              before);
}

TEST_F(ServersTest, PluginsComeSignedAsAWholeOrAsPatches)
{
    support::writeProductFile(local.productText());
    const QTemporaryDir folder;
    const auto unpack = [&](const QString& package, const QString& name) {
        const QByteArray data = get(local.url("/plugins/chart/" + package)).body;
        EXPECT_TRUE(KSignature::verify(data, KSignature::packageKey(), KSignature::PackageLength));
        const QString file = support::writeFile(folder.filePath(package), data);
        EXPECT_TRUE(K7z::extractSync(file, folder.filePath(name), "/", true, nullptr, nullptr, nullptr));
        return data.size();
    };
    const int size = unpack("1.0.0.1.7z", "old");
    EXPECT_LT(unpack("1.0.0.2-from-1.0.0.1.7z", "patch"), size / 50);
    EXPECT_EQ(get(local.url("/plugins/chart/newest.7z")).status, 404);

    ASSERT_TRUE(QDir(folder.path()).mkdir("new"));
    CUpdateBinPatchManager patcher;
    patcher.setInPlace(true);
    patcher.setSourceDir(folder.filePath("old"));
    patcher.setTargetDir(folder.filePath("new"));
    patcher.setPatchDir(folder.filePath("patch"));
    EXPECT_EQ(patcher.apply(nullptr, 1), patching::PatchResult(0));
    const servers::PluginFiles expected = servers::samplePlugin("chart", "1.0.0.2");
    for (auto next = expected.begin(); next != expected.end(); ++next) {
        EXPECT_TRUE(support::contentOf(folder.filePath("new/" + next.key())) == next.value())
            << qPrintable(next.key());
    }
}

} // namespace
