#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QPixmap>

class QDataStream;
class QIconEngine;

// Returns whether the icon has an image. An icon whose files are missing isn't null.
CORVANE_PART_EXPORT bool hasPicture(const QIcon& icon);

// Returns the icon in exactly that size in pixels, for pages, files and cursors. QIcon returns a larger image
// on scaled screens. The icon doesn't store the image.
CORVANE_PART_EXPORT QPixmap iconPixels(const QIcon& icon, const QSize& pixels,
                                       QIcon::Mode mode = QIcon::Normal);

// Writes an icon of the library to a stream as Qt's own icon with the same look, for example when the user
// drags a row. Every program can read that. Call from QIconEngine::write(), before which Qt has written the
// engine's key. Returns false if the stream doesn't allow it. The icon is then null for the reader.
bool writeAsPixmaps(QDataStream& out, const QIconEngine& engine);
