#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QPixmap>

// Returns whether the icon has an image. An icon whose files are missing isn't null.
CORVANE_PART_EXPORT bool hasPicture(const QIcon& icon);

// Returns the icon in exactly that size in pixels, for pages, files and cursors. QIcon returns a larger image
// on scaled screens. The icon doesn't store the image.
CORVANE_PART_EXPORT QPixmap iconPixels(const QIcon& icon, const QSize& pixels,
                                       QIcon::Mode mode = QIcon::Normal);
