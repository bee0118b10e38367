#pragma once

#include <QPointF>

// Reads the numbers in an attribute of an SVG element, which spaces or a comma can separate. The text must
// exist longer than this object. If a function returns false, its argument and the position are undefined.
class SvgNumbers
{
public:
    explicit SvgNumbers(const char* text);

    bool isAtEnd() const { return m_next == m_end; }
    bool take(double& number);
    bool take(QPointF& point) { return take(point.rx()) && take(point.ry()); }
    // Takes one digit. Other numbers can follow it directly.
    bool takeFlag(bool& flag);
    // Returns the letter of a path's command, or 0 if there is none at the position.
    char takeLetter();

private:
    void skipSpaces();
    void skipSeparator();

    const char* m_next;
    const char* const m_end;
};
