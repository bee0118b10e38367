/*
 * Adjusts Qt's delegate for file names: renaming starts with the base name selected, and tool tips
 * are limited to names that isCut() reports. Subclasses with cells of a fixed size override
 * isCut().
 */
#include "filedialog/FileNameDelegate.h"

#include <QFileSystemModel>
#include <QHelpEvent>
#include <QLineEdit>
#include <QTimer>
#include <QToolTip>

void FileNameDelegate::setEditorData(QWidget* editor, const QModelIndex& index) const
{
    QStyledItemDelegate::setEditorData(editor, index);
    auto* const field = qobject_cast<QLineEdit*>(editor);
    const auto* const files = qobject_cast<const QFileSystemModel*>(index.model());
    // For "archive.tar.gz" this is 11, the length of "archive.tar". For ".profile" it is 0, so the
    // whole name stays selected.
    const int length = QFileInfo(index.data().toString()).completeBaseName().size();
    if (!field || !files || files->isDir(index) || length == 0)
        return;
    // Queued, because the view selects the whole name after this call.
    QTimer::singleShot(0, field, [field, length] { field->setSelection(0, length); });
}

bool FileNameDelegate::isCut(const QStyleOptionViewItem& option, const QModelIndex& index) const
{
    return sizeHint(option, index).width() > option.rect.width();
}

bool FileNameDelegate::helpEvent(QHelpEvent* event, QAbstractItemView* view,
                                 const QStyleOptionViewItem& option, const QModelIndex& index)
{
    if (event->type() != QEvent::ToolTip || !index.isValid() || isCut(option, index))
        return QStyledItemDelegate::helpEvent(event, view, option, index);
    // Hides a tip that still shows for another item, and ends the event here.
    QToolTip::hideText();
    return true;
}
