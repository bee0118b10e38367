#include "platform/krt/product.h"

#include "platform/Diagnostics.h"
#include "platform/IniText.h"
#include "platform/Settings.h"
#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"

#include <QDateTime>
#include <QFile>
#include <QFileInfo>
#include <QHash>
#include <QLibrary>
#include <QStandardPaths>

#include <atomic>

namespace krt::product {

namespace {

using Values = QHash<QString, QVariant>;

QString pathOf(const QString& group, const QString& key)
{
    return (group + '/' + key).toCaseFolded();
}

QByteArray& programValues()
{
    static QByteArray text;
    return text;
}

void readText(const QByteArray& text, const QString& name, Values& values)
{
    platform::parseIni(text, name, "product",
                       [&](const QString& group, const QString& key, const QVariant& value) {
                           values.insert(pathOf(group, key), value);
                       });
}

void readFile(const QString& fileName, bool isRequired, Values& values)
{
    QFile file(fileName);
    if (!file.open(QIODevice::ReadOnly)) {
        if (isRequired || file.exists())
            platform::report(platform::Severity::Error, "product", fileName + ": " + file.errorString());
        return;
    }
    readText(file.readAll(), fileName, values);
}

// Read once, because a product doesn't change while it runs.
const Values& values()
{
    static const Values* all = [] {
        auto* read = new Values;
        readFile(dirs::resources("product.ini"), true, *read);
        readText(programValues(), "the program's values", *read);
        readFile(QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) +
                     "/corvane/product.ini",
                 false, *read);
        return read;
    }();
    return *all;
}

} // namespace

QVariant value(const QString& group, const QString& key)
{
    return values().value(pathOf(group, key));
}

void setProgramValues(const QByteArray& text)
{
    programValues() = text;
}

bool getFuncSwitchState(const QString& name, bool defaultState, const KRTRegInfo& place)
{
    const platform::Settings settings(place.settingScope, place.organization,
                                      place.application + '/' + place.groupNames.join('/'));
    QVariant chosen = settings.value(name);
    if (!chosen.isValid())
        chosen = value("Support", name);
    return chosen.isValid() ? chosen.toBool() : defaultState;
}

QVariant getConfigValue(const QString& name)
{
    return value("Support", name);
}

bool isSupported(const QString& name)
{
    return getConfigValue(name).toBool();
}

QString distribNumber()
{
    return value("Product", "DistribNumber").toString();
}

QString getVEKDriveDisplayName()
{
    return value("Product", "DriveName").toString();
}

QString getVEKDriveShortName()
{
    return value("Product", "DriveShortName").toString();
}

QString getVEKEnterpriseDriveDisplayName()
{
    return value("Product", "EnterpriseDriveName").toString();
}

bool isWin10VekDriveModeOn(bool* isConfigured)
{
    const QVariant mode = value("Product", "DriveMode");
    if (isConfigured)
        *isConfigured = mode.isValid();
    return mode.toBool();
}

QString subVersionName()
{
    return value("Product", "SubVersionName").toString();
}

int subVersionID()
{
    return value("Product", "SubVersionID").toInt();
}

QString industryNumber()
{
    return value("Product", "IndustryNumber").toString();
}

QString serverUrl(const QString& name)
{
    return value("Servers", name).toString();
}

bool isDisableGlobalInfocollect()
{
    return KCommonSettings().value("disableGlobalInfoCollect").toBool();
}

int getInstalledDays()
{
    // An update replaces the files in the folder, but not the folder itself.
    const QDateTime installed = QFileInfo(dirs::resources()).birthTime();
    return installed.isValid() ? int(installed.daysTo(QDateTime::currentDateTime())) : 0;
}

QString pluginPlatformName()
{
    const QString name = value("Value/PluginPlatformProductName", "value").toString();
    return name.isEmpty() ? "vek" : name;
}

bool isHttpsSecurityBypass()
{
    return isSupported("HttpsSecurityBypass");
}

bool isEnableMultiLang()
{
    return value("Product", "EnableMultiLang").toBool();
}

bool isClassicUI()
{
    return value("Product", "ClassicUI").toBool();
}

bool isShieldMode(bool)
{
    return value("Product", "ShieldMode").toBool();
}

bool isSupportRibbonScale()
{
    return value("Product", "SupportRibbonScale").toBool();
}

bool isQuillShelllessMode(bool)
{
    return value("Product", "QuillShelllessMode").toBool();
}

bool isIndependentMode(bool)
{
    return value("Product", "IndependentMode").toBool();
}

bool isMacAutoTest()
{
    return value("Product", "AutomatedTest").toBool();
}

bool isPatentGranted(const QString&)
{
    return false;
}

} // namespace krt::product

namespace krt {

namespace {

std::atomic<bool (*)(const QString&)> isHidden{nullptr};

} // namespace

bool kentrycontrol::init(const QString& libraryFile)
{
    isHidden = reinterpret_cast<bool (*)(const QString&)>(QLibrary::resolve(libraryFile, "IsEntryNeedHide"));
    return isHidden;
}

bool kentrycontrol::isEntryNeedHide(const QString& id)
{
    const auto asks = isHidden.load();
    return asks && asks(id);
}

bool kentcloudconfig::init()
{
    return false;
}

} // namespace krt
