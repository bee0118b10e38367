#pragma once

// One running download of a skin. The download manager owns it until release.
class INuvoSkinDownloadReplyContext
{
public:
    virtual void cancel() = 0;
    // The last percentage that was told.
    virtual int progress() = 0;
    virtual void release() = 0;

protected:
    ~INuvoSkinDownloadReplyContext() = default;
};
