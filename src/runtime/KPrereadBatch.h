#pragma once

#include "platform/Export.h"

#include <QString>

#include <map>
#include <memory>
#include <vector>

class QFile;

// Brings parts of files into the system's file cache: all are asked for before the first one is waited for.
// What is read is thrown away.
class CORVANE_EXPORT KPrereadBatch
{
public:
    KPrereadBatch();
    ~KPrereadBatch();

    // Queues the bytes from first up to, but without, end. Returns the number of requests that this makes.
    int addRange(const QString& path, qint64 first, qint64 end);
    // Starts what is queued; returns how many requests it started.
    int issueAll();
    // False when something that was started couldn't be read.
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
