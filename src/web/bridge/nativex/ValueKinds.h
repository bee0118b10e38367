#pragma once

#include "web/engine/KJSVariant.h"

// The format of values in messages. A message is the number of elements, followed by the elements. An element
// begins with its kind and its length, including this header, in 32 bits each; its content follows. Kinds
// that aren't listed here are those of the values themselves.
namespace element {

enum Kind : quint32 {
    // A pointer that the reader has sent before and now gets back.
    OwnPointer = 0x8001,
    JsonObject = 0x8004,
    // One of three kinds of references that only the JavaScript core can resolve.
    CoreReferenceA = 0x8005,
    CoreReferenceB = 0x8006,
    CoreReferenceC = 0x800C,
    // The index of a JSON object that is already in the message.
    JsonObjectAgain = 0x8008,
    JavaScriptObject = 0x8009,
};

constexpr quint32 HeaderSize = 8;
constexpr std::size_t DecimalSize = 16;

// Returns the size of a plain number in bytes, or 0 for other kinds. Currencies and VT_UINT are sent
// without content.
constexpr int numberSize(quint32 kind)
{
    switch (kind) {
    case VT_I1:
    case VT_UI1:
        return 1;
    case VT_I2:
    case VT_UI2:
    case VT_BOOL:
        return 2;
    case VT_I4:
    case VT_UI4:
    case VT_INT:
    case VT_R4:
    case VT_ERROR:
        return 4;
    case VT_I8:
    case VT_UI8:
    case VT_R8:
    case VT_DATE:
    case VT_BYREF:
    case OwnPointer:
        return 8;
    default:
        return 0;
    }
}

constexpr bool isArray(quint32 kind)
{
    return kind == VT_SAFEARRAY || kind == (VT_ARRAY | VT_VARIANT);
}

} // namespace element
