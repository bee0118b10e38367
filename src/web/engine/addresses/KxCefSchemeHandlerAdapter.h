#pragma once

#include "platform/kbase/KComObject.h"
#include "web/engine/host/IJSApiResourceHandler.h"

#include <QByteArray>

// Serves an image that was created for one request.
class KxCefSchemeHandlerAdapter : public IJSApiDataResourceHandler
{
public:
    explicit KxCefSchemeHandlerAdapter(const QByteArray& png)
        : m_png(png)
    {}

    HRESULT QueryInterface(const GUID& identifier, void** object) override;

    QString GetRemoteAddress() override { return {}; }
    JSApiHeaders GetHeaders() override { return {}; }
    bool IsOpen() override { return true; }
    qint64 GetSize() override { return m_png.size(); }
    QString GetMimeType() override { return QStringLiteral("image/png"); }
    QString GetFileSuffix() override { return {}; }
    int Read(char* buffer, qint64 size, qint64* read, bool* isAtEnd) override;
    int Skip(qint64 count, qint64* skipped, qint64* position) override;

private:
    const QByteArray m_png;
    qint64 m_position = 0;
};
