/*
 * Finds icons for files and folders by suffix or by kind. A suffix is first compared with the
 * configured cloud link suffixes and otherwise turned into a kind, whose table entry names the
 * icon; online, media and OFD settings can change the result. The same tables also supply the maps
 * from icons to kinds or suffixes. Tables and maps are built on first use and then kept, so later
 * changes to their sources have no effect.
 */
#include "platform/FileTypes.h"
#include "platform/krt/kcmc.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/icons/KFileFilter.h"

namespace {

using Kind = QPair<QString, QString>;

// Returns the file types with their icons. For files in the cloud, the first four have other icons.
const QVector<Kind>& kinds()
{
    // Pairs a kind with its icon, and several kinds can share one: "linkfolder" uses "folder".
    // Kinds have to be in lower case, because loadFileIconByType() converts its argument before
    // comparing.
    static const QVector<Kind> all = {
        {"vek", "vek"},
        {"vorn", "vorn"},
        {"plix", "plix"},
        {"pdf", "pdf"},
        {"ofd", "ofd"},
        {"xml", "xml"},
        {"pic", "pic"},
        {"svg", "svg"},
        {"zip", "zip"},
        {"txt", "txt"},
        {"htm", "htm"},
        {"url", "url"},
        {"msi", "msi"},
        {"ttf", "ttf"},
        {"audio", "audio"},
        {"video", "video"},
        {"ebook", "ebook"},
        {"mind", "mind"},
        {"flow", "flow"},
        {"note", "note"},
        {"vekboard", "vekboard"},
        {"vekbase", "vekbase"},
        {"vekbaset", "vekbase"},
        {"vekpage", "vekpage"},
        {"veksc", "veksc"},
        {"pos", "other"},
        {"other", "other"},
        {"h5", "h5"},
        {"form", "form"},
        {"uof", "uof"},
        {"email", "email"},
        {"folder", "folder"},
        {"linkfolder", "folder"},
        {"groupfolder", "folder_group"},
        {"companyfolder", "folder_company"},
        {"desktopfolder", "folder_desktop"},
        {"privatefolder", "folder_private"},
        {"recyclepersonalfolder", "folder_recycle_personal"},
        {"roamingfolder", "folder_roaming"},
        {"cad", "cad"},
        {"3dmodel", "3dmodel"},
        {"opg", "opg"},
        {"s2t", "s2t"},
        {"aippt", "aippt"},
        {"resh", "resh"},
    };
    return all;
}

// Kinds with a separate "_online" icon. An addition here needs such an icon, because both the map
// and the loader build its name from the kind.
const QStringList& onlineKinds()
{
    static const QStringList names = {"vek", "vorn", "plix", "pdf"};
    return names;
}

bool isMedia(const QString& kind)
{
    return QStringList{"pic", "svg", "audio", "video"}.contains(kind);
}

QString iconName(const QString& icon)
{
    return "format_fill_" + icon;
}

// Returns the suffixes of links to cloud files, which a product can set. The first two belong together.
QStringList linkSuffixes()
{
    if (!krt::kcmc::support("SecdocCloudLink"))
        return {};
    // The value has groups separated by semicolons, with commas inside. "a,b;c,d;e;f" gives a, b,
    // c, e, f: two suffixes from the first group and one from each of the next three. Fewer than
    // four groups, or fewer than two suffixes in the first, turn links off.
    const QStringList parts = krt::kcmc::value("CustomFileAsso", "value").split(';');
    // split() returns at least one part, even for an empty value, so the first can be read before
    // the size is checked.
    const QStringList first = parts[0].split(',');
    if (parts.size() < 4 || first.size() < 2)
        return {};
    QStringList suffixes = first.mid(0, 2);
    for (int i = 1; i < 4; ++i)
        suffixes.append(parts[i].section(',', 0, 0));
    return suffixes;
}

// Returns the icon of a link to a cloud file, or an empty string if suffix isn't one.
QString linkIcon(const QString& suffix)
{
    static const QStringList suffixes = linkSuffixes();
    // Parallel to the suffixes, which number either none or five, so the index stays in range. The
    // first two icons are those of the pair from the first group.
    static const QStringList icons = {"wlnk", "ylnk", "elnk", "plnk", "flnk"};
    for (int i = 0; i < suffixes.size(); ++i) {
        if (suffix.compare(suffixes[i], Qt::CaseInsensitive) == 0)
            return icons[i];
    }
    return QString();
}

QMap<QString, QStringList> iconsOfFormats()
{
    QMap<QString, QStringList> icons;
    for (const corvane::FileType& type : corvane::fileTypes()) {
        // Types with an empty listedKind stay out of the map. Suffixes are appended, because
        // several types can have the same kind and so the same icon.
        if (*type.listedKind)
            icons[iconName(type.listedKind)] += QString(type.suffixes).split(';');
    }
    return icons;
}

QMap<QString, QStringList> iconsOfOnlineFiles()
{
    QMap<QString, QStringList> icons;
    for (const QString& kind : onlineKinds())
        icons.insert(iconName(kind + "_online"), {kind});
    return icons;
}

// Returns the icons of folders. Web pages use another name for the plain folder.
QMap<QString, QStringList> iconsOfFolders()
{
    // The plain folder is entered by hand, since its icon has no underscore and the loop skips it.
    // For the same reason "linkfolder" gets no entry, while "groupfolder" is listed under
    // "format_fill_folder_group".
    QMap<QString, QStringList> icons = {{iconName("folder"), {"normalfolder"}}};
    for (const auto& [kind, icon] : kinds()) {
        if (icon.startsWith("folder_"))
            icons.insert(iconName(icon), {kind});
    }
    return icons;
}

} // namespace

// Returns an empty string for an unknown suffix, which loadFileIconByType() turns into a null
// icon.
QString KFileFilter::getAppTypeFromExt(const QString& suffix) const
{
    const corvane::FileType* type = corvane::findFileType(suffix);
    return type ? type->kind : QString();
}

QStringList KFileFilter::getSupportedAppTypeList() const
{
    static const QStringList names = [] {
        QStringList all;
        for (const Kind& kind : kinds())
            all.append(kind.first);
        return all;
    }();
    return names;
}

bool KFileFilter::isSupportedAppType(const QString& kind) const
{
    return getSupportedAppTypeList().contains(kind, Qt::CaseInsensitive);
}

QMap<QString, QStringList> KFileFilter::getFileTypeIconExtMap(FileTypeGroup group) const
{
    // An unknown group gives an empty map.
    static const QHash<int, QMap<QString, QStringList>> groups = {
        {GroupOther, {{iconName("other"), {"other"}}}},
        {GroupFormat, iconsOfFormats()},
        {GroupOnline, iconsOfOnlineFiles()},
        {GroupFolder, iconsOfFolders()},
    };
    return groups.value(group);
}

bool KFileFilter::hasFileTypeIcon(const QString& suffix, const QString& kind, bool online) const
{
    // Without a suffix, the kind alone decides, ignoring case. Kinds such as "vek" then count only
    // if the file is online.
    if (suffix.isEmpty()) {
        const auto isListed = [&](FileTypeGroup group) {
            const QMap<QString, QStringList> icons = getFileTypeIconExtMap(group);
            return std::any_of(icons.begin(), icons.end(), [&kind](const QStringList& kinds) {
                return kinds.contains(kind, Qt::CaseInsensitive);
            });
        };
        return isListed(GroupFolder) || isListed(GroupOther) || (online && isListed(GroupOnline));
    }
    // Documents only have an icon if the suite opens them.
    static const QStringList documents = {"vek", "plix", "vorn", "email", ""};
    const corvane::FileType* type = corvane::findFileType(suffix);
    // Other kinds, such as pictures, have an icon as soon as the suffix is known. An unknown
    // suffix gives false before the type is read.
    return type && (!documents.contains(type->listedKind) || isSupportExt(FilterAll, suffix) ||
                    isSupportExt(FilterOfd, suffix));
}

namespace KDrawHelper {

QIcon loadFileIconBySuffix(const QString& suffix, bool online, bool media)
{
    if (suffix.isEmpty())
        return QIcon();
    // Links are tested first, and their icon doesn't depend on online or media.
    const QString link = linkIcon(suffix);
    return link.isEmpty()
               ? loadFileIconByType(KFileFilter::instance()->getAppTypeFromExt(suffix), online, media)
               : loadIcon(iconName(link));
}

QIcon loadFileIconByType(const QString& kind, bool online, bool media)
{
    const QString name = kind.toLower();
    const auto found = std::find_if(kinds().begin(), kinds().end(),
                                    [&name](const Kind& known) { return known.first == name; });
    // Media files give a null icon unless the caller asks for one with media. The test for a
    // missing entry also has to come before found is read below.
    if (found == kinds().end() || (isMedia(name) && !media))
        return QIcon();
    // Kinds without an online icon fall through to their usual one, even if online is set.
    if (online && onlineKinds().contains(name))
        return loadIcon(iconName(name + "_online"));
    if (name == "ofd" && krt::kcmc::support("UseNonfinanceOFDIcon"))
        return loadIcon(iconName("ofd_nonfinance"));
    // Uses the icon's name rather than the kind: "vekbaset" loads "format_fill_vekbase".
    return loadIcon(iconName(found->second));
}

} // namespace KDrawHelper
