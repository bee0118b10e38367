#include "servers/Servers.h"

#include <QCryptographicHash>

#include <algorithm>

namespace servers {

namespace {

constexpr qint64 LargestFile = 1 << 30;

// Returns the same bytes each time. They don't repeat soon, so that a test notices a piece in the wrong
// place.
QByteArray fileOfSize(qint64 size)
{
    QByteArray bytes(int(size), Qt::Uninitialized);
    quint32 state = 1;
    std::generate(bytes.begin(), bytes.end(), [&state] {
        state = state * 1664525 + 1013904223;
        return char(state >> 24);
    });
    return bytes;
}

Answer file(const Request& request)
{
    bool isNumber = false;
    const QString name = request.path.section('/', -1);
    const qint64 size = name.section('.', 0, 0).toLongLong(&isNumber);
    if (!isNumber || size < 0 || size > LargestFile)
        return {404, "The name of a file here is its size in bytes, such as 1000000.bin.\n"};

    if (name.endsWith(".md5"))
        return {200, QCryptographicHash::hash(fileOfSize(size), QCryptographicHash::Md5).toHex()};
    Answer answer;
    answer.body = fileOfSize(size);
    answer.type = "application/octet-stream";
    answer.headers = {{"Accept-Ranges", "bytes"},
                      {"ETag", "\"" + QByteArray::number(size) + "\""},
                      {"Last-Modified", "Tue, 02 Jan 2024 03:04:05 GMT"}};
    answer.bytesPerSecond = request.query.queryItemValue("speed").toLongLong();
    return answer;
}

} // namespace

void addFileServer(Servers& servers)
{
    servers.on("GET", "/files/",
               "A file of any size: 1000000.bin, its digest: 1000000.bin.md5; ?speed=100000 slows it down",
               file);
}

} // namespace servers
