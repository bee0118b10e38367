#include "services/telemetry/KDcInfoCDetail.h"

#include "core/CloudUser.h"
#include "core/DeviceInformation.h"
#include "platform/Enclosure.h"
#include "platform/Settings.h"
#include "platform/krt/KProcessLock.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/i18n.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "services/telemetry/DeviceType.h"
#include "services/telemetry/HdidQueries.h"

#include <QCryptographicHash>
#include <QDir>
#include <QUuid>

#include <memory>
#include <mutex>

namespace KDcInfoCDetail {

namespace {

constexpr wchar_t Nobody[] = L"00000000000000000000000000000001";

// The values that the program has set before the first report. Can be used from any thread.
struct Choices
{
    std::mutex mutex;
    QString settingsPlace;
    QString cachePath;
    QString channel;
};

Choices& choices()
{
    static auto* const all = new Choices;
    return *all;
}

QString chosen(QString Choices::*choice)
{
    const std::lock_guard lock(choices().mutex);
    return choices().*choice;
}

// Measures the query as the function `caller`.
QString identifierFrom(int (*query)(wchar_t* buffer, unsigned size), const char* caller)
{
    const krt::PerfMethodSpan span(caller);
    wchar_t buffer[40] = {};
    return query(buffer, std::size(buffer)) ? QString::fromWCharArray(buffer) : QString();
}

QString digitsOnly(QString guid)
{
    return guid.remove('{').remove('}').remove('-');
}

QString readOrMakeGuid()
{
    // Programs that start for the first time at the same moment must use the same ID.
    const std::unique_ptr<IKProcessLockInstance> lock(_XCreateKProcessLockInstance("infoGUID"));
    lock->lock();
    platform::Settings settings("HKEY_CURRENT_USER\\" + regSubKeyCommon());
    QString guid = settings.value("infoGUID").toString();
    if (digitsOnly(guid).isEmpty()) {
        guid = QUuid::createUuid().toString().toUpper();
        settings.setValue("infoGUID", guid);
    }
    return digitsOnly(guid);
}

// Measures the calculation as the function `caller`.
QString uuidFrom(QString (*hdid)(), const char* caller)
{
    const krt::PerfMethodSpan span(caller);
    const QByteArray text = digitsOnly(getGuid() + hdid()).toUpper().toLatin1();
    return QCryptographicHash::hash(text, QCryptographicHash::Md5).toHex();
}

// Removes leading zeros from each part: "0012.000.5" becomes "12.0.5".
QString withoutLeadingZeros(const QString& number)
{
    QStringList parts = number.split('.');
    for (QString& part : parts) {
        while (part.size() > 1 && part.startsWith('0'))
            part.remove(0, 1);
    }
    return parts.join('.');
}

} // namespace

QString getHdid()
{
    static const QString hdid = identifierFrom(hdid1QueryToBuffer, "KDcInfoCDetail::getHdid");
    return hdid;
}

QString getHdid2()
{
    static const QString hdid = identifierFrom(hdid2QueryToBuffer, "KDcInfoCDetail::getHdid2");
    return hdid;
}

QString getHdid3()
{
    static const QString hdid = identifierFrom(hdidQueryToBuffer, "KDcInfoCDetail::getHdid3");
    return hdid;
}

QString getGuid()
{
    static const QString guid = readOrMakeGuid();
    return guid;
}

QString getUuid()
{
    static const QString uuid = uuidFrom(getHdid, "KDcInfoCDetail::getUuid");
    return uuid;
}

QString getUuid2()
{
    static const QString uuid = uuidFrom(getHdid2, "KDcInfoCDetail::getUuid2");
    return uuid;
}

const wchar_t* getPrivacyGuid()
{
    return Nobody;
}

const wchar_t* getPrivacyHdid()
{
    return Nobody;
}

const wchar_t* getPrivacyHdid3()
{
    return Nobody;
}

const wchar_t* getPrivacyUuid()
{
    return Nobody;
}

ReportedIdentifiers reportedIdentifiers(bool isPrivacyAccepted)
{
    if (isPrivacyAccepted)
        return {getHdid(), getHdid3(), getUuid(), getGuid()};
    const QString nobody = QString::fromWCharArray(Nobody);
    return {nobody, nobody, nobody, nobody};
}

QString getMC()
{
    static const QString channel = [] {
        const QString choice = chosen(&Choices::channel);
        return withoutLeadingZeros(choice.isEmpty() ? krt::product::distribNumber() : choice);
    }();
    return channel;
}

void setMC(const QString& channel)
{
    const std::lock_guard lock(choices().mutex);
    choices().channel = channel;
}

QString regSubKeyCommon()
{
    static const QString subKey = [] {
        const QString choice = chosen(&Choices::settingsPlace);
        return choice.isEmpty() ? "SOFTWARE\\Halvane\\Divive\\6.0\\Common" : choice;
    }();
    return subKey;
}

void initRegSubKeyCommon(const QString& subKey)
{
    const std::lock_guard lock(choices().mutex);
    if (choices().settingsPlace.isEmpty())
        choices().settingsPlace = subKey;
}

bool setCachePath(const QString& folder)
{
    if (folder.isEmpty() || !QDir(folder).exists())
        return false;
    const std::lock_guard lock(choices().mutex);
    choices().cachePath = QDir::toNativeSeparators(folder);
    return true;
}

QString cachePath()
{
    return chosen(&Choices::cachePath);
}

QMap<QString, QString> getOemInfo()
{
    static const QMap<QString, QString> sources = [] {
        const platform::Settings settings("HKEY_LOCAL_MACHINE\\Software\\halvane\\Divive\\OEM");
        QMap<QString, QString> values;
        for (const char* name : {"OemSrc", "DistSrc"})
            values.insert(name, settings.value(name).toString());
        return values;
    }();
    return sources;
}

QString getVersion()
{
    return krt::info::version();
}

QString getVersionName()
{
    return krt::kcmc::value("ProductVersionName", "VersionName");
}

QString getSubVersionName()
{
    return krt::product::subVersionName();
}

QString getShortVersion()
{
    static const QString version = krt::info::version().section('.', 0, 2);
    return version;
}

QString getLanguage()
{
    return QString::number(krt::i18n::displayLCID(true));
}

QString getInstalledDays()
{
    return QString::number(krt::product::getInstalledDays());
}

QString hasTouchScreen()
{
    return corvane::isTouchSupportEnabled() ? "true" : "false";
}

QString getCompanyId()
{
    return corvane::cloudCompanyId();
}

QString getDeviceType()
{
    return deviceTypeText(platform::enclosureType());
}

QString GetCpuArchitecture()
{
    return {};
}

bool isFirebasePlatform()
{
    static const bool isFirebase = krt::kcmc::value("DcInfoCollect", "dcPlatform") == "firebase";
    return isFirebase;
}

} // namespace KDcInfoCDetail
