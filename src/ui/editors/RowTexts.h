#pragma once

#include <QCache>
#include <QFont>
#include <QStaticText>

class QPainter;
class QStyleOptionViewItem;

// Draws the texts of a view's rows, one line each, elided at the end. To lay a text out is most of what a row
// costs, and while the view scrolls most rows are drawn again: this remembers the last ones.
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
