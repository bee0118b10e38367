/*
 * Reads INI files that describe skins and skin tags and turns each group into a record. The Build
 * functions find their file with listIn and pass it to readGroups, which calls a reader for each
 * group in the order of the file. The lists from the plug-in folder are then sorted by a number in
 * the group, with ties left in file order. An absent file gives an empty result, and the functions
 * with an ok parameter use it to tell that apart from a list without entries.
 */
#include "ui/skin/PluginSkinLists.h"

#include "core/PluginFinder.h"
#include "platform/WholeFile.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/i18n.h"
#include "ui/skin/VuviziSkinUtil.h"

#include <QDir>
#include <QFileInfo>
#include <QSettings>

#include <algorithm>
#include <limits>

namespace {

const QString ListPlugin = QStringLiteral("kpluginskinconfig");
// Records without a number of their own get this one and so sort to the end.
constexpr int LastPlace = std::numeric_limits<int>::max();

// Relative folders are refused, and so is an empty one, which QDir would take as the current
// directory. An empty result means that there is no list.
QString listIn(const QString& folder, const char* fileName)
{
    const QString path = QDir(folder).filePath(fileName);
    return QDir::isAbsolutePath(folder) && QFileInfo::exists(path) ? path : QString();
}

// Returns the groups in the order of the file, because QSettings sorts them by name.
QStringList groupsInFileOrder(const QSettings& list)
{
    QHash<QString, int> places;
    QFile file(list.fileName());
    file.open(QFile::ReadOnly);
    // A blank line still contains its line break, so an empty result means the end of the file or
    // a file that couldn't be opened. In the latter case no places are known and the order of
    // QSettings remains.
    for (QByteArray line = file.readLine(); !line.isEmpty(); line = file.readLine()) {
        line = line.trimmed();
        // Group names are percent-encoded in the file, so "[My%20Skin]" has to become "My Skin" to
        // match the name from childGroups. The first header gets place 0, the next one 1.
        if (line.startsWith('[') && line.endsWith(']'))
            places.insert(QString::fromUtf8(QByteArray::fromPercentEncoding(line.mid(1, line.size() - 2))),
                          places.size());
    }
    QStringList groups = list.childGroups();
    std::stable_sort(groups.begin(), groups.end(), [&places](const QString& one, const QString& other) {
        return places.value(one) < places.value(other);
    });
    return groups;
}

template<typename Record>
QList<Record> readGroups(const QString& path, const std::function<Record(QSettings&, const QString&)>& read)
{
    QSettings list(path, QSettings::IniFormat);
    // Must precede reading the values, as QSettings would otherwise not decode the text as UTF-8.
    list.setIniCodec("UTF-8");
    QList<Record> records;
    for (const QString& group : groupsInFileOrder(list)) {
        // Inside the group the reader can use short keys such as "limit". Each beginGroup needs
        // its endGroup, or the next group would be looked up inside this one.
        list.beginGroup(group);
        records.append(read(list, group));
        list.endGroup();
    }
    return records;
}

// Returns the text of a value. QSettings splits it at commas if it isn't quoted.
QString text(const QSettings& list, const QString& key)
{
    // An unquoted value "red,blue" arrives as two strings and becomes "red, blue". A missing key
    // gives an empty string.
    return list.value(key).toStringList().join(", ");
}

// Tries the key with the language, then the plain key, then the default. An empty translation
// counts as missing, but an empty plain value is returned as it is.
QString localisedText(const QSettings& list, const QString& key, const QString& defaultText = QString())
{
    const QString localised = text(list, key + '/' + krt::i18n::language(1, true));
    if (!localised.isEmpty())
        return localised;
    return list.contains(key) ? text(list, key) : defaultText;
}

QString existingFile(const QString& folder, const QString& path)
{
    // An empty path has to stay empty, because absoluteFilePath would turn it into the folder
    // itself, which exists.
    const QString file = path.isEmpty() ? path : QDir(folder).absoluteFilePath(path);
    return QFileInfo::exists(file) ? file : QString();
}

} // namespace

QString GetCurUserPluginDir(const QString& name)
{
    return corvane::pluginFinder().folder(name);
}

QList<KCompendSkinInfo> BuildPluginSkinInfoData(bool& ok)
{
    const krt::PerfMethodSpan span("BuildPluginSkinInfoData");
    const VuviziSkinUtil& util = VuviziSkinUtil::getInstance();
    const QString folder = util.getSkinConfigPath();
    // Taken before the intactness check and held until the function returns, so that the check and
    // the reading happen under the same lock.
    const platform::WholeFileLock lock(folder);
    ok = QDir::isAbsolutePath(folder) && util.isSkinConfigIntact();
    const QString path = ok ? listIn(folder, "pluginskinconfig.ini") : QString();
    // From here ok also covers a missing file, not just the result of the check.
    ok = !path.isEmpty();
    if (!ok)
        return {};
    return readGroups<KCompendSkinInfo>(path, [](QSettings& list, const QString& name) {
        KCompendSkinInfo info;
        info.name = name;
        info.md5 = list.value("md5").toString();
        info.limit = list.value("limit").toStringList();
        info.skinId = list.value("skinId").toString();
        info.kind = 1;
        return info;
    });
}

QList<KCompendSkinInfo> BuildPluginSkinInfoData_QE(bool& ok)
{
    const krt::PerfMethodSpan span("BuildPluginSkinInfoData_QE");
    const QString folder = GetCurUserPluginDir(ListPlugin);
    const QString path = listIn(folder, "pluginskinconfig.ini");
    ok = !path.isEmpty();
    if (!ok)
        return {};
    auto records = readGroups<KCompendSkinInfo>(path, [&folder](QSettings& list, const QString& name) {
        KCompendSkinInfo info;
        info.name = name;
        info.remark = localisedText(list, "remark");
        info.limit = list.value("limit").toStringList();
        info.tags = list.value("tags").toStringList();
        info.thumbnailPath = existingFile(folder, list.value("thumb_path").toString());
        // Unlike a missing number, text that isn't a number becomes 0.
        info.sequence = list.value("sequence", LastPlace).toInt();
        info.kind = 1;
        return info;
    });
    // The sort is stable, so skins with the same sequence, including those without one, keep the
    // order of the file.
    std::stable_sort(records.begin(), records.end(),
                     [](const auto& one, const auto& other) { return one.sequence < other.sequence; });
    return records;
}

QList<KSkinTagInfo> BuildPluginSkinTagInfoData()
{
    const krt::PerfMethodSpan span("BuildPluginSkinTagInfoData");
    const QString path = listIn(GetCurUserPluginDir(ListPlugin), "pluginskintags.ini");
    if (path.isEmpty())
        return {};
    auto records = readGroups<KSkinTagInfo>(path, [](QSettings& list, const QString& id) {
        // The group name is the tag's id and also its display name if the file gives none.
        return KSkinTagInfo{id, localisedText(list, "displayName", id),
                            list.value("index", LastPlace).toInt()};
    });
    std::stable_sort(records.begin(), records.end(),
                     [](const auto& one, const auto& other) { return one.index < other.index; });
    return records;
}
