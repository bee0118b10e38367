#pragma once

#include <QDateTime>
#include <QList>
#include <QMap>
#include <QMetaType>
#include <QString>
#include <QStringList>

#include <functional>

// What the account add-on tells about accounts.
namespace kacctoutsdk {

// Numbers that travel with accountEventNotify; all others are the add-on's own.
enum AccountEventType { AET_ProxySettingChanged = 5, AET_OpenVipAutoLoginUrl = 11 };
enum AccountDataType { ADT_Login, ADT_User, ADT_Member, ADT_Company, ADT_Privilege, ADT_Merchandise };

struct AccountSessionInfo
{
    bool isValid = false;
    int state = 0;
    QString sessionId;
    QString sessionIds; // of all accounts that are signed in
    QString region;
    QString loginMode;
};

struct AccountBaseInfo
{
    bool isLogined = false;
    bool isCompanyAccount = false;
    // 1 where configurations may not be asked for from a device that the user has only for a while.
    int refusesTemporaryDevices = 0;
};

struct UserInfo
{
    bool isPersonalAccount = false;
    bool isCompanyAccountInMultiAccount = false;
    QString nickName;
    QString email;
    QString phoneNumber;
    QString status;
    QString firstName;
    QString lastName;
    QString gender;
    QString loginType;
    QString country;
    QString province;
    QString city;
    QString address;
    QString postal;
    QStringList roles;
    QString companyId;
    QString companyName;
    QString department;
    QString registrationTime;
    QString userName;
    QString job;
    QString birthday;
    QString avatarUrl;
    QString avatarPath; // the picture on this machine
    QString webDomain;  // of the web servers that are this account's own; empty for most
};

struct MemberInfo
{
    QMap<int, QDateTime> expireTimes; // by the type of membership
    QByteArray data;                  // JSON
};

struct AccountListItem
{
    bool isCompanyAccount = false;
    bool isCurrent = false;
    bool isLogined = false;
    bool isMain = false;
    QString userId;
    QString nickName;
    QString avatarUrl;
    QString companyId;
    QString companyName;
    QString companyLogo;
    QString companyDomain;
    QString status;
    QString statusText;
    QString reason;
    QString loginMode;
    QString region;
    QString email;
    QString phoneNumber;
    QString sessionState;
};

// How much an account may use of something, and has used.
struct _PrivilegeInfo
{
    QString name;
    bool isCacheAvailable = false;
    qint64 value = 0;
    qint64 consumed = 0;
    QDateTime expireTime;
};

struct PrivilegeChangeInfo
{
    QString id;
    int type = 0;
};

struct MerchandiseInfo
{
    QString skuKey;
    QString type;
    QString name;
    QDateTime effectTime;
    QDateTime expireTime;
};

struct PurchaseInfo
{
    QDateTime serverTime;
    QMap<QString, MerchandiseInfo> merchandises;
};

using PrivilegeStatus = int;     // 0: it worked
using SwitchAccountResult = int; // 0: it worked
// They travel in request maps under "callbackTask".
using AddAccountCallbackTask = std::function<void(bool ok, const QString& userId)>;
using SwitchAccountCallbackTask = std::function<void(SwitchAccountResult result, const QString& userId)>;

} // namespace kacctoutsdk

Q_DECLARE_METATYPE(kacctoutsdk::AccountEventType)
Q_DECLARE_METATYPE(kacctoutsdk::AccountDataType)
Q_DECLARE_METATYPE(kacctoutsdk::PrivilegeChangeInfo)
Q_DECLARE_METATYPE(kacctoutsdk::AddAccountCallbackTask)
Q_DECLARE_METATYPE(kacctoutsdk::SwitchAccountCallbackTask)
