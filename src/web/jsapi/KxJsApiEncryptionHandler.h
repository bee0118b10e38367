#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// Handles "common.crypto", which encrypts and decrypts data for the suite's own pages, with their keys or
// the product's.
class CORVANE_EXPORT KxJsApiEncryptionHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    void rsaPubEncrypt(KxWebViewJSContext& context);
    void rsaPubDecrypt(KxWebViewJSContext& context);
    void genAesKey(KxWebViewJSContext& context);
    void aesEncrypt(KxWebViewJSContext& context);
    void aesDecrypt(KxWebViewJSContext& context);
    void getEncryptVersion(KxWebViewJSContext& context);
    // Encodes data without a key. Pages of all sites may call it.
    void getC64CodecEncodeData(KxWebViewJSContext& context);
};
