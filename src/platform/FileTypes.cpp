#include "platform/FileTypes.h"

#include <QHash>

namespace corvane {

const std::vector<FileType>& fileTypes()
{
    using namespace FilePrograms;
    // The type and the listed type differ if only web pages or only programs use an icon.
    static const std::vector<FileType> types = {
        {"xml", "xml", "xml", Writer | Presentation | Spreadsheet, Writer | Spreadsheet},
        {"png;jpg;jpeg;bmp;tga;tif;tiff;psd;ico;heic;gif;webp;pic", "pic", "pic", None, None},
        {"svg;ps;eps;ai;wmf;emf", "svg", "svg", None, None},
        {"zip;rar;7z;gz;deb;rpm", "zip", "zip", None, None},
        {"txt", "txt", "txt", Writer | Spreadsheet, Writer | Spreadsheet},
        {"text", "txt", "txt", None, None},
        {"log", "txt", "txt", None, Spreadsheet},
        {"html;htm;mht;mhtml", "htm", "htm", Writer | Presentation | Spreadsheet, Writer | Spreadsheet},
        {"url;webloc", "url", "url", None, None},
        {"msi", "msi", "msi", None, None},
        {"exe;apk;dmg", "", "msi", None, None},
        {"ttf;otf;ttc", "ttf", "ttf", None, None},
        {"wav;mp3;mpa;m4a;aif;ogg;ape;wma;mid", "audio", "audio", None, None},
        {"avi;mp4;mkv;wmv;mov;rm;rmvb;mpg;m4v;flv;vob;h264;3gp;swf;webm", "video", "video", None, None},
        {"epub;mobi", "ebook", "ebook", Pdf, Pdf},
        {"vi_zara", "mind", "mind", None, None},
        {"xmind", "mind", "mind", MindMap, None},
        {"mind", "mind", "mind", None, None},
        {"rez", "mind", "mind", MindMap, MindMap},
        {"ru_zidi", "flow", "flow", None, None},
        {"vsd;vsdx", "flow", "flow", FlowChart, FlowChart},
        {"flow", "flow", "flow", None, None},
        {"vuv", "flow", "flow", None, Suite},
        {"veknote", "note", "note", None, Suite},
        {"vekboard", "vekboard", "vekboard", None, Suite},
        {"vekbase", "vekbase", "vekbase", None, Suite},
        {"vekbaset", "vekbaset", "vekbase", None, Suite},
        {"vekpage", "vekpage", "vekpage", None, Suite},
        {"veksc", "veksc", "veksc", None, Suite},
        {"h5", "h5", "h5", None, None},
        {"form", "form", "form", None, Suite},
        {"docx;doc;rtf;dot", "vek", "vek", Writer, Writer},
        {"dotx", "vek", "vek", Writer, None},
        {"docm", "vek", "vek", Writer, Writer},
        {"dotm", "vek", "vek", Writer, None},
        {"vek", "vek", "vek", Writer, Writer},
        {"odt", "", "vek", None, None},
        {"vekt", "vek", "vek", Writer, Writer},
        {"xlsx;xls;xlt;xltx;xlsm;xltm;plix", "plix", "plix", Spreadsheet, Spreadsheet},
        {"ods", "", "plix", None, None},
        {"plixt", "plix", "plix", Spreadsheet, Spreadsheet},
        {"plixtx", "plix", "plix", Spreadsheet, None},
        {"csv;xlsb;xla;dbf;prn;dif;odc;udl;dsn", "plix", "plix", Spreadsheet, Spreadsheet},
        {"iqy", "plix", "plix", Spreadsheet, None},
        {"dqy;mdb", "plix", "plix", Spreadsheet, Spreadsheet},
        // This suffix and "txv" are misspelt, but web pages use them.
        {"accb", "", "plix", None, None},
        {"dbc;xlk;slk", "plix", "plix", Spreadsheet, Spreadsheet},
        {"txv", "", "plix", None, None},
        {"uos", "plix", "plix", Spreadsheet, Spreadsheet},
        {"pptx;ppt", "vorn", "vorn", Presentation, Presentation},
        {"key", "", "vorn", None, None},
        {"pot;potx;potm;ppsm;pptm;pps;ppsx;orvo", "vorn", "vorn", Presentation, Presentation},
        {"odp", "", "vorn", None, None},
        {"orvot;uop", "vorn", "vorn", Presentation, Presentation},
        {"pdf", "pdf", "pdf", Pdf, Pdf},
        {"ofd", "ofd", "ofd", Ofd, Ofd},
        {"uof", "uof", "uof", Writer | Presentation | Spreadsheet, Writer | Presentation | Spreadsheet},
        {"par;asm;psm;sldprt;sldasm;prt;ipt;iam;catpart;catproduct", "3dmodel", "3dmodel", None, None},
        {"cgr;model;exp;session;x_t;xmt_txt;x_b;xmt_bin;p_b;xmp_bin", "3dmodel", "3dmodel", None, None},
        {"p_t;xmp_txt;sat;sab;asat;asab;igs;iges;stp;step;stpz;stpx", "3dmodel", "3dmodel", None, None},
        {"jt;xcgm;3dm;3dxml;stl;3mf;vda;rvt;rfa;obj;cad3d", "3dmodel", "3dmodel", None, None},
        {"dxf;dwg;dgn;exb;cad2d", "cad", "cad", None, None},
        {"opg", "opg", "opg", Ofd, None},
        {"resh", "resh", "resh", None, None},
        {"eml;msg", "email", "email", None, None},
        {"uot;uott", "vek", "", Writer, Writer},
        {"uot3;uott3", "vek", "", Writer, None},
        {"uopt", "vorn", "", Presentation, Presentation},
        {"uopt3", "vorn", "", Presentation, None},
        {"plixx;accdb", "plix", "", Spreadsheet, Spreadsheet},
        {"tsv", "plix", "", Spreadsheet, None},
        {"uost", "plix", "", Spreadsheet, Spreadsheet},
        {"uost3", "plix", "", Spreadsheet, None},
        {"fdf", "pdf", "", Pdf, Pdf},
        {"ceb", "ceb", "", Ofd, None},
        {"pos", "pos", "", FlowChart, FlowChart},
        {"veks", "", "", None, Writer},
        {"xlam;xlw;uxdc;plixs;db", "", "", None, Spreadsheet},
        {"wpd;orvos", "", "", None, Presentation},
        {"ddoc", "vek", "", None, None},
        {"dxls", "plix", "", None, None},
        {"dppt", "vorn", "", None, None},
        {"dpdf", "pdf", "", None, None},
        {"other", "other", "", None, None},
        {"s2t", "s2t", "", None, None},
    };
    return types;
}

const FileType* findFileType(const QString& suffix)
{
    static const auto typesBySuffix = [] {
        QHash<QString, const FileType*> bySuffix;
        for (const FileType& type : fileTypes()) {
            for (const QString& known : QString(type.suffixes).split(';'))
                bySuffix.insert(known, &type);
        }
        return bySuffix;
    }();
    return typesBySuffix.value(suffix.toLower());
}

} // namespace corvane
