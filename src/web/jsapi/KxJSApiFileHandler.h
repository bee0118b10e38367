#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// Handles "common.file", which reads and writes whole files in Base64 for the suite's own pages.
class CORVANE_EXPORT KxJSApiFileHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    // Reads a file. Parameters: "path". Result: "data" in Base64, "size" and "path".
    virtual void open(KxWebViewJSContext& context);
    // Has no effect. Pages still call it.
    virtual void create(KxWebViewJSContext& context);
    // Has no effect. Pages still call it.
    virtual void del(KxWebViewJSContext& context);
    // Returns whether a file or folder exists. Parameters: "filePath". Result: "exist".
    virtual void exist(KxWebViewJSContext& context);
    // Writes a file, whose folder must exist. Parameters: "path" and "content" in Base64, which mustn't be
    // empty. Result: "size".
    virtual void write(KxWebViewJSContext& context);
};
