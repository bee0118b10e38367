/*
 * Feeds handmade files to the picture readers and checks that they return a null image for
 * contents that name other files or would need too much memory or time. The helpers build PNG,
 * JPEG and ICO files as bytes, and the tests nest them or add chunks and scans. Harmless files of
 * similar form must still be read, so a reader that refuses everything fails too.
 */
#include "ui/draw/ReadPicture.h"
#include "platform/krt/checksum.h"

#include <gtest/gtest.h>

#include <QBuffer>
#include <QImageWriter>

#include <string>
#include <vector>

namespace {

QByteArray pngOf(int side)
{
    // With one bit per pixel and a single colour, even 10000 x 10000 pixels fit into less than
    // 100000 bytes.
    QImage picture(side, side, QImage::Format_Mono);
    picture.fill(0);
    QByteArray png;
    QBuffer buffer(&png);
    picture.save(&buffer, "PNG");
    return png;
}

QByteArray jpegOf(int side)
{
    QImage picture(side, side, QImage::Format_Grayscale8);
    picture.fill(9);
    QBuffer jpeg;
    QImageWriter writer(&jpeg, "jpeg");
    writer.setProgressiveScanWrite(true);
    jpeg.open(QIODevice::WriteOnly);
    writer.write(picture);
    return jpeg.data();
}

// Returns an ICO file that contains the PNG file as its only image.
QByteArray icoOf(const QByteArray& png)
{
    QByteArray ico;
    QDataStream stream(&ico, QIODevice::WriteOnly);
    stream.setByteOrder(QDataStream::LittleEndian);
    // The picture begins at byte 22, after 6 bytes of header and a directory entry of 16.
    stream << quint16(0) << quint16(1) << quint16(1) << quint32(0) << quint16(1) << quint16(32)
           << quint32(png.size()) << quint32(22);
    return ico + png;
}

// Returns a chunk of a PNG file.
QByteArray chunkOf(const char* type, const QByteArray& data)
{
    const QByteArray content = type + data;
    QByteArray chunk;
    QDataStream stream(&chunk, QIODevice::WriteOnly);
    // The length counts the data alone, while the checksum covers the type as well. PNG needs the
    // big-endian order that QDataStream has by default.
    stream << quint32(data.size());
    stream.writeRawData(content.constData(), content.size());
    stream << krt::checksum::checksum32_safe(content.constData(), content.size());
    return chunk;
}

} // namespace

TEST(ReadPicture, DrawingsThatNameFilesArentRead)
{
    const QByteArray start = "<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'>";
    EXPECT_FALSE(readPicture(start + "<rect width='9' height='9'/></svg>").isNull());
    // The prefixes xlink and x aren't declared in these drawings, which have to be refused all the
    // same.
    for (const QByteArray& part :
         {QByteArray("<image href='/a.png'/>"), QByteArray("<image xlink:href='/a.png'/>"),
          QByteArray("<g x:y=''><image xlink:href='/a.png'/></g>")})
        EXPECT_TRUE(readPicture(start + part + "</svg>").isNull()) << part.constData();
}

TEST(ReadPicture, SmallFilesDontUnfoldToHugePictures)
{
    const QByteArray small = pngOf(16);
    const QByteArray large = pngOf(6000);
    const QByteArray huge = pngOf(10000);
    EXPECT_LT(huge.size(), 100'000);
    EXPECT_EQ(readPicture(small).width(), 16);
    EXPECT_EQ(readPicture(icoOf(small)).width(), 16);
    for (const QByteArray& contents :
         {huge, icoOf(huge), icoOf(large + large),
          QByteArray("<svg xmlns='http://www.w3.org/2000/svg' width='9999' height='9999'/>")})
        EXPECT_TRUE(readPicture(contents).isNull()) << contents.left(20).constData();
    const QByteArray scans = jpegOf(2000);
    ASSERT_FALSE(readPicture(scans).isNull());
    // This is the last scan without the end marker, which chopped(2) removes, so that copies of it
    // can be strung together.
    const QByteArray scan = scans.mid(scans.lastIndexOf("\xFF\xDA")).chopped(2);
    EXPECT_TRUE(readPicture(scans.chopped(2) + scan.repeated(9999) + "\xFF\xD9").isNull());
    // These bytes look like starts of scans but come after the end marker, so they mustn't count.
    const QByteArray film = QByteArray("\xFF\xDA\x80").repeated(999);
    EXPECT_FALSE(readPicture(scans + film).isNull()) << "a phone's photo with a film behind it";
    // Painting this in full would fill 5000 x 16 million pixels, so only a reduced picture is
    // expected.
    const QByteArray slow = "<svg xmlns='http://www.w3.org/2000/svg' width='4000' height='4000'>" +
                            QByteArray("<rect width='4000' height='4000'/>").repeated(5000) + "</svg>";
    EXPECT_LT(readPicture(slow).width(), 400);
    EXPECT_EQ(readPicture(slow).pixelColor(9, 9), Qt::black);
    EXPECT_TRUE(readBitmap(slow).isNull());
}

TEST(ReadPicture, CutOffFilesDontShowTheProgramsMemory)
{
    QImage white(16, 16, QImage::Format_RGB32);
    white.fill(Qt::white);
    QBuffer bmp;
    ASSERT_TRUE(white.save(&bmp, "BMP"));
    EXPECT_EQ(readBitmap(bmp.data()).pixelColor(9, 9), Qt::white);
    // Freed memory of the size that the image needs.
    std::vector<std::string>(50, std::string(white.sizeInBytes(), 'x')).clear();
    // The 60 bytes hold 54 of headers and 6 of pixels. BMP rows are stored from the bottom up, so
    // row 9 is missing and has to be black instead of showing the freed 'x' bytes.
    EXPECT_EQ(readBitmap(bmp.data().left(60)).pixelColor(9, 9), Qt::black);
}

TEST(ReadPicture, PngFilesDontUnfoldToHugeTexts)
{
    constexpr int HeaderSize = 8 + 25;
    const QByteArray text("a\0\0", 3);
    // Each text unpacks to 7.9 million bytes, which makes 316 million for all 40. The 4 bytes that
    // qCompress puts in front of the zlib data have no place in a PNG.
    const QByteArray texts =
        chunkOf("zTXt", text + qCompress(QByteArray(7'900'000, 'x')).mid(4)).repeated(40);
    const QByteArray png = pngOf(16).insert(HeaderSize, texts);
    // The extra chunk puts a 1 and a 1 at bytes 16 to 23, where width and height are when the
    // header chunk comes first.
    const QByteArray hidden = pngOf(10'000).insert(8, chunkOf("prIv", QByteArray("\0\0\0\1\0\0\0\1", 8)));
    const QByteArray svg = "<svg xmlns='http://www.w3.org/2000/svg' "
                           "xmlns:xlink='http://www.w3.org/1999/xlink' width='16' height='16'><image "
                           "width='16' height='16' xlink:href='data:image/png;base64,";
    for (const QByteArray& contents : {png, icoOf(png), svg + png.toBase64() + "'/></svg>"}) {
        const QImage picture = readPicture(contents);
        EXPECT_EQ(picture.width(), 16);
        EXPECT_EQ(picture.pixelColor(9, 9), Qt::black);
    }
    EXPECT_TRUE(readPicture(icoOf(hidden)).isNull());
    // Hiding the texts of the inner image would change the outer one.
    const QByteArray outer = pngOf(16).insert(HeaderSize, chunkOf("prIv", png));
    EXPECT_TRUE(readPicture(icoOf(outer)).isNull());
    for (QByteArray contents : {png, icoOf(png)}) {
        EXPECT_GT(prepareBitmap(contents), 0);
        EXPECT_FALSE(contents.contains("zTXt")) << "Qt would unpack them";
    }
}
