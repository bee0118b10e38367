#pragma once

#include <QCache>
#include <QFont>
#include <QStaticText>

class QPainter;
class QStyleOptionViewItem;

// Draws the texts in a view's rows, one line each, elided at the end. Stores the last layouts, because
// creating them takes most of the time, and scrolling draws most rows again.
class RowTexts
{
public:
    void draw(QPainter* painter, const QRect& rect, const QStyleOptionViewItem& option, const QFont& font,
              const QString& text);

private:
    struct Line
    {
        QFont font;
        int width = -1;
        QStaticText text;
    };

    QCache<QString, Line> m_lines{200};
};
