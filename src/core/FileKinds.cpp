#include "core/FileKinds.h"

#include "core/PathHelpers.h"
#include "platform/krt/kcmc.h"

#include <QStringList>

#include <algorithm>

namespace corvane {

namespace {

struct Kind
{
    // Empty for kinds that only the question for all programs knows.
    const char* appType;
    const char* suffixes;
    // The product's switch for the kind; empty when it is always there.
    const char* feature;
};

constexpr char WriterSuffixes[] =
    "vek;vekt;doc;docx;dot;rtf;txt;htm;html;mht;mhtml;uof;uot;uott;xml;docm;veks";
constexpr char SheetSuffixes[] = "plix;plixt;plixx;xls;xlsx;xlsm;xlsb;xlam;xltx;xltm;xls;xlt;xla;xlw;xlk;odc;"
                                 "uxdc;txt;xml;htm;html;mht;mhtml;dbf;"
                                 "uof;uos;uost;prn;csv;plixs;mdb;accdb;dqy;dbc;udl;dsn;odc;db;dif;log;slk";
constexpr char ShowSuffixes[] = "orvo;orvot;pptx;ppt;pptm;ppsx;pps;ppsm;potx;pot;potm;wpd;uof;uop;uopt;orvos";
constexpr char PdfSuffixes[] = "pdf;epub;mobi;fdf";

constexpr Kind Kinds[] = {
    {"vek", WriterSuffixes, ""},
    {"plix", SheetSuffixes, ""},
    {"vorn", ShowSuffixes, ""},
    {"pdf", PdfSuffixes, ""},
    {"mind", "rez", ""},
    {"ofd", "ofd", "OfdComponent"},
    {"", "vuv;rez", ""},
    {"", "form", ""},
    {"", "veknote", ""},
    {"", "vekboard", ""},
    {"", "vekbase;vekbaset", ""},
    {"", "vekpage", ""},
    {"", "veksc", "VekScanFormat"},
};

bool contains(const QString& suffixes, const QString& suffix)
{
    return !suffix.isEmpty() && suffixes.split(';').contains(suffix, Qt::CaseInsensitive);
}

// Either the suite's own flow charts or the foreign ones can be opened.
bool isFlowChart(const QString& suffix)
{
    return contains(krt::kcmc::support("VisioReadOnly") ? "vsd;vsdx" : "pos", suffix);
}

// No cloud service hands out folders yet.
QStringList cloudFolders()
{
    return {};
}

bool isInsideAny(const QString& path, const QStringList& folders)
{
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
// The root of the cloud documents' virtual items.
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

bool checkIsCloudFile(const QString& path)
{
    return isInsideAny(path, cloudFolders());
}

bool checkIsSyncFolderFile(const QString& path)
{
    return isInsideAny(path, cloudFolders());
}

bool checkIsVekDiviveSupport(const QString& appType, const QString& suffix)
{
    const auto asksFor = [&appType,
                          isForAll = appType.compare("zarn", Qt::CaseInsensitive) == 0](const char* type) {
        return isForAll || (*type && appType.compare(type, Qt::CaseInsensitive) == 0);
    };
    if (asksFor("flow") && isFlowChart(suffix))
        return true;
    return std::any_of(std::begin(Kinds), std::end(Kinds), [&](const Kind& kind) {
        return asksFor(kind.appType) && contains(kind.suffixes, suffix) &&
               (!*kind.feature || krt::kcmc::support(kind.feature));
    });
}

QString getAppNameBySuffix(const QString& suffix)
{
    // Some suffixes belong to several programs; the first one opens them.
    constexpr std::pair<const char*, const char*> programs[] = {
        {"vek", WriterSuffixes}, {"vorn", ShowSuffixes}, {"plix", SheetSuffixes}, {"vek", PdfSuffixes}};
    for (const auto& [name, suffixes] : programs) {
        if (contains(suffixes, suffix))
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
