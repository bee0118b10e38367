#pragma once

#include "platform/Export.h"
#include "platform/download/KDownloadParams.h"

#include <memory>

using TASKID = quint64;

// Makes transfers. There is one for the process; it may be used from any thread.
class CORVANE_EXPORT KDownloadMgr
{
public:
    static KDownloadMgr* defaultInstance();

    // A KDownloadTask that is attached to the number runs the transfer.
    TASKID createTask(const KDownloadParams& params);

private:
    friend class KDownloadTask;
    KDownloadMgr();
    ~KDownloadMgr();
    KDownloadParams take(TASKID id, bool* isKnown);

    struct Private;
    const std::unique_ptr<Private> d;
};
