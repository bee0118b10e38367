/*
 * Measures the label's text and keeps its line spacing the same in QLabel's document, in temporary
 * documents and in painted text. The setters store a value in the private object and lead to
 * updateAllTextProperties(), which adapts QLabel's document before it drops the cached sizes and
 * asks for a new layout and paint. Size queries first make sure that the document is the guarded
 * one, then use QLabel's result or lay the text out in a temporary document. Such documents are
 * all filled by fillDocument(), whose wrapping and spacing must match what is painted.
 */
#include "ui/controls/NuvoLabelPrivate.h"
#include "ui/draw/SafeTextDocument.h"

#include <private/qlabel_p.h>

#include <QTextBlock>
#include <QTextBoundaryFinder>
#include <QTextCursor>

#include <cmath>

// Lines: their number, spacing and size.

namespace {

// Sets the space between lines. Returns whether the document has changed.
bool spaceLines(const QTextDocument& document, int spacing)
{
    bool changed = false;
    for (QTextBlock block = document.begin(); block.isValid(); block = block.next()) {
        QTextBlockFormat format = block.blockFormat();
        // Blocks that already have the spacing are left alone, so that the caller can tell whether
        // a new layout is needed.
        if (int(format.lineHeight()) == spacing)
            continue;
        format.setLineHeight(spacing, QTextBlockFormat::LineDistanceHeight);
        QTextCursor(block).setBlockFormat(format);
        changed = true;
    }
    return changed;
}

// Returns whether the text certainly needs only one line. Qt breaks a line before its last letter reaches
// over the edge, as italic ones do. Within right-to-left text, the size of the whole doesn't show how far
// that letter reaches.
bool fitsInLine(const QString& text, const QFontMetrics& metrics, int width)
{
    // Line breaks and tabs aren't printable, so a text with either goes on to a full layout.
    const bool isPlain = std::all_of(text.begin(), text.end(), [](QChar letter) {
        return letter.isPrint() && letter != QChar::LineSeparator && letter != QChar::ParagraphSeparator &&
               letter.direction() != QChar::DirR && letter.direction() != QChar::DirAL;
    });
    // The widths are rounded.
    return isPlain && qMax(metrics.horizontalAdvance(text), metrics.boundingRect(text).right() + 1) < width;
}

// Breaks words that are longer than a line. Otherwise, long names would look the same.
QTextOption::WrapMode documentWrapMode(const NuvoLabel& label)
{
    return label.wordWrap() ? QTextOption::WrapAtWordBoundaryOrAnywhere : QTextOption::NoWrap;
}

} // namespace

int NuvoLabel::lineSpacing() const
{
    return d->lineSpacing;
}

void NuvoLabel::setLineSpacing(int spacing)
{
    spacing = qMax(0, spacing);
    if (spacing == d->lineSpacing)
        return;
    // A spacing set directly replaces a fixed line height. Otherwise, the next updateLineSpacing()
    // could calculate it anew from the font.
    d->fixedLineHeight = -1;
    d->lineSpacingGiven = true;
    d->changeLineSpacing(spacing);
}

int NuvoLabel::actualLineSpacing() const
{
    return d->supports.adaptedMetric(d->lineSpacing);
}

int NuvoLabel::actualLineHeight() const
{
    return actualLineSpacing() + fontMetrics().height();
}

int NuvoLabel::fixedLineHeight() const
{
    return d->fixedLineHeight;
}

void NuvoLabel::setFixedLineHeight(int height)
{
    if (height < 1 || height == d->fixedLineHeight)
        return;
    // updateLineSpacing() ignores the fixed height while this flag is set.
    d->lineSpacingGiven = false;
    d->fixedLineHeight = height;
    d->updateLineSpacing();
}

int NuvoLabel::lineCount() const
{
    return d->documentLineCount(d->shownText(), d->textRect().width());
}

int NuvoLabel::linesForWidth(int width) const
{
    // Text elided over several lines was cut for the label's present size, not for the given
    // width.
    return d->documentLineCount(d->multiLinesTextAutoElide ? d->shownText() : text(), width);
}

bool NuvoLabel::textAutoElide() const
{
    return d->textAutoElide;
}

void NuvoLabel::setTextAutoElide(bool elide)
{
    if (elide == d->textAutoElide)
        return;
    d->textAutoElide = elide;
    d->updateAllTextProperties();
}

bool NuvoLabel::multiLinesTextAutoElide() const
{
    return d->multiLinesTextAutoElide;
}

void NuvoLabel::setMultiLinesTextAutoElide(bool multipleLines)
{
    if (multipleLines == d->multiLinesTextAutoElide)
        return;
    d->multiLinesTextAutoElide = multipleLines;
    d->updateAllTextProperties();
}

bool NuvoLabel::isTextElided() const
{
    // This also works for rich text, because eliding returns the original string, not HTML written
    // anew, if nothing has to be cut.
    return d->shownText() != text();
}

QString NuvoLabel::displayingText() const
{
    return d->shownText();
}

bool NuvoLabel::wrapAnywhere() const
{
    return d->qt->align & Qt::TextWrapAnywhere;
}

void NuvoLabel::setWrapAnywhere(bool anywhere)
{
    if (anywhere == wrapAnywhere())
        return;
    // The flag is stored among QLabel's alignment flags, from where textFlags() passes it on to
    // the painter. The check above ensures that flipping the bit gives the wanted value.
    d->qt->align = ushort(d->qt->align ^ Qt::TextWrapAnywhere);
    d->updateAllTextProperties();
}

QSize NuvoLabel::sizeHint() const
{
    d->noticeText();
    // Must be read before QLabel::sizeHint(), which marks the hints as valid.
    const bool measured = d->qt->valid_hints && d->qt->sizePolicy == sizePolicy();
    const QSize hint = QLabel::sizeHint();
    if (measured || d->asPlainLabel || !d->qt->isTextLabel)
        return hint;
    const int height = heightForWidth(hint.width());
    // The corrected heights go into QLabel's own cache. The next call then returns them without
    // measuring, and QLabel::minimumSizeHint() finds them too.
    d->qt->sh.setHeight(height);
    d->qt->msh.setHeight(height);
    return d->qt->sh;
}

QSize NuvoLabel::minimumSizeHint() const
{
    sizeHint(); // also updates the minimum height
    QSize hint = QLabel::minimumSizeHint();
    // Otherwise, a layout would never make the label narrower than its text.
    if (d->textAutoElide && !d->asPlainLabel && d->qt->isTextLabel) {
        // What surrounds the text, such as margins and indent, is kept. With a width of 200, a
        // text area of 190 and an ellipsis of 12, the label can shrink to 22.
        const int around = width() - d->textRect().width();
        hint.setWidth(qMin(hint.width(), around + fontMetrics().horizontalAdvance(QChar(0x2026))));
    }
    return hint;
}

int NuvoLabel::heightForWidth(int width) const
{
    d->guardDocument();
    const bool isMeasuredByQt = d->asPlainLabel || !d->qt->isTextLabel || width < 0;
    // QLabel's own height is right only if there is no extra line spacing and no word has to be
    // broken.
    if (isMeasuredByQt || (d->lineSpacing < 1 && !d->breaksWords(width)))
        return QLabel::heightForWidth(width);
    return qMax(minimumHeight(), d->heightForTextWidth(width));
}

void NuvoLabel::Private::changeLineSpacing(int spacing)
{
    if (spacing == lineSpacing)
        return;
    // Stored before the update, which reads it through actualLineSpacing(). The signal comes last,
    // so its receivers see the label up to date.
    lineSpacing = spacing;
    updateAllTextProperties();
    Q_EMIT q->lineSpacingChanged();
}

void NuvoLabel::Private::updateLineSpacing()
{
    // A fixed height of 24 with a font height of 16 gives a spacing of 8. A font higher than the
    // fixed height gives 0, so lines don't overlap.
    if (fixedLineHeight >= 1 && !lineSpacingGiven)
        changeLineSpacing(qMax(0, fixedLineHeight - q->fontMetrics().height()));
}

void NuvoLabel::Private::updateAllTextProperties()
{
    updateTextDocumentLineSpacing();
    updateLabel();
}

void NuvoLabel::Private::updateLabel()
{
    // Without this, the layout that updateGeometry() notifies would get the old cached sizes.
    qt->valid_hints = false;
    q->updateGeometry();
    q->update();
}

// Replaces the document that QLabel creates with one that loads only safe resources.
void NuvoLabel::Private::guardDocument()
{
    const QTextDocument* const own = document();
    if (!own || dynamic_cast<const SafeTextDocument*>(own))
        return;
    auto* const safe = new SafeTextDocument(qt->control);
    safe->setUndoRedoEnabled(false);
    // The font is read before setDocument(), which may destroy the old document.
    safe->setDefaultFont(own->defaultFont());
    qt->control->setDocument(safe);
    // The new document is empty. These flags make QLabel fill it and lay it out the next time it
    // measures.
    qt->textDirty = qt->textLayoutDirty = true;
}

void NuvoLabel::Private::noticeText()
{
    // Done even if the text is unchanged, since QLabel may have created a document in the
    // meantime.
    guardDocument();
    if (qt->text == m_knownText)
        return;
    // Remembered before the call, so that a size query made by onTextChanged() doesn't notify
    // again.
    m_knownText = qt->text;
    q->onTextChanged(m_knownText);
}

QTextDocument* NuvoLabel::Private::document() const
{
    return qt->control ? qt->control->document() : nullptr;
}

void NuvoLabel::Private::updateTextDocumentLineSpacing()
{
    QTextDocument* text = document();
    if (!text || asPlainLabel)
        return;
    // QLabel fills its document and sets the wrap mode when it measures the text.
    if (qt->textDirty || qt->textLayoutDirty)
        q->QLabel::heightForWidth(q->width());
    // Has to follow QLabel's measuring above, which would overwrite the wrap mode set here.
    bool changed = updateTextDocumentTextOption();
    if (q->wordWrap() || text->blockCount() > 1)
        changed |= spaceLines(*text, q->actualLineSpacing());
    // Sizes are dropped only after a real change. Otherwise, every call would ask for another
    // layout.
    if (changed)
        updateLabel();
}

bool NuvoLabel::Private::updateTextDocumentTextOption()
{
    QTextOption option = document()->defaultTextOption();
    const QTextOption::WrapMode wanted = documentWrapMode(*q);
    if (option.wrapMode() == wanted)
        return false;
    option.setWrapMode(wanted);
    document()->setDefaultTextOption(option);
    return true;
}

void NuvoLabel::Private::fillDocument(QTextDocument& target, const QString& text, int width) const
{
    // A document has its own margin by default, which would be added to that of the label.
    target.setDocumentMargin(0);
    target.setDefaultFont(q->font());
    QTextOption option;
    option.setAlignment(
        QStyle::visualAlignment(text.isRightToLeft() ? Qt::RightToLeft : Qt::LeftToRight, q->alignment()));
    // Without a document, the label wraps its text with QPainter.
    const bool isPainted = !document() && q->wordWrap();
    // QLabel's document breaks long words by itself. For painted text, the document has to wrap as
    // QPainter does, with long words broken only where withBreaks() allows it.
    option.setWrapMode(!isPainted          ? documentWrapMode(*q)
                       : q->wrapAnywhere() ? QTextOption::WrapAnywhere
                                           : QTextOption::WordWrap);
    target.setDefaultTextOption(option);
    // Only the original text is read as Markdown, because its elided copy is already HTML.
    if (qt->effectiveTextFormat == Qt::PlainText)
        target.setPlainText(isPainted ? withBreaks(text, width) : text);
    else if (qt->effectiveTextFormat == Qt::MarkdownText && text == qt->text)
        target.setMarkdown(text);
    else
        target.setHtml(text);
    // Spacing belongs to the blocks, so it can be set only after the text has created them.
    if (q->wordWrap() || target.blockCount() > 1)
        spaceLines(target, q->actualLineSpacing());
    target.setTextWidth(width);
}

// Inserts zero-width spaces where QPainter may break words that are longer than a line.
QString NuvoLabel::Private::withBreaks(const QString& text, int width) const
{
    const QFontMetrics metrics = q->fontMetrics();
    // The text is returned unchanged if no word can need a break. breaksWords() relies on this
    // when it compares the result with the original.
    if (!q->wordWrap() || q->wrapAnywhere() || width <= 0 || metrics.horizontalAdvance(text) <= width)
        return text;
    QString broken;
    QTextBoundaryFinder words(QTextBoundaryFinder::Line, text);
    for (int start = 0, end = 0; (end = words.toNextBoundary()) >= 0; start = end) {
        const QString word = text.mid(start, end - start);
        // A space after a word may reach over the edge, so it doesn't make the word too long.
        if (metrics.horizontalAdvance(word.trimmed()) <= width) {
            broken += word;
            continue;
        }
        // Breaks go between whole graphemes, so that a letter isn't separated from its accent.
        QTextBoundaryFinder letters(QTextBoundaryFinder::Grapheme, word);
        for (int from = 0, to = 0; (to = letters.toNextBoundary()) >= 0; from = to) {
            const QString letter = word.mid(from, to - from);
            broken += letter;
            // No break follows "&", which must stay next to the letter it marks, nor the last
            // letter, where the line can break anyway. "abc" gets two breaks, one after "a" and
            // one after "b".
            if (letter != "&" && to < word.size())
                broken += QChar(0x200B);
        }
    }
    return broken;
}

// Returns whether a label of that width breaks lines inside words, which QLabel doesn't expect.
bool NuvoLabel::Private::breaksWords(int width) const
{
    // The given width is that of the whole label, so what surrounds the text is taken off first.
    const int room = width - (q->width() - textRect().width());
    return !document() && withBreaks(qt->text, room) != qt->text;
}

int NuvoLabel::Private::documentLineCount(const QString& text, int width) const
{
    // No text or no width means no lines, while a negative width stands for no limit and gives one
    // line.
    if (text.isEmpty() || width == 0)
        return 0;
    if (width < 0)
        return 1;
    // Without wrapping, only line breaks in the text start new lines, so no layout is needed.
    if (!document() && !q->wordWrap())
        return text.count('\n') + 1;
    // Creating a document for every short text would delay the first window.
    if (!document() && fitsInLine(text, q->fontMetrics(), width))
        return 1;
    SafeTextDocument laidOut;
    fillDocument(laidOut, text, width);
    laidOut.size(); // creates the layout
    // A block is a paragraph that may wrap: two blocks with 2 and 1 lines count as 3.
    int lines = 0;
    for (QTextBlock block = laidOut.begin(); block.isValid(); block = block.next())
        lines += block.layout()->lineCount();
    return lines;
}

int NuvoLabel::Private::documentHeightForWidth(const QString& text, int width) const
{
    if (text.isEmpty())
        return 0;
    SafeTextDocument laidOut;
    fillDocument(laidOut, text, width);
    // Rounded up, so that a fraction of a pixel doesn't cut off the last line.
    return int(std::ceil(laidOut.size().height()));
}

// A label that is narrower than its margins still has lines.
int NuvoLabel::Private::heightForText(const QString& text, int width) const
{
    width = qMax(1, width);
    // Painted text counts the spacing under each line, the last included: 3 lines of 20 give 60.
    // fits() takes the last spacing off again.
    return document() ? documentHeightForWidth(text, width)
                      : documentLineCount(text, width) * q->actualLineHeight();
}

int NuvoLabel::Private::heightForTextWidth(int width) const
{
    // The difference between label and text area is taken from the present size and applied to the
    // given width. If it is 20 by 10, a width of 150 leaves 130 for the text, and 10 is added to
    // the height.
    const QSize around = q->size() - textRect().size();
    return heightForText(qt->text, width - around.width()) + around.height();
}

QRect NuvoLabel::Private::textRect() const
{
    const int margin = q->margin();
    QRect rect = q->contentsRect().adjusted(margin, margin, -margin, -margin);
    int indent = q->indent();
    // Like QLabel, a label with a frame and no indent of its own uses half the width of an "x",
    // less the margin. An "x" of 8 and a margin of 1 give 3.
    if (indent < 0 && q->frameWidth() > 0)
        indent = q->fontMetrics().horizontalAdvance('x') / 2 - margin;
    if (indent <= 0)
        return rect;
    // The indent applies only at the edges to which the text is aligned, so centred text isn't
    // moved. The flags already take the text's direction into account.
    const int flags = textFlags();
    if (flags & Qt::AlignLeft)
        rect.setLeft(rect.left() + indent);
    if (flags & Qt::AlignRight)
        rect.setRight(rect.right() - indent);
    if (flags & Qt::AlignTop)
        rect.setTop(rect.top() + indent);
    if (flags & Qt::AlignBottom)
        rect.setBottom(rect.bottom() - indent);
    return rect;
}
