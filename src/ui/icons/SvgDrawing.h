#pragma once

#include <QByteArray>
#include <QColor>
#include <QHash>
#include <QImage>
#include <QSize>
#include <QStringList>

// How the elements of one style class are painted. What isn't set stays as it was drawn.
struct SvgClassStyle
{
    QColor fill;
    double opacity = -1;

    bool operator==(const SvgClassStyle& other) const
    {
        return fill == other.fill && opacity == other.opacity;
    }
};

// By the name of the class.
using SvgStyle = QHash<QString, SvgClassStyle>;

// One SVG file of an icon, read and checked once. Its text is kept, so that it can be painted in other
// colours without the file.
class SvgDrawing
{
public:
    SvgDrawing() = default;
    // A null drawing, and one log line for each file, when the file can't be an icon: it isn't whole, isn't
    // SVG, is of absurd size or needs other files.
    explicit SvgDrawing(const QString& path);
    // The same of a file's content, without a log line.
    static SvgDrawing fromText(const QByteArray& text);

    bool isNull() const { return m_text.isEmpty(); }
    QSize size() const { return m_size; }
    // In the order in which they appear.
    QStringList styleClasses() const { return m_classes; }
    // As large as fits into the size with the drawing's proportions.
    QImage painted(const QSize& size, const SvgStyle& style) const;

private:
    // What is wrong with the file; empty when it is an icon.
    QString read(const QString& path);
    QString take(const QByteArray& text);
    QByteArray textInStyle(const SvgStyle& style) const;

    QByteArray m_text;
    QSize m_size;
    QStringList m_classes;
};
