#pragma once

#include "runtime/threads/KAsyncTask.h"

// Reads in the background what a new SVG file says of itself, and notes it in the icon's record.
class KOnlineIconSvgSupportInfoTask : public corvane::KAsyncTask
{
    Q_OBJECT

public:
    KOnlineIconSvgSupportInfoTask(const QString& cacheKey, const QString& filePath);

    void doRun() override;

private:
    const QString m_cacheKey;
    const QString m_filePath;
};
