/*
 * Turns sizes into outlines of rounded bars. Each function checks its parameters, works out the
 * cells' positions and widths, and lets a Row add the bars and advance top. Tables call the row
 * functions repeatedly with the same top, so each row starts where the previous one ended. The
 * adaptive tables first derive the number of rows or blocks from the available height.
 */
#include "ui/composite/waiting/KLumioWaitingPathBase.h"

#include <QStringList>

#include <numeric>

namespace {

using Param = KLumioWaitingSkeletonParam;

// Collects the cells of a row and moves to the start of the next row.
class Row
{
public:
    Row(const Param& param, int& top)
        : m_param(param)
        , m_top(top)
        , m_height(param.params.value("rowHeight"))
    {}

    // Adds a cell. Does nothing if the cell has no width or height.
    void add(int x, int width)
    {
        if (width > 0 && m_height > 0)
            m_path.addRoundedRect(QRectF(x, m_top, width, m_height), m_param.xRadius, m_param.yRadius);
    }
    // Moves top even if no cell was added, and includes the spacing after the row. With top 10, a
    // height of 20 and a spacing of 8, the next row starts at 38.
    QPainterPath finish()
    {
        m_top += m_height + m_param.rowSpacing;
        return m_path;
    }

private:
    const Param& m_param;
    int& m_top;
    const int m_height;
    QPainterPath m_path;
};

// Rounds up, so the last step may go past the end: a length of 100 with a step of 28 gives 127 /
// 28 = 4. A step of 0 or less gives 0, which avoids a division by zero.
int countThatFills(int length, int step)
{
    return step > 0 ? qMin((length + step - 1) / step, KLumioWaitingPathBase::MaximumCount) : 0;
}

} // namespace

KLumioWaitingPathBase::KLumioWaitingPathBase(const QString& id)
    : m_id(id)
{}

KLumioWaitingPathBase::~KLumioWaitingPathBase() = default;

KLumioPluginLoadTitleInfo KLumioWaitingPathBase::getLumioPluginLoadTitleInfo() const
{
    return {};
}

bool KLumioWaitingPathBase::isParamValid(const QMap<QString, int>& params, const QStringList& required)
{
    // The two sizes must be positive if present, whether required or not; a missing one counts as
    // 1 and passes. The required names are checked for presence only, so a rowHeight of 0 gets
    // through and Row::add() skips the cells.
    return params.value("rowWidth", 1) >= 1 && params.value("columnHeight", 1) >= 1 &&
           std::all_of(required.begin(), required.end(),
                       [&](const QString& name) { return params.contains(name); });
}

QPainterPath KLumioWaitingPathBase::createFixedRow(const Param& param, int& top)
{
    if (!isParamValid(param.params, {"columnPerRow", "columnWidth", "rowHeight"}))
        return {};
    // Here -1 doesn't mean "as many as fit". A negative count becomes 0, which gives an empty row
    // that still moves top.
    const int count = qBound(0, param.params["columnPerRow"], MaximumCount);
    const int width = param.params["columnWidth"];
    Row row(param, top);
    for (int i = 0; i < count; ++i)
        row.add(i * (width + param.columnSpacing), width);
    return row.finish();
}

QPainterPath KLumioWaitingPathBase::createFixedRow(const QList<int>& widths, const Param& param, int& top)
{
    if (widths.isEmpty() || !isParamValid(param.params, {"rowHeight"}))
        return {};
    Row row(param, top);
    int x = 0;
    for (const int width : widths) {
        row.add(x, width);
        x += width + param.columnSpacing;
    }
    return row.finish();
}

QPainterPath KLumioWaitingPathBase::createAdaptiveRow(const Param& param, int& top)
{
    if (!isParamValid(param.params, {"columnPerRow", "rowWidth", "rowHeight"}))
        return {};
    constexpr int asManyAsFit = -1;
    const int rowWidth = param.params["rowWidth"];
    int count = param.params["columnPerRow"];
    if (count == asManyAsFit) {
        const int width = param.params.value("columnWidth");
        // columnWidth only decides the number of cells, and spacing isn't counted. With a rowWidth
        // of 300, a columnWidth of 100 and a spacing of 8, there are 3 cells, each (300 - 16) / 3
        // = 94 wide.
        count = width > 0 ? rowWidth / width : 0;
    }
    // Prevents a division by zero below. Unlike an empty fixed row, this leaves top where it was.
    if (count == 0)
        return {};
    count = qMin(count, MaximumCount);

    // Centred cells have half a gap at each end.
    const bool isCentered = param.params.value("alignment", Param::AlignLeft) == Param::AlignHCenter;
    // With the same 300, 3 cells and spacing of 8, centring counts 3 gaps: the cells are 92 wide
    // and start at 4, 104 and 204, which leaves 4 at each end.
    const int gaps = isCentered ? count : count - 1;
    const int width = (rowWidth - gaps * param.columnSpacing) / count;
    Row row(param, top);
    int x = isCentered ? param.columnSpacing / 2 : 0;
    for (int i = 0; i < count; ++i) {
        row.add(x, width);
        x += width + param.columnSpacing;
    }
    return row.finish();
}

QPainterPath KLumioWaitingPathBase::createAdaptiveRow(const QList<int>& widths, const Param& param, int& top)
{
    if (widths.isEmpty() || !isParamValid(param.params, {"rowWidth", "rowHeight"}))
        return {};
    const int sum = std::accumulate(widths.begin(), widths.end(), 0);
    if (sum < 1)
        return {};
    // columnSpacing isn't used here. Widths of 50, 100 and 30 in a rowWidth of 300 leave 120 for
    // two gaps of 60, so the cells start at 0, 110 and 270. A single cell has no gap to divide by.
    const int gap = widths.size() > 1 ? (param.params["rowWidth"] - sum) / (widths.size() - 1) : 0;
    Row row(param, top);
    int x = 0;
    for (const int width : widths) {
        row.add(x, width);
        x += width + gap;
    }
    return row.finish();
}

QPainterPath KLumioWaitingPathBase::createTable(const Param& param, int& top)
{
    if (!isParamValid(param.params, {"rowCnt"}))
        return {};
    QPainterPath path;
    const int count = qMin(param.params["rowCnt"], MaximumCount);
    for (int i = 0; i < count; ++i)
        path.addPath(createAdaptiveRow(param, top));
    return path;
}

QPainterPath KLumioWaitingPathBase::createAdaptiveTable(const Param& param, int& top)
{
    if (!isParamValid(param.params, {"columnPerRow", "rowWidth", "rowHeight", "columnHeight"}))
        return {};
    Param table = param;
    // Replaces any rowCnt in the copy, since createTable() takes its number of rows from there.
    table.params["rowCnt"] =
        countThatFills(param.params["columnHeight"], param.rowSpacing + param.params["rowHeight"]);
    return createTable(table, top);
}

QPainterPath KLumioWaitingPathBase::createOddEvenRow(const QList<int>& widths, const Param& odd,
                                                     const Param& even, int& top)
{
    if (widths.isEmpty())
        return {};
    // The widths apply to this first row only; the rows of the table below have equal cells.
    QPainterPath path = createAdaptiveRow(widths, odd, top);
    path.addPath(createTable(even, top));
    return path;
}

QPainterPath KLumioWaitingPathBase::createAdaptiveOddEvenTable(const QList<int>& widths, const Param& odd,
                                                               const Param& even, int& top)
{
    if (widths.isEmpty() || !isParamValid(odd.params, {"rowHeight", "columnHeight"}) ||
        !isParamValid(even.params, {"rowHeight", "rowCnt"}))
        return {};
    // The same limit as in createTable(), so that the block's height matches the rows drawn.
    const int evenRows = qMin(even.params["rowCnt"], MaximumCount);
    // One heading row plus its table. Three even rows of 20 + 8 and an odd row of 30 + 8 make 122,
    // so a columnHeight of 300 takes 3 blocks.
    const int block =
        (even.rowSpacing + even.params["rowHeight"]) * evenRows + odd.rowSpacing + odd.params["rowHeight"];
    QPainterPath path;
    for (int i = countThatFills(odd.params["columnHeight"], block); i > 0; --i)
        path.addPath(createOddEvenRow(widths, odd, even, top));
    return path;
}

#include "moc_KLumioWaitingPathBase.cpp"
