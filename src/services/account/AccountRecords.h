#pragma once

#include <QDateTime>
#include <QList>
#include <QMap>
#include <QMetaType>
#include <QString>
#include <QStringList>

#include <functional>

// The records that the account add-on provides.
namespace kacctoutsdk {

// The types of accountEventNotify that the library knows. The add-on uses others too.
enum AccountEventType { AET_ProxySettingChanged = 5, AET_OpenVipAutoLoginUrl = 11 };
enum AccountDataType { ADT_Login, ADT_User, ADT_Member, ADT_Company, ADT_Privilege, ADT_Merchandise };

struct AccountSessionInfo
{
    bool isValid = false;
    int state = 0;
    QString sessionId;
    QString sessionIds; // the sessions of all accounts that are signed in
    QString region;
    QString loginMode;
};

struct AccountBaseInfo
{
    bool isLogined = false;
    bool isCompanyAccount = false;
    // 1 if configurations may not be requested from a device that the user uses only temporarily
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
    QString avatarPath; // the path of the avatar on this machine
    QString webDomain;  // the domain of this account's own web servers; empty for most accounts
};

struct MemberInfo
{
    QMap<int, QDateTime> expireTimes; // keyed by the type of membership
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

// A limit of the account, and how much of it has been used.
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

using PrivilegeStatus = int;     // 0 on success
using SwitchAccountResult = int; // 0 on success
// Called when an account was added or couldn't be. Passed in request maps as "callbackTask".
using AddAccountCallbackTask = std::function<void(bool ok, const QString& userId)>;
// Called when the account was changed or couldn't be. Passed in request maps as "callbackTask".
using SwitchAccountCallbackTask = std::function<void(SwitchAccountResult result, const QString& userId)>;

} // namespace kacctoutsdk

Q_DECLARE_METATYPE(kacctoutsdk::AccountEventType)
Q_DECLARE_METATYPE(kacctoutsdk::AccountDataType)
Q_DECLARE_METATYPE(kacctoutsdk::PrivilegeChangeInfo)
Q_DECLARE_METATYPE(kacctoutsdk::AddAccountCallbackTask)
Q_DECLARE_METATYPE(kacctoutsdk::SwitchAccountCallbackTask)
