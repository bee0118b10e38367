#pragma once

#include "web/jsapi/util/KxJSApiUtilHandler.h"

#include "web/bridge/dispatch/ChosenPaths.h"

#include <QUrl>

class KDownloadTask;
class QTimer;

// What the functions of a page's "common.util" remember between calls.
struct KxJSApiUtilHandler::Private
{
    explicit Private(ChosenPaths* pathsOfPage)
        : chosenPaths(pathsOfPage ? *pathsOfPage : ownPaths)
    {}

    ChosenPaths ownPaths; // for a handler without a page
    ChosenPaths& chosenPaths;
    KxUtilWebWidgetFactoryBase* webWidgetFactory = nullptr;

    QTimer* heartbeatTimer = nullptr;
    int heartbeatInterval = 0; // milliseconds
    int heartbeatMisses = 0;
    QUrl heartbeatPage; // the page that has promised heartbeats

    QMap<QString, QUrl> transferPages; // who has started the download or upload, keyed by its ID
    QUrl uploadingPage;                // whose files are handed to an uploader now

    // By their ids, also those that have ended. The handler's children, as all below.
    QMap<QString, KDownloadTask*> downloads;
    KxTumboUploader* tumboUploader = nullptr;
    KxBusinessUploader* businessUploader = nullptr;
};
