/*
 * Looks up the product's values in two layers: first those of the program and the user, then the
 * lines of the shipped file. Both layers are built at their first use and kept until the process
 * ends, so later changes to the files have no effect. Getters such as subVersionID() ask value()
 * for a fixed section and key, and a missing value becomes empty, false or 0. At the end,
 * kentrycontrol asks a function in a separate library which entries to hide.
 */
#include "platform/krt/product.h"

#include "platform/Diagnostics.h"
#include "platform/IniFormat.h"
#include "platform/Settings.h"
#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"

#include <QDateTime>
#include <QFile>
#include <QFileInfo>
#include <QHash>
#include <QLibrary>
#include <QStandardPaths>

#include <algorithm>
#include <atomic>
#include <cstring>
#include <vector>

namespace krt::product {

namespace {

// A line of the shipped file. Its value is converted when it is read, because a program needs only a few of
// the hundreds.
struct Line
{
    // These strings point into the text that was given to linesOf(), so it must outlive the lines.
    QLatin1String group;
    QLatin1String key;
    QLatin1String value; // in UTF-8
};

QByteArray& programValues()
{
    static QByteArray text;
    return text;
}

QByteArray contentOf(const QString& fileName, bool isRequired)
{
    QFile file(fileName);
    if (file.open(QIODevice::ReadOnly))
        return file.readAll();
    // An optional file may be missing without a report, but one that exists and can't be read is
    // reported.
    if (isRequired || file.exists())
        platform::report(platform::Severity::Error, "product", fileName + ": " + file.errorString());
    return {};
}

// Faster than std::find(), which compares single characters. Most of the file consists of long comments.
const char* find(const char* begin, const char* end, char wanted)
{
    const void* const found = std::memchr(begin, wanted, size_t(end - begin));
    return found ? static_cast<const char*>(found) : end;
}

std::vector<Line> linesOf(const QByteArray& text)
{
    constexpr int UsualLineSize = 64;
    std::vector<Line> lines;
    // Only an estimate that saves reallocations; the vector grows if the lines are shorter.
    lines.reserve(size_t(text.size() / UsualLineSize));
    QLatin1String group;
    // Some editors put a byte order mark before the first line.
    const char* start = text.begin() + (text.startsWith("\xef\xbb\xbf") ? 3 : 0);
    for (const char* end; start < text.end(); start = end + 1) {
        end = find(start, text.end(), '\n');
        // This can't run past the text, because a QByteArray ends with a zero, which stops
        // strspn(). A line break stops it, too, so it stays within the line.
        start += std::strspn(start, " \t");
        // A comment is treated as a line without an equals sign, so "; Name=x" adds nothing.
        // Otherwise the first equals sign separates: "Name = a=b" gives the key "Name" and the
        // value "a=b".
        const char* const equals = *start == ';' ? end : find(start, end, '=');
        // A section applies to the lines after it until the next one. If the closing bracket is
        // missing, the name extends to the end of the line.
        if (*start == '[')
            group = QLatin1String(start + 1, find(start, end, ']')).trimmed();
        else if (equals != end)
            lines.push_back(
                {group, QLatin1String(start, equals).trimmed(), QLatin1String(equals + 1, end).trimmed()});
    }
    return lines;
}

QVariant shippedValue(const QString& group, const QString& key)
{
    // Read once, because a product doesn't change while it runs. Never destroyed, because threads can read
    // values until the process has ended.
    static const auto* const text = new QByteArray(contentOf(dirs::resources("product.ini"), true));
    static const auto* const lines = new std::vector<Line>(linesOf(*text));
    const auto isSame = [](QLatin1String name, const QByteArray& wanted) {
        // The sizes must be compared, because qstrnicmp() looks only at as many characters as
        // `name` has: "Drive" would otherwise match "DriveName".
        return name.size() == wanted.size() && qstrnicmp(name.data(), wanted, uint(name.size())) == 0;
    };
    // Searches from the end, so the last of several lines with the same section and key applies.
    const auto line =
        std::find_if(lines->rbegin(), lines->rend(),
                     [&, wantedGroup = group.toLatin1(), wantedKey = key.toLatin1()](const Line& candidate) {
                         return isSame(candidate.key, wantedKey) && isSame(candidate.group, wantedGroup);
                     });
    if (line == lines->rend())
        return {};
    return platform::iniValue(QString::fromUtf8(line->value.data(), line->value.size()));
}

QString pathOf(const QString& group, const QString& key)
{
    // Case is folded both when values are stored and when they are sought, so that names match
    // regardless of case, as they do in the shipped file.
    return (group + '/' + key).toCaseFolded();
}

// Returns the program's and the user's values, keyed by pathOf().
const QHash<QString, QVariant>& ownValues()
{
    static const auto* const values = [] {
        auto* const read = new QHash<QString, QVariant>;
        const auto take = [read](const QString& group, const QString& key, const QVariant& value) {
            read->insert(pathOf(group, key), value);
        };
        const QString userFile =
            QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) + "/corvane/product.ini";
        platform::parseIni(programValues(), "the program's values", "product", take);
        // Comes after the program's values, because insert() replaces: where both set a key, the
        // user's value applies.
        platform::parseIni(contentOf(userFile, false), userFile, "product", take);
        return read;
    }();
    return *values;
}

} // namespace

QVariant value(const QString& group, const QString& key)
{
    // If there are no own values, this saves building the path for each lookup.
    const QVariant own = ownValues().isEmpty() ? QVariant() : ownValues().value(pathOf(group, key));
    // An own value applies even if it is false or empty, so it can turn off a switch that the
    // shipped file turns on.
    return own.isValid() ? own : shippedValue(group, key);
}

void setProgramValues(const QByteArray& text)
{
    // Must be set before the first call of value(), because ownValues() parses this text only
    // once.
    programValues() = text;
}

bool getFuncSwitchState(const QString& name, bool defaultState, const KRTRegInfo& place)
{
    // The names of the groups become one path: the application "writer" with the groups "view" and
    // "zoom" gives "writer/view/zoom".
    const platform::Settings settings(place.settingScope, place.organization,
                                      place.application + '/' + place.groupNames.join('/'));
    // The stored setting comes first, then the product's section "Support", then defaultState. A
    // stored false therefore wins over a true in the product.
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
    // Tells a mode that is turned off from one that isn't set, as both return false.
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
    // An administrator's ban can't be lifted by the user's setting, which the maker's server can change, too.
    constexpr char Switch[] = "disableGlobalInfoCollect";
    // The system's setting is read once per process, but the user's at each call, so a change by
    // the user applies without a restart.
    static const bool isForbidden = KCommonSettings(QSettings::SystemScope).value(Switch).toBool();
    return isForbidden || KCommonSettings().value(Switch).toBool();
}

int getInstalledDays()
{
    // An update replaces the files in the folder, but not the folder itself.
    const QDateTime installed = QFileInfo(dirs::resources()).birthTime();
    // Not every file system records when a folder was created; then the result is 0. daysTo()
    // counts changes of date, so an installation at 23:59 is one day old two minutes later.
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
    // The argument has no effect on the result.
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

// Null until init() has found the function. It is atomic so that one thread can set it while
// another asks.
std::atomic<decltype(&IsEntryNeedHide)> isHidden{nullptr};

} // namespace

bool kentrycontrol::init(const QString& libraryFile)
{
    // QLibrary::resolve() loads the library if necessary, and returns null if the library or the
    // function isn't found. A failed call therefore also removes a function that an earlier call
    // had found.
    isHidden =
        reinterpret_cast<decltype(&IsEntryNeedHide)>(QLibrary::resolve(libraryFile, "IsEntryNeedHide"));
    return isHidden;
}

bool kentrycontrol::isEntryNeedHide(const QString& id)
{
    // Loaded once, so that the test and the call use the same pointer even if init() changes it in
    // between. Without a function, no entry is hidden.
    const auto asks = isHidden.load();
    return asks && asks(id);
}

bool kentcloudconfig::init()
{
    return false;
}

} // namespace krt
