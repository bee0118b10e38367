#pragma once

#include "platform/Export.h"
#include "platform/download/KDownloadParams.h"

#include <memory>

using TASKID = quint64;

// Creates transfers. Each process has one object. Thread-safe.
class CORVANE_EXPORT KDownloadMgr
{
public:
    static KDownloadMgr* defaultInstance();

    // Creates a transfer and returns its ID. Attach a KDownloadTask to the ID to run it.
    TASKID createTask(const KDownloadParams& params);

private:
    friend class KDownloadTask;
    KDownloadMgr();
    ~KDownloadMgr();
    KDownloadParams take(TASKID id, bool* isKnown);

    struct Private;
    const std::unique_ptr<Private> d;
};
