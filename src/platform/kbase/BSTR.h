#pragma once

#include "platform/Export.h"

#include <QString>

// A string that is passed between libraries. It stores its length, can contain any character, and ends with a
// zero. Null is an empty string, too.
using BSTR = char16_t*;

// Creates a string, which the caller must free. If `text` is null, the string contains zeros. Returns null if
// there isn't enough memory.
CORVANE_EXPORT BSTR SysAllocStringLen(const char16_t* text, quint32 length);
CORVANE_EXPORT quint32 SysStringLen(const char16_t* text);
CORVANE_EXPORT void SysFreeString(BSTR text);

inline BSTR toBSTR(const QString& text)
{
    return SysAllocStringLen(reinterpret_cast<const char16_t*>(text.utf16()), quint32(text.size()));
}

inline QString fromBSTR(const char16_t* text)
{
    return QString(reinterpret_cast<const QChar*>(text), int(SysStringLen(text)));
}
