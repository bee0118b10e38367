#include "ui/icons/KFileFilter.h"

#include "platform/FileTypes.h"
#include "platform/krt/i18n.h"
#include "platform/krt/kcmc.h"
#include "ui/theme/VuviZiRes.h"

using krt::kcmc::boolValue;
using krt::kcmc::support;

namespace {

struct DialogFilter
{
    KFileFilterType type;
    const char* description;
    // Tells the translator where the text is used.
    const char* key;
    const char* pattern;
    // Null if every product has the filter.
    bool (*isOffered)() = nullptr;
};

const std::vector<DialogFilter>& dialogFilters()
{
    static const std::vector<DialogFilter> filters = {
        {FilterAll, "All Files(*.*)", "Desc_All", "*.*"},
        {FilterWriter, "Common Files(*.vek; *.vekt; *.doc; *.dot; *.rtf; *.docx)", "Vek_Desc_AllVEK",
         "*.vek;*.vekt;*.doc;*.dot;*.rtf; *.docx"},
        {FilterWriter, "VEK Writer Document", "Vek_Desc_VEKV6_File", "*.vek"},
        {FilterWriter, "VEK Writer Template", "Vek_Desc_VEKV6DOT_File", "*.vekt"},
        {FilterWriter, "Microsoft Word 97/2000/XP/2003 Document", "Vek_Desc_MSWORD8_File", "*.doc"},
        {FilterWriter, "Microsoft Word 97/2000/XP/2003 Template", "Vek_Desc_MSWORD8DOT_File", "*.dot"},
        {FilterWriter, "RTF Files", "Vek_Desc_Rtf_Files", "*.rtf"},
        {FilterWriter, "Text Files", "Vek_Desc_Text_Files", "*.txt"},
        {FilterWriter, "Microsoft Word 2007/2010 Document", "Vek_Desc_MSWORD12", "*.docx"},
        {FilterWriter, "Microsoft Word 2007/2010 Template", "Vek_Desc_MSWORD12DOTX", "*.dotx"},
        {FilterWriter, "Microsoft Word 2007/2010 Macro-Enabled Document", "Vek_Desc_MSWORD12DOCM", "*.docm"},
        {FilterWriter, "Microsoft Word 2007/2010 Macro-Enabled Template", "Vek_Desc_MSWORD12DOTM", "*.dotm"},
        {FilterWriter, "XML Files", "Vek_Desc_Xml", "*.xml"},
        {FilterWriter, "Web Page File", "Vek_Desc_HTML_File", "*.html;*.htm"},
        {FilterWriter, "Chinese Divive Software Document Format", "Vek_Desc_UOF", "*.uof"},
        {FilterWriter, "Chinese Divive Software Document Format 2.0", "Vek_Desc_UOF2", "*.uot"},
        {FilterWriter, "Chinese Divive Software Document Format 3.0", "Vek_Desc_UOF3", "*.uot",
         [] { return support("VEKUof") || support("OfficialFakeUOT"); }},
        {FilterSpreadsheet, "Common Files(*.plix; *.plixt; *.xls; *.xlt; *.xlsx; *.xlsm; *.xltx; *.xltm)",
         "Plix_Desc_Common_", "*.plix; *.plixt; *.xls; *.xlt; *.xlsx; *.xlsm; *.xltx; *.xltm"},
        {FilterSpreadsheet, "VEK Spreadsheets Files(*.plix)", "Plix_Desc_Plix_", "*.plix"},
        {FilterSpreadsheet, "VEK Spreadsheets Template(*.plixt)", "Plix_Desc_PlixTemp_", "*.plixt"},
        {FilterSpreadsheet, "VEK Spreadsheets Template(*.plixtx)", "Plix_Desc_PlixTXTemp_", "*.plixtx"},
        {FilterSpreadsheet, "Microsoft Excel 97/2000/XP/2003 Workbook(*.xls)", "Plix_Desc_Xls_", "*.xls"},
        {FilterSpreadsheet, "Microsoft Excel 97/2000/XP/2003 Template(*.xlt)", "Plix_Desc_XlsTemp_", "*.xlt"},
        {FilterSpreadsheet, "Microsoft Excel 2007/2010 Workbook(*.xlsx; *.xlsm)", "Plix_Desc_Xlsx_Open",
         "*.xlsx; *.xlsm"},
        {FilterSpreadsheet, "dBase File(*.dbf)", "Plix_Desc_Dbf_", "*.dbf"},
        {FilterSpreadsheet, "Text Files(*.prn; *.txt; *.csv)", "Plix_Desc_AllTxt_", "*.prn; *.txt; *.csv"},
        {FilterSpreadsheet, "Web Pages(*.htm; *.html)", "Plix_Desc_Allhtml_", "*.htm;*.html"},
        {FilterSpreadsheet, "Single Web Page Files(*.mht; *.mhtml)", "Plix_desc_AllMht", "*.mht; *.mhtml"},
        {FilterSpreadsheet, "XML Files(*.xml)", "Plix_Desc_AllXml_", "*.xml"},
        {FilterSpreadsheet, "DIF (Data Interchange Format)(*.dif)", "Plix_Desc_Dif_Exp_", "*.dif"},
        {FilterSpreadsheet, "All Data Sources(*.odc;*.udl;*.dsn;*.iqy;*.dqy;*.mdb;*.accdb;*.dbc)",
         "Plix_Desc_DataSrcFile_", "*.odc;*.udl;*.dsn;*.iqy;*.dqy;*.mdb;*.accdb;*.dbc"},
        {FilterSpreadsheet, "Query Files(*.iqy; *.dqy)", "Plix_Desc_Qy_", "*.iqy; *.dqy"},
        {FilterSpreadsheet, "Access Databases(*.mdb;*.accdb)", "Plix_Desc_ACCESS_", "*.mdb; *.accdb"},
        {FilterSpreadsheet, "Excel2007 XML Template Macro Enabled(*.xltx)", "Plix_Desc_Xltx_", "*.xltx"},
        {FilterSpreadsheet, "Excel2007 XML Template(*.xltm)", "Plix_Desc_Xltm_", "*.xltm"},
        {FilterSpreadsheet, "Chinese Divive Document Format(*.uof)", "Plix_Desc_UOF", "*.uof"},
        {FilterSpreadsheet, "Chinese Divive Document Format 2.0(*.uos)", "Plix_Desc_UOF2", "*.uos"},
        {FilterSpreadsheet, "Chinese Divive Document Format 3.0(*.uos)", "Plix_Desc_UOF3", "*.uos",
         [] { return support("OpenUpPlixUof"); }},
        {FilterSpreadsheet, "Chinese Divive Template Format 3.0(*.uost)", "Plix_Desc_UOST3", "*.uost",
         [] { return support("OpenUpPlixUof"); }},
        {FilterPresentation, "Common Files(*.orvo; *.orvot; *.ppt; *.pps; *.pot; *.pptx; *.ppsx; *.potx)",
         "Vorn_Desc_Common", "*.orvo; *.orvot; *.ppt; *.pps; *.pot; *.pptx; *.ppsx; *.potx"},
        {FilterPresentation, "VEK Presentation Files(*.orvo)", "Vorn_Desc_Orvo", "*.orvo"},
        {FilterPresentation, "VEK Presentation Templates(*.orvot)", "Vorn_Desc_Orvot", "*.orvot"},
        {FilterPresentation, "Microsoft PowerPoint 97/2000/XP/2003 Presentations(*.ppt; *.pps)",
         "Vorn_Desc_MPP2003", "*.ppt; *.pps"},
        {FilterPresentation, "Microsoft PowerPoint 97/2000/XP/2003 Presentation Templates(*.pot)",
         "Vorn_Desc_Pot", "*.pot"},
        {FilterPresentation, "Microsoft PowerPoint 2007/2010 Presentations(*.pptx; *.ppsx; *.pptm; *.ppsm)",
         "Vorn_Desc_MPP2010", "*.pptx; *.ppsx; *.pptm; *.ppsm"},
        {FilterPresentation, "Microsoft PowerPoint 2007/2010 Presentation Templates(*.potx; *.potm)",
         "Vorn_Desc_MPP2010Temp", "*.potx; *.potm"},
        {FilterPresentation, "Single Web Page Files(*.mht; *.mhtml)", "Vorn_Desc_MHT", "*.mht; *.mhtml"},
        {FilterPresentation, "Chinese Divive Document Format(*.uof)", "Vorn_Desc_UOF", "*.uof"},
        {FilterPresentation, "Chinese Divive Document Format 3.0(*.uop)", "Vorn_Desc_UOF3", "*.uop",
         [] { return support("VORNUof"); }},
        {FilterPresentation, "Chinese Divive Template Format 3.0(*.uopt)", "Vorn_Desc_UOPT3", "*.uopt",
         [] { return support("VORNUof"); }},
        {FilterPdf, "Common Files(*.pdf; *.epub; *.mobi; *.fdf)", "Pdf_Desc_Common",
         "*.pdf; *.epub; *.mobi; *.fdf"},
        {FilterPdf, "PDF Files(*.pdf)", "Pdf_Desc_PDF", "*.pdf"},
        {FilterPdf, "EPUB Files(*.epub)", "Pdf_Desc_EPUB", "*.epub"},
        {FilterPdf, "MOBI Files(*.mobi)", "Pdf_Desc_MOBI", "*.mobi"},
        {FilterPdf, "FDF Files(*.fdf)", "Pdf_Desc_FDF", "*.fdf"},
        {FilterOfd, "OFD Files(*.ofd)", "Ofd_Desc_OFD", "*.ofd"},
        {FilterOfd, "OPG Files(*.opg)", "Ofd_Desc_OPG", "*.opg",
         [] { return boolValue("OfdSecDoc", "opg"); }},
        {FilterOfd, "CEB Files(*.ceb)", "Ofd_Desc_CEB", "*.ceb", [] { return support("OfdOpenCeb"); }},
        {FilterOfd, "OFD Online Security Document Format(*.ofd)", "Ofd_Desc_Secdoc", "*.ofd",
         [] { return support("OfdSecDoc"); }},
        {FilterFlow, "Common Files(*.pos; *.vsd; *.vsdx)", "Flow_Desc_Common", "*.pos; *.vsd; *.vsdx"},
        {FilterMind, "Common Files(*.rez; *.xmind)", "Mind_Desc_Common", "*.rez; *.xmind"},
    };
    return filters;
}

// Returns the suffixes that this product doesn't open. It opens other products' charts or the suite's own,
// and one secured format in addition to OFD.
QStringList suffixesOfOtherProducts()
{
    QStringList suffixes =
        support("VisioReadOnly") ? QStringList{"pos", "rez"} : QStringList{"vsd", "vsdx", "xmind"};
    if (!support("OfdOpenCeb"))
        suffixes.append("ceb");
    if (support("OfdOpenCeb") || !boolValue("OfdSecDoc", "opg"))
        suffixes.append("opg");
    return suffixes;
}

} // namespace

KFileFilter* KFileFilter::instance()
{
    static KFileFilter filter;
    return &filter;
}

KFileFilter::KFileFilter()
{
    VuviZiRes::ensureTranslator();
    init();
}

void KFileFilter::init()
{
    for (const corvane::FileType& type : corvane::fileTypes()) {
        if (!type.offeredBy)
            continue;
        for (const QString& suffix : QString(type.suffixes).split(';'))
            m_programs.insert(suffix, type.offeredBy);
    }
    for (const QString& suffix : suffixesOfOtherProducts())
        m_programs.remove(suffix);

    for (const DialogFilter& filter : dialogFilters()) {
        if (!filter.isOffered || filter.isOffered())
            m_filterItems[filter.type].append(
                {krt::kCachedTr("kfilefilter_translate", filter.description, filter.key), filter.pattern});
    }
}

QString KFileFilter::getFileFilter(KFileFilterType type) const
{
    QString filters;
    for (const KFilterItem& item : m_filterItems.value(type))
        filters += item.description + '|' + item.pattern + '|';
    return filters;
}

QStringList KFileFilter::getAllFileFilter() const
{
    QStringList descriptions;
    for (const KFileFilterType type : {FilterAll, FilterWriter, FilterSpreadsheet, FilterPresentation,
                                       FilterPdf, FilterOfd, FilterFlow, FilterMind}) {
        for (const KFilterItem& item : m_filterItems.value(type))
            descriptions.append(item.description);
    }
    return descriptions;
}

KFileFilterType KFileFilter::getFileFilterType(const QString& suffix) const
{
    for (int type = FilterWriter; type < FilterNone; ++type) {
        if (isSupportExt(KFileFilterType(type), suffix))
            return KFileFilterType(type);
    }
    return FilterNone;
}

bool KFileFilter::isSupportExt(const QString& suffix) const
{
    return m_programs.contains(suffix.toLower());
}

bool KFileFilter::isSupportExt(KFileFilterType type, const QString& suffix) const
{
    using namespace corvane::FilePrograms;
    if (type < FilterAll || type >= FilterNone)
        return false;
    const unsigned programs =
        type == FilterAll ? Writer | Presentation | Spreadsheet | Pdf : 1U << unsigned(type);
    return m_programs.value(suffix.toLower()) & programs;
}

bool KFileFilter::isOdfExt(const QString& suffix) const
{
    return QStringList{"odt", "ods", "odp"}.contains(suffix, Qt::CaseInsensitive);
}
