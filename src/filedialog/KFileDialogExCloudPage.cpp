/*
 * Records a file that was picked on a cloud page or in another provider's cloud. Both acceptors
 * write the choice into m_results and the path lists, and neither closes the dialog itself.
 * acceptCloudFile asks the company's rule first, so a refused choice leaves the results untouched.
 */
#include "filedialog/KFileDialogEx.h"

#include "filedialog/cloudpage/KCloudCtrl.h"
#include "filedialog/othercloud/KThirdCloudCtrl.h"

bool KFileDialogEx::setCloudPage(QWidget* page)
{
    return m_cloudCtrl && m_cloudCtrl->connectWebView(page);
}

void KFileDialogEx::acceptCloudFile(const QString& fileId, const QString& path)
{
    m_isPageChoiceRefused = refusesLeavingCompany(path);
    if (m_isPageChoiceRefused)
        return;
    m_results.openFromCloudWebview = true;
    m_pageFilterIndex = m_cloudCtrl ? m_cloudCtrl->filterIndex() : 0;
    m_locationReportPending = 1;
    m_results.cloudFileId = fileId;
    // The entry must contain a separator: "7" becomes "7|", "7|x" stays as it is, and an empty ID
    // gives NoCloudMetaData.
    if (m_options.returnCloudMetaData && !m_options.isOpenDirDialog)
        m_results.cloudMetaData.append(fileId.isEmpty()       ? NoCloudMetaData
                                       : fileId.contains('|') ? fileId
                                                              : fileId + '|');
    // Without a path the ID alone describes the choice, and the path lists keep what they held.
    if (path.isEmpty())
        return;
    const bool isFolder = m_options.isOpenDirDialog || m_options.isOpenSaveFileDialog;
    (isFolder ? m_results.openDirResults : m_chosenPaths) = QStringList{path};
}

// Reports an opened file by its name, because its ID identifies it, and a saved one by its full path.
void KFileDialogEx::acceptOtherCloudFile(const ThirdCloudChoice& choice)
{
    if (m_options.returnCloudMetaData)
        m_results.cloudMetaData.append(NoCloudMetaData);
    m_results.openFromThirdCloud = true;
    m_pageFilterIndex = choice.filterIndex;
    m_results.cloudFileId = choice.fileId;
    m_results.thirdCloudFileSize = choice.size;
    m_results.thirdCloudServerId = choice.svrId;
    m_results.thirdCloudCachePath = choice.path;
    m_chosenPaths = QStringList{m_request.isOpenDialog ? choice.name : choice.path};
}
