#pragma once

#include "web/jsapi/KxJSApiUtilHandler.h"

#include "web/jsapi/ChosenPaths.h"

// What the functions of a page's "common.util" remember between calls.
struct KxJSApiUtilHandler::Private
{
    ChosenPaths chosenPaths;
};
