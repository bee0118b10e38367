#pragma once

#include <QString>

#include <functional>

namespace patching {

// One report of an update to whoever shows it.
struct PatchProgress
{
    // Of the whole update; -1 when the report doesn't tell.
    qint32 percent = -1;
    // 0 when a step begins, 100 when it ends, in between how far one file is; -1 opens an installation.
    qint32 status = 0;
    // The file concerned or the name of the step.
    QString text;
};

// Called on the thread that applies the update.
using PatchProgressCallback = std::function<void(const PatchProgress* progress)>;

} // namespace patching
