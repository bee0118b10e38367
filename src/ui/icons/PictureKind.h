#pragma once

#include <QImage>

enum class PictureKind { None, Svg, Bitmap };

// Returns the type of a downloaded file's content. Returns None if it can't be shown as an icon, such as the
// login page of a public network.
PictureKind pictureKind(const QByteArray& content);
// Returns the content as an image, or a null image if it is a drawing or can't be shown as an icon.
QImage iconBitmap(const QByteArray& content);
