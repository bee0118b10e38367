#include "ui/draw/ReadPicture.h"

#include <gtest/gtest.h>

#include <QBuffer>

namespace {

QByteArray pngOf(int side)
{
    QImage picture(side, side, QImage::Format_Mono);
    picture.fill(0);
    QByteArray png;
    QBuffer buffer(&png);
    picture.save(&buffer, "PNG");
    return png;
}

// Returns an ICO file that contains the PNG file as its only image.
QByteArray icoOf(const QByteArray& png)
{
    QByteArray ico;
    QDataStream stream(&ico, QIODevice::WriteOnly);
    stream.setByteOrder(QDataStream::LittleEndian);
    stream << quint16(0) << quint16(1) << quint16(1) << quint32(0) << quint16(1) << quint16(32)
           << quint32(png.size()) << quint32(22);
    return ico + png;
}

} // namespace

TEST(ReadPicture, DrawingsThatNameFilesArentRead)
{
    const QByteArray start = "<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'>";
    EXPECT_FALSE(readPicture(start + "<rect width='9' height='9'/></svg>").isNull());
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
}
