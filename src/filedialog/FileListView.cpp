/*
 * Lays out files in a grid of equal cells and makes icons and names fit into them before they are
 * painted. arrange() derives the grid and icon size from the view mode, and fitColumns() may then
 * change the grid's width to suit the names. The delegate reads both sizes back from the view each
 * time, so it needs no update when they change.
 */
#include "filedialog/FileListView.h"

#include "filedialog/FileNameDelegate.h"
#include "filedialog/ViewModes.h"
#include "ui/draw/DesignPixels.h"

#include <QTextLayout>

#include <algorithm>

namespace {

// In design pixels.
constexpr int NarrowestColumn = 120;
// The width until names have been measured, and the lasting one for tiles and lists that aren't
// fitted.
constexpr int UsualColumn = 240;
constexpr int WidestColumn = 480;

// Scales the icon to the wanted size. Without this, icons that come in a few sizes only would be too small or
// missing.
QIcon fitted(const QIcon& icon, const QSize& wanted)
{
    const QList<QSize> sizes = icon.availableSizes();
    if (sizes.isEmpty() || icon.actualSize(wanted) == wanted)
        return icon;
    const auto isSmaller = [](const QSize& one, const QSize& other) { return one.width() < other.width(); };
    // Starts with the largest size and moves to the smallest one that is still wide enough. Of 16,
    // 32 and 64, a wanted width of 24 gives 32. A wanted width of 96 leaves 64, which is then
    // enlarged.
    QSize best = *std::max_element(sizes.begin(), sizes.end(), isSmaller);
    for (const QSize& size : sizes) {
        if (size.width() >= wanted.width() && size.width() < best.width())
            best = size;
    }
    const QPixmap pixmap = icon.pixmap(best);
    // scaled() counts device pixels. At a ratio of 2, a wanted size of 48 needs 96 of them.
    return pixmap.scaled(wanted * pixmap.devicePixelRatio(), Qt::KeepAspectRatio, Qt::SmoothTransformation);
}

// Cuts the line in its middle. Its end gets most of the room, because it often has a number and an extension.
QString cut(const QString& line, const QFontMetrics& metrics, int width)
{
    if (metrics.horizontalAdvance(line) <= width)
        return line;
    // With a width of 200, the end gets at most 150. If it takes 146 and an ellipsis takes 10, the
    // room is 200 - 146 + 10 = 64. The beginning fits into that with an ellipsis of its own, which
    // is then removed, so both parts together need at most 200.
    const QString end = metrics.elidedText(line, Qt::ElideLeft, width * 3 / 4);
    const int room = width - metrics.horizontalAdvance(end) + metrics.horizontalAdvance(QChar(0x2026));
    QString beginning = metrics.elidedText(line, Qt::ElideRight, room);
    // Removes the ellipsis of the beginning, because the end already starts with one.
    beginning.chop(1);
    return beginning + end;
}

// Breaks the text into lines that fit into the area, and cuts the last one if necessary.
QString fitted(const QString& text, const QFont& font, const QSize& area)
{
    const QFontMetrics metrics(font);
    // A text that already has line separators keeps its lines. They are only cut to the width.
    QStringList lines = text.split(QChar::LineSeparator);
    if (lines.size() == 1) {
        lines.clear();
        // An area 56 high with a line spacing of 17 has room for 3 lines. Even an area lower than
        // one line gets one.
        const int most = qMax(1, area.height() / metrics.lineSpacing());
        QTextLayout layout(text, font);
        QTextOption wrapping;
        wrapping.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
        layout.setTextOption(wrapping);
        layout.beginLayout();
        for (QTextLine line = layout.createLine(); line.isValid(); line = layout.createLine()) {
            line.setLineWidth(area.width());
            const bool isLast = lines.size() + 1 == most;
            // The last line takes all the remaining text, not just what fits, so that cut() can
            // show the end of the name.
            lines.append(text.mid(line.textStart(), isLast ? -1 : line.textLength()).trimmed());
            if (isLast)
                break;
        }
        layout.endLayout();
    }
    for (QString& line : lines)
        line = cut(line, metrics, area.width());
    return lines.join(QChar::LineSeparator);
}

// Gives all items the size of a cell. The view would use the size of the first item and cut longer names.
class CellDelegate : public FileNameDelegate
{
public:
    using FileNameDelegate::FileNameDelegate;

    // The parent must be the list view, as the constructor of FileListView ensures. The gap keeps
    // neighbouring cells apart.
    QSize sizeHint(const QStyleOptionViewItem&, const QModelIndex&) const override
    {
        const int gap = scaled(4);
        return static_cast<const QListView*>(parent())->gridSize() - QSize(gap, gap);
    }

protected:
    void initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const override
    {
        QStyledItemDelegate::initStyleOption(option, index);
        const auto* const view = static_cast<const QListView*>(parent());
        option->decorationSize = view->iconSize();
        option->icon = fitted(option->icon, option->decorationSize);
        option->showDecorationSelected = true;
        if (option->decorationPosition == QStyleOptionViewItem::Top)
            option->displayAlignment = Qt::AlignHCenter | Qt::AlignTop;
        const QStyle* const style = view->style();
        // Qt's common style leaves this margin on both sides of an item's text. Without
        // subtracting it, the style could wrap or cut the fitted lines again.
        const int margin = style->pixelMetric(QStyle::PM_FocusFrameHMargin, option, view) + 1;
        // Asked only after the icon and its size are set, because they determine the room that is
        // left for the text.
        const QRect area = style->subElementRect(QStyle::SE_ItemViewItemText, option, view);
        option->text = fitted(option->text, option->font, area.size() - QSize(2 * margin + 2, 0));
    }
    // Compares the fitted text with the name, because sizeHint() is the same for all cells and
    // says nothing about a name. A name that contains an ellipsis itself doesn't count as cut.
    bool isCut(const QStyleOptionViewItem& option, const QModelIndex& index) const override
    {
        QStyleOptionViewItem shown = option;
        initStyleOption(&shown, index);
        return shown.text.contains(QChar(0x2026)) && !index.data().toString().contains(QChar(0x2026));
    }
};

} // namespace

FileListView::FileListView()
{
    setWrapping(true);
    setResizeMode(Adjust);
    // Lets the view measure one item for all, which holds because CellDelegate gives each the same
    // size.
    setUniformItemSizes(true);
    setItemDelegate(new CellDelegate(this));
}

void FileListView::arrange(const FileViewMode& mode)
{
    const int icon = scaled(mode.iconSize);
    const bool isIcons = mode.kind == FileViewMode::Icons;
    setViewMode(isIcons ? IconMode : ListMode);
    // Names in columns run down and wrap into the next column. Icons and tiles run across and wrap
    // into the next row.
    setFlow(mode.kind == FileViewMode::List ? TopToBottom : LeftToRight);
    setMovement(Static);
    setIconSize({icon, icon});
    // Without scaling, icons of 48 get cells of 100 + 24 = 124 by 48 + 56 = 104. In the other
    // modes, icons of 16 get 240 by 28, because 16 + 8 is less than the minimum height.
    if (isIcons)
        setGridSize({qMax(icon, scaledForText(100)) + scaled(24), icon + scaledForText(56)});
    else
        setGridSize({scaledForText(UsualColumn), qMax(icon + scaled(8), scaledForText(28))});
    // Names of one line need the width of the longest one.
    m_isFitted = !isIcons && gridSize().height() < 2 * fontMetrics().lineSpacing();
    fitColumns();
}

void FileListView::fitColumns()
{
    // With no model or an empty folder, the width stays as it was.
    const int count = m_isFitted && model() ? model()->rowCount(rootIndex()) : 0;
    if (count == 0)
        return;
    int longest = 0;
    for (int row = 0; row < count; ++row) {
        const QString name = model()->index(row, 0, rootIndex()).data().toString();
        longest = qMax(longest, fontMetrics().horizontalAdvance(name));
    }
    // Without scaling, a longest name of 150 and icons of 16 give 150 + 16 + 32 = 198. A name of
    // 600 would give 648, so the column stops at 480 and the delegate cuts the name.
    const int wanted = longest + iconSize().width() + scaled(32);
    const int width = qBound(scaledForText(NarrowestColumn), wanted, scaledForText(WidestColumn));
    setGridSize({width, gridSize().height()});
}

// Another folder has other names, so the width is measured again. If its files aren't there yet,
// this changes nothing.
void FileListView::setRootIndex(const QModelIndex& index)
{
    QListView::setRootIndex(index);
    fitColumns();
}
