#pragma once

#include "platform/Export.h"

class KCoreJsApiClient;
class QObject;

// The functions for web pages that the application object finds by name.
extern "C" {
CORVANE_PART_EXPORT KCoreJsApiClient* corvane_createJsApiClient(QObject* parent);
CORVANE_PART_EXPORT void corvane_destroyJSCore();
}
