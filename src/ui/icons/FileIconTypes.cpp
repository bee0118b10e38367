/*
 * Maps file suffixes to numbered icon types. The table's position gives the number, and typeOf()
 * searches it from the start after handling the suffixes whose type doesn't follow from the table
 * alone.
 */
#include "ui/icons/FileIconTypes.h"

#include <QCoreApplication>

#include <algorithm>

namespace FileIconTypes {

const std::vector<Entry>& all()
{
    // The order is part of the interface: "vek" has to stay at index 2, the two XML entries at 15
    // and 16 and "ofd" at 36 to match the enum. An entry inserted in the middle would shift the
    // numbers after it, so new ones belong at the end.
    static const std::vector<Entry> entries = {
        {{"doc", "docm", "rtf"}, "doc", "doc"},
        {{"docx"}, "docx", "docx"},
        {{"vek"}, "vek", "vek"},
        {{"dot", "dotx", "dotm"}, "dot", "dot"},
        {{"vekt"}, "vekt", "vekt"},
        {{"orvo"}, "orvo", "orvo"},
        {{"orvot"}, "orvot", "orvot"},
        {{"plix"}, "plix", "plix"},
        {{"plixt"}, "plixt", "plixt"},
        {{"pot", "potx", "potm"}, "pot", "pot"},
        {{"xla", "xlam"}, "xla", "xla"},
        {{"xls", "csv", "xlsm", "xlsb"}, "xls", "xls"},
        {{"xlsx"}, "xlsx", "xlsx"},
        {{"xlt", "xltx", "xltm"}, "xlt", "xlt"},
        {{"dif"}, "dif", "dif"},
        {{"xml"}, "xml", "xml"},
        {{"xml"}, "defaultxml", "xml"},
        {{"ppt", "pps", "pptm", "ppsx", "ppsm"}, "ppt", "ppt"},
        {{"pptx"}, "pptx", "pptx"},
        {{"pdf"}, "pdf", "pdf"},
        {{"veks"}, "veks", "veko"},
        {{"veko"}, "veko", "veko"},
        {{"plixs"}, "plixs", "plixo"},
        {{"plixo"}, "plixo", "plixo"},
        {{"orvos"}, "orvos", "orvoo"},
        {{"orvoo"}, "orvoo", "orvoo"},
        {{"txt"}, "txt", "txt"},
        {{"html", "htm", "mhtml", "mht"}, "html", "html"},
        {{"tarm"}, "tarm", "tarsel_flow"},
        {{"tarf"}, "tarf", "tarsel_mind"},
        {{"form"}, "form", "form"},
        {{"brev"}, "brev", "brev"},
        {{"quen"}, "quen", "quen"},
        {{"zquen"}, "zquen", "quen"},
        {{"tabq"}, "tabq", "tabq"},
        {{"other"}, "other", "other"},
        {{"ofd"}, "ofd", "ofd"},
        {{"uof"}, "uot", "uot"},
        {{"uot", "uot3"}, "uot3", "uot3"},
        {{"uott", "uott3"}, "uott3", "uott3"},
        {{"uos", "uos3"}, "uos3", "uos"},
        {{"uost", "uost3"}, "uost3", "uost3"},
        {{"uop", "uop3"}, "uop3", "uop"},
        {{"uopt", "uopt3"}, "uopt3", "uopt3"},
        {{"tars", "vsd", "vsdx"}, "tarsellocal_flow", "tarsel_flow"},
        {{"tarf"}, "tarsellocal_mind", "tarsel_mind"},
        {{"veksc"}, "veksc", "veksc"},
    };
    return entries;
}

int typeOf(const QString& suffix)
{
    // Two entries list "xml", and a search would always find the first. The application name,
    // compared with exact case, decides between them instead.
    if (suffix == "xml") {
        const QStringList editors = {"vek", "plix", "vorn"};
        return editors.contains(QCoreApplication::applicationName()) ? SuiteXml : Xml;
    }
    // Neither suffix is in the table, so the search would return None.
    if (suffix == "vekx" || suffix == "vektx")
        return Vek;
    // The first match wins if a suffix occurs twice: "tarf" gives 29, never 45. The later entry
    // can be reached by its number but not by suffix.
    const auto found = std::find_if(all().begin(), all().end(),
                                    [&](const Entry& entry) { return entry.suffixes.contains(suffix); });
    return found == all().end() ? None : int(found - all().begin());
}

} // namespace FileIconTypes
