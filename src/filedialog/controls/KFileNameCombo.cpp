#include "filedialog/controls/KFileNameCombo.h"

#include "filedialog/NameCompleter.h"

#include <QAbstractItemView>
#include <QFileSystemModel>

KFileNameCombo::KFileNameCombo(int id, QWidget* parent)
    : NuvoLineEditor(parent, true, NuvoThemeSupports::ST_Large)
{
    setObjectName(QString::number(id));
}

void KFileNameCombo::completeFrom(QFileSystemModel* files, std::function<QString()> folder,
                                  std::function<bool(const QString& folder)> isHidden)
{
    // Deleted later, because the completer itself may have opened the folder for which this is called.
    if (completer())
        completer()->deleteLater();
    auto* const completer = new NameCompleter(files, folder, std::move(isHidden), this);
    setCompleter(completer);
    connect(completer->popup(), &QAbstractItemView::clicked, this, [this, files](const QModelIndex& index) {
        // Queued, because the list closes first.
        if (files->isDir(files->index(index.data(QFileSystemModel::FilePathRole).toString())))
            QMetaObject::invokeMethod(this, &KFileNameCombo::folderClicked, Qt::QueuedConnection);
    });
    // When Return opens a suggested folder, the completer still writes its path into the field.
    connect(
        completer, QOverload<const QString&>::of(&QCompleter::activated), this,
        [this, folder = std::move(folder)](const QString& path) {
            if (text() == path && path == folder())
                Q_EMIT folderCompleted();
        },
        Qt::QueuedConnection);
}

void KFileNameCombo::setNames(const QStringList& names)
{
    if (names.isEmpty())
        return;
    m_names = names;
    setText(names.size() == 1 ? names.first() : '"' + names.join("\" \"") + '"');
    m_textOfNames = text(); // the field cuts long texts
}

void KFileNameCombo::renameFile(const QString& oldName, const QString& name)
{
    QStringList shown = names();
    const int index = shown.indexOf(oldName);
    if (index < 0)
        return;
    shown[index] = name;
    setNames(shown);
}

#include "moc_KFileNameCombo.cpp"
