#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// Handles "common.ini", which reads and changes INI files for the suite's own pages. A path is relative to
// a folder of the user's that all pages share, or begins with an environment variable.
class CORVANE_EXPORT KxJSApiIniFileHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    virtual void setValues(KxWebViewJSContext& context);
    virtual void getValues(KxWebViewJSContext& context);
    virtual void removeValues(KxWebViewJSContext& context);
    virtual void removeGroups(KxWebViewJSContext& context);
    virtual void listGroups(KxWebViewJSContext& context);
    virtual void listKeys(KxWebViewJSContext& context);

private:
    static QString defaultPath();
    static QString handlePath(const QString& path);
};
