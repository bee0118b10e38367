#include "core/PathHelpers.h"
#include "filedialog/DialogReports.h"
#include "filedialog/KFileDialogEx.h"

#include <QFileInfo>

// What the data collection hears of a choice.

namespace {

QString locationClass(int id, bool isFromCloudPage, bool isRoot)
{
    if (isRoot)
        return "system_rootdirectory";
    switch (id) {
    case NavigationId::Desktop:
        return "system_desktop";
    case NavigationId::Documents:
        return "system_documents";
    case NavigationId::PersonalCloud:
        return isFromCloudPage ? "cloud_rootdirectory" : "cloud_other";
    case NavigationId::ShareFolder:
        return "cloud_share";
    default:
        return "system_other";
    }
}

QString yesOrNo(bool is)
{
    return is ? "yes" : "no";
}

} // namespace

QString KFileDialogEx::locationKind() const
{
    const bool isNewSave = !m_request.isOpenDialog && !m_options.isOpenSaveFileDialog &&
                           !m_options.isOpenDirDialog && !m_options.isSaveAs && !isPdfSaveDialog();
    if (isNewSave)
        return "new";
    const auto startsIn = [this](const QString& folder) {
        return !folder.isEmpty() && corvane::isInsideFolder(m_request.initialDir, folder);
    };
    const QString root = syncFileRoot();
    if (!root.isEmpty() && startsIn(root + "/漫游文档"))
        return "roamlocal";
    return startsIn(root) || startsIn(currentLoginFolder()) ? "cloud" : "local";
}

void KFileDialogEx::reportOpenSaveShow() const
{
    corvane::UsageValues values{{"selecttype", locationKind()}, {"name", titleText()}};
    if (isLayoutAdjusted()) {
        values["name"] = m_request.isOpenDialog ? "open" : "save_as";
        values["from"] = m_options.infoColFrom;
    }
    fileDialogSendEvent("cloud_opensave_show", values);
    if (indexOfId(buildNavigationList(), NavigationId::ShareFolder) >= 0)
        fileDialogSendEvent("cloud_sharedfolder_openfile", {{"name", titleText()}});
}

void KFileDialogEx::reportOpenSaveClick(const QStringList& paths) const
{
    const QString folder = QFileInfo(paths.value(0)).path();
    const bool isRoot = !paths.isEmpty() && folder == "/";
    const bool isSameFolder = !paths.isEmpty() && DialogPlace(folder) == DialogPlace(m_request.initialDir);
    const int id = selectedNavigationId();
    const NavigationEntries entries = buildNavigationList();
    const int index = indexOfId(entries, id);
    const bool isCompany = index >= 0 && entries[index].recordId.contains("company@");
    const QString kind = locationKind();
    const bool isRecentFolder = id >= NavigationId::FirstRecentFolder && id <= NavigationId::LastRecentFolder;
    const bool isFromCloudPage = m_locationReportPending == 1;

    corvane::UsageValues values{
        {"route", isCompany ? "cloud_company" : locationClass(id, isFromCloudPage, isRoot)},
        {"originalroute", kind == "new" ? kind : yesOrNo(isSameFolder)},
        {"selecttype", kind},
        {"usually", yesOrNo(isRecentFolder)},
        {"name", titleText()},
    };
    if (m_request.isOpenDialog) {
        values["dlgfrom"] = m_options.infoColFrom;
        values["from"] = fileDialogLocationTypeName(id);
    }
    if (m_isRoamingPending)
        values["cloudbackup"] = yesOrNo(m_isRoamingChecked);
    fileDialogSendEvent("cloud_opensave_click", values);
}

void KFileDialogEx::reportChosenFiles(const QStringList& paths) const
{
    if (paths.isEmpty())
        return;
    corvane::UsageValues bottom{{"dlgfrom", m_options.infoColFrom}};
    const QStringList filters = m_request.filters.split('|');
    const int description = 2 * fileExtendSelection() - 2;
    if (description >= 0 && description < filters.size())
        bottom["selecttype"] = filters[description];
    fileDialogSendEvent("openfiledialog_bottom", bottom);
    for (const QString& path : paths) {
        const bool isInCloud = path.contains("VEK Cloud Files", Qt::CaseInsensitive);
        fileDialogSendEvent("doc_open_source",
                            {{"filestate", isInCloud ? "cloud" : "local"},
                             {"filetype", QFileInfo(path).suffix().toLower()},
                             {"source", m_options.infoColFrom}},
                            true);
    }
}
