#include "ui/draw/ReadPicture.h"

#include "ui/icons/SvgDrawing.h"

#include <QBuffer>
#include <QImageReader>
#include <QtEndian>

#include <cmath>

namespace {

constexpr int UsualScans = 12; // of a JPEG image that becomes sharper while it is loaded
// The number of pixels that the shapes of a drawing can cover in a quarter of a second.
constexpr double MostSvgPixels = 250'000'000;

// Returns whether an ICO file contains a huge image. Its parts can be PNG files, which state their size at
// the beginning.
bool holdsHugePictures(const QByteArray& format, const QByteArray& contents, qint64 mostPixels)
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
    return pixels > mostPixels;
}

} // namespace

QImage readPicture(const QByteArray& contents, qint64 mostPixels)
{
    const SvgDrawing drawing = SvgDrawing::fromText(contents);
    if (drawing.isNull())
        return readBitmap(contents, mostPixels);
    // Paints a drawing that would take too long in a smaller size.
    const QSize size = drawing.size();
    const double work = double(drawing.work()) * size.width() * size.height();
    return drawing.painted(size / std::max(1.0, std::sqrt(work / MostSvgPixels)), SvgStyle());
}

QImage readBitmap(QByteArray contents, qint64 mostPixels)
{
    QBuffer buffer(&contents);
    QImageReader reader(&buffer);
    // Checked first, because reading the size of an SVG image already reads the whole image.
    const QByteArray format = reader.format();
    if (format.startsWith("svg") || holdsHugePictures(format, contents, mostPixels))
        return {};
    const QSize size = reader.size();
    // A JPEG file can contain the same image thousands of times in a few bytes.
    const qint64 scans = format == "jpeg" ? contents.count("\xFF\xDA") / UsualScans : 0;
    return qint64(size.width()) * size.height() * qMax<qint64>(scans, 1) <= mostPixels ? reader.read()
                                                                                       : QImage();
}
