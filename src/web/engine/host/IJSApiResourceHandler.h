#pragma once

#include "platform/kbase/IUnknown.h"

#include <QString>

#include <map>

class IJSApiCefBrowser;
class IJSApiCefFrame;
class IJSApiCefRequest;

using JSApiHeaders = std::multimap<QString, QString>;

class IJSApiResourceHandler : public IUnknown
{
public:
    // Returns the URL of the same resource on the web, or an empty string. It is used if the resource can't
    // be read.
    virtual QString GetRemoteAddress() = 0;
    virtual JSApiHeaders GetHeaders() = 0;
};

// A resource whose data the engine reads through this interface.
class IJSApiDataResourceHandler : public IJSApiResourceHandler
{
public:
    static constexpr GUID iid{"5B0E0F0C-6B0C-4C39-9A55-1B1B0B6D6F01"};

    virtual bool IsOpen() = 0;
    virtual qint64 GetSize() = 0;
    virtual QString GetMimeType() = 0;
    virtual QString GetFileSuffix() = 0;
    // Reads up to `size` bytes. Returns 0, or -2 if they can't be read.
    virtual int Read(char* buffer, qint64 size, qint64* read, bool* isAtEnd) = 0;
    virtual int Skip(qint64 count, qint64* skipped, qint64* position) = 0;
};

// A resource that is a file.
class IJSApiFileResourceHandler : public IJSApiResourceHandler
{
public:
    static constexpr GUID iid{"5B0E0F0C-6B0C-4C39-9A55-1B1B0B6D6F02"};

    virtual QString GetFilePath() = 0;
    // Returns the MIME type, or an empty string to detect it from the file.
    virtual QString GetMimeType() { return {}; }
};

// Creates the handlers for requests below a URL or with a scheme. Must be thread-safe, because engines may
// call it from their own threads.
class IJSApiResourceHandlerFactory : public IUnknown
{
public:
    static constexpr GUID iid{"5B0E0F0C-6B0C-4C39-9A55-1B1B0B6D6F03"};

    // Sets `handler` to one for this request. If there is no such resource, leaves it unchanged.
    virtual HRESULT Create(IJSApiCefBrowser* browser, IJSApiCefFrame* frame, IJSApiCefRequest* request,
                           IJSApiResourceHandler** handler) = 0;
};
