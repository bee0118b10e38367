#pragma once

#include "web/jsapi/KxJSApiUtilHandler.h"

#include "web/jsapi/ChosenPaths.h"

class KDownloadTask;

// What the functions of a page's "common.util" remember between calls.
struct KxJSApiUtilHandler::Private
{
    ChosenPaths chosenPaths;

    // By their ids, also those that have ended. The handler's children, as all below.
    QMap<QString, KDownloadTask*> downloads;
    KxTumboUploader* tumboUploader = nullptr;
    KxBusinessUploader* businessUploader = nullptr;
};
