#pragma once

#include "web/engine/host/IJSApiCefBrowser.h"
#include "web/engine/host/IJSApiResourceHandler.h"

#include <QByteArray>

#include <initializer_list>

class QIODevice;

// Functions that the handlers of local resources share.

// Returns the headers that allow the engine to use a local resource of this type.
JSApiHeaders localResourceHeaders(IJSApiCefRequest::ResourceType type);

// Implements IJSApiDataResourceHandler::Read() for a device. If `device` is null, reads nothing.
int readResource(QIODevice* device, char* buffer, qint64 size, qint64* read, bool* isAtEnd);
// Implements IJSApiDataResourceHandler::Skip() for a device. If `device` is null, skips nothing.
int skipResource(QIODevice* device, qint64 count, qint64* skipped, qint64* position);

struct ResourceLogField
{
    const char* name;
    QString value;
};
// Writes a line to the log: "[operation] message name: value, name: value".
void logResource(const std::wstring& level, const wchar_t* tag, const char* operation, const char* message,
                 std::initializer_list<ResourceLogField> fields);
