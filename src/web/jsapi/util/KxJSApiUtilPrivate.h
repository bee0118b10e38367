#pragma once

#include "web/jsapi/util/KxJSApiUtilHandler.h"

#include "web/bridge/dispatch/ChosenPaths.h"

#include <QUrl>

class KDownloadTask;
class QTimer;

// The state of the functions of "common.util".
struct KxJSApiUtilHandler::Private
{
    explicit Private(ChosenPaths* pathsOfPage)
        : chosenPaths(pathsOfPage ? *pathsOfPage : ownPaths)
    {}

    ChosenPaths ownPaths; // for a handler without a page
    ChosenPaths& chosenPaths;
    KxUtilWebWidgetFactoryBase* webWidgetFactory = nullptr;

    QTimer* heartbeatTimer = nullptr;
    int heartbeatInterval = 0; // in milliseconds
    int heartbeatMisses = 0;
    QUrl heartbeatPage; // the page that has sent the last heartbeat
    // Whether the watch has stopped because the page's address has changed. The next heartbeat continues it,
    // because pages can change their own address.
    bool isHeartbeatAwaited = false;

    QMap<QString, QUrl> transferPages; // the page that has started the transfer, keyed by task ID
    QUrl uploadingPage;                // the page whose file is being passed to an uploader

    // All downloads, keyed by ID. Those of the suite's own pages stay here when they have ended. The handler
    // is their parent.
    QMap<QString, KDownloadTask*> downloads;
    KxTumboUploader* tumboUploader = nullptr;
    KxBusinessUploader* businessUploader = nullptr;
};
