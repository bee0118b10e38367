#pragma once

#include "platform/Export.h"

#include <QImage>

#include <atomic>

class KSharedMemory;

// The image that frosted glass shows. Call these functions on a thread that may wait.
namespace gaussianblur {

// Turns a wallpaper into frosted glass: a small, light, nearly grey image without details.
CORVANE_TEST_EXPORT void frost(QImage& image);

// Returns the blurred wallpaper from the memory that the suite's programs share. Creates it if necessary. If
// the wallpaper has changed, set isStale, and changeTime to the time of that change, in milliseconds since
// 1970. Returns a null image if there is no wallpaper or isStopping becomes true.
QImage blurredWallpaper(KSharedMemory& memory, bool isStale, qint64 changeTime,
                        const std::atomic<bool>& isStopping);
// Returns the last blurred wallpaper of an earlier run, or a plain image.
QImage earlierWallpaper();

} // namespace gaussianblur
