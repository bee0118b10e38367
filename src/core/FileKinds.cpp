#include "core/FileKinds.h"

#include "core/PathHelpers.h"
#include "platform/FileTypes.h"
#include "platform/krt/kcmc.h"

#include <QHash>
#include <QStringList>

#include <algorithm>
#include <atomic>

namespace corvane {

namespace {

// Returns whether this product opens the files. Some need other components.
bool isOpenedHere(const QString& suffix)
{
    static const QHash<QString, const char*> features = {{"ofd", "OfdComponent"},
                                                         {"veksc", "VekScanFormat"},
                                                         {"vsd", "VisioReadOnly"},
                                                         {"vsdx", "VisioReadOnly"}};
    // The product opens either the suite's own flow charts or those of other products.
    if (suffix == "pos")
        return !krt::kcmc::support("VisioReadOnly");
    const char* feature = features.value(suffix);
    return !feature || krt::kcmc::support(feature);
}

std::atomic<CloudFolderList> cloudFolders{nullptr};
std::atomic<OnlineFileTypeTest> isOpenedOnline{nullptr};

bool isInsideAny(const QString& path, CloudFolders which)
{
    const CloudFolderList list = cloudFolders;
    const QStringList folders = list ? list(which) : QStringList();
    return std::any_of(folders.begin(), folders.end(),
                       [&path](const QString& folder) { return isInsideFolder(path, folder); });
}

struct Unit
{
    int power; // of 1024
    int decimals;
    char letter;
};

constexpr Unit Units[] = {{5, 2, 'P'}, {4, 2, 'T'}, {3, 2, 'G'}, {2, 1, 'M'}};

QString withUnit(const QString& number, char letter, bool longUnit)
{
    return longUnit ? QString("%1 %2B").arg(number, QString(letter)) : number + letter;
}

QString withoutTrailingZeros(QString number)
{
    while (number.endsWith('0'))
        number.chop(1);
    if (number.endsWith('.'))
        number.chop(1);
    return number;
}

const QString MyCloudDocuments = QStringLiteral("我的云文档");
const QString TeamDocuments = QStringLiteral("团队文档");
// The root of virtual items in the cloud documents.
const QString VirtualItem = QStringLiteral("0@virutal_item");

bool replacePrefix(QString& path, const QString& prefix, const QString& replacement)
{
    if (!path.startsWith(prefix))
        return false;
    path.replace(0, prefix.size(), replacement);
    return true;
}

QString virtualItemInfo(const QString& info, bool isTeam)
{
    if (info.startsWith('\\'))
        return VirtualItem + info;
    if (isTeam && krt::kcmc::support("IsAddPathId") && krt::kcmc::support("IntranetVersion"))
        return VirtualItem + "\\teams@virutal_item\\" + info;
    return VirtualItem + '\\' + info;
}

} // namespace

void setCloudFolderList(CloudFolderList list)
{
    cloudFolders = list;
}

void setOnlineFileTypes(OnlineFileTypeTest isOnline)
{
    isOpenedOnline = isOnline;
}

bool checkIsCloudFile(const QString& path)
{
    return isInsideAny(path, CloudFolders::All);
}

bool checkIsSyncFolderFile(const QString& path)
{
    return isInsideAny(path, CloudFolders::KeptInStep);
}

bool checkIsVekDiviveSupport(const QString& appType, const QString& suffix)
{
    using namespace FilePrograms;
    static const QHash<QString, unsigned> programs = {
        {"vek", Writer}, {"vorn", Presentation}, {"plix", Spreadsheet}, {"pdf", Pdf},
        {"ofd", Ofd},    {"flow", FlowChart},    {"mind", MindMap},     {"zarn", ~0U}};
    const OnlineFileTypeTest isOnline = isOpenedOnline;
    if (appType.compare(QLatin1String("zarn"), Qt::CaseInsensitive) == 0 && isOnline && isOnline(suffix))
        return true;
    const FileType* type = findFileType(suffix);
    return type && type->openedBy & programs.value(appType.toLower()) && isOpenedHere(suffix.toLower());
}

QString getAppNameBySuffix(const QString& suffix)
{
    using namespace FilePrograms;
    // If a suffix belongs to several programs, the first one opens the files.
    constexpr std::pair<unsigned, const char*> names[] = {
        {Writer, "vek"}, {Presentation, "vorn"}, {Spreadsheet, "plix"}, {Pdf, "vek"}};
    const FileType* type = findFileType(suffix);
    for (const auto& [program, name] : names) {
        if (type && type->openedBy & program)
            return name;
    }
    return QString();
}

QString convertSpaceSizeToString(quint64 size, bool longUnit, bool keepZeros)
{
    constexpr int bitsPerPower = 10;
    for (const Unit& unit : Units) {
        const quint64 bytes = quint64(1) << (unit.power * bitsPerPower);
        if (size < bytes)
            continue;
        const QString number = QString::number(double(size) / double(bytes), 'f', unit.decimals);
        return withUnit(keepZeros ? number : withoutTrailingZeros(number), unit.letter, longUnit);
    }
    const quint64 kibibytes = size >> bitsPerPower;
    return withUnit(QString::number(size ? qMax<quint64>(kibibytes, 1) : 0), 'K', longUnit);
}

void transCloudInfo(QString& path, QString& info)
{
    replacePrefix(path, QStringLiteral("VEK网盘"), MyCloudDocuments);
    if (path.startsWith(MyCloudDocuments) || replacePrefix(path, QStringLiteral("云文档"), MyCloudDocuments))
        return;
    if (replacePrefix(path, QStringLiteral("VEK云文档\\我的云文档"), MyCloudDocuments)) {
        info.remove(0, VirtualItem.size());
        return;
    }
    const bool isTeam = path.startsWith(TeamDocuments);
    if (isTeam || path.startsWith(QStringLiteral("与我共享")) ||
        path.startsWith(QStringLiteral("云端备份"))) {
        path.prepend(MyCloudDocuments + '\\');
        info = virtualItemInfo(info, isTeam);
    } else if (path.startsWith("Groups")) {
        path = QStringLiteral("VEK Cloud\\Cloud Team Document");
    }
}

} // namespace corvane
