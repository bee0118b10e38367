#pragma once

#include <QFont>
#include <QFontMetrics>
#include <QString>

// The size of a text without line breaks. Stores the last result, because measuring text is slow, and small
// widgets need the size each time they are painted.
class MeasuredText
{
public:
    QSize size(const QFont& font, int flags, const QString& text)
    {
        if (flags != m_flags || text != m_text || font != m_font) {
            m_size = QFontMetrics(font).size(flags, text);
            m_flags = flags;
            m_text = text;
            m_font = font;
        }
        return m_size;
    }

private:
    QFont m_font;
    int m_flags = -1;
    QString m_text;
    QSize m_size;
};
