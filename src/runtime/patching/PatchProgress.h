#pragma once

#include <QString>

#include <functional>

namespace patching {

// The progress of an update, for displaying it.
struct PatchProgress
{
    // The progress of the whole update in percent, or -1 if it is unchanged.
    qint32 percent = -1;
    // 0 when a step begins, 100 when it ends, and the current file's progress in percent in between. -1 when
    // an installation begins.
    qint32 status = 0;
    // The current file or the name of the step.
    QString text;
};

// Called on the thread that runs the update.
using PatchProgressCallback = std::function<void(const PatchProgress* progress)>;

} // namespace patching
