#include "runtime/KPrereadBatch.h"

#include "platform/ReadAhead.h"

#include <QFile>

#include <utility>

namespace {

constexpr qint64 LargestRequest = 10 * 1024 * 1024;
constexpr qint64 BufferSize = 256 * 1024;

} // namespace

KPrereadBatch::KPrereadBatch() = default;
KPrereadBatch::~KPrereadBatch() = default;

int KPrereadBatch::addRange(const QString& path, qint64 first, qint64 end)
{
    if (first < 0 || end <= first)
        return 0;
    std::unique_ptr<QFile>& file = m_files[path];
    if (!file)
        file = std::make_unique<QFile>(path);
    if (!file->isOpen() && !file->open(QIODevice::ReadOnly | QIODevice::Unbuffered))
        return 0;
    int count = 0;
    for (qint64 offset = first; offset < end; offset += LargestRequest, ++count)
        m_queued.push_back({file.get(), offset, qMin(LargestRequest, end - offset)});
    return count;
}

int KPrereadBatch::issueAll()
{
    const std::vector<Request> requests = std::exchange(m_queued, {});
    for (const Request& request : requests)
        platform::startReadAhead(request.file->handle(), request.offset, request.length);
    m_started.insert(m_started.end(), requests.begin(), requests.end());
    return int(requests.size());
}

bool KPrereadBatch::waitAll()
{
    bool isRead = true;
    std::vector<char> buffer(BufferSize);
    for (const Request& request : std::exchange(m_started, {})) {
        isRead &= request.file->seek(request.offset);
        // Reading waits for pages that are being loaded. The range can exceed the file.
        qint64 count = 1;
        for (qint64 left = request.length; left > 0 && count > 0; left -= count)
            count = request.file->read(buffer.data(), qMin(left, BufferSize));
        isRead &= count >= 0;
    }
    return isRead;
}
