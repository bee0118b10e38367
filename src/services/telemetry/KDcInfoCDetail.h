#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QString>

// What every report says of the machine, the installation and the product. Most of it is found out once a
// process. May be called from any thread.
namespace KDcInfoCDetail {

// The machine's identifiers, 32 hexadecimal digits each. The first call may take up to 5 s on a new machine.
CORVANE_EXPORT QString getHdid();
CORVANE_EXPORT QString getHdid2();
CORVANE_EXPORT QString getHdid3();

// Names this user's installation: 32 hexadecimal digits, the same in all programs of the suite.
CORVANE_EXPORT QString getGuid();
// Digests of both, the installation and the machine.
CORVANE_EXPORT QString getUuid();
CORVANE_EXPORT QString getUuid2();

// What stands in the place of each until the user has agreed to the privacy protocol.
CORVANE_EXPORT const wchar_t* getPrivacyGuid();
CORVANE_EXPORT const wchar_t* getPrivacyHdid();
CORVANE_EXPORT const wchar_t* getPrivacyHdid3();
CORVANE_EXPORT const wchar_t* getPrivacyUuid();

// The identifiers as they may leave the machine.
struct ReportedIdentifiers
{
    QString hdid;
    QString hdid3;
    QString uuid;
    QString guid;
};
CORVANE_EXPORT ReportedIdentifiers reportedIdentifiers(bool isPrivacyAccepted);

// The way in which the product was given out: "12.0.5". It can be set until it is first asked for.
CORVANE_EXPORT QString getMC();
CORVANE_EXPORT void setMC(const QString& channel);

// Where in the settings the product keeps what all its programs share. The first place given counts, and only
// until it is first asked for.
CORVANE_EXPORT QString regSubKeyCommon();
CORVANE_EXPORT void initRegSubKeyCommon(const QString& subKey);

// Where the data collection keeps its files; empty for its own choice. False, and nothing changes, when there
// is no such folder.
CORVANE_EXPORT bool setCachePath(const QString& folder);
CORVANE_EXPORT QString cachePath();

// Who put the product on the machine: "OemSrc" and "DistSrc".
CORVANE_EXPORT QMap<QString, QString> getOemInfo();

CORVANE_EXPORT QString getVersion();
CORVANE_EXPORT QString getVersionName();
CORVANE_EXPORT QString getSubVersionName();
// The first three numbers of the version.
CORVANE_EXPORT QString getShortVersion();

// The language identifier of the interface, in decimal.
CORVANE_EXPORT QString getLanguage();
CORVANE_EXPORT QString getInstalledDays();
// "true" or "false"; to be asked when the application object exists.
CORVANE_EXPORT QString hasTouchScreen();
CORVANE_EXPORT QString getCompanyId();
// The kinds of the machine's case as a JSON array: ["Notebook"]. Empty when the machine doesn't tell.
CORVANE_EXPORT QString getDeviceType();
// Reports don't say it: always empty.
CORVANE_EXPORT QString GetCpuArchitecture();

// Whether the user has agreed to the privacy protocol, as far as this process has noticed.
CORVANE_EXPORT bool isAuthPrivacyAccepted();
// Whether reports go to another maker's service, which has a form and rules of its own.
CORVANE_EXPORT bool isFirebasePlatform();

} // namespace KDcInfoCDetail
