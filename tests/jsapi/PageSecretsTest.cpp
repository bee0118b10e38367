// Tests of pages' calls for encryption and for the suite's configuration.

#include "PageTest.h"

#include "support/ProductFile.h"
#include "support/RsaPeer.h"

namespace {

struct Product
{
    Product()
    {
        support::writeProductFile("[Value/PageCrypto]\nAesKey=\"0123456789abcdef\"\nPublicKey=\"" +
                                  peer.publicKeyText().trimmed().replace("\n", "\\n").toUtf8() + "\"\n");
    }
    support::RsaPeer peer;
};

class PageSecretsTest : public Product, public support::PageTest
{
protected:
    QString cipher(const char* method, const QJsonObject& parameters)
    {
        const QJsonObject answer = own.ask(QString("common.crypto.") + method, parameters);
        return answer["encrypted"].toString(answer["decrypted"].toString());
    }
};

} // namespace

TEST_F(PageSecretsTest, TextsComeBackAsTheyWere)
{
    const QJsonObject keys[] = {
        {}, {{"key", "fedcba9876543210"}, {"iv", "0123456789abcdef"}}, {{"iv", "too short"}}};
    for (QJsonObject parameters : keys) {
        parameters["data"] = "A secret: ä";
        parameters["data"] = cipher("aesEncrypt", parameters);
        EXPECT_EQ(cipher("aesDecrypt", parameters), "A secret: ä");
    }
    EXPECT_EQ(cipher("aesEncrypt", {{"key", "ten letter"}, {"data", "a"}}), "");
    const QString encrypted = cipher("rsaPubEncrypt", {{"data", "A secret"}});
    EXPECT_EQ(peer.decrypt(QByteArray::fromBase64(encrypted.toLatin1())), "A secret");

    const QString fromMaker = peer.encryptPrivately("From the maker").toBase64();
    EXPECT_EQ(cipher("rsaPubDecrypt", {{"data", fromMaker}}), "From the maker");
    EXPECT_EQ(cipher("rsaPubDecrypt", {{"data", "bm9uZQ=="}}), "");

    EXPECT_EQ(own.ask("common.crypto.genAesKey", {{"keylen", 32}})["key"].toString().size(), 32);
    EXPECT_EQ(own.ask("common.crypto.genAesKey", {{"keylen", -5}})["key"], "");
    EXPECT_EQ(foreign.ask("common.crypto.aesEncrypt", {{"data", "a"}})["error"], "lackSecurityPrivilege");
    EXPECT_EQ(
        foreign.ask("common.crypto.getC64CodecEncodeData", {{"data", "abc"}})["value"].toString().size(), 4);
}

TEST_F(PageSecretsTest, OnlyOwnPagesUseTheConfiguration)
{
    const auto ask = [](support::StandInPage& page, const char* method, QJsonObject parameters) {
        parameters["key"] = "vekoffice/pages/a";
        return page.ask(QString("common.configcenter.") + method, parameters);
    };
    EXPECT_EQ(ask(own, "setValue", {{"value", "one"}})["result"], true);
    EXPECT_EQ(ask(own, "setValue", {})["errorMsg"], "Interface parameter missing");
    own.send("common.configcenter.flushWrite",
             {{"key", "vekoffice/pages/a"}, {"value", "two"}, {"flushCB", "written"}});
    ASSERT_TRUE(waitFor([&] { return !own.texts("written").isEmpty(); }));
    EXPECT_EQ(own.answer("written"),
              (QJsonObject{{"key", "vekoffice/pages/a"}, {"ok", true}, {"value", "two"}}));
    for (const char* const method : {"setValue", "remove", "flushWrite", "flushRemove", "value", "flushRead"})
        EXPECT_EQ(ask(foreign, method, {{"value", "three"}})["errormsg"], "permission denied.") << method;
    EXPECT_EQ(ask(own, "value", {})["result"], "two");
    EXPECT_EQ(ask(own, "remove", {})["result"], true);
    EXPECT_EQ(ask(own, "flushRead", {{"defaultValue", 7}})["result"], 7);

    for (const char* const method : {"setAuthSwitch", "setConfigData"})
        EXPECT_EQ(foreign.ask(QString("common.welkinconfig.") + method)["errormsg"], "permission denied.");
    EXPECT_EQ(own.ask("common.welkinconfig.setAuthSwitch",
                      {{"configKey", "a"}, {"switchStatus", QJsonValue()}})["errorMsg"],
              "switch status param missing.");
    own.send("common.welkinconfig.getConfigData", {{"configKey", "a"}, {"callback", "heard"}});
    ASSERT_TRUE(waitFor([&] { return !own.texts("heard").isEmpty(); }));
    EXPECT_EQ(own.answer("heard")["errorCode"], -3) << "nobody is signed in";
}

TEST_F(PageSecretsTest, ReportsNeedAName)
{
    EXPECT_EQ(own.ask("common.report.dataWarehouseSend", {{"content", QJsonObject{{"a", 1}}}})["errormsg"],
              "eventName is empty");
    EXPECT_EQ(own.ask("common.report.dataWarehouseSend", {{"eventName", "seen"}})["callstatus"], "ok");
    EXPECT_EQ(own.ask("common.report.dataWarehouseSendByAppToken", {{"eventName", "seen"}})["errormsg"],
              "The switch of multi app token function is off");
}
