/*
 * Covers the helpers that depend on the application's domain manager: filling in service
 * addresses, telling which deployment is supported, and encrypting requests for it. The fixture
 * supplies the application, and setCustomDomain() turns it into a private deployment in mid-test.
 * The last test creates no application and expects plain refusals.
 */
#include "services/domains/ServiceDomains.h"
#include "core/Capabilities.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/RequestEncryption.h"
#include "support/HostTest.h"
#include "support/RsaPeer.h"

using ServiceDomainsTest = support::HostTest;

TEST_F(ServiceDomainsTest, PlaceholdersBecomeAddresses)
{
    QString text = "open $entry(drive)$/a and $entry(account)$";
    EXPECT_TRUE(corvane::replaceEntryUrl(text));
    // One replacement is enough for true, even though the other placeholder stays as it was.
    EXPECT_EQ(text, "open https://drive.halvane.example/a and $entry(account)$");
    text = "$entry()$";
    EXPECT_FALSE(corvane::replaceEntryUrl(text));
}

TEST_F(ServiceDomainsTest, ThePrivateDeploymentSaysWhatIsEncrypted)
{
    EXPECT_TRUE(corvane::isSupported(corvane::Internet));
    const support::RsaPeer service;
    // Only drive has the encryption flag; form differs in nothing else but its name and host. The
    // algorithm and the key are filled in below.
    const QString config = R"({"services": [
            {"name": "drive", "servings": [{"zoneGroup": "DEFAULT", "addresses": {"ROOT": {"host": "drive", "encryption": true}}}]},
            {"name": "form", "servings": [{"zoneGroup": "DEFAULT", "addresses": {"ROOT": {"host": "form"}}}]}],
        "applications": [{"isPrivate": true, "encryption": {"algorithm": "%1", "publicKey": "%2"}}]})";
    const QString key = service.publicKeyText().toUtf8().toBase64();
    QString path, algorithm;
    QByteArray encryptedKey, info, body;
    const auto encrypt = [&](const char* url) {
        return corvane::calcEncryptionInfo(url, "/api", "a=1", "GET", "", algorithm, encryptedKey, info,
                                           body);
    };
    ASSERT_TRUE(application.getDomainMgr()->setCustomDomain("x", config.arg("AES256", key), path));
    EXPECT_TRUE(corvane::isSupported(corvane::Intranet | corvane::IntranetOutsideItsVersion));
    EXPECT_FALSE(corvane::isSupported(corvane::Internet));
    ASSERT_TRUE(encrypt("drive"));
    // The record opens with the service's private key and contains the process's own key, so the
    // configured public key was used.
    EXPECT_THAT(service.decrypt(QByteArray::fromBase64(encryptedKey)).toStdString(),
                ::testing::HasSubstr(corvane::requestKey().key.toStdString()));
    EXPECT_FALSE(encrypt("form"));

    ASSERT_TRUE(application.getDomainMgr()->setCustomDomain("x", config.arg("other", key), path));
    EXPECT_FALSE(encrypt("drive"));
    // The name is reported although encryption failed.
    EXPECT_EQ(algorithm, "other");
}

TEST(ServiceDomains, ProgramsOfOthersHaveNone)
{
    QString text = "$entry(drive)$";
    EXPECT_FALSE(corvane::replaceEntryUrl(text));
    EXPECT_FALSE(corvane::isSupported(corvane::Intranet));
}
