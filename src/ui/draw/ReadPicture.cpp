#include "ui/draw/ReadPicture.h"

#include <QBuffer>
#include <QImageReader>
#include <QXmlStreamReader>
#include <QtEndian>

namespace {

constexpr qint64 MostPixels = 64 * 1024 * 1024;

// Returns whether an SVG image refers to files, such as other images and style sheets, which Qt would read
// from anywhere.
bool namesFiles(const QByteArray& format, const QByteArray& contents)
{
    if (!format.startsWith("svg"))
        return false;
    QXmlStreamReader svg(contents);
    // Like Qt, accepts prefixes that haven't been declared.
    svg.setNamespaceProcessing(false);
    while (!svg.atEnd()) {
        const QXmlStreamReader::TokenType token = svg.readNext();
        if (token == QXmlStreamReader::ProcessingInstruction ||
            (token == QXmlStreamReader::StartElement && svg.name() == QLatin1String("image")))
            return true;
    }
    return svg.hasError() || format == "svgz";
}

// Returns whether an ICO file contains a huge image. Its parts can be PNG files, which state their size at
// the beginning.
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
    // Checked first, because reading the size of an SVG image already reads the whole image.
    const QByteArray format = reader.format();
    if (namesFiles(format, contents) || holdsHugePictures(format, contents))
        return {};
    const QSize size = reader.size();
    return qint64(size.width()) * size.height() <= MostPixels ? reader.read() : QImage();
}
