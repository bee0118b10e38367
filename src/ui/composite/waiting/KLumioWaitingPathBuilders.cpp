/*
 * Draws the elements of a skeleton. Rows pass their parameters to KLumioWaitingPathBase, while
 * tables and columns set the space of each sub-builder just before building it and join the
 * resulting outlines. Rows and tables advance the caller's top; columns and separators leave it
 * alone. A column may contain a table, but not the reverse, and neither may contain its own kind.
 */
#include "ui/composite/waiting/KLumioWaitingPathBuilders.h"

#include "ui/composite/waiting/KLumioWaitingPathHelper.h"

using KLumioWaitingPathHelper::scaledLength;

QPainterPath KLumioFixedRowBuilder::buildPath(int& top)
{
    // A list of widths takes precedence over columnPerRow and columnWidth.
    return m_hasWidthList ? KLumioWaitingPathBase::createFixedRow(m_widths, skeletonParam(), top)
                          : KLumioWaitingPathBase::createFixedRow(skeletonParam(), top);
}

QPainterPath KLumioAdaptiveRowBuilder::buildPath(int& top)
{
    return m_hasWidthList ? KLumioWaitingPathBase::createAdaptiveRow(m_widths, skeletonParam(), top)
                          : KLumioWaitingPathBase::createAdaptiveRow(skeletonParam(), top);
}

bool KLumioAdaptiveTableBuilder::isSubBuilderMatchRule(const KLumioWaitingPathBuilderBase* builder) const
{
    // A column doesn't move top, yet getSubBuilderHeight() would count its contents, so the number
    // of repeats would be wrong.
    return !qobject_cast<const KLumioAdaptiveTableBuilder*>(builder) &&
           !qobject_cast<const KLumioColumnBuilder*>(builder);
}

QPainterPath KLumioAdaptiveTableBuilder::buildPath(int& top)
{
    const int unit = getSubBuilderHeight();
    // A table without any row has a unit of 0, which must not reach the division below.
    if (unit < 1 || !m_params.contains("columnHeight") || !m_params.contains("rowWidth"))
        return {};
    const int height = m_params["columnHeight"];
    // Rounds up if no number of rows is given. Rows of 20 + 8 and 12 + 8 make a unit of 48, so a
    // columnHeight of 200 takes 247 / 48 = 5 repeats.
    const int count =
        qMin(m_rows >= 1 ? m_rows : (height + unit - 1) / unit, KLumioWaitingPathBase::MaximumCount);
    QPainterPath path;
    for (int i = 0; i < count; ++i) {
        for (KLumioWaitingPathBuilderBase* const builder : m_subBuilders) {
            // Only the width is passed on. A vertical separator that fills its column needs its
            // own columnHeight here.
            builder->setRowWidth(m_params["rowWidth"]);
            path.addPath(builder->buildPath(top));
        }
    }
    return path;
}

void KLumioColumnBuilder::setOffsetX(int offset)
{
    m_offsetX = scaledLength(offset);
}

void KLumioColumnBuilder::setOffsetY(int offset)
{
    m_offsetY = scaledLength(offset);
}

bool KLumioColumnBuilder::isSubBuilderMatchRule(const KLumioWaitingPathBuilderBase* builder) const
{
    return !qobject_cast<const KLumioColumnBuilder*>(builder);
}

QPainterPath KLumioColumnBuilder::buildPath(int& top)
{
    const bool hasWidth = m_params.contains("columnWidth");
    if (!m_params.contains("columnHeight") || (!hasWidth && !m_params.contains("rowWidth")))
        return {};
    // Without a width of its own, the column takes what is right of its offset: 300 - 80 = 220.
    const int width = hasWidth ? m_params["columnWidth"] : m_params["rowWidth"] - m_offsetX;
    QPainterPath path;
    // The sub-builders advance this copy, so they stack within the column.
    int columnTop = top;
    for (KLumioWaitingPathBuilderBase* const builder : m_subBuilders) {
        builder->setColumnHeight(m_params["columnHeight"]);
        builder->setRowWidth(width);
        path.addPath(builder->buildPath(columnTop));
    }
    // The sub-builders draw from x = 0, so the offset is applied once to the whole outline.
    return path.translated(m_offsetX, m_offsetY);
}

void KLumioSeparatorBuilder::setPosX(int x)
{
    m_posX = scaledLength(x);
}

void KLumioSeparatorBuilder::setPosY(int y)
{
    m_posY = scaledLength(y);
}

void KLumioSeparatorBuilder::setSeparatorWidth(int width)
{
    m_width = scaledLength(width);
}

void KLumioSeparatorBuilder::setSeparatorHeight(int height)
{
    m_height = scaledLength(height);
}

QPainterPath KLumioSeparatorBuilder::buildPath(int& /*top*/)
{
    // The position is relative to the origin of the enclosing column, not to top.
    QRect bar(m_posX, m_posY, m_width, m_height);
    if (m_orientation == "vertical") {
        if (m_width < 1 || (m_autofill && !m_params.contains("columnHeight")))
            return {};
        // Must come before the height is set, which uses the moved y. With a posY of 0, margins of
        // 8 and a columnHeight of 200, the bar starts at 8 and is 184 high.
        bar.translate(0, m_params.value("marginTop"));
        if (m_autofill)
            bar.setHeight(m_params["columnHeight"] - bar.y() - m_params.value("marginBottom"));
    } else if (m_orientation == "horizontal") {
        // The default height is 0, so a horizontal bar needs a separatorHeight.
        if (m_height < 1 || (m_autofill && !m_params.contains("rowWidth")))
            return {};
        bar.translate(m_params.value("marginLeft"), 0);
        if (m_autofill)
            bar.setWidth(m_params["rowWidth"] - bar.x() - m_params.value("marginRight"));
    }
    QPainterPath path;
    // Margins that use up all the space give a size of 0 or less, and nothing is drawn.
    if (!bar.isEmpty())
        path.addRoundedRect(bar, m_xRadius, m_yRadius);
    return path;
}

#include "moc_KLumioWaitingPathBuilders.cpp"
