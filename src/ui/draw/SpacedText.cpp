#include "ui/draw/SpacedText.h"

#include <QFontMetricsF>
#include <QPainter>
#include <QStyle>
#include <QTextLayout>

#include <cmath>

namespace {

struct Text
{
    QString text;
    QVector<QTextLayout::FormatRange> underlines;
};

// Returns the text without its mnemonic marks and with line separators.
Text prepare(const QString& source, int flags)
{
    Text result;
    const bool hasMnemonics = flags & (Qt::TextShowMnemonic | Qt::TextHideMnemonic);
    for (int position = 0; position < source.size(); ++position) {
        QChar character = source.at(position);
        if (hasMnemonics && character == '&' && position + 1 < source.size()) {
            character = source.at(++position);
            if (flags & Qt::TextShowMnemonic && character != '&') {
                QTextLayout::FormatRange underline;
                underline.start = result.text.size();
                underline.length = 1;
                underline.format.setFontUnderline(true);
                result.underlines.append(underline);
            }
        }
        if (character == '\n')
            character = flags & Qt::TextSingleLine ? QChar(' ') : QChar(QChar::LineSeparator);
        else if (character == '\t' && !(flags & Qt::TextExpandTabs))
            character = ' ';
        result.text.append(character);
    }
    return result;
}

} // namespace

void drawSpacedText(const QFont& font, const QRectF& rect, const double& lineSpacing, int flags,
                    const QString& text, QPainter* painter)
{
    const Text prepared = prepare(text, flags);
    QTextLayout layout(prepared.text, font, painter->device());
    QTextOption wrapping;
    wrapping.setWrapMode(flags & Qt::TextWrapAnywhere ? QTextOption::WrapAnywhere : QTextOption::WordWrap);
    wrapping.setTextDirection(painter->layoutDirection());
    layout.setTextOption(wrapping);
    layout.setFormats(prepared.underlines);

    const int fontHeight = int(QFontMetricsF(font).height());
    double height = -lineSpacing;
    double width = 0;
    layout.beginLayout();
    while (flags & Qt::TextDontClip || height < rect.height()) {
        QTextLine line = layout.createLine();
        if (!line.isValid())
            break;
        line.setLineWidth(rect.width());
        const int top = int(std::ceil(height + lineSpacing));
        line.setPosition(QPointF(0, top));
        height = top + fontHeight;
        width = qMax(width, line.naturalTextWidth());
    }
    layout.endLayout();

    const Qt::Alignment alignment = QStyle::visualAlignment(
        painter->layoutDirection(),
        Qt::Alignment(flags & int(Qt::AlignHorizontal_Mask | Qt::AlignVertical_Mask)));
    double top = rect.top();
    if (alignment & Qt::AlignBottom)
        top += rect.height() - height;
    else if (alignment & Qt::AlignVCenter)
        top += (rect.height() - height) / 2;

    painter->save();
    if (!(flags & Qt::TextDontClip) && (width > rect.width() || height > rect.height()))
        painter->setClipRect(rect, Qt::IntersectClip);
    for (int index = 0; index < layout.lineCount(); ++index) {
        const QTextLine line = layout.lineAt(index);
        double left = rect.left();
        if (alignment & Qt::AlignRight)
            left += rect.width() - line.naturalTextWidth();
        else if (alignment & Qt::AlignHCenter)
            left += (rect.width() - line.naturalTextWidth()) / 2;
        line.draw(painter, QPointF(left, top));
    }
    painter->restore();
}
