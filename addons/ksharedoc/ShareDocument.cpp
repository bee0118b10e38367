#include "filedialog/cloudpage/ShareAddOn.h"
#include "ui/draw/PlainText.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QApplication>
#include <QClipboard>
#include <QFileInfo>
#include <QMimeData>
#include <QUrl>

// Shares a file of the cloud service, which stores all files on this machine: copies it to the clipboard,
// from which the user can paste it into a message or a folder. fileName is a path. All strings are in UTF-16.
extern "C" Q_DECL_EXPORT void docshareCloudFile(int, const ushort* /*fileId*/, const ushort* fileName,
                                                const ushort* /*from*/, QWidget* host)
{
    const QFileInfo file(QString::fromUtf16(fileName));
    NuvoContentDlg message(host,
                           file.isFile() ? NuvoContentDlg::InformationIcon : NuvoContentDlg::WarningIcon);
    message.setOnlyButton(NuvoContentDlg::LeftButton);
    if (file.isFile()) {
        auto* const content = new QMimeData;
        content->setUrls({QUrl::fromLocalFile(file.filePath())});
        QApplication::clipboard()->setMimeData(content);
        message.setTitle(QApplication::translate("ksharedoc", "The file is ready to be shared"));
        message.setContent(plainToolTip(
            QApplication::translate("ksharedoc", "Paste “%1” into a message.").arg(file.fileName())));
    } else {
        message.setTitle(QApplication::translate("ksharedoc", "This file can't be shared"));
        message.setContent(plainToolTip(file.fileName()));
    }
    message.exec();
}
