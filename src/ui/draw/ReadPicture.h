#pragma once

#include "platform/Export.h"

#include <QImage>

// Reads an image from a web page, server or text. Returns a null image if the image refers to files of this
// computer, or if reading it would take too much memory or time.
CORVANE_PART_EXPORT QImage readPicture(const QByteArray& contents);
// Reads an image like readPicture(). Returns a null image for an SVG drawing.
CORVANE_PART_EXPORT QImage readBitmap(QByteArray contents);
