#pragma once

#include "platform/Export.h"

// The parts of a company's cloud disk that the file dialog offers as places.
class IFileDialogCloudDisk
{
public:
    virtual ~IFileDialogCloudDisk() = default;

    virtual bool isEntryEnabled() = 0;
    virtual bool hasGroupSpace() = 0;
    virtual bool hasReceivedShares() = 0;
};

// Describes the cloud of a program's own page to the file dialog. Owned by the page.
class CORVANE_EXPORT IPluginExControlBase
{
public:
    virtual ~IPluginExControlBase() = default;

    // Returns the cloud disk, or null if there is none.
    virtual IFileDialogCloudDisk* cloudDisk() = 0;
    // Returns whether the dialog ignores the place that the user chose last.
    virtual bool keepsNoLastRecord() = 0;
};
