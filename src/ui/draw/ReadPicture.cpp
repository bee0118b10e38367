#include "ui/draw/ReadPicture.h"

#include "platform/krt/checksum.h"
#include "ui/icons/SvgDrawing.h"

#include <QBuffer>
#include <QElapsedTimer>
#include <QImageReader>
#include <QtEndian>

#include <cmath>
#include <cstring>
#include <limits>

namespace {

constexpr int MostPngs = 64;   // in an ICO file
constexpr int UsualScans = 12; // of a JPEG image that becomes sharper while it is loaded
// The number of pixels that the shapes of a drawing can cover in a quarter of a second.
constexpr double MostSvgPixels = 250'000'000;

// Hides the texts of the PNG image at start. Qt unpacks them, and a few kilobytes can contain gigabytes.
// Returns the number of the image's pixels, or infinity if its size isn't at the beginning. Sets end to the
// place behind the image.
double preparePng(QByteArray& contents, int start, qint64& end)
{
    constexpr int SignatureSize = 8;
    constexpr int ChunkExtra = 12; // the length and type before the data, and the checksum after it
    const auto number = [&](qint64 place) { return qFromBigEndian<quint32>(contents.constData() + place); };
    double pixels = std::numeric_limits<double>::infinity();
    const qint64 first = start + SignatureSize;
    qint64 next = 0;
    for (qint64 at = first; at + ChunkExtra <= contents.size(); at = next) {
        const qint64 length = number(at);
        next = at + ChunkExtra + length;
        if (next > contents.size())
            break;
        end = next;
        const QByteArray type = contents.mid(int(at) + 4, 4);
        if (at == first && type == "IHDR" && length >= 8)
            pixels = double(number(at + 8)) * number(at + 12);
        if (type == "IEND")
            break;
        if (type != "tEXt" && type != "zTXt" && type != "iTXt")
            continue;
        char* const chunk = contents.data() + at;
        std::memcpy(chunk + 4, "skIp", 4); // a type that no reader knows
        qToBigEndian(krt::checksum::checksum32_safe(chunk + 4, 4 + length), chunk + 8 + length);
    }
    return pixels;
}

// The content of a file that ends early if reading it takes too long. Behind the last pixel of a GIF image,
// its data can go on for gigapixels.
class TimedBuffer : public QBuffer
{
public:
    explicit TimedBuffer(QByteArray* contents)
        : QBuffer(contents)
    {
        open(ReadOnly);
        m_clock.start();
    }

protected:
    qint64 readData(char* data, qint64 size) override
    {
        constexpr int MostTime = 500; // in milliseconds
        return m_clock.hasExpired(MostTime) ? 0 : QBuffer::readData(data, size);
    }

private:
    QElapsedTimer m_clock;
};

} // namespace

QImage readPicture(const QByteArray& contents)
{
    const SvgDrawing drawing = SvgDrawing::fromText(contents);
    if (drawing.isNull())
        return readBitmap(contents);
    // Paints a drawing that would take too long in a smaller size.
    const QSize size = drawing.size();
    const double work = double(drawing.work()) * size.width() * size.height();
    return drawing.painted(size / std::max(1.0, std::sqrt(work / MostSvgPixels)), SvgStyle());
}

double prepareBitmap(QByteArray& contents)
{
    QBuffer buffer(&contents);
    const QByteArray format = QImageReader(&buffer).format();
    // Checked first, because reading the size of an SVG image already reads the whole image.
    if (format.isEmpty() || format.startsWith("svg"))
        return 0;
    // An ICO file can contain PNG images of other sizes than it states.
    constexpr char PngSignature[] = "\x89PNG\r\n\x1a\n";
    double pixels = 0;
    int count = 0;
    qint64 end = 0;
    for (int at = 0; (at = contents.indexOf(PngSignature, at)) >= 0; ++at) {
        if (format == "png" && at > 0)
            break;
        // Hiding the texts of an image inside another one would change the chunks of that one.
        if (at < end || ++count > MostPngs)
            return std::numeric_limits<double>::infinity();
        pixels += preparePng(contents, at, end);
    }
    // A JPEG file can contain the same image thousands of times in a few bytes. The zero is the first byte of
    // each scan's length. Without it, the films that some phones append to photos would count as scans, too.
    const int scans = format == "jpeg" ? contents.count(QByteArray("\xFF\xDA\0", 3)) / UsualScans : 0;
    const QSize size = QImageReader(&buffer).size();
    // The size is (-1, -1) if it isn't at the beginning. BMP files can have a negative height.
    const double stated = std::abs(double(size.width()) * size.height());
    return std::max(pixels, stated * std::max(scans, 1));
}

QImage readBitmap(QByteArray contents, qint64 mostPixels)
{
    const double pixels = prepareBitmap(contents);
    if (pixels <= 0 || pixels > mostPixels)
        return {};
    if (contents.startsWith("GIF")) {
        TimedBuffer buffer(&contents);
        return QImageReader(&buffer).read();
    }
    QBuffer buffer(&contents);
    QImageReader reader(&buffer);
    QImage picture;
    // In place of the pixels that a cut-off BMP file lacks, Qt would return memory of this program.
    if (reader.format() == "bmp") {
        const QSize size = reader.size();
        picture = QImage(size.width(), std::abs(size.height()), reader.imageFormat());
        picture.fill(0);
    }
    return reader.read(&picture) ? picture : QImage();
}
