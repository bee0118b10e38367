#pragma once

#include "platform/Export.h"

#include <QString>

// A text that crosses library borders: it knows its length, may hold any character and ends with a zero. Null
// is an empty text, too.
using BSTR = char16_t*;

// A new text, owned by the caller; null when there is no memory for it. Without characters to copy it holds
// zeros.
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
