#pragma once

#include "web/engine/host/IJSApiCefBrowser.h"
#include "web/engine/host/IJSApiResourceHandler.h"

#include <QByteArray>

#include <initializer_list>

class QIODevice;

// What the handlers of local resources have in common.

// The headers that say what the engine may do with a local resource.
JSApiHeaders localResourceHeaders(IJSApiCefRequest::ResourceType type);

// IJSApiDataResourceHandler's Read and Skip over a device; null reads nothing.
int readResource(QIODevice* device, char* buffer, qint64 size, qint64* read, bool* isAtEnd);
int skipResource(QIODevice* device, qint64 count, qint64* skipped, qint64* position);

struct ResourceLogField
{
    const char* name;
    QString value;
};
// "[operation] message name: value, name: value"
void logResource(const std::wstring& level, const wchar_t* tag, const char* operation, const char* message,
                 std::initializer_list<ResourceLogField> fields);
