#pragma once

#include <QByteArray>

enum class PictureKind { None, Svg, Bitmap };

// What a file from elsewhere holds, whatever it is called. None for anything that can't be shown as an icon,
// such as the page that a network's gate sends in place of a picture.
PictureKind pictureKind(const QByteArray& content);
