#include "ui/editors/RowTexts.h"

#include <QPainter>
#include <QStyle>
#include <QStyleOptionViewItem>

void RowTexts::draw(QPainter* painter, const QRect& rect, const QStyleOptionViewItem& option,
                    const QFont& font, const QString& text)
{
    Line* line = m_lines.object(text);
    if (!line || line->width != rect.width() || line->font != font) {
        QString shown = text;
        shown.replace('\n', ' ').replace(QChar::LineSeparator, ' ');
        line = new Line{font, rect.width(), QStaticText(shown)};
        line->text.setTextFormat(Qt::PlainText);
        line->text.prepare(QTransform(), font);
        if (line->text.size().width() > rect.width()) {
            line->text.setText(QFontMetrics(font).elidedText(shown, Qt::ElideRight, rect.width()));
            line->text.prepare(QTransform(), font);
        }
        m_lines.insert(text, line);
    }
    const QSize size = line->text.size().toSize();
    painter->setFont(font);
    painter->drawStaticText(
        QStyle::alignedRect(option.direction, Qt::AlignLeft | Qt::AlignVCenter, size, rect).topLeft(),
        line->text);
}
