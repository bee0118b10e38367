#pragma once

#include "platform/Export.h"

#include <QImage>

// Reads an image from a web page, server or text. Returns a null image if it refers to files of this
// computer, or needs too much memory or time, as a small file can.
CORVANE_PART_EXPORT QImage readPicture(const QByteArray& contents);
// Reads an image that isn't a drawing. Otherwise the same as readPicture().
CORVANE_PART_EXPORT QImage readBitmap(QByteArray contents);
