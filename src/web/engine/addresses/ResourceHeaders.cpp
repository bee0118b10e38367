/*
 * Holds what handlers of local resources have in common: response headers, reading and skipping on
 * a QIODevice, and log lines.
 */
#include "web/engine/addresses/ResourceHeaders.h"

#include "runtime/KxLoggerLite.h"

#include <QIODevice>

JSApiHeaders localResourceHeaders(IJSApiCefRequest::ResourceType type)
{
    JSApiHeaders headers = {{"Access-Control-Allow-Origin", "*"}};
    // Media gets Accept-Ranges so that a player can request parts of the file, for example to
    // seek.
    if (type == IJSApiCefRequest::MainFrame || type == IJSApiCefRequest::SubFrame)
        headers.emplace("Is-Needs-Sign-Verify", "true");
    else if (type == IJSApiCefRequest::Media)
        headers.emplace("Accept-Ranges", "bytes");
    return headers;
}

int readResource(QIODevice* device, char* buffer, qint64 size, qint64* read, bool* isAtEnd)
{
    // A null device counts as a failed read. On failure, the output arguments stay unchanged.
    const qint64 count = device ? device->read(buffer, size) : -1;
    if (count < 0)
        return -2;
    *read = count;
    if (isAtEnd)
        *isAtEnd = device->atEnd();
    return 0;
}

int skipResource(QIODevice* device, qint64 count, qint64* skipped, qint64* position)
{
    const qint64 start = device ? device->pos() : 0;
    // Skips all of count or nothing, and must stop before the end: at position 90 of 100 bytes, 9
    // is accepted but 10 isn't. The result is 0 either way, so callers must look at *skipped.
    const bool isFine = device && count > 0 && count < device->size() - start && device->seek(start + count);
    *skipped = isFine ? count : 0;
    *position = start + *skipped;
    return 0;
}

void logResource(const std::wstring& level, const wchar_t* tag, const char* operation, const char* message,
                 std::initializer_list<ResourceLogField> fields)
{
    // One arg() call inserts both texts, so a "%2" within the operation isn't replaced.
    QString line = QStringLiteral("[%1] %2").arg(QLatin1String(operation), QLatin1String(message));
    const char* separator = " ";
    for (const ResourceLogField& field : fields) {
        line += QLatin1String(separator) + QLatin1String(field.name) + ": " + field.value;
        separator = ", ";
    }
    KxLoggerLite::writeMsg(level, tag, line.toStdWString());
}
