#include "platform/krt/info.h"
#include "platform/krt/settings.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "services/telemetry/KxUserAgentUtil.h"
#include "services/telemetry/PrivacyProtocol.h"
#include "support/ProductFile.h"

#include <gtest/gtest.h>

#include <QNetworkCookie>
#include <QRegularExpression>
#include <QSysInfo>

#include <sys/wait.h>
#include <unistd.h>

namespace {

constexpr char Nobody[] = "00000000000000000000000000000001";

bool isIdentifier(const QString& text)
{
    return QRegularExpression("^[0-9A-Fa-f]{32}$").match(text).hasMatch() && text != Nobody;
}

} // namespace

TEST(DeviceFacts, ReadsTheInstallationsIdInAnyFormat)
{
    krt::KCommonSettings().setValue("infoGUID", "5f0c7a46-d1e9-4f83-a2f6-180b3c9d7e25");
    EXPECT_EQ(KDcInfoCDetail::getGuid(), "5f0c7a46d1e94f83a2f6180b3c9d7e25");
}

TEST(DeviceFacts, ConcurrentProgramsCreateOneInstallationId)
{
    constexpr int programs = 8;
    int answers[2];
    ASSERT_EQ(::pipe(answers), 0);
    for (int i = 0; i < programs; ++i) {
        if (::fork() == 0) {
            const QByteArray guid = KDcInfoCDetail::getGuid().toLatin1();
            ::_exit(::write(answers[1], guid.constData(), size_t(guid.size())) == guid.size() ? 0 : 1);
        }
    }
    int status = 0;
    while (::wait(&status) > 0)
        EXPECT_EQ(status, 0);

    char text[1000];
    const auto length = int(::read(answers[0], text, sizeof text));
    const QString guid = KDcInfoCDetail::getGuid();
    EXPECT_TRUE(isIdentifier(guid));
    EXPECT_EQ(QString::fromLatin1(text, length), guid.repeated(programs));
}

TEST(DeviceFacts, WhatProgramsChooseCountsUntilItIsAskedFor)
{
    KDcInfoCDetail::setMC("0012.000.5.10");
    EXPECT_EQ(KDcInfoCDetail::getMC(), "12.0.5.10");
    KDcInfoCDetail::setMC("1");
    EXPECT_EQ(KDcInfoCDetail::getMC(), "12.0.5.10");

    KDcInfoCDetail::initRegSubKeyCommon("");
    KDcInfoCDetail::initRegSubKeyCommon("Software\\Halvane\\Trial");
    KDcInfoCDetail::initRegSubKeyCommon("Software\\Halvane\\Late");
    EXPECT_EQ(KDcInfoCDetail::regSubKeyCommon(), "Software\\Halvane\\Trial");

    EXPECT_TRUE(KDcInfoCDetail::setCachePath(QDir::tempPath()));
    EXPECT_FALSE(KDcInfoCDetail::setCachePath(QDir::tempPath() + "/missing"));
    EXPECT_EQ(KDcInfoCDetail::cachePath(), QDir::tempPath());
}

TEST(DeviceFacts, SendsNoIdentifiersBeforeTheUserAgrees)
{
    const QString host = QSysInfo::machineHostName().toUtf8().toBase64(QByteArray::Base64UrlEncoding);
    ASSERT_FALSE(isPrivacyProtocolAccepted());
    EXPECT_TRUE(KxUserAgentUtil::getUserAgent().endsWith(QString("; %1:)").arg(Nobody)));
    const auto before = KDcInfoCDetail::reportedIdentifiers(isPrivacyProtocolAccepted());
    for (const QString& identifier : {before.guid, before.uuid, before.hdid, before.hdid3})
        EXPECT_EQ(identifier, Nobody);

    krt::KCommonSettings().setValue("isProtocolAccpeted", true);
    EXPECT_TRUE(
        KxUserAgentUtil::getUserAgent().endsWith("; " + KxUserAgentUtil::getHDID2() + ':' + host + ')'));
    const auto after = KDcInfoCDetail::reportedIdentifiers(isPrivacyProtocolAccepted());
    for (const QString& identifier :
         {after.guid, after.uuid, after.hdid, after.hdid3, KxUserAgentUtil::getHDID2()})
        EXPECT_TRUE(isIdentifier(identifier)) << identifier.toStdString();
}

TEST(DeviceFacts, EverybodyHasAgreedWhereTheProductDoesNotAsk)
{
    support::writeProductFile("[Support]\nisNeedAcceptPrivacy=false\n");
    EXPECT_TRUE(isPrivacyProtocolAccepted());
}

TEST(UserAgent, TellsWhatTheClientIs)
{
    krt::info::setVersion("12.1.0.1");
    const QString system = QSysInfo::kernelType() + ':' + QSysInfo::kernelVersion().section('.', 0, 1) + ' ' +
                           QSysInfo::currentCpuArchitecture();
    const QString text = KxUserAgentUtil::getUserAgent();
    EXPECT_TRUE(text.startsWith("VEKUA/1.0 (pc-office:12.1.0.1; " + system + "; ")) << text.toStdString();

    const QNetworkCookie cookie = KxUserAgentUtil::getUserAgentCookie();
    EXPECT_EQ(QByteArray::fromBase64(cookie.value(), QByteArray::Base64UrlEncoding), text.toUtf8());
    EXPECT_FALSE(cookie.value().contains('+') || cookie.value().contains('/'));
    EXPECT_TRUE(cookie.domain().startsWith('.'));
}
