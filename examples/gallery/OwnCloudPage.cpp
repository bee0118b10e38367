/*
 * Lists the files of one folder as a page of the file dialog and reports the user's choice through
 * two signals. The name to save arrives in the dynamic property "inputs", which event() copies to
 * m_nameToSave. Whether that name is empty decides in choose() between opening the selected file
 * and saving under the given name. The host's code at the end shows a message box and waits until
 * it is closed.
 */
#include "OwnCloudPage.h"

#include "pages/PageParts.h"
#include "ui/controls/NuvoButton.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QDateTime>
#include <QDir>
#include <QDynamicPropertyChangeEvent>

OwnCloudPage::OwnCloudPage(const QString& folder)
    : m_folder(folder)
    , m_files(table("Files of the program's own cloud", {"Name", "Size", "Changed"}, 120))
{
    auto* const layout = new QVBoxLayout(this);
    layout->addWidget(m_files);
    auto* const buttons = new QHBoxLayout;
    buttons->setSpacing(scaled(12));
    buttons->addStretch();
    layout->addLayout(buttons);
    const auto addButton = [&](const QString& text, auto clicked) {
        auto* const button = new NuvoButton(text);
        button->getThemeSupports()->setFocusFrameEnabled(true);
        connect(button, &NuvoButton::clicked, this, clicked);
        buttons->addWidget(button);
    };
    addButton("Choose", &OwnCloudPage::choose);
    addButton("Cancel", [this] { Q_EMIT WebViewClose(2, false); });
    setFocusProxy(m_files);
    connect(m_files, &QTreeWidget::itemActivated, this, &OwnCloudPage::choose);
    SetCloudDiskViewIndex(0);
}

void OwnCloudPage::SetCloudDiskViewIndex(int index)
{
    const QFileInfoList files = QDir(m_folder).entryInfoList(QDir::Files);
    m_files->clear();
    // The index is the number of files to skip: 2 leaves out the first two, and a negative one
    // counts as 0.
    for (const QFileInfo& file : files.mid(qMax(0, index))) {
        auto* const item = new QTreeWidgetItem(
            m_files, {file.fileName(),
                      locale().formattedDataSize(file.size(), 0, QLocale::DataSizeTraditionalFormat),
                      locale().toString(file.lastModified(), QLocale::ShortFormat)});
        item->setIcon(0, KDrawHelper::loadIcon(file, true, false));
    }
    // In an empty folder this is null, so choose() has no file to open.
    m_files->setCurrentItem(m_files->topLevelItem(0));
}

bool OwnCloudPage::event(QEvent* event)
{
    if (event->type() == QEvent::DynamicPropertyChange)
        m_nameToSave = property("inputs").toMap().value("saveFileName").toString();
    return QWidget::event(event);
}

void OwnCloudPage::choose()
{
    const QTreeWidgetItem* const file = m_files->currentItem();
    // A name without an ending gets one: "report" becomes "report.docx", but "report.txt" stays.
    const char* const ending = QFileInfo(m_nameToSave).suffix().isEmpty() ? ".docx" : "";
    const QString name = !m_nameToSave.isEmpty() ? m_nameToSave + ending : file ? file->text(0) : QString();
    if (name.isEmpty())
        return;
    // For "a.docx" in "/own", opening sends "own-a.docx" and "/own/a.docx"; saving sends an empty
    // id. The path must go out before the page closes.
    Q_EMIT getOpenCloudInfo(m_nameToSave.isEmpty() ? "own-" + name : QString(), m_folder + '/' + name);
    Q_EMIT WebViewClose(1, false);
}

void OwnCloudHost::onEncryptFile(int* result)
{
    NuvoContentDlg message(QApplication::activeModalWidget());
    message.setTitle("Encrypt the document");
    message.setContent("Here, a program asks for a password.");
    message.setOnlyButton(NuvoContentDlg::LeftButton);
    message.exec();
    *result = 0;
}

#include "moc_OwnCloudPage.cpp"
