#include "filedialog/KFileDialogEx.h"

#include "filedialog/DialogCloud.h"
#include "filedialog/DriveAnswer.h"
#include "filedialog/SaveFormats.h"
#include "filedialog/TypedNames.h"

// The types of files, which the document can have or by which the files are filtered.

int KFileDialogEx::chosenFilterIndex() const
{
    return m_firstOfferedFilter + m_face->fileTypeIndex() + 1;
}

int KFileDialogEx::fileExtendSelection() const
{
    const bool isRequestedOne = m_results.needCacheStateInfo && m_requestedFilterIndex != -1 &&
                                m_selectedFilterIndex == m_firstSecurityFilterIndex;
    return isRequestedOne ? m_requestedFilterIndex : m_selectedFilterIndex;
}

void KFileDialogEx::offerFilters(int first, int count, int chosen)
{
    m_firstOfferedFilter = first;
    m_face->setFileTypes(m_allFilters.split('|').mid(2 * first, 2 * count).join('|'), chosen - first);
}

void KFileDialogEx::offerAllFilters(int chosen)
{
    m_firstOfferedFilter = 0;
    m_face->setFileTypes(m_allFilters, chosen);
}

void KFileDialogEx::applyFilterExtension()
{
    QString name = m_face->fileNameText();
    if (!m_request.isOpenDialog && applySelectedFilterExtension(name, chosenFilterIndex(), m_allFilters))
        m_face->setFileNameText(name);
}

void KFileDialogEx::proposeName()
{
    m_face->setFileNameText(m_request.isOpenDialog ? QString() : m_initialName);
    applyFilterExtension();
}

void KFileDialogEx::browseToTemplatesFolder()
{
    if (!m_request.isOpenDialog && SaveFormats(*this).isTemplateTypeSelected() &&
        folderState(m_options.templates) != FolderState::Missing)
        m_face->browseTo(DialogPlace(m_options.templates));
}

QString KFileDialogEx::extensionDataTip() const
{
    if (m_request.isOpenDialog || m_options.extObjects <= 0 ||
        SaveFormats(*this).checkSaveExtensionWithExtObjects(chosenFilterIndex()))
        return {};
    static const QMap<QString, QString> formats = {
        {"vek", "docx"}, {"vorn", "pptx"}, {"plix", "xlsx"}, {"pdf", "pdf"}};
    // The source text has no placeholder; only its translations do.
    return tr("There is an extension of the data in the document")
        .replace("%1", formats.value(m_options.appName));
}

int KFileDialogEx::secureFormatFilterIndex() const
{
    const QString secure = tr("VEK Online Security Document Format");
    const QStringList parts = m_allFilters.split('|');
    for (int part = 0; part < parts.size(); ++part) {
        if (parts[part].startsWith(secure))
            return part / 2;
    }
    return -1;
}

bool KFileDialogEx::isSecureFormatForced() const
{
    return m_cloud->team().isSecurityOn;
}

bool KFileDialogEx::hasOlderForm() const
{
    const QString last = patternsOf(m_allFilters, chosenFilterIndex()).value(0).section('.', -1);
    return QStringList{"docx", "docm", "dotx", "dotm"}.contains(last);
}
