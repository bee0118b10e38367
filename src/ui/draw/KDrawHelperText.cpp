/*
 * Draws and shortens text for themed widgets. drawText() chooses a colour, elides the text, picks
 * a solid or fading pen and hands the text to QPainter, or to drawSpacedText() if wrapped lines
 * need their own spacing. Other functions shorten text without painting it. setElideContent()
 * keeps the full text in properties of the widget, so it can be called again whenever the width
 * changes.
 */
#include "ui/draw/KDrawHelperText.h"

#include "platform/krt/i18n.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/PlainText.h"
#include "ui/draw/SpacedText.h"
#include "ui/draw/ThemedValues.h"

#include <QAbstractButton>
#include <QFontInfo>
#include <QFontMetricsF>
#include <QLabel>
#include <QPainter>
#include <QTextBoundaryFinder>

using namespace KDrawHelper;

namespace {

// Returns whether the font has that design size. Font sizes are whole pixels, even if the scaled size isn't.
bool isOfDesignSize(const QFont& font, double size)
{
    return QFontInfo(font).pixelSize() == scaled(size);
}

// The caller's own colours win only if they are switched on and the one for this state is valid.
// The prefix applies to the theme's property in either case.
QColor textColor(const QString& themeClass, const QStyleOption* option, const QString& property,
                 const KDrawTextColorArgs& own)
{
    if (own.useColorArgs) {
        const StateColors colors{own.textNormal, own.textHover, own.textDown, own.textDisabled};
        const QColor color = colors.ofState(option);
        if (color.isValid())
            return color;
    }
    return getColorFromTheme(themeClass,
                             tryGetColorPropertyName(themeClass, property, own.propPrefix, option), QColor());
}

// The pen stays solid up to the fade: a width of 100 and a fade of 20 put the second stop at 0.8.
// The gradient follows the layout direction, so the far end of the text fades. The width must be
// greater than the fade, which drawText() checks.
QPen fadingPen(const QPainter* painter, const QRect& rect, const QColor& color, int fadeWidth)
{
    const bool toLeft = painter->layoutDirection() == Qt::RightToLeft;
    QLinearGradient fade(toLeft ? rect.topRight() : rect.topLeft(),
                         toLeft ? rect.topLeft() : rect.topRight());
    fade.setColorAt(0, color);
    fade.setColorAt(double(rect.width() - fadeWidth) / rect.width(), color);
    fade.setColorAt(1, Qt::transparent);
    return QPen(fade, painter->pen().widthF(), Qt::SolidLine, Qt::SquareCap, Qt::RoundJoin);
}

// Returns the parts between which a line may break: characters in Japanese, words in other languages.
QStringList splitWords(const QString& text, const QString& separator)
{
    if (!separator.isEmpty())
        return text.split(separator);
    QStringList characters;
    QTextBoundaryFinder finder(QTextBoundaryFinder::Grapheme, text);
    for (int start = 0, end = finder.toNextBoundary(); end != -1; start = end, end = finder.toNextBoundary())
        characters.append(text.mid(start, end - start));
    return characters;
}

template<typename Widget>
void elide(Widget* widget, const QFontMetrics& metrics, int width, Qt::TextElideMode mode)
{
    // Stores the full text, which is elided again the next time, unless the text has changed.
    const char fullText[] = "_fullTextOfElided_";
    const char elidedText[] = "_elidedText_";
    // If the widget still shows what was set here, the text to measure is the stored one. A
    // different text was set from elsewhere in the meantime and becomes the new full text.
    const bool wasElided =
        widget->property(elidedText).isValid() && widget->property(elidedText) == widget->text();
    const QString full = wasElided ? widget->property(fullText).toString() : widget->text();
    if (metrics.horizontalAdvance(full) <= width) {
        // Removes the tool tip only if it is the one set here, so that a different tool tip
        // survives.
        if (widget->toolTip() == plainToolTip(widget->property(fullText).toString()))
            widget->setToolTip(QString());
        if (wasElided)
            widget->setText(full);
        return;
    }
    const QString elided = metrics.elidedText(full, mode, width);
    widget->setProperty(fullText, full);
    widget->setProperty(elidedText, elided);
    widget->setToolTip(plainToolTip(full));
    widget->setText(elided);
}

} // namespace

namespace KDrawHelper {

// A valid `color` has priority over colorArgs, and those over the theme. Eliding measures the text
// as one line, so text that should wrap needs Qt::ElideNone to keep more than one line's worth.
void drawText(QPainter* painter, const QRect& rect, const QString& text, int flags, const QFont& font,
              const QString& themeClass, const QStyleOption* option, Qt::TextElideMode elideMode,
              const QString& colorProperty, const KDrawTextColorArgs& colorArgs, const QColor& color,
              const double& lineSpacing, int fadeWidth)
{
    const QColor pen = color.isValid() ? color : textColor(themeClass, option, colorProperty, colorArgs);
    const QFontMetricsF metrics(font);
    // Text that isn't elided is only checked for variants of different lengths.
    const QString elided = elideMode == Qt::ElideNone && !text.contains(QChar(0x9C))
                               ? text
                               : metrics.elidedText(text, elideMode, rect.width(), flags);

    painter->save();
    if (fadeWidth >= 1 && rect.width() > fadeWidth && int(metrics.horizontalAdvance(elided)) > rect.width())
        painter->setPen(fadingPen(painter, rect, pen, fadeWidth));
    else
        painter->setPen(pen);
    painter->setFont(font);

    // Text of this size looks too low in its line, so it is raised.
    const bool raised = isOfDesignSize(font, 14);
    const QRect textRect = raised ? rect.translated(0, -scaled(1)) : rect;
    if (flags & Qt::TextWordWrap && lineSpacing > 0)
        drawSpacedText(font, textRect, lineSpacing, flags, elided, painter);
    else
        painter->drawText(textRect, flags, elided);
    painter->restore();
}

void drawColorText(QPainter& painter, const QColor& color, const QRect& rect, int flags, const QString& text)
{
    painter.save();
    painter.setPen(color);
    painter.drawText(rect, flags, text);
    painter.restore();
}

int getDesignTextLineHeight(const QFont& font)
{
    const struct
    {
        double fontSize, lineHeight;
    } designLines[] = {{12, 20}, {14, 22}, {15, 22}, {16, 24}, {20, 28}};
    for (const auto& line : designLines) {
        if (isOfDesignSize(font, line.fontSize))
            return scaled(line.lineHeight);
    }
    // Other sizes get at least the smallest design height, and more if the font needs it.
    return qMax(scaled(20), QFontMetrics(font).height());
}

// Fills the lines before the last one word by word, then elides the rest into the last. The result
// has no line breaks, as the label does the wrapping. With a width of 100, two lines, and three
// words of 40 with spaces of 5, two words take 85 and the third moves to the last line.
QString elidedWrapText(const QFontMetricsF& metrics, const QString& text, int width, int maximumLines)
{
    if (metrics.horizontalAdvance(text) < width)
        return text;

    const QString separator = krt::i18n::uiLanguage(true) == "ja_JP" ? QString() : QString(" ");
    QStringList words = splitWords(text, separator);
    QStringList lines;
    QStringList line;
    for (int number = 1; number < maximumLines && !words.isEmpty();) {
        line.append(words.first());
        if (metrics.horizontalAdvance(line.join(separator)) < width) {
            words.removeFirst();
            continue;
        }
        // The word that didn't fit stays in the list for the next line. If it is too wide even
        // alone, the empty line is left out but still counted, so the loop ends.
        line.removeLast();
        if (!line.isEmpty())
            lines.append(line.join(separator));
        line.clear();
        ++number;
    }
    // At most one of these two steps adds a line: either the words ran out within a line, or the
    // last line is still to be filled.
    if (!line.isEmpty())
        lines.append(line.join(separator));
    if (!words.isEmpty())
        lines.append(metrics.elidedText(words.join(separator), Qt::ElideRight, width));
    return lines.join(separator);
}

void setElideContent(QWidget* widget, const QFontMetrics& metrics, int width, Qt::TextElideMode mode)
{
    if (auto* label = qobject_cast<QLabel*>(widget))
        elide(label, metrics, width, mode);
    else if (auto* button = qobject_cast<QAbstractButton*>(widget))
        elide(button, metrics, width, mode);
}

} // namespace KDrawHelper
