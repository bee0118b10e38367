#include "services/cloud/KIpcLoginInfo.h"
#include "runtime/ciphers/AesEcb.h"
#include "support/HostTest.h"
#include "support/ProductFile.h"

#include <QCryptographicHash>

#include <atomic>
#include <future>
#include <set>
#include <thread>

namespace {

class KIpcLoginInfoTest : public support::HostTest
{
protected:
    const KIpcLoginInfo& information = KIpcLoginInfo::getInstance();
};

} // namespace

TEST_F(KIpcLoginInfoTest, ReturnsNoSessionWithoutTheProductsKey)
{
    EXPECT_EQ(information.makeEncryptVekSid("session"), "");
}

TEST(KIpcLoginInfoWithKey, WhoSharesTheKeyReadsTheSession)
{
    support::writeProductFile("[Value/IpcLoginInfo]\nsidSecretKey=secret\n");
    const QByteArray session = "V02Sr7+/";
    const QByteArray hidden = KIpcLoginInfo::getInstance().makeEncryptVekSid(session);
    EXPECT_FALSE(hidden.contains('+') || hidden.contains('/'));
    QByteArray bytes = QByteArray::fromBase64(hidden, QByteArray::Base64UrlEncoding);
    const QByteArray key = QCryptographicHash::hash("secret", QCryptographicHash::Md5).toHex();
    quint32 size = 0;
    ASSERT_TRUE(
        aesEcbDecryptUnpad(key.constData(), bytes.constData(), bytes.data(), quint32(bytes.size()), &size));
    EXPECT_EQ(bytes.left(int(size)), session);
}

TEST_F(KIpcLoginInfoTest, CompletesTheRecord)
{
    KZarnIpcLoginCache record;
    record.userID = "47\"11";
    record.isLogined = true;
    information.makeIpcLoginInfo(record);
    EXPECT_EQ(record.userInfo, R"({"userid": "47\"11"})");
    EXPECT_EQ(record.roamingMode, "unknown");
    EXPECT_TRUE(QDir(record.cachePath).exists());
    EXPECT_TRUE(QDir(record.syncFileRootPath).exists());
    EXPECT_EQ(record.vekHomeUrl, "https://home.halvane.example");
    EXPECT_EQ(KIpcLoginInfo::toVariantMap(record)["cachePath"], record.cachePath);
}

struct DriveProduct
{
    DriveProduct() { support::writeProductFile("[Product]\nDriveMode=true\n"); }
};

class NewDriveTest : private DriveProduct, public KIpcLoginInfoTest
{};

TEST_F(NewDriveTest, WhoAsksFirstChoosesTheFolderOfANewUserForAll)
{
    constexpr int callers = 8;
    std::vector<std::future<QString>> folders;
    std::atomic<int> ready = 0;
    for (int i = 0; i < callers; ++i)
        folders.push_back(std::async(std::launch::async, [&] {
            KZarnIpcLoginCache record;
            record.userID = "4711";
            ++ready;
            while (ready < callers)
                std::this_thread::yield();
            information.readIpcLoginInfo(record);
            return record.syncFileRootPath;
        }));
    std::set<QString> chosen;
    for (std::future<QString>& folder : folders)
        chosen.insert(folder.get());
    ASSERT_EQ(chosen.size(), 1u);
    EXPECT_TRUE(!chosen.begin()->isEmpty() && QDir(*chosen.begin()).exists());
}
