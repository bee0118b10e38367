#pragma once

#include "platform/Export.h"

#include <QString>
#include <QtGlobal>

#include <vector>

// Values and records that travel between the JavaScript core and this library.

class KJSVariant;
using KJSVariantList = std::vector<KJSVariant>;

// The page that calls: its browser, and the IDs by which the core knows it.
struct JSContextEnv
{
    qint32 browserId = -1;
    qint32 reserved = 0;
    qint64 frameId = -1;
};

// The arguments of a call, in their order. Owned by the caller.
struct JSApiArguments
{
    quint64 count = 0;
    KJSVariant* values = nullptr;
};

// The rights that pages can need, as bits.
enum EVEKJSApiAuthScope : quint32 {
    JSScope_Void = 0,
    JSScope_Storage = 0x40,
    JSScope_Environment = 0x80,
    JSScope_NativeLibrary = 0x100
};

// A request to decide whether a page may make a call.
struct QueryAuthInfo : JSContextEnv
{
    quint32 scopes = JSScope_Void;
    QString apiName; // "Security.method"
};
