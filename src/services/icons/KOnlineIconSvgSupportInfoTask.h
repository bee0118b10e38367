#pragma once

#include "runtime/threads/KAsyncTask.h"

// Reads the properties of a new SVG file in the background and stores them in the icon's cache information.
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
