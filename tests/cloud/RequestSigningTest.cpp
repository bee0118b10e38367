#include "services/cloud/RequestSigning.h"
#include "support/GuiTest.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"

#include <QCryptographicHash>
#include <QMessageAuthenticationCode>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QRegularExpression>

using namespace vek::zarn;

namespace {

class RequestSigningTest : public support::GuiTest
{
protected:
    int post(const KZarnRpcHeaderData& headers, const QByteArray& body)
    {
        QNetworkRequest request{QUrl(local.url("/signed/notes"))};
        for (auto header = headers.begin(); header != headers.end(); ++header)
            request.setRawHeader(header.key(), header.value());
        const std::unique_ptr<QNetworkReply> reply(network.post(request, body));
        EXPECT_TRUE(waitFor([&] { return reply->isFinished(); }));
        return reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    }

    support::LocalServers local;
    QNetworkAccessManager network;
};

} // namespace

TEST_F(RequestSigningTest, TheServerTakesWhatIsSignedAndNothingElse)
{
    support::writeProductFile(local.productText());
    const auto headers =
        rpcGenerateAuthCodeHeaderDataByApp("pc-office", "account", "a note", "VEK-2", "application/json");
    EXPECT_EQ(post(headers, "a note"), 200);
    EXPECT_EQ(post(headers, "another note"), 401);
    EXPECT_EQ(rpcQueryVekAccessID("pc-office", "account"), "small-office");
    EXPECT_EQ(rpcQueryVekAccessID("pc-office", "cunzheng"), "");
    EXPECT_TRUE(rpcGenerateAuthCodeHeaderDataByApp("pc-office", "vasapi", "a note", "", "").isEmpty())
        << "without credentials there is no request";
}

TEST_F(RequestSigningTest, WhatIsMissingIsLeftOutOfTheSignature)
{
    const auto sha1 = [](const QByteArray& text) {
        return QCryptographicHash::hash(text, QCryptographicHash::Sha1).toHex();
    };
    const auto onlyKey = rpcGenerateAuthCodeHeaderDataByKey("", "key", "", "", "");
    EXPECT_EQ(onlyKey["Authorization"], "VEK-1:" + sha1("keytext" + onlyKey["Date"]));
    EXPECT_EQ(onlyKey["Content-Type"], "text");
    EXPECT_TRUE(onlyKey.contains("Content-Md5") && onlyKey["Content-Md5"].isEmpty());
    const QRegularExpression date(
        "^(Mon|Tue|Wed|Thu|Fri|Sat|Sun), \\d\\d [A-Z][a-z]{2} \\d{4} \\d\\d:\\d\\d:\\d\\d GMT$");
    EXPECT_TRUE(date.match(onlyKey["Date"]).hasMatch()) << onlyKey["Date"].toStdString();
    const auto nobody = rpcGenerateAuthCodeHeaderDataByKey("", "", "body", "", "");
    EXPECT_EQ(nobody.keys(), rpcGenerateCookiesCodeHeaderData("body", "").keys());
    EXPECT_FALSE(nobody.contains("Authorization"));
}

// Names may contain any characters, even such as "%3", which QString::arg() would replace.
TEST_F(RequestSigningTest, TextsForTheTemporaryStoreAreSignedAsTheyAre)
{
    support::writeProductFile("[Value/RequestSigning]\ntemporary-store=\"id:key\"\n");
    const auto headers = rpcGenerateTempStoreHeader("PUT", "/a%20b%3", "", "image/PNG", "vek-pc", false);
    const QByteArray text = "put&/a%20b%3&" + headers["Date"].toLower() + "&image/png&vek-pc";
    const QByteArray code = QMessageAuthenticationCode::hash(text, "key", QCryptographicHash::Sha1).toHex();
    EXPECT_EQ(headers["Authorization"], "VEK:id:" + code.toBase64());
    EXPECT_FALSE(headers.contains("Content-Md5"));
    EXPECT_TRUE(rpcGenerateTempStoreHeader("PUT", "/a", "", "", "", true).isEmpty());
}
