#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QPixmap>

class QDataStream;
class QIconEngine;
class QImage;

// Returns whether the icon has an image. An icon whose files are missing isn't null.
CORVANE_PART_EXPORT bool hasPicture(const QIcon& icon);

// Returns the icon in exactly the size `pixels`, for pages, files and cursors. QIcon returns a larger image
// on scaled screens. The icon doesn't store the image.
CORVANE_PART_EXPORT QPixmap iconPixels(const QIcon& icon, const QSize& pixels,
                                       QIcon::Mode mode = QIcon::Normal);

// Returns the image as a PNG file, or an empty array for a null image.
CORVANE_PART_EXPORT QByteArray toPng(const QImage& picture);

// Writes an icon of the library to a stream in the format of Qt's own icons, which every program can read,
// for example when the user drags a row. Call from QIconEngine::write(). Qt has already written the engine's
// key then, which this function replaces. If the stream doesn't allow that, returns false, and the reader
// gets a null icon.
bool writeAsPixmaps(QDataStream& out, const QIconEngine& engine);
