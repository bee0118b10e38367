/*
 * Cuts the label's text to the space it has and paints it. Each paint begins with shownText(),
 * which elides again only if one of the compared inputs has changed. innerPaintEvent() then leaves
 * the work to QLabel if it can show the result itself, and otherwise draws a separate document or
 * plain lines. Eliding measures with the same heightForText() and fillDocument() that serve the
 * size hints, so a change there affects what is cut as well as how high the label wants to be.
 */
#include "ui/controls/NuvoLabelPrivate.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/draw/SafeTextDocument.h"

#include <private/qlabel_p.h>

#include <QAbstractTextDocumentLayout>
#include <QPainter>
#include <QStyleOptionFrame>
#include <QTextBlock>
#include <QTextCursor>

namespace {

const QChar Ellipsis(0x2026);

// Returns the selection of the whole text for its elided copy.
QAbstractTextDocumentLayout::Selection selection(const QLabel& label, const QTextDocument& whole,
                                                 QTextDocument& shown, bool cutAtStart)
{
    // characterCount() includes the separator at the end of the last block, so the last valid
    // cursor position is one less.
    const int last = shown.characterCount() - 1;
    // A copy that is cut at its start still has the same end, so positions move by the difference
    // in length. With 21 characters in the whole and 11 in the copy, a selection from 15 starts at
    // 5.
    const int moved = cutAtStart ? shown.characterCount() - whole.characterCount() : 0;
    const int start = label.selectionStart() + moved;
    QAbstractTextDocumentLayout::Selection selected;
    selected.cursor = QTextCursor(&shown);
    selected.cursor.setPosition(qBound(0, start, last));
    // The end is counted from the unbounded start. A selection that begins in the removed part
    // therefore still ends at the right character.
    selected.cursor.setPosition(qBound(0, start + label.selectedText().size(), last),
                                QTextCursor::KeepAnchor);
    selected.format.setBackground(label.palette().brush(QPalette::Highlight));
    selected.format.setForeground(label.palette().brush(QPalette::HighlightedText));
    return selected;
}

} // namespace

QString NuvoLabel::Private::shownText()
{
    if (!textAutoElide || asPlainLabel || !qt->isTextLabel)
        return qt->text;
    updateElidedText();
    return m_elidedText;
}

void NuvoLabel::Private::updateElidedText()
{
    const auto source = std::make_tuple(qt->text, int(qt->effectiveTextFormat), int(qt->align), q->font(),
                                        textRect(), q->actualLineSpacing(), multiLinesTextAutoElide);
    // Painting and isTextElided() both come through here, so an unchanged label doesn't have its
    // text laid out again.
    if (source == m_elidedSource)
        return;
    m_elidedSource = source;

    int tooWide = textMaximumWidth();
    m_elidedText = elidedTo(tooWide);
    if (fits(m_elidedText))
        return;
    // Wrapped lines have unused space at their ends, so several widths are tried.
    constexpr int attempts = 10;
    // A binary search: tooWide is a width whose result didn't fit, and narrowEnough is one whose
    // result did, or 0 if there is none yet. From 800, the first attempt is 400. If that fits, 600
    // is next, otherwise 200.
    int narrowEnough = 0;
    for (int attempt = 0; attempt < attempts; ++attempt) {
        const int width = (narrowEnough + tooWide) / 2;
        const QString shorter = elidedTo(width);
        const bool isShortEnough = fits(shorter);
        (isShortEnough ? narrowEnough : tooWide) = width;
        // Until a width fits, each shorter result replaces the last, so a label that is too small
        // for any gets the shortest. Afterwards, only results that fit are kept.
        if (isShortEnough || narrowEnough == 0)
            m_elidedText = shorter;
    }
}

// Returns the total width of all lines that fit into the label.
int NuvoLabel::Private::textMaximumWidth() const
{
    const QRect rect = textRect();
    if (!multiLinesTextAutoElide)
        return rect.width();
    // The last line needs no space below it, so one spacing is added to the height. With a height
    // of 56, a font height of 16 and a spacing of 4, that gives 60 / 20 = 3 lines instead of 2.
    const int lines = (rect.height() + q->actualLineSpacing()) / qMax(1, q->actualLineHeight());
    return qMax(1, lines) * rect.width();
}

bool NuvoLabel::Private::fits(const QString& text) const
{
    const QRect rect = textRect();
    if (multiLinesTextAutoElide) {
        // The height of painted text includes the spacing under its last line, which may lie
        // outside the label.
        const int height = heightForText(text, rect.width()) - q->actualLineSpacing();
        // A label that is lower than one line still accepts a single line.
        return height <= qMax(rect.height(), q->fontMetrics().height());
    }
    if (qt->effectiveTextFormat == Qt::PlainText)
        return true;
    // Markup can change fonts within the line, so rich text is laid out without a width limit to
    // learn its real width.
    SafeTextDocument line;
    fillDocument(line, text, -1);
    return line.idealWidth() <= rect.width();
}

QString NuvoLabel::Private::elidedTo(int width) const
{
    if (qt->effectiveTextFormat != Qt::PlainText)
        return elideMultiLineText(qt->text, width);
    return q->fontMetrics().elidedText(qt->text, q->textElideMode(), width,
                                       qt->hasShortcut ? Qt::TextShowMnemonic : 0);
}

// Elides the visible text and keeps the markup of the rest.
QString NuvoLabel::Private::elideMultiLineText(const QString& text, int budget) const
{
    const Qt::TextElideMode mode = q->textElideMode();
    if (mode == Qt::ElideNone)
        return text;
    // Rich text is cut only at its start or end, so ElideMiddle is treated like ElideRight.
    const bool atStart = mode == Qt::ElideLeft;
    const QFontMetrics metrics = q->fontMetrics();
    SafeTextDocument document;
    fillDocument(document, text, -1);

    // Goes through the blocks from the end that stays visible, and each one that fits uses up part
    // of the budget. With a budget of 100 and blocks of 60 and 70, the second block is cut to 40.
    // The widths are those of the label's own font, which is why updateElidedText() checks the
    // result with fits().
    QTextBlock block = atStart ? document.lastBlock() : document.firstBlock();
    for (; block.isValid(); block = atStart ? block.previous() : block.next()) {
        const int width = metrics.horizontalAdvance(block.text());
        if (width > budget)
            break;
        budget -= width;
    }
    if (!block.isValid())
        return text;

    const QString rest = metrics.elidedText(block.text(), atStart ? Qt::ElideLeft : Qt::ElideRight, budget);
    // The ellipsis in the rest is not counted. "Hello…" keeps 5 characters.
    const int kept = qMax(0, rest.size() - 1);
    QTextCursor cursor(&document);
    // The length of a block includes its separator. If "Hello world" becomes "…world", the cut is
    // at 12 - 1 - 5 = 6, just before the "w".
    cursor.setPosition(block.position() + (atStart ? block.length() - 1 - kept : kept));
    cursor.movePosition(atStart ? QTextCursor::Start : QTextCursor::End, QTextCursor::KeepAnchor);
    cursor.removeSelectedText();
    cursor.insertText(Ellipsis);
    // The result is HTML even if the label's text is Markdown. fillDocument() depends on this when
    // it chooses how to read a text.
    return document.toHtml();
}

void NuvoLabel::Private::innerPaintEvent(QPaintEvent* event)
{
    const QString shown = shownText();
    const bool whole = shown == qt->text;
    const bool oneLine = !q->wordWrap() && lineSpacing < 1 && !shown.contains('\n');
    // QLabel can paint its own document only while nothing is cut, because that document holds the
    // whole text. Without a document, it can paint one line but not the label's line spacing.
    if (!qt->isTextLabel || (whole && (document() || oneLine)))
        q->QLabel::paintEvent(event);
    else if (document())
        drawDocument(shown);
    else
        drawText(shown);
}

// Returns the direction of the text, which may differ from the window's.
Qt::LayoutDirection NuvoLabel::Private::textDirection() const
{
    return qt->text.isRightToLeft() ? Qt::RightToLeft : Qt::LeftToRight;
}

int NuvoLabel::Private::textFlags() const
{
    // Leading alignment becomes a real side here: AlignLeft gives AlignRight for right-to-left
    // text. The wrap flags in the same field are kept.
    int flags = int(QStyle::visualAlignment(textDirection(), QFlag(qt->align)));
    if (qt->hasShortcut) {
        QStyleOption option;
        option.initFrom(q);
        flags |= Qt::TextShowMnemonic;
        // The style may ask for no underline, but the "&" must still not appear as a character.
        if (!q->style()->styleHint(QStyle::SH_UnderlineShortcut, &option, q))
            flags |= Qt::TextHideMnemonic;
    }
    return flags;
}

void NuvoLabel::Private::drawText(const QString& text) const
{
    QPainter painter(q);
    q->drawFrame(&painter);
    painter.setLayoutDirection(textDirection());
    QStyleOptionFrame option;
    q->initStyleOption(&option);
    const auto draw = [&](const QRect& rect, const QString& part, int flags) {
        KDrawHelper::drawText(&painter, rect, part, flags, q->font(), q->themeClassName(), &option,
                              Qt::ElideNone, textPropertyName, {}, q->palette().color(q->foregroundRole()),
                              q->actualLineSpacing());
    };

    const QStringList lines = text.split('\n');
    const QRect rect = textRect();
    const int flags = textFlags();
    if (q->wordWrap() || lines.size() == 1) {
        draw(rect, withBreaks(text, rect.width()), flags);
        return;
    }
    // Qt applies the space between lines only to wrapped text.
    const int lineHeight = q->actualLineHeight();
    // Three lines with a line height of 20 and a spacing of 4 take 56 pixels, as nothing follows
    // the last one.
    const QSize size(rect.width(), lines.size() * lineHeight - q->actualLineSpacing());
    QRect line =
        QStyle::alignedRect(Qt::LeftToRight, Qt::Alignment(flags & Qt::AlignVertical_Mask), size, rect);
    // Each line gets a rectangle of just the font's height, so that the vertical alignment,
    // already applied to the whole block, doesn't move it again.
    line.setHeight(q->fontMetrics().height());
    for (const QString& part : lines) {
        draw(line, part, flags);
        line.translate(0, lineHeight);
    }
}

void NuvoLabel::Private::drawDocument(const QString& text) const
{
    QPainter painter(q);
    q->drawFrame(&painter);
    const QRect rect = textRect();
    SafeTextDocument shown;
    fillDocument(shown, text, rect.width());
    const QSize size(rect.width(), int(shown.size().height()));
    const QRect target =
        QStyle::alignedRect(Qt::LeftToRight, q->alignment() & Qt::AlignVertical_Mask, size, rect);

    QAbstractTextDocumentLayout::PaintContext context;
    context.palette = q->palette();
    // A document's layout paints with the Text role, while the label's colour is that of its
    // foreground role.
    context.palette.setColor(QPalette::Text, context.palette.color(q->foregroundRole()));
    if (q->hasSelectedText())
        context.selections.append(selection(*q, *document(), shown, q->textElideMode() == Qt::ElideLeft));
    painter.setClipRect(rect);
    // If the text is higher than the label, centring would put its top above the label. The first
    // line stays visible instead, and the clipping removes the end.
    painter.translate(rect.left(), qMax(rect.top(), target.top()));
    shown.documentLayout()->draw(&painter, context);
}
