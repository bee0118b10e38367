#include "desktop/KDownloadFileDialog.h"

#include "platform/krt/dirs.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QCoreApplication>

bool KDownloadFileDialog::checkDownloadLocation(const QString& path, QWidget* parent)
{
    if (path.isEmpty() || !krt::dirs::inBlackDownloadDir(path))
        return true;
    showNoPermissionDialog(parent);
    return false;
}

QString KDownloadFileDialog::getExistingDirectory(QWidget* parent, const QString& caption,
                                                  const QString& folder, QFileDialog::Options options)
{
    const QString chosen = QFileDialog::getExistingDirectory(parent, caption, folder, options);
    return checkDownloadLocation(chosen, parent) ? chosen : QString();
}

QString KDownloadFileDialog::getSaveFileName(QWidget* parent, const QString& caption, const QString& folder,
                                             const QString& filter, QString* selectedFilter,
                                             QFileDialog::Options options)
{
    const QString chosen =
        QFileDialog::getSaveFileName(parent, caption, folder, filter, selectedFilter, options);
    return checkDownloadLocation(chosen, parent) ? chosen : QString();
}

QString KDownloadFileDialog::getWritableFileName(QWidget* parent, const QString& caption,
                                                 const QString& folder, const QString& filter,
                                                 QString* selectedFilter, QFileDialog::Options options)
{
    return getSaveFileName(parent, caption, folder, filter, selectedFilter, options);
}

void KDownloadFileDialog::showNoPermissionDialog(QWidget* parent)
{
    const auto text = [](const char* source) {
        return QCoreApplication::translate("KDownloadFileDialog", source);
    };
    NuvoContentDlg notice(parent, NuvoContentDlg::WarningIcon);
    notice.setTitle(text("Save File Error"));
    notice.setContent(
        text("No permission to save the file in this location, please change the storage location "
             "and try again."));
    notice.setButtonVisible(NuvoContentDlg::LeftButton, false);
    notice.setButtonText(NuvoContentDlg::RightButton, text("I knew"));
    notice.setTitleHitTest(true);
    notice.exec();
}
