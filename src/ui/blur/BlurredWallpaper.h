#pragma once

#include "platform/Export.h"

#include <QImage>

#include <atomic>

class KSharedMemory;

// The picture that frosted glass shows. For a thread that may wait.
namespace gaussianblur {

// Small, light, nearly grey and without any detail.
CORVANE_TEST_EXPORT void frost(QImage& image);

// From the memory that the programs of the suite share, or made and put there. isStale says that the
// wallpaper has changed, at changeTime in milliseconds since 1970. Null when there is none, or once
// isStopping is set.
QImage blurredWallpaper(KSharedMemory& memory, bool isStale, qint64 changeTime,
                        const std::atomic<bool>& isStopping);
// The last one of an earlier run, or a plain one.
QImage earlierWallpaper();

} // namespace gaussianblur
