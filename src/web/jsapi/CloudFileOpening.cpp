/*
 * Opens a cloud file by composing an address from its name and IDs and passing it to a launcher of
 * the suite. openFileByMav() picks a desktop program by the file's type or suffix and uses that
 * program's scheme. openOnlineFile() picks a page of the shell: it asks the product's
 * configuration first and turns to the built-in rules only if that yields nothing. Both return
 * false, without starting anything, if the ID or the name is empty or an ID contains a character
 * that is reserved here.
 */
#include "web/jsapi/CloudFileOpening.h"

#include "core/KCoreApplication.h"
#include "desktop/KOnlineFileConfigMgr.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/ksafe.h"
#include "platform/krt/settings.h"
#include "runtime/JsonHelper.h"
#include "services/domains/ServiceDomains.h"
#include "ui/icons/KFileFilter.h"

#include <QFileInfo>

#include <algorithm>

namespace corvane {

namespace {

using krt::ksafe::KProcess;

// Returns whether the IDs are sound: with other characters, the launcher could take them for other parts of
// its address or for further arguments.
bool areSoundIds(const CloudFile& file)
{
    // The IDs are joined because it doesn't matter which of them has a bad character: a group ID
    // such as "12&from=x" is refused for its '&'. Empty IDs pass, so the callers check file.id
    // themselves.
    const QString all = file.id + file.origin + file.groupId + file.historyId;
    return std::none_of(all.begin(), all.end(),
                        [](QChar character) { return QLatin1String("&?#/%\"").contains(character); });
}

QString suffixOf(const CloudFile& file)
{
    // Takes what follows the last dot: "Plan.v2.DOCX" gives "docx", and a name without a dot gives
    // an empty string. The lower case is needed because usualTarget() compares suffixes exactly.
    return QFileInfo(file.name).suffix().toLower();
}

// Returns the file's name as a single value for an address.
QString nameInAddress(const CloudFile& file)
{
    return QString(file.name).replace('&', "%26");
}

QString base64(const QString& text)
{
    return QString::fromLatin1(text.toUtf8().toBase64());
}

// A program of the suite: its type of file, the scheme of its addresses, and the settings key and the default
// of the suffixes that it opens.
struct Program
{
    const char* type;
    const char* scheme;
    const char* key;
    const char* suffixes;
};

// The order matters, as openFileByMav() takes the first program that opens the file. With these
// default lists, "xml" is in two of them and goes to "vek".
constexpr Program Programs[] = {
    {"vek", "mavvek", "vekopen",
     "vek;vekt;doc;docx;dot;rtf;txt;htm;html;mht;mhtml;uof;xml;docm;veks;veko;pdoc;hdoc;dotx;dotm;uot;uott"},
    {"plix", "mavplix", "plixopen",
     "plix;plixt;xls;xlsx;xlsm;xlsb;xlam;xltx;xltm;xls;xlt;xla;xlw;odc;uxdc;txt;xml;plixo;pxls;hxls;htm;html;"
     "mht;mhtml;dbf;uof;prn;csv;plixs;mdb;accdb;dqy;dbc;udl;dsn;odc;db;slk;plixx;xlk;dif;uos;uost;uos3;"
     "uost3"},
    {"vorn", "mavvorn", "vornopen",
     "orvo;orvot;pptx;ppt;pptm;ppsx;pps;ppsm;potx;pot;potm;wpd;uof;orvos;orvoo;pppt;hppt;uop3;uopt3"},
    {"pdf", "mavpdf", "pdfopen", "pdf;epub;mobi"},
};

bool isIn(const QString& suffixes, const QString& suffix)
{
    // Compares whole entries, so "doc" isn't found in "docx;docm". A file without a suffix is in
    // no list.
    return !suffix.isEmpty() && suffixes.split(';', Qt::SkipEmptyParts).contains(suffix, Qt::CaseInsensitive);
}

bool opens(const Program& program, const QString& type, const QString& suffix)
{
    krt::KVEKCloudSettings settings;
    settings.beginGroup("usercenter/allsupporttype");
    // A matching type is enough, whatever the suffix. Otherwise the suffix is looked up in the
    // list from the settings, which replaces the default list rather than adding to it.
    return type == program.type || isIn(settings.value(program.key, program.suffixes).toString(), suffix);
}

// Returns the address that opens url in a page of the shell's browser.
QString browserPage(const QString& url)
{
    // The encoding keeps the quotes of the JSON and any '?' or '&' in url from being read as parts
    // of the outer address.
    return "plugin://pageBrowser?" +
           base64(JsonHelper::convertQJsonToString(QJsonObject{{"toolbar", false}, {"url", url}}));
}

// Replaces names in the pattern by their values. Does so in one pass, so that names in values, which are a
// page's, are left unchanged.
QString filled(const QString& pattern, const QMap<QString, QString>& values)
{
    QString text;
    int place = 0;
    while (place < pattern.size()) {
        // If {fileid} is 7, "a/{fileid}/{x}" becomes "a/7/{x}": a known name is replaced as a
        // whole, and the search goes on after its brace. For an unknown name only the '{' is
        // copied, and the text after it is examined in turn.
        const int end = pattern[place] == '{' ? pattern.indexOf('}', place) : -1;
        const QString name = pattern.mid(place, end - place + 1);
        // Without a closing brace, end is -1 and name isn't a placeholder, so end has to be
        // checked as well.
        const bool isName = end >= 0 && values.contains(name);
        text += isName ? values[name] : QString(pattern[place]);
        place = isName ? end + 1 : place + 1;
    }
    return text;
}

// Returns the address that the product's configuration has for the suffix, or an empty string if there is
// none.
QString configuredTarget(const CloudFile& file, const QString& suffix)
{
    KCoreApplication* const application = corvane::application();
    KOnlineFileConfigMgr* const types = application ? application->onlineFileConfigMgr() : nullptr;
    if (!types)
        return {};
    // An earlier version comes first because the addresses further down don't contain the history
    // ID and so couldn't select it. It needs both IDs and the configuration's consent for the
    // suffix; otherwise the usual lookup follows.
    if (!file.historyId.isEmpty() && !file.groupId.isEmpty() && types->IsSupportConfig(suffix) &&
        types->IsSupportHistoryVersionPreview(suffix))
        return "plugin://pageCloudDocs?url=" + domainUrl("pagrio") + "/history/" + file.groupId + '/' +
               file.id + '/' + file.historyId;
    // A web address takes precedence over a command. A command is used only if the configuration
    // also names the page that is to receive it.
    const QString url = types->GetFileOpenUrlFromMap(suffix);
    if (!url.isEmpty())
        return browserPage(filled(url, {{"{fileid}", file.id}}));
    QString command = types->GetFileOpenCmdFromMap(suffix);
    const QString page = types->GetFileOpenWidgetType(suffix);
    if (command.isEmpty() || page.isEmpty())
        return {};
    command = filled(
        command, {{"{fileid}", file.id}, {"{groupid}", file.groupId}, {"{filename}", nameInAddress(file)}});
    // In hexadecimal the whole command is a single value, whose own '?' and '&' can't split the
    // outer address. For example, "a&b" becomes "fullUrl=612662".
    if (types->IsFullUrl(suffix))
        command = "fullUrl=" + command.toUtf8().toHex();
    return "plugin://" + page + '?' + command;
}

bool isOnlineFormat(const QString& suffix)
{
    const krt::KVEKCloudSettings settings;
    return isIn(settings.value("onlineFileFormat", "ovek;oplix;ovorn;h5").toString(), suffix);
}

QString usualTarget(const CloudFile& file, const QString& suffix)
{
    // A function rather than a value, so the domain is looked up only for the suffixes that need
    // it.
    const auto document = [&] { return domainUrl("pagrio_api_spec") + "/p/" + file.id; };
    if (suffix == "vuv")
        return "plugin://pageVuveruzuv_Flow?" + file.id + '&' + file.groupId;
    if (suffix == "rez")
        return "plugin://pageVuveruzuv_Mind?" + file.id + '&' + file.groupId;
    if (suffix == "veknote")
        return "plugin://pageBrowser?" + base64(domainUrl("note") + "/edit/f/" + file.id);
    if (suffix == "vekboard")
        return "plugin://pagePintora?action=CloudFileOpen&fileName=" + nameInAddress(file) +
               "&fileId=" + file.id + "&groupId=" + file.groupId + "&from=" + file.origin;
    if (suffix == "form")
        return browserPage(domainUrl("form") + "/form-drive/" + file.id);
    if (suffix == "vekbase" || suffix == "vekbaset")
        return "plugin://pagePagrioPreview?url=" + document() + "&fileid=" + file.id + "&suffix=" + suffix;
    // Without support for "VekScanFormat", "veksc" isn't refused here but goes on to the list of
    // online formats below.
    if (suffix == "vekpage" || suffix == "vekpaget" || suffix == "link" ||
        (suffix == "veksc" && krt::kcmc::support("VekScanFormat")))
        return browserPage(document());
    // The empty address tells openOnlineFile() that there is no page for this suffix.
    if (!isOnlineFormat(suffix))
        return {};
    return "plugin://pageBrowser?" + base64(domainUrl("drive") + "/view/p/" + file.id + "?source=vek_pc");
}

} // namespace

bool openFileByMav(const CloudFile& file)
{
    const QString launcher = krt::dirs::compactLaunchExePath();
    const QString suffix = suffixOf(file);
    const QString type = KFileFilter::instance()->getAppTypeFromExt(suffix);
    const auto* const program = std::find_if(std::begin(Programs), std::end(Programs),
                                             [&](const Program& each) { return opens(each, type, suffix); });
    // All of this is checked before the launcher is started. In particular, program may be read
    // below only if it isn't the end of Programs.
    if (file.id.isEmpty() || file.name.isEmpty() || launcher.isEmpty() || program == std::end(Programs) ||
        !areSoundIds(file) || !KProcess::checkApplicationSafe(launcher))
        return false;
    // The name is encoded because, unlike the IDs, it may contain any character: "a.doc" becomes
    // "displayname=YS5kb2M=". The type and the address are separate arguments.
    return KProcess::StartDetach(launcher, {'/' + type, program->scheme + QString("://type=open&fileid=") +
                                                            file.id + "&displayname=" + base64(file.name) +
                                                            "&from=" + file.origin});
}

bool openOnlineFile(const CloudFile& file)
{
    if (file.id.isEmpty() || file.name.isEmpty() || !areSoundIds(file))
        return false;
    const QString suffix = suffixOf(file);
    // The configuration can thus override the built-in page for a suffix, or add a suffix that
    // usualTarget() doesn't know.
    QString target = configuredTarget(file, suffix);
    if (target.isEmpty())
        target = usualTarget(file, suffix);
    return !target.isEmpty() &&
           KProcess::StartDetach(krt::dirs::launchExePath(), {"/quillane", target, "/:showtofront"});
}

} // namespace corvane
