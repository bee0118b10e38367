/*
 * Marks characters for removal in a bit array as long as the text, and turns the marks into ranges
 * at the end. The text isn't changed, so the ranges count from its start as it was given. Call
 * remove() before shorten(), which measures only what is still unmarked.
 */
#include "ui/editors/TextCut.h"

#include <QRegExp>
#include <QTextBoundaryFinder>

#include <limits>

TextCut::TextCut(const QString& text)
    : m_text(text)
    , m_isRemoved(text.size())
{}

void TextCut::remove(const QRegExp& pattern)
{
    if (pattern.isEmpty() || !pattern.isValid())
        return;
    int start = 0;
    while ((start = pattern.indexIn(m_text, start)) >= 0) {
        const int end = start + pattern.matchedLength();
        m_isRemoved.fill(true, start, end);
        // After an empty match at 3, the search goes on at 4. Without this step it would find the
        // same match forever.
        start = qMax(end, start + 1);
    }
}

void TextCut::shorten(int cursor, int maximumLength, int maximumBytes)
{
    constexpr int unlimited = std::numeric_limits<int>::max();
    if (m_text.size() <= maximumLength && maximumBytes == unlimited)
        return;
    QString kept;
    QVector<int> positions;
    int keptCursor = 0;
    for (int i = 0; i < m_text.size(); ++i) {
        if (m_isRemoved.at(i))
            continue;
        if (i < cursor)
            ++keptCursor;
        kept += m_text.at(i);
        positions << i;
    }

    int surplus = kept.size() - maximumLength;
    int surplusBytes = maximumBytes < unlimited ? kept.toUtf8().size() - maximumBytes : 0;
    QTextBoundaryFinder characters(QTextBoundaryFinder::Grapheme, kept);
    const auto removeBefore = [&](int end, int limit) {
        while ((surplus > 0 || surplusBytes > 0) && end > limit) {
            characters.setPosition(end);
            // If the cursor is inside a character, the second pass stops at the cursor and removes
            // only the part behind it.
            const int start = qMax(limit, characters.toPreviousBoundary());
            surplus -= end - start;
            surplusBytes -= kept.midRef(start, end - start).toUtf8().size();
            for (int i = start; i < end; ++i)
                m_isRemoved.setBit(positions.at(i));
            end = start;
        }
    };
    // With 10 single-unit characters, 7 allowed and the cursor at 2, this removes 2 and the next
    // pass removes 1 from the end.
    removeBefore(keptCursor, 0);
    removeBefore(kept.size(), keptCursor);
}

QVector<TextRange> TextCut::ranges() const
{
    QVector<TextRange> ranges;
    if (m_isRemoved.count(true) == 0)
        return ranges;
    for (int i = 0; i < m_isRemoved.size(); ++i) {
        if (!m_isRemoved.at(i))
            continue;
        // Marks at 2, 3 and 5 give {2, 2} and {5, 1}.
        if (ranges.isEmpty() || ranges.last().end() != i)
            ranges.append({i, 0});
        ++ranges.last().length;
    }
    return ranges;
}
