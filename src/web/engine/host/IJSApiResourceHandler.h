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
    // Where the same resource lies on the net; empty when nowhere.
    virtual QString GetRemoteAddress() = 0;
    virtual JSApiHeaders GetHeaders() = 0;
};

// A resource whose bytes are read from here.
class IJSApiDataResourceHandler : public IJSApiResourceHandler
{
public:
    static constexpr GUID iid{"5B0E0F0C-6B0C-4C39-9A55-1B1B0B6D6F01"};

    virtual bool IsOpen() = 0;
    virtual qint64 GetSize() = 0;
    virtual QString GetMimeType() = 0;
    virtual QString GetFileSuffix() = 0;
    // 0, or -2 when the bytes can't be read.
    virtual int Read(char* buffer, qint64 size, qint64* read, bool* isAtEnd) = 0;
    virtual int Skip(qint64 count, qint64* skipped, qint64* position) = 0;
};

// One that is a file.
class IJSApiFileResourceHandler : public IJSApiResourceHandler
{
public:
    static constexpr GUID iid{"5B0E0F0C-6B0C-4C39-9A55-1B1B0B6D6F02"};

    virtual QString GetFilePath() = 0;
    // Empty: the file tells.
    virtual QString GetMimeType() { return {}; }
};

// Answers requests below an address or of a scheme; an engine's own threads may ask.
class IJSApiResourceHandlerFactory : public IUnknown
{
public:
    static constexpr GUID iid{"5B0E0F0C-6B0C-4C39-9A55-1B1B0B6D6F03"};

    // No handler: there is nothing under that address.
    virtual HRESULT Create(IJSApiCefBrowser* browser, IJSApiCefFrame* frame, IJSApiCefRequest* request,
                           IJSApiResourceHandler** handler) = 0;
};
