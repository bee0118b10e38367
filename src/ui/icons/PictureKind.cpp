/*
 * Sorts content into drawing, bitmap or neither, trying SVG first, and drops bitmaps with a side
 * above the limit.
 */
#include "ui/icons/PictureKind.h"

#include "ui/draw/ReadPicture.h"
#include "ui/icons/SvgDrawing.h"

namespace {

constexpr int MaximumSide = 4096;

}

PictureKind pictureKind(const QByteArray& content)
{
    if (!SvgDrawing::fromText(content).isNull())
        return PictureKind::Svg;
    return iconBitmap(content).isNull() ? PictureKind::None : PictureKind::Bitmap;
}

QImage iconBitmap(const QByteArray& content)
{
    const QImage bitmap = readBitmap(content);
    // A null image has size 0, so it passes the limit and stays null.
    return qMax(bitmap.width(), bitmap.height()) <= MaximumSide ? bitmap : QImage();
}
