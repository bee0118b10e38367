#pragma once

#include <QByteArray>
#include <QColor>
#include <QHash>
#include <QImage>
#include <QSize>
#include <QStringList>

// The colour and opacity of a style class. Values that aren't set are those of the drawing.
struct SvgClassStyle
{
    QColor fill;
    double opacity = -1;

    bool operator==(const SvgClassStyle& other) const
    {
        return fill == other.fill && opacity == other.opacity;
    }
};

// The styles of a drawing, keyed by class name.
using SvgStyle = QHash<QString, SvgClassStyle>;

// An SVG file of an icon. Stores its text, so that it can be painted in other colours without reading the
// file again.
class SvgDrawing
{
public:
    SvgDrawing() = default;
    // Reads the file. The drawing is null if the file is damaged, isn't SVG, has an absurd size or needs
    // other files. This is logged in one line.
    explicit SvgDrawing(const QString& path);
    // Reads the drawing from a file's content, without a log line.
    static SvgDrawing fromText(const QByteArray& text);

    bool isNull() const { return m_text.isEmpty(); }
    QSize size() const { return m_size; }
    // Returns how long painting takes, as the number of simple shapes.
    int work() const { return m_work; }
    // Returns the style classes in the order of the drawing.
    QStringList styleClasses() const { return m_classes; }
    // Returns the image in the largest size that fits into `size` with the drawing's proportions.
    QImage painted(const QSize& size, const SvgStyle& style) const;

private:
    // Reads the file. Returns a description of the problem, or an empty string.
    QString read(const QString& path);
    QString take(const QByteArray& text);

    QByteArray m_text;
    QSize m_size;
    int m_work = 0;
    QStringList m_classes;
};
