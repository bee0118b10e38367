#pragma once

#include "platform/Export.h"

#include <QString>

#include <memory>

// Provides SVG data in memory as files while such an object exists. Their paths begin with "memsvg:". GUI
// thread only.
class CORVANE_EXPORT KMemoryFileEngineHandler
{
public:
    KMemoryFileEngineHandler();
    ~KMemoryFileEngineHandler();

    // Returns the path of the data. The same data always has the same path.
    QString addData(const QByteArray& data);

    static bool isMemoryPath(const QString& path);

private:
    class Private;
    const std::shared_ptr<Private> d;
};
