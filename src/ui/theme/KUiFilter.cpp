/*
 * Evaluates the filter expressions that decide whether a node is left out of a user interface
 * description. An expression is split at "|", then at ";", then at "!=" or "=", and the key and
 * value of a condition go to handleCondition. That method finds what the key stands for on this
 * machine, from two tables and a few special cases, and dealCondition compares it with the value.
 * A condition with an unknown key counts as true, so it doesn't hide a node by itself.
 */
#include "ui/theme/KUiFilter.h"

#include "core/Capabilities.h"
#include "core/DeviceInformation.h"
#include "platform/XmlText.h"
#include "platform/desktop/Keyboard.h"
#include "platform/krt/i18n.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/onlineparams.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"

#include <QDebug>
#include <QSet>
#include <QVariant>

namespace {

// Qt takes an empty text, "0" and "false" in upper or lower case as false. Other texts are true,
// even "no" or "off".
bool isTrue(const QString& text)
{
    return QVariant(text).toBool();
}

QString getLang()
{
    return krt::i18n::language(1, true);
}

QString getCategory()
{
    return krt::kcmc::value("ProductVersionName", "VersionName");
}

// Returns the name that descriptions use for this platform. It doesn't depend on the actual system.
QString getPlatform()
{
    return "win32";
}

QString getCpuArch()
{
    return "x86";
}

QString getOSArch()
{
    return krt::info::osArch().toLower();
}

QString getScreenType()
{
    return corvane::isTouchSupportEnabled() ? "touch" : QString();
}

// Returns whether "common" matches this product. It stands for two editions.
bool isCommonCategory()
{
    static const bool isCommon =
        getCategory() == QLatin1String("common") || krt::kcmc::boolValue("CommercialCategory", "isQeVersion");
    return isCommon;
}

bool getKeyBoard(const QString& languageIdentifier)
{
    // The set is built on the first call, so a keyboard language added later isn't seen. The
    // identifier is read as a decimal number: "1033" gives 1033, but "0x409" gives 0.
    static const QSet<uint> identifiers = [] {
        QSet<uint> all;
        for (const QString& language : platform::keyboardLanguages())
            all << uint(krt::i18n::languageIdentifier(language));
        return all;
    }();
    return identifiers.contains(languageIdentifier.toUInt());
}

bool getL10nValue(const QString& name)
{
    return krt::l10n::getBool(name.trimmed());
}

bool getPatentValue(const QString& name)
{
    return krt::product::isPatentGranted(name.trimmed());
}

bool getSupportValue(const QString& name)
{
    if (name == QLatin1String("RibbonScale"))
        return krt::product::isSupportRibbonScale();
    if (name == QLatin1String("ShieldMode"))
        return krt::product::isShieldMode(false);
    return krt::kcmc::support(name.trimmed());
}

bool getRegValue(const QString& name)
{
    return isTrue(krt::settings::queryString(
        QSettings::UserScope, "Software\\Halvane\\Divive\\6.0\\Common\\UiFilter", name, QString(), false));
}

bool getOnlinePatent(const QString& name)
{
    bool isGranted = false;
    const bool isKnown = krt::onlineparams::onlinePatent(name.trimmed(), isGranted);
    // The online answer wins when there is one, even if it says no. Otherwise getPatentValue
    // decides.
    return isKnown ? isGranted : getPatentValue(name);
}

QString getOnlineParam(const QString& group, const QString& name)
{
    QVariant value;
    // A parameter that isn't found gives an empty text, which a condition with an empty value,
    // such as "onlinecfg:x=", matches.
    return krt::onlineparams::getParam_extra(group, name.trimmed(), value) ? value.toString() : QString();
}

// A key whose value is compared as a string.
struct TextKey
{
    const char* key;
    QString (*actual)();
};

const TextKey TextKeys[] = {
    {"lang", getLang},       {"category", getCategory}, {"platform", getPlatform},
    {"cpuarch", getCpuArch}, {"osarch", getOSArch},     {"screenType", getScreenType},
};

// A key such as "support:Feature", which is on or off.
struct NamedSwitch
{
    const char* kind;
    bool (*isOn)(const QString& name);
};

// The kinds end with the colon and are in lower case, because handleCondition cuts the key after
// the colon and lowers that part.
const NamedSwitch NamedSwitches[] = {
    {"l10n:", getL10nValue}, {"patent:", getPatentValue},        {"support:", getSupportValue},
    {"reg:", getRegValue},   {"onlinepatent:", getOnlinePatent},
};

} // namespace

bool KUiFilter::needFilter(const pugi::xml_node& node) const
{
    return needFilter(platform::xml::attribute(node, "filter"), platform::xml::attribute(node, "idKey"));
}

bool KUiFilter::needFilter(const QString& expression, const QString& name) const
{
    // Either attribute is enough to leave the node out. An empty one has no say, so a node with
    // neither is kept.
    return (!expression.isEmpty() && !isThroughFilter(expression)) ||
           (!name.isEmpty() && krt::kcmc::filter(name));
}

bool KUiFilter::isThroughFilter(const QString& expression) const
{
    for (const QString& conjunction : expression.split('|')) {
        if (isThroughFilterCond(conjunction))
            return true;
    }
    return false;
}

bool KUiFilter::isThroughFilterCond(const QString& conjunction) const
{
    for (const QString& condition : conjunction.split(';')) {
        // Looked for first, because "lang!=de_DE" also contains "=" and would otherwise be split
        // into "lang!" and "de_DE".
        const bool isUnequal = condition.contains(QLatin1String("!="));
        const QStringList sides = condition.split(isUnequal ? QLatin1String("!=") : QLatin1String("="));
        if (sides.size() != 2)
            return true;
        if (!handleCondition(sides[0].trimmed(), sides[1].trimmed(), isUnequal ? Unequal : Equal))
            return false;
    }
    return true;
}

bool KUiFilter::handleCondition(const QString& key, const QString& value, CONDITION_TYPE type) const
{
    if (key == QLatin1String("category") && value == QLatin1String("common"))
        return dealCondition(isCommonCategory(), "1", type);
    for (const TextKey& entry : TextKeys) {
        if (key == QLatin1String(entry.key))
            return dealCondition(entry.actual(), value, type);
    }
    if (key == QLatin1String("keyboardContains"))
        return dealCondition(getKeyBoard(value), "1", type);
    if (key == QLatin1String("officialindepentcomponent"))
        return dealCondition(getIsOfficialIndepentComponent(), value, type);
    if (key == QLatin1String("isIntranet"))
        return dealCondition(corvane::isSupported(corvane::Intranet), value, type);
    // For "support:Feature", indexOf gives 7, so the kind is "support:" and the name is "Feature".
    // Without a colon, nameStart is 0: the kind is empty and handleNamedCondition ends with its
    // warning, unless a case above has taken the key.
    const int nameStart = key.indexOf(':') + 1;
    return handleNamedCondition(key.left(nameStart).toLower(), key.mid(nameStart), value, type);
}

bool KUiFilter::handleNamedCondition(const QString& kind, const QString& name, const QString& value,
                                     CONDITION_TYPE type) const
{
    for (const NamedSwitch& entry : NamedSwitches) {
        if (kind == QLatin1String(entry.kind))
            return dealCondition(entry.isOn(name), value, type);
    }
    if (kind == QLatin1String("product:") && name == QLatin1String("OverseaFlag"))
        return dealCondition(krt::kcmc::support(name), value, type);
    if (kind == QLatin1String("onlinecfg:"))
        return dealCondition(getOnlineParam("onlinecfg", name), value, type);
    if (kind == QLatin1String("onlineparam:")) {
        // If there is only one colon, group and name are the same.
        const int last = name.lastIndexOf(':');
        // For "onlineparam:a:b:c", the name is "a:b:c" and last is 3, so the group is "a:b" and
        // the parameter "c".
        return dealCondition(getOnlineParam(last < 0 ? name : name.left(last), name.mid(last + 1)), value,
                             type);
    }
    qWarning("filter format error!");
    return true;
}

bool KUiFilter::dealCondition(const QString& actual, const QString& expected, CONDITION_TYPE type)
{
    if (type == None)
        return true;
    bool isMatch = false;
    for (const QString& alternative : expected.split(','))
        isMatch = isMatch || alternative.trimmed() == actual;
    // With "lang!=de_DE,en_US" and the language "fr_FR", no entry matches, and false == false
    // gives true. So "!=" demands that no entry of the list matches.
    return isMatch == (type == Equal);
}

bool KUiFilter::dealCondition(bool actual, const QString& expected, CONDITION_TYPE type)
{
    // The value is one switch here and not a list. With "support:X!=true" and X off, the states
    // differ and the type isn't Equal, so the result is true.
    return type == None || (actual == isTrue(expected)) == (type == Equal);
}
