#pragma once

// What a company's cloud disk offers.
class IFileDialogCloudDisk
{
public:
    virtual ~IFileDialogCloudDisk() = default;

    virtual bool isEntryEnabled() = 0;
    virtual bool hasGroupSpace() = 0;
    virtual bool hasReceivedShares() = 0;
};

// A program's own cloud page brings it along: what the file dialog has to know of that cloud. The page owns
// it.
class IPluginExControlBase
{
public:
    virtual ~IPluginExControlBase() = default;

    // Null without one.
    virtual IFileDialogCloudDisk* cloudDisk() = 0;
    // The dialog never starts where the person chose something last.
    virtual bool keepsNoLastRecord() = 0;
};
