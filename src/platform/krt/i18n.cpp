#include "platform/krt/i18n.h"

#include "platform/IniFormat.h"
#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"

#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QHash>
#include <QLocale>

#include <algorithm>
#include <mutex>

namespace krt {

namespace {

constexpr char OriginalLanguage[] = "en_US";

// Read once, because an installation doesn't change while its programs run.
const QStringList& installedLanguages()
{
    // "default" contains resources for all languages.
    static const QStringList names =
        QDir(dirs::resources("mui")).entryList(QDir::Dirs | QDir::NoDotAndDotDot, QDir::Name).filter("_");
    return names;
}

// Returns the wanted language if it is installed, else another variant of the same language.
QString bestInstalled(const QString& wanted)
{
    const QStringList& installed = installedLanguages();
    if (installed.contains(wanted))
        return wanted;
    const QString tongue = wanted.section('_', 0, 0) + '_';
    for (const QString& language : installed) {
        if (language.startsWith(tongue))
            return language;
    }
    return OriginalLanguage;
}

QString wantedLanguage(const QString& chosen)
{
    const QString name = QLocale(chosen.isEmpty() ? QLocale::system().uiLanguages().value(0) : chosen).name();
    return name == "C" ? OriginalLanguage : name;
}

struct UiLanguage
{
    QString wanted;
    QString installed;
};

// Returns the interface's language for the user's choice in the settings. It is needed for every text that is
// drawn, so it is cached.
UiLanguage languageFor(const QString& chosen)
{
    static std::mutex mutex;
    static QHash<QString, UiLanguage> known;
    std::lock_guard lock(mutex);
    auto language = known.constFind(chosen);
    if (language == known.constEnd()) {
        const QString wanted = wantedLanguage(chosen);
        language = known.insert(chosen, {wanted, bestInstalled(wanted)});
    }
    return *language;
}

QString formatted(QString language, int format)
{
    constexpr int webFormat = 2;
    return format == webFormat ? language.replace(locale::nameSeparator(), lang::nameSeparator()) : language;
}

struct LanguageIdentifier
{
    const char* name;
    int identifier;
};

// The identifiers that documents contain.
constexpr LanguageIdentifier Identifiers[] = {
    {"ar_SA", 0x401},  {"bg_BG", 0x402},  {"ca_ES", 0x403},  {"zh_TW", 0x404}, {"cs_CZ", 0x405},
    {"da_DK", 0x406},  {"de_DE", 0x407},  {"el_GR", 0x408},  {"en_US", 0x409}, {"fi_FI", 0x40b},
    {"fr_FR", 0x40c},  {"he_IL", 0x40d},  {"hu_HU", 0x40e},  {"is_IS", 0x40f}, {"it_IT", 0x410},
    {"ja_JP", 0x411},  {"ko_KR", 0x412},  {"nl_NL", 0x413},  {"nb_NO", 0x414}, {"pl_PL", 0x415},
    {"pt_BR", 0x416},  {"ro_RO", 0x418},  {"ru_RU", 0x419},  {"hr_HR", 0x41a}, {"sk_SK", 0x41b},
    {"sq_AL", 0x41c},  {"sv_SE", 0x41d},  {"th_TH", 0x41e},  {"tr_TR", 0x41f}, {"ur_PK", 0x420},
    {"id_ID", 0x421},  {"uk_UA", 0x422},  {"be_BY", 0x423},  {"sl_SI", 0x424}, {"et_EE", 0x425},
    {"lv_LV", 0x426},  {"lt_LT", 0x427},  {"fa_IR", 0x429},  {"vi_VN", 0x42a}, {"hi_IN", 0x439},
    {"ms_MY", 0x43e},  {"kk_KZ", 0x43f},  {"bn_IN", 0x445},  {"ta_IN", 0x449}, {"mn_MN", 0x450},
    {"bo_CN", 0x451},  {"ug_CN", 0x480},  {"zh_CN", 0x804},  {"de_CH", 0x807}, {"en_GB", 0x809},
    {"es_MX", 0x80a},  {"fr_BE", 0x80c},  {"nn_NO", 0x814},  {"pt_PT", 0x816}, {"zh_HK", 0xc04},
    {"de_AT", 0xc07},  {"en_AU", 0xc09},  {"es_ES", 0xc0a},  {"fr_CA", 0xc0c}, {"zh_SG", 0x1004},
    {"en_CA", 0x1009}, {"fr_CH", 0x100c}, {"zh_MO", 0x1404},
};

using Values = QHash<QString, QVariant>;

Values readLocalisedValues(const QString& language)
{
    Values values;
    const QString fileName = dirs::language(language) + "/l10n.ini";
    QFile file(fileName);
    if (!file.open(QIODevice::ReadOnly))
        return values;
    platform::parseIni(
        file.readAll(), fileName, "languages",
        [&](const QString&, const QString& key, const QVariant& value) { values.insert(key, value); });
    return values;
}

QVariant localised(const QString& key, const QString& language, const QString& defaultValue)
{
    static std::mutex mutex;
    static QHash<QString, Values> read;
    const QString name = language.isEmpty() ? i18n::uiLanguage(true) : language;
    std::lock_guard lock(mutex);
    auto values = read.find(name);
    if (values == read.end())
        values = read.insert(name, readLocalisedValues(name));
    return values->value(key, defaultValue);
}

} // namespace

QString i18n::uiLanguage(bool installedOnly)
{
    const UiLanguage language = languageFor(KCommonSettings().value("UILanguage").toString());
    return installedOnly ? language.installed : language.wanted;
}

QString i18n::language(int format, bool installedOnly)
{
    return formatted(uiLanguage(installedOnly), format);
}

QStringList i18n::languages(int format, bool installedOnly)
{
    QStringList names(uiLanguage(installedOnly));
    names << installedLanguages() << OriginalLanguage;
    names.removeDuplicates();
    for (QString& name : names)
        name = formatted(name, format);
    return names;
}

QStringList i18n::userLanguages(bool installedOnly)
{
    QStringList names(uiLanguage());
    for (const QString& system : QLocale::system().uiLanguages())
        names << wantedLanguage(system);
    names.removeDuplicates();
    if (installedOnly) {
        const auto isMissing = [](const QString& name) { return !installedLanguages().contains(name); };
        names.erase(std::remove_if(names.begin(), names.end(), isMissing), names.end());
    }
    return names;
}

QString i18n::defautLanguage()
{
    return OriginalLanguage;
}

bool i18n::internationalUi(bool installedOnly)
{
    return !uiLanguage(installedOnly).startsWith("zh");
}

QStringList i18n::getFilePaths(const QString& folder, const QString& fileName, const QString& language)
{
    const QString root = folder.isEmpty() ? dirs::resources("mui") : folder;
    QStringList paths;
    for (const QString& name : {language, language.section('_', 0, 0)}) {
        const QString path = root + '/' + name + '/' + fileName;
        if (!name.isEmpty() && !paths.contains(path) && QFileInfo::exists(path))
            paths << path;
    }
    return paths;
}

bool i18n::initMuiResource()
{
    return !installedLanguages().isEmpty();
}

int i18n::displayLCID(bool installedOnly)
{
    return languageIdentifier(uiLanguage(installedOnly));
}

int i18n::languageIdentifier(const QString& language)
{
    constexpr int primaryLanguage = 0x3ff;
    for (const LanguageIdentifier& entry : Identifiers) {
        if (language == entry.name)
            return entry.identifier;
    }
    // For a variant of another country, uses the language with its default country.
    const QString tongue = language.section('_', 0, 0) + '_';
    for (const LanguageIdentifier& entry : Identifiers) {
        if (QString(entry.name).startsWith(tongue))
            return 0x400 | (entry.identifier & primaryLanguage);
    }
    return 0x409;
}

QString l10n::getString(const QString& key, const QString& language, const QString& defaultValue)
{
    return localised(key, language, defaultValue).toString();
}

int l10n::getInt(const QString& key, const QString& language, const QString& defaultValue)
{
    return localised(key, language, defaultValue).toInt();
}

bool l10n::getBool(const QString& key, const QString& language, const QString& defaultValue)
{
    return localised(key, language, defaultValue).toBool();
}

QChar locale::nameSeparator()
{
    return '_';
}

QChar lang::nameSeparator()
{
    return '-';
}

QString kCachedTr(const char* context, const char* text, const char* comment, int number)
{
    return QCoreApplication::translate(context, text, comment, number);
}

bool KMultiLang::isNeedAdjustLayout()
{
    // Texts in these languages aren't longer than the originals.
    const QString tongue = i18n::uiLanguage(true).section('_', 0, 0);
    return !QStringList({"zh", "ja", "ko", "en"}).contains(tongue);
}

} // namespace krt
