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

    // Marks an array. Combined with one of the types above.
    VT_ARRAY = 0x2000,
    VT_BYREF = 0x4000,

    // Selects the part of a type that describes a value or an element.
    VT_TYPEMASK = 0x0FFF,
};

using VARIANT_BOOL = qint16;
constexpr VARIANT_BOOL VARIANT_TRUE = -1;
constexpr VARIANT_BOOL VARIANT_FALSE = 0;

// A value that is passed between libraries, whose type is known at run time. It doesn't free its content: the
// owner must call VariantClear().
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

// Frees the value's content and leaves it empty. If the type is unknown, returns an error and leaves the
// value unchanged.
CORVANE_EXPORT HRESULT VariantClear(VARIANT* value);
// Copies `source` to `target`, whose old content is freed. Strings and arrays are duplicated; objects get
// another reference.
CORVANE_EXPORT HRESULT VariantCopy(VARIANT* target, const VARIANT* source);
// Converts `source` to another type and stores the result in `target`, which can be the same value. If that
// fails, leaves `target` unchanged. Real numbers are rounded, halves to the even number. Numbers in strings
// have a decimal point, whatever the locale.
CORVANE_EXPORT HRESULT VariantChangeType(VARIANT* target, const VARIANT* source, VARTYPE type);

// Converts the value of a VT_DATE, which is interpreted as UTC.
CORVANE_EXPORT QDateTime fromVariantDate(double days);
