#pragma once

#include "platform/Export.h"

#include <QString>
#include <QtGlobal>

#include <vector>

// Values and records that travel between the JavaScript core and this library.

class KJSVariant;
using KJSVariantList = std::vector<KJSVariant>;

// Who calls: the page's browser, and what the core knows it by.
struct JSContextEnv
{
    qint32 browserId = -1;
    qint32 reserved = 0;
    qint64 frameId = -1;
};

// The arguments of one call, the first one first. They belong to the caller.
struct JSApiArguments
{
    quint64 count = 0;
    KJSVariant* values = nullptr;
};

// What a page needs a right for, as bits.
enum EVEKJSApiAuthScope : quint32 {
    JSScope_Void = 0,
    JSScope_Storage = 0x40,
    JSScope_Environment = 0x80,
    JSScope_NativeLibrary = 0x100
};

// The question whether a page may call something.
struct QueryAuthInfo : JSContextEnv
{
    quint32 scopes = JSScope_Void;
    QString apiName; // "Security.method"
};
