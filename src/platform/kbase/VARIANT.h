#pragma once

#include "platform/Export.h"
#include "platform/kbase/BSTR.h"
#include "platform/kbase/IUnknown.h"

class QDateTime;
struct SAFEARRAY;

constexpr HRESULT DISP_E_TYPEMISMATCH = HRESULT(0x80020005);
constexpr HRESULT DISP_E_BADVARTYPE = HRESULT(0x80020008);
constexpr HRESULT DISP_E_OVERFLOW = HRESULT(0x8002000A);
constexpr HRESULT DISP_E_BADINDEX = HRESULT(0x8002000B);

using VARTYPE = quint16;

enum : VARTYPE {
    VT_EMPTY = 0,
    VT_NULL = 1,
    VT_I2 = 2,
    VT_I4 = 3,
    VT_R4 = 4,
    VT_R8 = 5,
    VT_CY = 6,
    VT_DATE = 7,
    VT_BSTR = 8,
    VT_DISPATCH = 9,
    VT_ERROR = 10,
    VT_BOOL = 11,
    VT_VARIANT = 12,
    VT_UNKNOWN = 13,
    VT_DECIMAL = 14,
    VT_I1 = 16,
    VT_UI1 = 17,
    VT_UI2 = 18,
    VT_UI4 = 19,
    VT_I8 = 20,
    VT_UI8 = 21,
    VT_INT = 22,
    VT_UINT = 23,
    VT_VOID = 24,
    VT_SAFEARRAY = 27,
    VT_LPSTR = 30,
    VT_LPWSTR = 31,

    // Added to one of the above.
    VT_ARRAY = 0x2000,
    VT_BYREF = 0x4000,

    // The part of a type that says what a value or an element is.
    VT_TYPEMASK = 0x0FFF,
};

using VARIANT_BOOL = qint16;
constexpr VARIANT_BOOL VARIANT_TRUE = -1;
constexpr VARIANT_BOOL VARIANT_FALSE = 0;

// A value of a type that is known at run time, as it crosses library borders. It owns its content by
// agreement only: whoever has it calls VariantClear.
struct VARIANT
{
    VARTYPE type = VT_EMPTY;
    quint16 reserved[3] = {};
    union {
        qint64 int64 = 0;
        quint64 uint64;
        qint32 int32; // also VT_INT and VT_ERROR
        quint32 uint32;
        qint16 int16;
        quint16 uint16;
        qint8 int8;
        quint8 uint8;
        float float32;
        double float64; // also VT_DATE: days since 1899-12-30
        VARIANT_BOOL boolean;
        BSTR string;
        IUnknown* object; // VT_UNKNOWN and VT_DISPATCH
        SAFEARRAY* array;
        VARIANT* variant; // VT_BYREF with VT_VARIANT
        void* pointer;    // VT_BYREF
    };
    quint64 more = 0;
};
static_assert(sizeof(VARIANT) == 24, "other libraries know this layout");

// Gives back what the value owns and leaves it empty. A type that isn't known is an error and stays.
CORVANE_EXPORT HRESULT VariantClear(VARIANT* value);
// A copy of its own: texts and arrays are duplicated, objects get a reference. What the target held is
// cleared.
CORVANE_EXPORT HRESULT VariantCopy(VARIANT* target, const VARIANT* source);
// The source as another type. On failure the target stays as it was; both may be the same. Reals are rounded,
// halves to the even number. Texts are read and written as in programs, with a point in numbers.
CORVANE_EXPORT HRESULT VariantChangeType(VARIANT* target, const VARIANT* source, VARTYPE type);

// The moment that a VT_DATE means, taken as UTC.
CORVANE_EXPORT QDateTime fromVariantDate(double days);
