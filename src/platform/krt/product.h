#pragma once

#include "platform/Export.h"

#include <QSettings>
#include <QString>
#include <QStringList>
#include <QVariant>

// The features and values of the installed product. They are defined in the shipped product file, whose names
// are ASCII. The user's file, corvane/product.ini in the configuration folder, overrides it.
namespace krt::product {

// The place in the settings at which a switch can be overridden.
struct KRTRegInfo
{
    QString organization = "Halvane";
    QString application = "Divive";
    QStringList groupNames = {"6.0", "Common"};
    QSettings::Scope settingScope = QSettings::UserScope;
    QSettings::Format format = QSettings::NativeFormat;
};

// Returns a value of the product file, or an invalid value if neither file contains it.
CORVANE_EXPORT QVariant value(const QString& group, const QString& key);

// Sets values for this program only, in the format of a product file. They override the shipped file, but not
// the user's. Call before any value is read.
CORVANE_EXPORT void setProgramValues(const QByteArray& text);

// Returns a switch from the settings, else from the product file, else defaultState.
CORVANE_EXPORT bool getFuncSwitchState(const QString& name, bool defaultState, const KRTRegInfo& place);

// Returns the number under which the product is distributed, for example for a company's edition.
CORVANE_EXPORT QString distribNumber();
// Returns the name of the edition within a version. It is empty for most products.
CORVANE_EXPORT QString subVersionName();
// Returns the number of the edition within a version. It is 0 for most products.
CORVANE_EXPORT int subVersionID();
// Returns the industry for which the edition is made. It is empty for most products.
CORVANE_EXPORT QString industryNumber();
// Returns the address of one of the maker's servers that are listed in the product file instead of the domain
// configuration. If it is empty, nothing may be sent.
CORVANE_EXPORT QString serverUrl(const QString& name);
// Returns whether usage reports are switched off, by the user or by the maker's online parameters.
CORVANE_EXPORT bool isDisableGlobalInfocollect();
// Returns the number of days since the product was installed. Updates don't change it.
CORVANE_EXPORT int getInstalledDays();

// Returns the product's value for a feature, or an invalid value if there is none.
CORVANE_EXPORT QVariant getConfigValue(const QString& name);
// Returns whether the product has a feature, see getConfigValue().
CORVANE_EXPORT bool isSupported(const QString& name);

// Returns the name of the suite's cloud drive for the user. The drive's folder has this name, too.
CORVANE_EXPORT QString getVEKDriveDisplayName();
CORVANE_EXPORT QString getVEKDriveShortName();
// Returns the name of a company's cloud drive for the user. The drive's folder has this name, too.
CORVANE_EXPORT QString getVEKEnterpriseDriveDisplayName();
// Returns whether cloud files are in folders of the cloud drive. If isConfigured isn't null, sets it to
// whether the product file contains the switch.
CORVANE_EXPORT bool isWin10VekDriveModeOn(bool* isConfigured = nullptr);

// Returns the name that the folders and addresses of the product's plug-ins contain.
CORVANE_EXPORT QString pluginPlatformName();
// Returns whether servers' certificates aren't verified, for closed networks whose servers have none.
CORVANE_EXPORT bool isHttpsSecurityBypass();

CORVANE_EXPORT bool isEnableMultiLang();
CORVANE_EXPORT bool isClassicUI();
// Returns the product's switch "ShieldMode". `refresh` is ignored.
CORVANE_EXPORT bool isShieldMode(bool refresh = false);
CORVANE_EXPORT bool isSupportRibbonScale();
// Returns the product's switch "QuillShelllessMode". `refresh` is ignored.
CORVANE_EXPORT bool isQuillShelllessMode(bool refresh = false);
// Returns whether the product is a single program instead of a suite.
CORVANE_EXPORT bool isIndependentMode(bool refresh = false);
// Returns whether automated tests control the product.
CORVANE_EXPORT bool isMacAutoTest();
// Returns whether a patent is granted. There is no service for this yet, so the result is false.
CORVANE_EXPORT bool isPatentGranted(const QString& name);

} // namespace krt::product

// Decides which entries of menus and panes are hidden. This needs a library; without it, all entries are
// shown.
namespace krt::kentrycontrol {

CORVANE_EXPORT bool init(const QString& libraryFile);
CORVANE_EXPORT bool isEntryNeedHide(const QString& id);

} // namespace krt::kentrycontrol

// The function of the library. Returns whether an entry is hidden.
extern "C" Q_DECL_EXPORT bool IsEntryNeedHide(const QString& id);

// Configuration that a company provides for its users. It needs an add-on that isn't available.
namespace krt::kentcloudconfig {

CORVANE_EXPORT bool init();

} // namespace krt::kentcloudconfig
