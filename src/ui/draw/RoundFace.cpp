/*
 * Paints a bordered round rectangle from four cached corner pictures and plain fills between them.
 * draw() checks the painter's transform and settles the pixel ratio, drawFromCorners() places the
 * parts, and cornersOf() looks up the picture or has paint() make it. The cache is shared by all
 * faces. drawFromCorners() refuses a rectangle before it paints anything, so the caller can then
 * draw the whole shape.
 */
#include "ui/draw/RoundFace.h"

#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/WholePixels.h"
#include "ui/draw/kuiopt.h"

#include <QPainter>

#include <array>
#include <map>

namespace {

constexpr int MaximumOfPictures = 200;

using Key = std::array<quint32, 7>;

bool isWhole(double value)
{
    return value == int(value);
}

} // namespace

bool RoundFace::draw(QPainter* painter, const QRect& rect) const
{
    const QTransform device = painter->deviceTransform();
    const double scale = device.m11();
    if (device.type() > QTransform::TxScale || scale != device.m22() || scale < 1 ||
        painter->compositionMode() != QPainter::CompositionMode_SourceOver)
        return false;
    // At a whole scale the offset must be whole too, or the copied pixels would fall between those
    // of the device.
    if (isWhole(scale))
        return isWhole(device.dx()) && isWhole(device.dy()) && drawFromCorners(painter, rect, int(scale));

    const WholePixels pixels(painter, rect);
    RoundFace face = *this;
    face.radius = pixels.radius(radius);
    face.borderWidth = pixels.line(borderWidth);
    return face.drawFromCorners(painter, pixels.rect(), 1);
}

bool RoundFace::drawFromCorners(QPainter* painter, const QRect& rect, int ratio) const
{
    // A corner has to hold the larger of radius and border. With radius 6 and border 1, a
    // rectangle 100 wide gets corners of 6 and 88 pixels between them; a width of 12 still works,
    // with nothing between them.
    const int corner = qMax(radius, borderWidth);
    if (corner < 1 || rect.width() < 2 * corner || rect.height() < 2 * corner)
        return false;

    const QImage corners = cornersOf(2 * corner, ratio);
    const int right = rect.right() + 1 - corner;
    const int bottom = rect.bottom() + 1 - corner;
    const int size = corner * ratio;
    // Source rectangles count the picture's real pixels, target points count logical ones.
    painter->drawImage(rect.topLeft(), corners, QRect(0, 0, size, size));
    painter->drawImage(QPoint(right, rect.top()), corners, QRect(size, 0, size, size));
    painter->drawImage(QPoint(rect.left(), bottom), corners, QRect(0, size, size, size));
    painter->drawImage(QPoint(right, bottom), corners, QRect(size, size, size, size));

    const bool isSmooth = painter->testRenderHint(QPainter::Antialiasing);
    painter->setRenderHint(QPainter::Antialiasing, false); // whole pixels need none, and it is slow
    const int width = right - rect.left() - corner;
    const int height = bottom - rect.top() - corner;
    const int left = rect.left() + corner;
    const int top = rect.top() + corner;
    const int inside = corner - borderWidth;
    if (borderWidth > 0) {
        painter->fillRect(left, rect.top(), width, borderWidth, border);
        painter->fillRect(left, rect.bottom() + 1 - borderWidth, width, borderWidth, border);
        painter->fillRect(rect.left(), top, borderWidth, height, border);
        painter->fillRect(rect.right() + 1 - borderWidth, top, borderWidth, height, border);
    }
    painter->fillRect(left, top - inside, width, inside, background);
    painter->fillRect(left, bottom, width, inside, background);
    painter->fillRect(rect.left() + borderWidth, top, rect.width() - 2 * borderWidth, height, background);
    painter->setRenderHint(QPainter::Antialiasing, isSmooth);
    return true;
}

QImage RoundFace::cornersOf(int size, int ratio) const
{
    static std::map<Key, QImage> pictures;
    // The size is missing from the key because it follows from radius and border width. A new
    // field that changes what paint() draws must be added here.
    const Key key{quint32(radius), quint32(roundFlags), quint32(renderHints), quint32(borderWidth),
                  border.rgba(),   background.rgba(),   quint32(ratio)};
    const auto known = pictures.find(key);
    if (known != pictures.end())
        return known->second;

    QImage picture(QSize(size, size) * ratio, QImage::Format_ARGB32_Premultiplied);
    picture.setDevicePixelRatio(ratio);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    paint(&painter, QRect(0, 0, size, size));
    painter.end();
    // Empties the whole cache when it is full. Pictures already handed out stay intact, because
    // QImage shares its data by reference count.
    if (pictures.size() >= MaximumOfPictures)
        pictures.clear();
    pictures.emplace(key, picture);
    return picture;
}

void RoundFace::paint(QPainter* painter, const QRect& rect) const
{
    painter->setRenderHints(QPainter::RenderHints(renderHints));
    // Fills the whole shape with the border colour and then covers its inside. The inner radius is
    // smaller by the border width to keep both arcs concentric: 6 and 1 give 5.
    painter->fillPath(KDrawHelper::getBoundPath(rect, radius, roundFlags), border);
    const QRect inside = kuiopt::shrunk(rect, borderWidth);
    if (inside.isValid())
        painter->fillPath(KDrawHelper::getBoundPath(inside, qMax(0, radius - borderWidth), roundFlags),
                          background);
}
