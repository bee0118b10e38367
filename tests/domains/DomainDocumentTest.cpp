#include "services/domains/DomainDocument.h"
#include "runtime/ciphers/ConfigurationCipher.h"
#include "services/domains/DomainFiles.h"
#include "support/RsaPeer.h"

#include <gmock/gmock.h>

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

using ::testing::ElementsAre;

namespace {

std::vector<std::string> urls(const std::optional<DomainDocument>& document)
{
    std::vector<std::string> result;
    for (const KDomainService& service : document->services) {
        std::string line = service.name.toStdString() + ":";
        for (auto zone = service.zones.begin(); zone != service.zones.end(); ++zone)
            line += ' ' + zone.key().toStdString() + '=' + composeDomainUrl(*zone).toStdString();
        result.push_back(line);
    }
    return result;
}

const QByteArray v6 = R"({"version": "12", "services": [
    {"name": "drive", "routeBy": "reg_zone", "servings": [
        {"zoneGroup": "CN", "addresses": {"ROOT": {"scheme": "https", "host": "old.example"}}},
        {"zoneGroup": "CN", "addresses": {"ROOT": {"scheme": "https", "host": "cn.example", "port": 8443}}},
        {"zoneGroup": "EU", "addresses": {"ROOT": {"host": "eu.example", "port": "8443", "path": "/api/"}}},
        {"zoneGroup": "US", "addresses": {"ROOT": {"scheme": "https"}}},
        {"addresses": {"ROOT": {"host": "nowhere.example"}}}]},
    {"servings": []}, 7],
  "zoneGroups": [{"id": "EU", "zones": ["DE", "", "FR"]}, {"id": "US", "zones": [""]}, {"zones": ["XX"]}],
  "applications": [{"cacheControl": 100, "isPrivate": 1}, {"cacheControl": 0}, {"cacheControl": 50,
    "isPrivateV7": true, "encryption": {"algorithm": "AES256"}}]})";

const QByteArray v7 = R"({"services": [
    {"name": "drive", "route_by": "", "serving": {"zone_group": "DEFAULT", "addresses": {"root":
        {"scheme": "http", "host": "drive.example", "port": 443}}}},
    {"name": "lost", "serving": {"addresses": {"root": {"host": "lost.example"}}}},
    {"name": "bare", "serving": 5}]})";

} // namespace

TEST(DomainDocument, ReadsServicesZonesAndApplications)
{
    const auto document = DomainDocument::read(v6, DomainDialect::V6Only);
    ASSERT_TRUE(document);
    EXPECT_THAT(urls(document), ElementsAre("drive: CN=https://cn.example:8443 EU=eu.example/api/"));
    ASSERT_EQ(document->zoneGroups.size(), 1);
    EXPECT_EQ(document->zoneGroups[0].zones, QStringList({"DE", "FR"}));
    EXPECT_EQ(document->version, "12");
    EXPECT_EQ(document->cacheControl, 50);
    EXPECT_FALSE(document->isPrivate) << "only true and false count";
    EXPECT_EQ(document->isPrivateV7, true);
    EXPECT_TRUE(document->encryption.contains("AES256"));

    for (const char* text : {"", "{", "[]", "<html>500</html>"})
        EXPECT_FALSE(DomainDocument::read(text, DomainDialect::V6Only)) << text;
}

TEST(DomainDocument, TellsItsDialectWhereBothAreKnown)
{
    const std::vector<std::string> drive = {"drive: DEFAULT=http://drive.example:443", "bare:"};
    EXPECT_EQ(urls(DomainDocument::read(v7, DomainDialect::V6First)), drive);
    EXPECT_EQ(urls(DomainDocument::read(v7, DomainDialect::V7First)), drive);
    EXPECT_THAT(urls(DomainDocument::read(v7, DomainDialect::V6Only)),
                ElementsAre("drive:", "lost:", "bare:"));

    const auto document = DomainDocument::read(v6, DomainDialect::V7First);
    EXPECT_EQ(urls(document).size(), 1u);
    EXPECT_TRUE(document->zoneGroups.isEmpty());
}

TEST(DomainDocument, EntryOfAPrivateDeploymentGivesItsKey)
{
    const support::RsaPeer gateway;
    const auto entry = [](const QString& key, const QJsonObject& rest) {
        QJsonObject json = rest;
        json["encryption"] = QJsonObject{{"is_encryption", true},
                                         {"algorithm", "AES256"},
                                         {"public_key", QString(key.toUtf8().toBase64())}};
        return QJsonDocument(json).toJson();
    };
    const QJsonObject mode{{"entry_json_config", QJsonObject{{"encryption_mode", "2"}}}};

    DomainEntry read;
    ASSERT_TRUE(read.read(entry(gateway.publicKeyText(), mode)));
    EXPECT_EQ(QByteArray::fromBase64(read.publicKey.toUtf8()), gateway.publicKey());
    EXPECT_EQ(read.encryptionMode, "2");

    DomainEntry incomplete;
    EXPECT_FALSE(incomplete.read(entry("no key", mode)));
    EXPECT_FALSE(incomplete.read(entry(gateway.publicKeyText() + gateway.publicKeyText(), mode)));
    EXPECT_TRUE(incomplete.isEncryption && incomplete.publicKey.isEmpty()) << "what it says is taken";
    EXPECT_FALSE(incomplete.read(entry(gateway.publicKeyText(), {})));
    EXPECT_FALSE(incomplete.read(v6));
}

TEST(DomainDocument, IsMarkedAsThatOfAPrivateDeployment)
{
    QByteArray marked = "as it was";
    EXPECT_FALSE(injectIsPrivateV7("[]", true, marked));
    EXPECT_EQ(marked, "as it was");
    ASSERT_TRUE(injectIsPrivateV7(R"({"version": "1", "applications": [{"maps": []}, 3]})", true, marked));
    EXPECT_EQ(QJsonDocument::fromJson(marked),
              QJsonDocument::fromJson(R"({"version":"1","applications":[{"maps":[],"isPrivateV7":true}]})"));
}

TEST(DomainFiles, LieInAFileForEachListOfAddresses)
{
    EXPECT_TRUE(domainCacheFile({}).isEmpty());
    const QString one = domainCacheFile({"https://a.example/"});
    EXPECT_TRUE(one.endsWith("/Halvane/Divive/domain/domain_e2d259d7a2eb32a902a81543a57b58e7.cfg"))
        << one.toStdString();
    EXPECT_NE(domainCacheFile({"a", "b"}), domainCacheFile({"b", "a"}));

    for (const std::string& text : {std::string(), std::string(R"({"a": 1})"), std::string(100000, 'x')}) {
        const std::string cipher = encryptConfigData(text);
        EXPECT_EQ(cipher.find_first_of("+/="), std::string::npos);
        EXPECT_EQ(decryptUrlSafeBase64Text(cipher), text);
    }
    EXPECT_EQ(decryptUrlSafeBase64Text("{\"services\": []}"), "");
}
