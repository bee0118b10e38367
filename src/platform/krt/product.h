#pragma once

#include "platform/Export.h"

#include <QSettings>
#include <QString>
#include <QStringList>
#include <QVariant>

// What the installed product can do. The shipped product file says it; the user's own file
// (corvane/product.ini in the configuration folder) has the last word.
namespace krt::product {

// Where in the settings a switch may be overridden.
struct KRTRegInfo
{
    QString organization = "Halvane";
    QString application = "Divive";
    QStringList groupNames = {"6.0", "Common"};
    QSettings::Scope settingScope = QSettings::UserScope;
    QSettings::Format format = QSettings::NativeFormat;
};

// A value of the product file; invalid when neither file has it.
CORVANE_EXPORT QVariant value(const QString& group, const QString& key);

// What a program wants of the product for itself alone, in the form of a product file. It counts over the
// shipped file and not over the user's, and only before anybody has asked for a value.
CORVANE_EXPORT void setProgramValues(const QByteArray& text);

// The switch from the settings, else from the product file, else the default.
CORVANE_EXPORT bool getFuncSwitchState(const QString& name, bool defaultState, const KRTRegInfo& place);

// Tells apart the ways in which the product is given out, such as a company's edition.
CORVANE_EXPORT QString distribNumber();
// The name of an edition within a version; empty for most.
CORVANE_EXPORT QString subVersionName();
// Its number, 0 for most.
CORVANE_EXPORT int subVersionID();
// The line of business that an edition is made for; empty for most.
CORVANE_EXPORT QString industryNumber();
// The address of one of the maker's servers that programs reach without the domain configuration. Empty:
// there is none, and nothing is sent.
CORVANE_EXPORT QString serverUrl(const QString& name);
// Whether the user, or the maker's online parameters, have switched off that programs report their use.
CORVANE_EXPORT bool isDisableGlobalInfocollect();
// How many days ago the product was put on this machine. Updates don't count.
CORVANE_EXPORT int getInstalledDays();

// What the product says of a feature; invalid when it says nothing.
CORVANE_EXPORT QVariant getConfigValue(const QString& name);
CORVANE_EXPORT bool isSupported(const QString& name);

// What people call the suite's cloud drive, and that of a company. The drives' folders have these names too.
CORVANE_EXPORT QString getVEKDriveDisplayName();
CORVANE_EXPORT QString getVEKDriveShortName();
CORVANE_EXPORT QString getVEKEnterpriseDriveDisplayName();
// Whether people find their cloud files on it. The pointer, if any, receives whether the product says so.
CORVANE_EXPORT bool isWin10VekDriveModeOn(bool* isConfigured = nullptr);

// The folder and address name under which the product's plug-ins are kept and offered.
CORVANE_EXPORT QString pluginPlatformName();
// Whether the certificates of servers aren't checked: for closed networks whose servers have none.
CORVANE_EXPORT bool isHttpsSecurityBypass();

CORVANE_EXPORT bool isEnableMultiLang();
CORVANE_EXPORT bool isClassicUI();
CORVANE_EXPORT bool isShieldMode(bool refresh = false);
CORVANE_EXPORT bool isSupportRibbonScale();
CORVANE_EXPORT bool isQuillShelllessMode(bool refresh = false);
// Whether the product is one program alone and no suite.
CORVANE_EXPORT bool isIndependentMode(bool refresh = false);
// Whether automated tests drive the product.
CORVANE_EXPORT bool isMacAutoTest();
// No service knows of patents yet: none is granted.
CORVANE_EXPORT bool isPatentGranted(const QString& name);

} // namespace krt::product

// Whether entries of menus and panes are hidden. The library says it; without one, nothing is.
namespace krt::kentrycontrol {

CORVANE_EXPORT bool init(const QString& libraryFile);
CORVANE_EXPORT bool isEntryNeedHide(const QString& id);

} // namespace krt::kentrycontrol

// Configuration that an enterprise gives its users. It comes from an add-on that isn't available.
namespace krt::kentcloudconfig {

CORVANE_EXPORT bool init();

} // namespace krt::kentcloudconfig
