#pragma once

#include "ui/editors/TextRange.h"

#include <QBitArray>
#include <QString>
#include <QVector>

class QRegExp;

// Finds out which characters must be removed from a text so that it follows an editor's rules.
class TextCut
{
public:
    explicit TextCut(const QString& text);

    // Removes all matches.
    void remove(const QRegExp& pattern);
    // Removes whole characters until the text is short enough: first before the cursor, then from the end.
    void shorten(int cursor, int maximumLength, int maximumBytes);

    QVector<TextRange> ranges() const;

private:
    const QString& m_text;
    QBitArray m_isRemoved;
};
