#pragma once

#include "platform/Export.h"

#include <QString>

#include <memory>

// Lets every reader of files open SVG data that is held in memory, for as long as such an object lives. The
// paths begin with "memsvg:". For the GUI thread only.
class CORVANE_EXPORT KMemoryFileEngineHandler
{
public:
    KMemoryFileEngineHandler();
    ~KMemoryFileEngineHandler();

    // The path of the data; the same data has the same path.
    QString addData(const QByteArray& data);

    static bool isMemoryPath(const QString& path);

private:
    class Private;
    const std::shared_ptr<Private> d;
};
