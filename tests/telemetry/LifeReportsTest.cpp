#include "services/telemetry/KAppLifeInfoHelper.h"
#include "services/telemetry/KIntranetInfoCollector.h"
#include "services/telemetry/LifeRecord.h"
#include "services/telemetry/ReportArguments.h"
#include "services/telemetry/WindowCounter.h"

#include "core/KCoreApplication.h"
#include "platform/krt/settings.h"
#include "support/EventLoopTest.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"

#include <cryptopp/aes.h>
#include <cryptopp/idea.h>
#include <cryptopp/modes.h>

#include <QJsonDocument>
#include <QJsonObject>

namespace {

constexpr char Alphabet[] = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz-_";

// Decodes a report as the server does: from text to bytes, with the bits in their order, then decrypted.
QByteArray decoded(const QByteArray& text, const QByteArray& key)
{
    QByteArray bytes(text.size() * 6 / 8, '\0');
    for (int bit = 0; bit < bytes.size() * 8; ++bit) {
        const int value = QByteArray(Alphabet).indexOf(text[bit / 6]);
        bytes.data()[bit / 8] = char(bytes[bit / 8] | (value >> bit % 6 & 1) << bit % 8);
    }
    const int length = bytes.size() - 3;
    const int step = 8 * (length / 20);
    for (int bit = 19; bit >= 0; --bit) {
        const int first = length * 8 + bit;
        const int second = bit * step + bit % 8;
        const int change = (bytes[first / 8] >> first % 8 ^ bytes[second / 8] >> second % 8) & 1;
        bytes.data()[first / 8] = char(bytes[first / 8] ^ change << first % 8);
        bytes.data()[second / 8] = char(bytes[second / 8] ^ change << second % 8);
    }
    bytes.chop(3);
    auto* const data = reinterpret_cast<CryptoPP::byte*>(bytes.data());
    CryptoPP::ECB_Mode<CryptoPP::IDEA>::Decryption cipher(
        reinterpret_cast<const CryptoPP::byte*>(key.constData()), size_t(key.size()));
    cipher.ProcessData(data, data, size_t(bytes.size()));
    return bytes;
}

TEST(LifeRecord, TheServerReadsWhatWasWritten)
{
    const QByteArray key = lifeRecordKey("abc");
    for (const int length : {1, 76, 80, 209}) {
        QByteArray record;
        for (int i = 0; i < length; ++i)
            record.append(char(i * 7 + 1));
        const QByteArray text = encodeLifeRecord(record, key, 1);
        EXPECT_EQ(text.size(), (4 * ((length + 15) / 16 * 16 + 3) + 2) / 3);
        EXPECT_EQ(decoded(text, key).left(length), record) << length;
    }
    EXPECT_TRUE(encodeLifeRecord({}, key, 1).isEmpty());
}

TEST(LifeRecord, NumbersTakeAsManyBytesAsTheyNeed)
{
    EXPECT_EQ(prefixCoded(127).toHex(), "7f");
    EXPECT_EQ(prefixCoded(128).toHex(), "8080");
    EXPECT_EQ(prefixCoded(0x4000).toHex(), "c04000");
    EXPECT_EQ(prefixCoded(0x0FFFFFFF).toHex(), "efffffff");
    EXPECT_EQ(prefixCoded(0x7FFFFFFF).toHex(), "f07fffffff");
    EXPECT_EQ(hexToBytes("0A-fg1").toHex(), "0a0f0100000000000000000000000000");
}

TEST(WindowCounter, OneProcessCountsOnceAndLargeNumbersStartAgain)
{
    krt::KCommonSettings settings;
    settings.setValue("Windows", 70000);
    WindowCounter counter("Windows");
    EXPECT_EQ(counter.next(), 3u);
    EXPECT_EQ(settings.value("Windows"), 70000);
    EXPECT_EQ(counter.raised(), 3u);
    EXPECT_EQ(counter.raised(), 3u);
    EXPECT_EQ(settings.value("Windows"), 3);
}

TEST(ReportArguments, OnlyProgramsWithDocumentsReportTheirStart)
{
    QHash<QString, QString> values;
    EXPECT_FALSE(KDcInfoCDetail::getInfoCollectAppSEDW(values, true, "zarn"));
    EXPECT_TRUE(values.isEmpty());
    EXPECT_TRUE(KDcInfoCDetail::getInfoCollectAppSEDW(values, false, "plix"));
    EXPECT_EQ(values["apptype"], "1");
    EXPECT_EQ(values["windowcount"], "1");
    EXPECT_EQ(values["usedsecond"], "0");
    // The first call decides for the whole process.
    EXPECT_EQ(KDcInfoCDetail::GetAppSEWindowCount(true), 1u);
    EXPECT_FALSE(krt::KCommonSettings().contains("QuillWindowCount"));
}

class ReportsTest : public support::EventLoopTest
{
protected:
    support::LocalServers m_servers;
    int m_argumentCount = 1;
    char m_name[10] = "vekoffice";
    char* m_arguments[2] = {m_name, nullptr};
};

TEST_F(ReportsTest, TheShellTellsTheStatisticsServerOfItsStart)
{
    support::writeProductFile(m_servers.productText());
    KCoreApplication program(m_argumentCount, m_arguments, "vekoffice", "Divive", "6.0.0.0");
    KAppLifeInfoHelper::sendStart("vekoffice");
    ASSERT_TRUE(waitFor([&] { return m_servers.requests("/life").size() == 1; }));

    const QString text = m_servers.requests("/life").back().query.queryItemValue("q");
    const QByteArray record = decoded(text.toLatin1(), lifeRecordKey("sml"));
    EXPECT_EQ(record[0], 1);
    EXPECT_EQ(record.mid(2, 3).toHex(), "040500");
    // The number of the attempt is at the end.
    EXPECT_EQ(record.mid(record[1], 2).toHex(), "1901");
}

TEST_F(ReportsTest, ACompanysServerReadsItsEvents)
{
    support::writeProductFile(m_servers.productText() +
                              "[Support]\nReportIntranetDCInfo=true\n"
                              "[Value/DomainCfgs]\nCfgV7Url=https://suite.example/\n");
    KCoreApplication program(m_argumentCount, m_arguments, "vekoffice", "Divive", "6.0.0.0");
    KIntranetInfoCollector::getInstance()->sendCommonInfo("opened", {{"event", "mine"}, {"files", 2}});
    const QString path = "/intranet/eventcollect/api/v1/collect";
    ASSERT_TRUE(waitFor([&] { return !m_servers.requests(path).empty(); }));

    QByteArray text = QByteArray::fromBase64(m_servers.requests(path).front().body);
    const QByteArray key = "small-suite-key1";
    auto* const data = reinterpret_cast<CryptoPP::byte*>(text.data());
    CryptoPP::ECB_Mode<CryptoPP::AES>::Decryption cipher(
        reinterpret_cast<const CryptoPP::byte*>(key.constData()), size_t(key.size()));
    cipher.ProcessData(data, data, size_t(text.size()));
    text.chop(text.back());
    const QJsonObject event = QJsonDocument::fromJson(text).object();
    EXPECT_EQ(event["event"], "opened");
    EXPECT_EQ(event["account_id"], "") << "the user hasn't agreed yet";
    EXPECT_EQ(event["files"], 2);
}

} // namespace
