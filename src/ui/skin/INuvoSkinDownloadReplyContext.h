#pragma once

// A running download of a skin. Owned by the download manager until it calls release().
class INuvoSkinDownloadReplyContext
{
public:
    virtual void cancel() = 0;
    // Returns the last percentage that was reported.
    virtual int progress() = 0;
    virtual void release() = 0;

protected:
    ~INuvoSkinDownloadReplyContext() = default;
};
