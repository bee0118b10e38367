#pragma once

#include "web/engine/addresses/KJSCommonDataResourceHandler.h"

// Serves an image that was created for one request.
class KxCefSchemeHandlerAdapter : public KJSCommonDataResourceHandler
{
public:
    explicit KxCefSchemeHandlerAdapter(const QByteArray& png)
    {
        init(nullptr, nullptr, nullptr, png, QStringLiteral("image/png"), QString());
    }

    JSApiHeaders GetHeaders() override { return {}; }
};
