#include "filedialog/FileListView.h"

#include "filedialog/FileNameDelegate.h"
#include "filedialog/ViewModes.h"
#include "ui/draw/DesignPixels.h"

#include <algorithm>

namespace {

// Scales the icon to the wanted size. Without this, icons that come in a few sizes only would be too small or
// missing.
QIcon fitted(const QIcon& icon, const QSize& wanted)
{
    const QList<QSize> sizes = icon.availableSizes();
    if (sizes.isEmpty() || icon.actualSize(wanted) == wanted)
        return icon;
    const auto isSmaller = [](const QSize& one, const QSize& other) { return one.width() < other.width(); };
    QSize best = *std::max_element(sizes.begin(), sizes.end(), isSmaller);
    for (const QSize& size : sizes) {
        if (size.width() >= wanted.width() && size.width() < best.width())
            best = size;
    }
    const QPixmap pixmap = icon.pixmap(best);
    return pixmap.scaled(wanted * pixmap.devicePixelRatio(), Qt::KeepAspectRatio, Qt::SmoothTransformation);
}

// Gives all items the size of a cell. The view would use the size of the first item and cut longer names.
class CellDelegate : public FileNameDelegate
{
public:
    using FileNameDelegate::FileNameDelegate;

    QSize sizeHint(const QStyleOptionViewItem&, const QModelIndex&) const override
    {
        const int gap = scaled(4);
        return static_cast<const QListView*>(parent())->gridSize() - QSize(gap, gap);
    }

protected:
    void initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const override
    {
        QStyledItemDelegate::initStyleOption(option, index);
        option->decorationSize = static_cast<const QListView*>(parent())->iconSize();
        option->icon = fitted(option->icon, option->decorationSize);
        option->showDecorationSelected = true;
    }
};

} // namespace

FileListView::FileListView()
{
    setWrapping(true);
    setResizeMode(Adjust);
    setUniformItemSizes(true);
    setItemDelegate(new CellDelegate(this));
}

void FileListView::arrange(const FileViewMode& mode)
{
    const int icon = scaled(mode.iconSize);
    const bool isIcons = mode.kind == FileViewMode::Icons;
    setViewMode(isIcons ? IconMode : ListMode);
    setFlow(mode.kind == FileViewMode::List ? TopToBottom : LeftToRight);
    setMovement(Static);
    setIconSize({icon, icon});
    setWordWrap(isIcons);
    setTextElideMode(isIcons ? Qt::ElideMiddle : Qt::ElideRight);
    if (isIcons)
        setGridSize({qMax(icon, scaledForText(88)) + scaled(24), icon + scaledForText(56)});
    else
        setGridSize({scaledForText(240), qMax(icon + scaled(8), scaledForText(28))});
}
