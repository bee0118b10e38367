#include "ui/icons/PictureKind.h"

#include "ui/icons/SvgDrawing.h"

#include <QBuffer>
#include <QImageReader>

namespace {

constexpr int MaximumSide = 4096;

}

PictureKind pictureKind(const QByteArray& content)
{
    if (!SvgDrawing::fromText(content).isNull())
        return PictureKind::Svg;
    QBuffer buffer;
    buffer.setData(content);
    QImageReader reader(&buffer);
    // Drawings that were rejected above aren't read as bitmaps. The size is checked because a few bytes can
    // claim to be an image that fills the memory.
    const QSize size = reader.size();
    if (reader.format().startsWith("svg") || size.width() > MaximumSide || size.height() > MaximumSide)
        return PictureKind::None;
    return reader.read().isNull() ? PictureKind::None : PictureKind::Bitmap;
}
