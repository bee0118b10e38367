#include "ui/draw/ReadPicture.h"

#include <QBuffer>
#include <QImageReader>
#include <QXmlStreamReader>
#include <QtEndian>

namespace {

constexpr qint64 MostPixels = 64 * 1024 * 1024;

// SVG pictures may name others, and style sheets, which would be read from wherever they are.
bool namesFiles(const QByteArray& format, const QByteArray& contents)
{
    if (!format.startsWith("svg"))
        return false;
    QXmlStreamReader svg(contents);
    // As Qt reads them: a prefix that nobody has declared is no error.
    svg.setNamespaceProcessing(false);
    while (!svg.atEnd()) {
        const QXmlStreamReader::TokenType token = svg.readNext();
        if (token == QXmlStreamReader::ProcessingInstruction ||
            (token == QXmlStreamReader::StartElement && svg.name() == QLatin1String("image")))
            return true;
    }
    return svg.hasError() || format == "svgz";
}

// The parts of an ICO file can be whole PNG files, which say at their beginning how large they are.
bool holdsHugePictures(const QByteArray& format, const QByteArray& contents)
{
    constexpr int WidthPlace = 16;
    constexpr int HeightPlace = 20;
    double pixels = 0;
    for (int at = 0; format == "ico" && (at = contents.indexOf("\x89PNG", at)) >= 0; ++at) {
        const char* const picture = contents.constData() + at;
        if (contents.size() - at >= HeightPlace + 4)
            pixels += double(qFromBigEndian<quint32>(picture + WidthPlace)) *
                      qFromBigEndian<quint32>(picture + HeightPlace);
    }
    return pixels > MostPixels;
}

} // namespace

QImage readPicture(QByteArray contents)
{
    QBuffer buffer(&contents);
    QImageReader reader(&buffer);
    // Already the size of an SVG picture takes reading all of it.
    const QByteArray format = reader.format();
    if (namesFiles(format, contents) || holdsHugePictures(format, contents))
        return {};
    const QSize size = reader.size();
    return qint64(size.width()) * size.height() <= MostPixels ? reader.read() : QImage();
}
