#include "filedialog/ChoiceReports.h"

#include "core/CloudUser.h"
#include "core/PathHelpers.h"
#include "filedialog/DialogCloud.h"
#include "filedialog/DialogReports.h"
#include "filedialog/KFileDialogEx.h"
#include "platform/krt/settings.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"

#include <QFileInfo>

// Parts of the reports about a choice.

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

QString syncFileRoot()
{
    const QString userId = corvane::cloudUserId();
    return userId.isEmpty()
               ? QString()
               : krt::KVEKCloudSettings().value("usercenter/" + userId + "/syncFileRoot").toString();
}

QString currentLoginFolder()
{
    return DialogCloud::isSignedIn() ? corvane::cloudLogin().cachePath : QString();
}

} // namespace

ChoiceReports::ChoiceReports(const KFileDialogEx& dialog)
    : m_dialog(dialog)
{}

QString ChoiceReports::locationKind() const
{
    const bool isNewSave = !m_dialog.request().isOpenDialog && !m_dialog.options().isOpenSaveFileDialog &&
                           !m_dialog.options().isOpenDirDialog && !m_dialog.options().isSaveAs &&
                           !m_dialog.isPdfSaveDialog();
    if (isNewSave)
        return "new";
    const auto startsIn = [this](const QString& folder) {
        return !folder.isEmpty() && corvane::isInsideFolder(m_dialog.request().initialDir, folder);
    };
    const QString root = syncFileRoot();
    if (!root.isEmpty() && startsIn(root + "/漫游文档"))
        return "roamlocal";
    return startsIn(root) || startsIn(currentLoginFolder()) ? "cloud" : "local";
}

void ChoiceReports::reportShown() const
{
    corvane::UsageValues values{{"selecttype", locationKind()}, {"name", m_dialog.titleText()}};
    if (m_dialog.isLayoutAdjusted()) {
        values["name"] = m_dialog.request().isOpenDialog ? "open" : "save_as";
        values["from"] = m_dialog.options().infoColFrom;
    }
    fileDialogSendEvent("cloud_opensave_show", values);
    if (indexOfId(m_dialog.buildNavigationList(), NavigationId::ShareFolder) >= 0)
        fileDialogSendEvent("cloud_sharedfolder_openfile", {{"name", m_dialog.titleText()}});
}

void ChoiceReports::reportClosed(const QStringList& paths, bool isFromCloudPage,
                                 const QString& cloudBackup) const
{
    const QString folder = QFileInfo(paths.value(0)).path();
    const bool isRoot = !paths.isEmpty() && folder == "/";
    const bool isSameFolder =
        !paths.isEmpty() && DialogPlace(folder) == DialogPlace(m_dialog.request().initialDir);
    const int id = m_dialog.selectedNavigationId();
    const NavigationEntries entries = m_dialog.buildNavigationList();
    const int index = indexOfId(entries, id);
    const bool isCompany = index >= 0 && entries[index].recordId.contains("company@");
    const QString kind = locationKind();
    const bool isRecentFolder = id >= NavigationId::FirstRecentFolder && id <= NavigationId::LastRecentFolder;

    corvane::UsageValues values{
        {"route", isCompany ? "cloud_company" : locationClass(id, isFromCloudPage, isRoot)},
        {"originalroute", kind == "new" ? kind : yesOrNo(isSameFolder)},
        {"selecttype", kind},
        {"usually", yesOrNo(isRecentFolder)},
        {"name", m_dialog.titleText()},
    };
    if (m_dialog.request().isOpenDialog) {
        values["dlgfrom"] = m_dialog.options().infoColFrom;
        values["from"] = fileDialogLocationTypeName(id);
    }
    if (!cloudBackup.isEmpty())
        values["cloudbackup"] = cloudBackup;
    fileDialogSendEvent("cloud_opensave_click", values);
}

void ChoiceReports::reportChosen(const QStringList& paths) const
{
    if (paths.isEmpty())
        return;
    corvane::UsageValues bottom{{"dlgfrom", m_dialog.options().infoColFrom}};
    const QStringList filters = m_dialog.request().filters.split('|');
    const int description = 2 * m_dialog.fileExtendSelection() - 2;
    if (description >= 0 && description < filters.size())
        bottom["selecttype"] = filters[description];
    fileDialogSendEvent("openfiledialog_bottom", bottom);
    for (const QString& path : paths) {
        const bool isInCloud = path.contains("VEK Cloud Files", Qt::CaseInsensitive);
        fileDialogSendEvent("doc_open_source",
                            {{"filestate", isInCloud ? "cloud" : "local"},
                             {"filetype", QFileInfo(path).suffix().toLower()},
                             {"source", m_dialog.options().infoColFrom}},
                            true);
    }
}
