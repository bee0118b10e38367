#include "OwnCloudPage.h"

#include "pages/PageParts.h"
#include "ui/controls/NuvoButton.h"

#include <QDir>
#include <QDynamicPropertyChangeEvent>

OwnCloudPage::OwnCloudPage(const QString& folder)
    : m_folder(folder)
{
    auto* const confirm = new NuvoButton("Choose");
    confirm->getThemeSupports()->setFocusFrameEnabled(true);
    m_files->setAccessibleName("Files of the program's own cloud");
    auto* const layout = new QVBoxLayout(this);
    layout->addWidget(m_files);
    layout->addWidget(confirm, 0, Qt::AlignRight);
    setFocusProxy(m_files);
    connect(confirm, &NuvoButton::clicked, this, &OwnCloudPage::choose);
    connect(m_files, &QListWidget::itemActivated, this, &OwnCloudPage::choose);
    SetCloudDiskViewIndex(0);
}

void OwnCloudPage::SetCloudDiskViewIndex(int index)
{
    const QStringList files = QDir(m_folder).entryList(QDir::Files);
    m_files->clear();
    for (int file = qMax(0, index); file < files.size(); ++file)
        m_files->addItem(files[file]);
    m_files->setCurrentRow(0);
}

bool OwnCloudPage::event(QEvent* event)
{
    if (event->type() == QEvent::DynamicPropertyChange)
        m_nameToSave = property("inputs").toMap().value("saveFileName").toString();
    return QWidget::event(event);
}

void OwnCloudPage::choose()
{
    const QListWidgetItem* const file = m_files->currentItem();
    const char* const ending = QFileInfo(m_nameToSave).suffix().isEmpty() ? ".docx" : "";
    const QString name = !m_nameToSave.isEmpty() ? m_nameToSave + ending : file ? file->text() : QString();
    if (name.isEmpty())
        return;
    Q_EMIT getOpenCloudInfo(m_nameToSave.isEmpty() ? "own-" + name : QString(), m_folder + '/' + name);
    Q_EMIT WebViewClose(1, false);
}

#include "moc_OwnCloudPage.cpp"
