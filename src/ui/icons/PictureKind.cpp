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
    const QImage bitmap = readBitmap(content);
    const bool isUsable = !bitmap.isNull() && qMax(bitmap.width(), bitmap.height()) <= MaximumSide;
    return isUsable ? PictureKind::Bitmap : PictureKind::None;
}
