#include "desktop/MavFileAssoHelper.h"

#include "desktop/AssociationService.h"
#include "desktop/KFileAssoHelper.h"
#include "platform/Settings.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"
#include "runtime/KxLoggerLite.h"

#include <QStringList>

#include <vector>

namespace corvane::MavFileAssoHelper {

namespace {

struct FileKind
{
    const char* ext;
    // The suite's own ID for the file type.
    const char* ownProgId;
    // The ID that other suites use for the file type.
    const char* commonProgId;
};

struct Program
{
    Application application;
    const char* name;
    const char* iconCheckName;
    const char* iconLibrary;
    std::vector<FileKind> files; // keyed by extension
    // The IDs under which the installation stores the suite's icons.
    QStringList iconProgIds;
};

// Returns the programs in the order in which they are checked.
const std::vector<Program>& programs()
{
    static const std::vector<Program> all = {
        {Writer,
         "VEK",
         "Vek",
         "vekicon.dll",
         {{".doc", "VEK.Doc.6", "Word.Document.8"},
          {".docm", "VEK.Docm.6", "Word.DocumentMacroEnabled.12"},
          {".docx", "VEK.Docx.6", "Word.Document.12"},
          {".dot", "VEK.Dot.6", "Word.Template.8"},
          {".dotm", "VEK.Dotm.6", "Word.TemplateMacroEnabled.12"},
          {".dotx", "VEK.Dotx.6", "Word.Template.12"},
          {".rtf", "VEK.RTF.6", "Word.RTF.8"},
          {".vek", "KVEK.Document.9", "KVEK.Document.9"},
          {".vekt", "KVEK.Template.9", "KVEK.Template.9"}},
         {"Word.Document.8", "Word.Document.12", "Word.Template.8", "Word.Template.12", "Word.RTF.8",
          "Word.DocumentMacroEnabled.12", "Word.TemplateMacroEnabled.12"}},
        {Spreadsheet,
         "Plix",
         "Plix",
         "plixicon.dll",
         {{".csv", "Plix.Xls.6", "Excel.CSV"},
          {".plix", "KPlix.Workbook.9", "KPlix.Workbook.9"},
          {".plixt", "KPlix.Template.9", "KPlix.Template.9"},
          {".xls", "Plix.Xls.6", "Excel.Sheet.8"},
          {".xlsm", "Plix.Xlsm.6", "Excel.SheetMacroEnabled.12"},
          {".xlsx", "Plix.Xlsx.6", "Excel.Sheet.12"},
          {".xlt", "Plix.Xlt.6", "Excel.Template.8"},
          {".xltm", "Plix.Xlt.6", "Excel.TemplateMacroEnabled"},
          {".xltx", "Plix.Xlt.6", "Excel.Template"}},
         {"Excel.Sheet.8", "Excel.Sheet.12", "Excel.CSV", "Excel.Template.8", "Excel.Template",
          "Excel.TemplateMacroEnabled", "Excel.SheetMacroEnabled.12"}},
        {Presentation,
         "VORN",
         "Vorn",
         "vornicon.dll",
         {{".orvo", "KVORN.Presentation.9", "KVORN.Presentation.9"},
          {".orvot", "KVORN.Template.9", "KVORN.Template.9"},
          {".pot", "VORN.POT.6", "PowerPoint.Template.8"},
          {".potx", "VORN.POTX.6", "PowerPoint.Template.12"},
          {".pps", "VORN.PPT.6", "PowerPoint.SlideShow.8"},
          {".ppsx", "VORN.PPSX.6", "PowerPoint.SlideShow.12"},
          {".ppt", "VORN.PPT.6", "PowerPoint.Show.8"},
          {".pptx", "VORN.PPTX.6", "PowerPoint.Show.12"}},
         {"PowerPoint.SlideShow.8", "PowerPoint.SlideShow.12", "PowerPoint.Show.8", "PowerPoint.Show.12",
          "PowerPoint.Slide.8", "PowerPoint.Template.8", "PowerPoint.Template.12"}},
    };
    return all;
}

constexpr char PdfProgId[] = "KVEK.PDF.9";

constexpr char LogTag[] = "MavFileAssoHelper";

bool isAssoForCurrentUser(const Program& program, bool usesCommonIds, QString* failedExtension)
{
    KxLoggerLite::writeInfo(LogTag, "isAssoForCurrentUser");
    for (const FileKind& file : program.files) {
        const std::wstring progId =
            QString(usesCommonIds ? file.commonProgId : file.ownProgId).toStdWString();
        bool isAssociated = false;
        bool isValid = false;
        if (KFileAssoHelper::isExtAssoProgId(QString(file.ext).toStdWString(), progId, isAssociated) &&
            isAssociated && KFileAssoHelper::isValidProgId(progId, isValid) && isValid)
            continue;
        if (failedExtension)
            *failedExtension = file.ext;
        return false;
    }
    return true;
}

bool containsValue(const QString& key, const QString& expected)
{
    const QString actual = platform::Settings("HKEY_CLASSES_ROOT\\" + key).value(".").toString();
    const bool isThere = actual.contains(expected, Qt::CaseInsensitive);
    if (!actual.isEmpty())
        KxLoggerLite::writeInfo(LogTag, QString("containsValue %1 key: %2, ExpectValue: %3, Actual: %4")
                                            .arg(QString::number(isThere), key, expected, actual));
    return isThere;
}

bool hasIconsForAllUsers(const Program& program)
{
    const QString library =
        krt::kcmc::support("MulticomponentIcon") ? program.iconLibrary : "vekofficeicon.dll";
    const QString path = krt::dirs::resources(library);
    const bool hasAll =
        std::all_of(program.iconProgIds.begin(), program.iconProgIds.end(),
                    [&](const QString& id) { return containsValue(id + "\\DefaultIcon", path); });
    KxLoggerLite::writeInfo(LogTag, QString("isFileAssoTo%1ForAllUser result %2, iconsPath %3")
                                        .arg(program.iconCheckName, QString::number(hasAll), path));
    return hasAll;
}

bool isAssociated(const Program& program, QString* failedExtension)
{
    KxLoggerLite::writeInfo(LogTag, QString("isFileAssoTo") + program.name);
    if (KFileAssoHelper::isShouldCheckAssoPerUser())
        return isAssoForCurrentUser(program, false, failedExtension);
    const bool hasIcons = hasIconsForAllUsers(program);
    return hasIcons && krt::kcmc::support("SystemIntegration")
               ? isAssoForCurrentUser(program, true, failedExtension)
               : hasIcons;
}

bool isPDFFileAssociate(const QString& progId)
{
    KxLoggerLite::writeInfo(LogTag, "isPDFFileAssociate");
    const int type = getPdfAssocType();
    if (type != 0)
        return type == 2;
    bool isAsso = false;
    const bool isSuccess = KFileAssoHelper::isExtAssoProgId(L".pdf", progId.toStdWString(), isAsso);
    KxLoggerLite::writeInfo(
        LogTag, QString("isPDFFileAssociate isSucess: %1, isAsso: %2").arg(isSuccess).arg(isAsso));
    return isSuccess && isAsso;
}

// Returns whether the PDF program opens PDF files. Returns true if the user doesn't want to be asked.
bool isFileAssoToPdf(QString* failedExtension)
{
    platform::Settings settings(QSettings::UserScope, "Halvane", "Divive\\6.0\\pdf");
    settings.beginGroup("Application Settings");
    const QString asks = settings.value("IsOpenAssoPopoutWin10").toString();
    const QString progId = krt::kcmc::support("AssoFileOnlyForPDF") ? "KVEKPDF.PDF.9" : PdfProgId;
    if ((!asks.isEmpty() && asks != "TRUE") || isPDFFileAssociate(progId))
        return true;
    if (failedExtension)
        *failedExtension = ".pdf";
    return false;
}

} // namespace

bool isFileAsso(unsigned applications, QString* failedExtension)
{
    const krt::PerfMethodSpan span("corvane::MavFileAssoHelper::isFileAsso");
    KxLoggerLite::writeInfo(LogTag, QString("isFileAsso: %1").arg(applications));
    for (const Program& program : programs()) {
        if ((applications & program.application) && !isAssociated(program, failedExtension))
            return false;
    }
    if ((applications & Pdf) && !isFileAssoToPdf(failedExtension))
        return false;
    KxLoggerLite::writeInfo(LogTag, QString("isFileAsso: %1 true").arg(applications));
    return true;
}

int getPdfAssocType()
{
    const auto progId = ldpLpcLookupEx(".pdf");
    if (!progId)
        return 0;
    return progId->compare(PdfProgId, Qt::CaseInsensitive) == 0 ? 2 : 1;
}

bool lockPdfAssoc()
{
    return ldpLpcLockPdfAssoc(".pdf", PdfProgId);
}

} // namespace corvane::MavFileAssoHelper
