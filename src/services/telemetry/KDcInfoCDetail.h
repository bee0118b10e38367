#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QString>

// The facts about machine, installation and product that all reports contain. Most of them are determined
// once for each process. Thread-safe.
namespace KDcInfoCDetail {

// Returns the first version of the device ID: 32 hexadecimal digits. The first call on a new machine can take
// up to 5 s.
CORVANE_EXPORT QString getHdid();
// Returns the second version of the device ID: 32 hexadecimal digits. The first call on a new machine can
// take up to 5 s.
CORVANE_EXPORT QString getHdid2();
// Returns the third version of the device ID: 32 hexadecimal digits. The first call on a new machine can take
// up to 5 s.
CORVANE_EXPORT QString getHdid3();

// Returns the ID of this user's installation: 32 hexadecimal digits, which are the same in all programs of
// the suite.
CORVANE_EXPORT QString getGuid();
// Returns a digest of the installation's ID and the device ID.
CORVANE_EXPORT QString getUuid();
// Returns a digest of the installation's ID and the second version of the device ID.
CORVANE_EXPORT QString getUuid2();

// Returns the value that replaces getGuid() until the user has agreed to the privacy protocol.
CORVANE_EXPORT const wchar_t* getPrivacyGuid();
// Returns the value that replaces getHdid() until the user has agreed to the privacy protocol.
CORVANE_EXPORT const wchar_t* getPrivacyHdid();
// Returns the value that replaces getHdid3() until the user has agreed to the privacy protocol.
CORVANE_EXPORT const wchar_t* getPrivacyHdid3();
// Returns the value that replaces getUuid() until the user has agreed to the privacy protocol.
CORVANE_EXPORT const wchar_t* getPrivacyUuid();

// The IDs in the form that may be sent.
struct ReportedIdentifiers
{
    QString hdid;
    QString hdid3;
    QString uuid;
    QString guid;
};
CORVANE_EXPORT ReportedIdentifiers reportedIdentifiers(bool isPrivacyAccepted);

// Returns the product's distribution channel, for example "12.0.5".
CORVANE_EXPORT QString getMC();
// Sets the distribution channel. Has no effect after the first call of getMC().
CORVANE_EXPORT void setMC(const QString& channel);

// Returns the settings key below which the product stores values for all its programs.
CORVANE_EXPORT QString regSubKeyCommon();
// Sets the key of regSubKeyCommon(). Only the first call has an effect, and only before the first call of
// regSubKeyCommon().
CORVANE_EXPORT void initRegSubKeyCommon(const QString& subKey);

// Sets the folder for the files of the usage reports. If `folder` is empty or doesn't exist, returns false
// and changes nothing.
CORVANE_EXPORT bool setCachePath(const QString& folder);
CORVANE_EXPORT QString cachePath();

// Returns who has installed the product on the machine, as "OemSrc" and "DistSrc".
CORVANE_EXPORT QMap<QString, QString> getOemInfo();

CORVANE_EXPORT QString getVersion();
CORVANE_EXPORT QString getVersionName();
CORVANE_EXPORT QString getSubVersionName();
// Returns the first three numbers of the version.
CORVANE_EXPORT QString getShortVersion();

// Returns the language ID of the user interface as a decimal number.
CORVANE_EXPORT QString getLanguage();
CORVANE_EXPORT QString getInstalledDays();
// Returns "true" or "false". Call only while the application object exists.
CORVANE_EXPORT QString hasTouchScreen();
CORVANE_EXPORT QString getCompanyId();
// Returns the machine's enclosure types as a JSON array, for example ["Notebook"], or an empty string if they
// aren't known.
CORVANE_EXPORT QString getDeviceType();
// Always returns an empty string, because reports don't contain it.
CORVANE_EXPORT QString GetCpuArchitecture();

// Returns whether the user has agreed to the privacy protocol. This process may notice a change late.
CORVANE_EXPORT bool isAuthPrivacyAccepted();
// Returns whether reports are sent to another provider's service, which has its own format and rules.
CORVANE_EXPORT bool isFirebasePlatform();

} // namespace KDcInfoCDetail
