#pragma once

#include "platform/Export.h"

#include <QString>

#include <map>
#include <memory>
#include <vector>

class QFile;

// Reads parts of files into the system's file cache. Starts all requests before it waits for the first one.
// Discards what was read.
class CORVANE_EXPORT KPrereadBatch
{
public:
    KPrereadBatch();
    ~KPrereadBatch();

    // Queues the bytes from `first` up to `end`, which isn't included. Returns the number of requests for
    // them.
    int addRange(const QString& path, qint64 first, qint64 end);
    // Starts the queued requests and returns their number.
    int issueAll();
    // Waits for all requests. Returns false if one of them has failed.
    bool waitAll();

private:
    struct Request
    {
        QFile* file;
        qint64 offset;
        qint64 length;
    };

    std::map<QString, std::unique_ptr<QFile>> m_files;
    std::vector<Request> m_queued;
    std::vector<Request> m_started;
};
