#include "filedialog/FileNameDelegate.h"

#include <QFileSystemModel>
#include <QLineEdit>
#include <QTimer>

void FileNameDelegate::setEditorData(QWidget* editor, const QModelIndex& index) const
{
    QStyledItemDelegate::setEditorData(editor, index);
    auto* const field = qobject_cast<QLineEdit*>(editor);
    const auto* const files = qobject_cast<const QFileSystemModel*>(index.model());
    const int length = QFileInfo(index.data().toString()).completeBaseName().size();
    if (!field || !files || files->isDir(index) || length == 0)
        return;
    // Queued, because the view selects the whole name after this call.
    QTimer::singleShot(0, field, [field, length] { field->setSelection(0, length); });
}
