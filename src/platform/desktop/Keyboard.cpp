/*
 * Derives the languages that the user probably writes from the keyboard layouts. The layouts come
 * from the X11 display or, if it names none, from the machine's configuration file. Both sources
 * give a list separated by commas, which keyboardLanguages() translates with a fixed table.
 * Layouts that aren't in the table add nothing, so the result can be empty.
 */
#include "platform/desktop/Keyboard.h"

#include "platform/desktop/X11.h"

#include <QFile>

namespace platform {

namespace {

struct LayoutLanguage
{
    const char* layout;
    const char* language;
};

// Layouts are named after countries or regions. This table contains the language for each layout. Layouts
// without a language for documents are omitted.
constexpr LayoutLanguage Languages[] = {
    {"al", "sq_AL"},    {"ara", "ar_SA"}, {"at", "de_AT"}, {"au", "en_AU"}, {"be", "fr_BE"}, {"bg", "bg_BG"},
    {"br", "pt_BR"},    {"by", "be_BY"},  {"ca", "fr_CA"}, {"ch", "de_CH"}, {"cn", "zh_CN"}, {"cz", "cs_CZ"},
    {"de", "de_DE"},    {"dk", "da_DK"},  {"ee", "et_EE"}, {"es", "es_ES"}, {"fi", "fi_FI"}, {"fr", "fr_FR"},
    {"gb", "en_GB"},    {"gr", "el_GR"},  {"hr", "hr_HR"}, {"hu", "hu_HU"}, {"id", "id_ID"}, {"il", "he_IL"},
    {"in", "hi_IN"},    {"ir", "fa_IR"},  {"is", "is_IS"}, {"it", "it_IT"}, {"jp", "ja_JP"}, {"kr", "ko_KR"},
    {"kz", "kk_KZ"},    {"lt", "lt_LT"},  {"lv", "lv_LV"}, {"mn", "mn_MN"}, {"my", "ms_MY"}, {"nl", "nl_NL"},
    {"latam", "es_MX"}, {"no", "nb_NO"},  {"pk", "ur_PK"}, {"pl", "pl_PL"}, {"pt", "pt_PT"}, {"ro", "ro_RO"},
    {"ru", "ru_RU"},    {"se", "sv_SE"},  {"si", "sl_SI"}, {"sk", "sk_SK"}, {"th", "th_TH"}, {"tr", "tr_TR"},
    {"tw", "zh_TW"},    {"ua", "uk_UA"},  {"us", "en_US"}, {"vn", "vi_VN"},
};

// Returns the layouts from a property of the display. It contains rules, model, layouts, variants and
// options.
QByteArray layoutsOfDisplay()
{
    if (!isX11())
        return {};
    // X11 counts this length in units of four bytes, so up to 4096 bytes are read.
    constexpr uint32_t longestText = 1024;
    xcb_connection_t* connection = xConnection();
    const auto cookie = xcb_get_property(connection, false, rootWindow(), atom("_XKB_RULES_NAMES"),
                                         XCB_ATOM_STRING, 0, longestText);
    const auto rules = taken(xcb_get_property_reply(connection, cookie, nullptr));
    if (!rules)
        return {};
    const auto text = static_cast<const char*>(xcb_get_property_value(rules.get()));
    // The texts are separated by null characters, so the length must be passed explicitly. Index 2
    // is the layouts: "evdev", "pc105", "us,de" gives "us,de". If there are fewer texts, the
    // result is empty.
    return QByteArray(text, xcb_get_property_value_length(rules.get())).split('\0').value(2);
}

QByteArray layoutsOfMachine()
{
    QFile file(QStringLiteral("/etc/default/keyboard"));
    if (!file.open(QFile::ReadOnly))
        return {};
    while (!file.atEnd()) {
        // The line must begin with the name, so settings that are commented out don't match.
        // XKBLAYOUT="us,de" gives us,de without the quotes.
        const QByteArray line = file.readLine().trimmed();
        if (line.startsWith("XKBLAYOUT="))
            return line.mid(line.indexOf('=') + 1).replace('"', "");
    }
    return {};
}

} // namespace

QStringList keyboardLanguages()
{
    QByteArray layouts = layoutsOfDisplay();
    if (layouts.isEmpty())
        layouts = layoutsOfMachine();
    QStringList languages;
    // Keeps the order of the layouts: "us,ch" gives en_US and de_CH. An empty text gives one empty
    // layout, which matches no entry.
    for (const QByteArray& layout : layouts.split(',')) {
        for (const LayoutLanguage& entry : Languages) {
            if (layout.trimmed() == entry.layout)
                languages << entry.language;
        }
    }
    // A layout can be listed twice, for example with different variants.
    languages.removeDuplicates();
    return languages;
}

} // namespace platform
