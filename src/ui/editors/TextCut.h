#pragma once

#include "ui/editors/TextRange.h"

#include <QBitArray>
#include <QString>
#include <QVector>

class QRegExp;

// Works out which characters a text has to lose to keep the limits of an editor.
class TextCut
{
public:
    explicit TextCut(const QString& text);

    // Everything that matches.
    void remove(const QRegExp& pattern);
    // Whole characters before the cursor, and from the end where these aren't enough.
    void shorten(int cursor, int maximumLength, int maximumBytes);

    QVector<TextRange> ranges() const;

private:
    const QString& m_text;
    QBitArray m_isRemoved;
};
