#pragma once

#include "runtime/patching/PatchProgress.h"
#include "runtime/patching/UpdateEntry.h"

// Turns an old version of a folder into a new one.
class CUpdateBinDiffPatchManager
{
public:
    virtual ~CUpdateBinDiffPatchManager() = default;

    virtual patching::PatchResult apply(const patching::PatchProgressCallback& progress, int diffMode) = 0;
};
