#pragma once

#include "platform/Export.h"

#include <QImage>

constexpr qint64 UsualMostPixels = 64 * 1024 * 1024;

// Reads an image from a web page, server or text. Returns a null image if the image refers to files of this
// computer, or if reading it would take too much memory or time.
CORVANE_PART_EXPORT QImage readPicture(const QByteArray& contents);
// Reads an image like readPicture(). Returns a null image for an SVG drawing.
CORVANE_PART_EXPORT QImage readBitmap(QByteArray contents, qint64 mostPixels = UsualMostPixels);
// Prepares a bitmap for Qt: hides texts that Qt would unpack, however long they are. Returns the number of
// pixels that Qt has to read, or 0 if the file is no bitmap. Call this before Qt reads a bitmap from outside.
CORVANE_PART_EXPORT double prepareBitmap(QByteArray& contents);
