/*
 * Carries out the dialog's side commands: encrypting through the host, adding a picture effect,
 * browsing to templates and taking a path that is handed in. The commands reuse the company and
 * folder checks of ordinary saving, so that they can't bypass them. Several methods work on
 * m_allFilters, a string of texts and patterns in turn, separated by '|', in which two parts make
 * one filter.
 */
#include "filedialog/DialogCloud.h"
#include "filedialog/DialogReports.h"
#include "filedialog/IFileDialogHostEx.h"
#include "filedialog/KFileDialogEx.h"
#include "filedialog/SaveFormats.h"
#include "filedialog/TypedNames.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QScopedValueRollback>

// Commands beside opening and saving.

void KFileDialogEx::closeFor(bool FileDialogResults::*wish)
{
    m_results.*wish = true;
    m_face->end(false);
}

// Returns false only if a rule refuses the place. A missing host gives true, and so does a host
// that has saved the file itself, after which the dialog is already finished.
bool KFileDialogEx::letHostEncrypt()
{
    if (!m_options.host)
        return true;
    const QString selected = m_face->folderToEnter();
    // The place is taken from the selected folder, else from the shown one, else from the initial
    // place, so that the name gets a folder even on a page that shows none.
    const QString shown = selected.isEmpty() ? currentFolderPath() : selected;
    const QString path =
        pathOfName(m_face->fileNameText().trimmed(), shown.isEmpty() ? m_initialPlace.path() : shown);
    const bool isOnPage = m_face->currentPageKind() == DialogPage::Cloud;
    if (!m_request.isOpenDialog &&
        (isOnPage ? refusesLeavingCompany(path) : refusesSavingIn(QFileInfo(path).path())))
        return false;
    int isSavedByHost = 0;
    m_options.host->onEncryptFile(&isSavedByHost);
    if (isSavedByHost) {
        m_results.cachedFilePathName = path;
        m_results.needCacheStateInfo = true;
        finishDialog(true);
    }
    return true;
}

void KFileDialogEx::onEncryptCommand()
{
    m_requestedFilterIndex = chosenFilterIndex();
    if (!letHostEncrypt())
        return;
    // The field counts from 1, and 0 gives -1, which means no secure formats. With the field at 3
    // and ten parts in m_allFilters, the call passes 2 as the start and 10 / 2 - 2 = 3 as the
    // number of filters.
    const int secured = m_firstSecurityFilterIndex - 1;
    if (!m_request.isOpenDialog && secured >= 0 && m_options.host && m_options.host->pageCondition()) {
        offerFilters(secured, m_allFilters.split('|').size() / 2 - secured, secured);
        applyFilterExtension();
    }
    // The program reads the name for its own dialog.
    qApp->setProperty("KxDocPermissionCommand_OnlyAddPermissionName", m_face->fileNameText());
}

void KFileDialogEx::acceptWithPictureEffect()
{
    corvane::postUsageEvent("vas_insertpics_base", {{"activity", "set_effect"}});
    // The flag holds only until this method returns, so a later ordinary confirmation doesn't
    // inherit the effect from an attempt that was refused.
    const QScopedValueRollback<bool> wanted(m_isPictureEffectWanted, true);
    acceptChoice();
}

void KFileDialogEx::reportTopAction(const char* kind, const char* action) const
{
    fileDialogSendEvent("openfiledialog_top", {{"dlgfrom", m_options.infoColFrom}, {kind, action}});
}

void KFileDialogEx::applyFilterExtension()
{
    QString name = m_face->fileNameText();
    if (!m_request.isOpenDialog && applySelectedFilterExtension(name, chosenFilterIndex(), m_allFilters))
        m_face->setFileNameText(name);
}

void KFileDialogEx::browseToTemplatesFolder()
{
    if (!m_request.isOpenDialog && !m_options.templates.isEmpty() &&
        SaveFormats(*this).isTemplateTypeSelected())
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
    // Halving turns a part's position into a filter's index: a text at part 4 belongs to filter 2.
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
    // Only the filter's first pattern counts, so "*.docx" yields "docx". The comparison is
    // case-sensitive.
    const QString last = patternsOf(m_allFilters, chosenFilterIndex()).value(0).section('.', -1);
    return QStringList{"docx", "docm", "dotx", "dotm"}.contains(last);
}

int KFileDialogEx::onReturnFilePath(const QString& path)
{
    // The results 3 and 1 leave m_chosenPaths unchanged, while 2 says that the path was taken.
    if (m_options.quillShelllessMode)
        return 3;
    if (!m_options.returnFilePath && QCoreApplication::applicationName() == "vekoffice")
        return 1;
    if (refusesLeavingCompany(path))
        return 1;
    // Several paths can arrive in one string: "Q:/a|Q:/b" adds two entries. An existing path is
    // kept whole, even if its name contains '|'.
    if (!QFileInfo::exists(path) && path.startsWith("Q:/"))
        m_chosenPaths += path.split('|');
    else
        m_chosenPaths.append(path);
    return 2;
}
