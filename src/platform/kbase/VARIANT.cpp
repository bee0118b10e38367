/*
 * Frees, copies and converts variants. VariantChangeType() resolves a reference with follow(),
 * then convert() copies the value, writes it as text, reads a truth word, or passes it as a Number
 * from toNumber() to storeNumber(). New content is complete before the target's old content is
 * freed, so a failure leaves the target as it was. Arrays are copied and destroyed by the
 * SafeArray functions, which call VariantCopy() and VariantClear() for each element.
 */
#include "platform/kbase/VARIANT.h"

#include "platform/kbase/SAFEARRAY.h"

#include <QDateTime>
#include <QLocale>

#include <cmath>
#include <cstring>
#include <limits>

namespace {

// A VT_CY counts ten-thousandths in an integer: 12.5 is stored as 125000.
constexpr double MoneyUnits = 10000;
constexpr qint64 MillisecondsPerDay = 86'400'000;
// Day 0 of a VT_DATE is 1899-12-30, so the value 25569 is 1970-01-01.
constexpr qint64 DaysFrom1899To1970 = 25'569;

// A reference to an array isn't an array here: with VT_BYREF the upper bits are 0x6000, not
// 0x2000. VariantClear() relies on this to leave referenced arrays alone.
bool isArray(VARTYPE type)
{
    return type == VT_SAFEARRAY || (type & ~VT_TYPEMASK) == VT_ARRAY;
}

bool isObject(VARTYPE type)
{
    return type == VT_UNKNOWN || type == VT_DISPATCH;
}

// Accepts the base types 0 to 14 and 16 to 23, alone or with VT_ARRAY and VT_BYREF. Any other
// flag, such as 0x8000, makes the type unknown. VT_SAFEARRAY is accepted only without flags.
bool isKnown(VARTYPE type)
{
    const VARTYPE base = type & VT_TYPEMASK;
    const bool isValue = base <= VT_DECIMAL || (base >= VT_I1 && base <= VT_UINT);
    return type == VT_SAFEARRAY || (isValue && !(type & ~(VT_TYPEMASK | VT_ARRAY | VT_BYREF)));
}

// Gives the number of bytes that follow() may read behind a pointer. Types without a fixed size
// here, such as VT_DECIMAL, can't be followed.
HRESULT sizeOf(VARTYPE type, std::size_t& size)
{
    switch (type) {
    case VT_I1:
    case VT_UI1:
        size = 1;
        return S_OK;
    case VT_I2:
    case VT_UI2:
    case VT_BOOL:
        size = 2;
        return S_OK;
    case VT_I4:
    case VT_UI4:
    case VT_INT:
    case VT_UINT:
    case VT_R4:
    case VT_ERROR:
        size = 4;
        return S_OK;
    case VT_I8:
    case VT_UI8:
    case VT_R8:
    case VT_CY:
    case VT_DATE:
    case VT_BSTR:
    case VT_UNKNOWN:
    case VT_DISPATCH:
        size = 8;
        return S_OK;
    default:
        return DISP_E_TYPEMISMATCH;
    }
}

// Sets value to what the reference points to. It still belongs to its owner.
HRESULT follow(const VARIANT& reference, VARIANT& value)
{
    const VARTYPE type = reference.type & ~VT_BYREF;
    if (!reference.pointer)
        return E_INVALIDARG;
    if (type == VT_VARIANT) {
        value = *reference.variant;
        // Only one level is followed. A variant that is a reference itself is refused.
        return value.type & VT_BYREF ? DISP_E_TYPEMISMATCH : S_OK;
    }
    std::size_t size = 0;
    if (isArray(type))
        size = sizeof value.array;
    else if (const HRESULT result = sizeOf(type, size); result != S_OK)
        return result;
    value = {};
    value.type = type;
    // All members of the union start at the same address, so this fills the one that belongs to
    // the type. The remaining bytes stay zero.
    std::memcpy(&value.int64, reference.pointer, size);
    return S_OK;
}

// A number of any type. Integers keep all their digits.
struct Number
{
    // Signed numbers are in `whole`, unsigned ones in `positive`. `real` is set for each kind, so
    // code that needs no exact integer can read it without checking the kind.
    enum Kind { Signed, Unsigned, Real };

    Number() = default;
    Number(qint64 number)
        : whole(number)
        , real(double(number))
    {}
    Number(quint64 number)
        : kind(Unsigned)
        , positive(number)
        , real(double(number))
    {}
    Number(double number)
        : kind(Real)
        , real(number)
    {}

    Kind kind = Signed;
    qint64 whole = 0;
    quint64 positive = 0;
    double real = 0;
};

HRESULT readNumber(const QString& text, Number& number)
{
    bool isNumber = false;
    const QString trimmed = text.trimmed();
    if (const qint64 whole = trimmed.toLongLong(&isNumber); isNumber)
        number = whole;
    else if (const quint64 positive = trimmed.toULongLong(&isNumber); isNumber)
        number = positive;
    else if (const double real = trimmed.toDouble(&isNumber); isNumber && std::isfinite(real))
        number = real;
    else
        return DISP_E_TYPEMISMATCH;
    return S_OK;
}

// An empty value counts as 0 and a true VT_BOOL as -1. VT_NULL, VT_ERROR, objects, arrays and
// references have no number.
HRESULT toNumber(const VARIANT& value, Number& number)
{
    switch (value.type) {
    case VT_EMPTY:
        number = Number();
        return S_OK;
    case VT_I1:
        number = qint64(value.int8);
        return S_OK;
    case VT_I2:
    case VT_BOOL:
        number = qint64(value.int16);
        return S_OK;
    case VT_I4:
    case VT_INT:
        number = qint64(value.int32);
        return S_OK;
    case VT_I8:
        number = value.int64;
        return S_OK;
    case VT_UI1:
        number = qint64(value.uint8);
        return S_OK;
    case VT_UI2:
        number = qint64(value.uint16);
        return S_OK;
    case VT_UI4:
    case VT_UINT:
        number = qint64(value.uint32);
        return S_OK;
    case VT_UI8:
        number = value.uint64;
        return S_OK;
    case VT_R4:
        number = double(value.float32);
        return S_OK;
    case VT_R8:
    case VT_DATE:
        number = value.float64;
        return S_OK;
    case VT_CY:
        number = double(value.int64) / MoneyUnits;
        return S_OK;
    case VT_BSTR:
        return readNumber(fromBSTR(value.string), number);
    default:
        return DISP_E_TYPEMISMATCH;
    }
}

// Leaves the target unchanged if the number doesn't fit. For a qint8, `end` is 128: 127.4 is
// rounded to 127 and fits, while 127.5 is rounded to the even 128 and overflows.
template<typename Whole>
HRESULT store(const Number& number, Whole& target)
{
    using Limits = std::numeric_limits<Whole>;
    // 2 to the power of the number of digits. A double stores it exactly, while the largest number would be
    // rounded.
    const double end = std::ldexp(1.0, Limits::digits);
    switch (number.kind) {
    case Number::Signed:
        // The sign is checked first, because a negative number would become a huge one when cast
        // to quint64.
        if (number.whole < 0 ? !Limits::is_signed || number.whole < qint64(Limits::min())
                             : quint64(number.whole) > quint64(Limits::max()))
            return DISP_E_OVERFLOW;
        target = Whole(number.whole);
        return S_OK;
    case Number::Unsigned:
        if (number.positive > quint64(Limits::max()))
            return DISP_E_OVERFLOW;
        target = Whole(number.positive);
        return S_OK;
    case Number::Real:
        break;
    }
    const double rounded = std::nearbyint(number.real);
    // Written as a negation so that NaN, for which each comparison is false, is refused too.
    if (!(rounded < end && rounded >= (Limits::is_signed ? -end : 0)))
        return DISP_E_OVERFLOW;
    target = Whole(rounded);
    return S_OK;
}

HRESULT storeNumber(const Number& number, VARIANT& target)
{
    switch (target.type) {
    case VT_I1:
        return store(number, target.int8);
    case VT_I2:
        return store(number, target.int16);
    case VT_I4:
    case VT_INT:
        return store(number, target.int32);
    case VT_I8:
        return store(number, target.int64);
    case VT_UI1:
        return store(number, target.uint8);
    case VT_UI2:
        return store(number, target.uint16);
    case VT_UI4:
    case VT_UINT:
        return store(number, target.uint32);
    case VT_UI8:
        return store(number, target.uint64);
    case VT_CY:
        return store(Number(number.real * MoneyUnits), target.int64);
    case VT_BOOL:
        target.boolean = number.real != 0 ? VARIANT_TRUE : VARIANT_FALSE;
        return S_OK;
    case VT_R4:
        target.float32 = float(number.real);
        // A finite number that is too large for a float, such as 1e39, is an overflow, but
        // infinity stays infinity.
        return std::isinf(target.float32) && !std::isinf(number.real) ? DISP_E_OVERFLOW : S_OK;
    case VT_R8:
    case VT_DATE:
        target.float64 = number.real;
        return S_OK;
    default:
        return DISP_E_TYPEMISMATCH;
    }
}

HRESULT toText(const VARIANT& value, QString& text)
{
    // Also refuses the types that have no number. An empty value must be tested before the kinds,
    // or it would become "0". Only dates depend on the locale. A float gets 7 digits, because 15
    // would show 0.1 as 0.100000001490116.
    Number number;
    if (const HRESULT result = toNumber(value, number); result != S_OK)
        return result;
    if (value.type == VT_EMPTY)
        text = QString("");
    else if (value.type == VT_DATE)
        text = QLocale().toString(fromVariantDate(value.float64), QLocale::ShortFormat);
    else if (number.kind == Number::Signed)
        text = QString::number(number.whole);
    else if (number.kind == Number::Unsigned)
        text = QString::number(number.positive);
    else
        text = QString::number(number.real, 'G', value.type == VT_R4 ? 7 : 15);
    return S_OK;
}

// Returns whether the value is the text "true" or "false", in any case. Otherwise convert() goes
// on to read a number, so the text "5" becomes true as well.
bool readTruth(const VARIANT& value, VARIANT_BOOL& truth)
{
    const QString text = value.type == VT_BSTR ? fromBSTR(value.string).trimmed() : QString();
    const bool isTrue = text.compare("true", Qt::CaseInsensitive) == 0;
    truth = isTrue ? VARIANT_TRUE : VARIANT_FALSE;
    return isTrue || text.compare("false", Qt::CaseInsensitive) == 0;
}

// The target must be empty except for its type.
HRESULT convert(const VARIANT& source, VARIANT& target)
{
    if (source.type == target.type || (isObject(source.type) && target.type == VT_UNKNOWN)) {
        const VARTYPE type = target.type;
        target.type = VT_EMPTY;
        const HRESULT result = VariantCopy(&target, &source);
        // VariantCopy() has copied the source's type, too. If a VT_DISPATCH was converted to
        // VT_UNKNOWN, the requested type must be put back.
        if (result == S_OK)
            target.type = type;
        return result;
    }
    if (target.type == VT_BSTR) {
        QString text;
        const HRESULT result = toText(source, text);
        target.string = result == S_OK ? toBSTR(text) : nullptr;
        return result == S_OK && !target.string ? E_OUTOFMEMORY : result;
    }
    if (target.type == VT_BOOL && readTruth(source, target.boolean))
        return S_OK;
    Number number;
    const HRESULT result = toNumber(source, number);
    return result == S_OK ? storeNumber(number, target) : result;
}

} // namespace

HRESULT VariantClear(VARIANT* value)
{
    if (!isKnown(value->type))
        return DISP_E_BADVARTYPE;
    // The value is emptied first, because releasing its content may access it again.
    const VARIANT old = *value;
    *value = {};
    // A type with VT_BYREF matches none of these branches, so what it points to stays with its
    // owner.
    if (isArray(old.type))
        SafeArrayDestroy(old.array);
    else if (old.type == VT_BSTR)
        SysFreeString(old.string);
    else if (isObject(old.type) && old.object)
        old.object->Release();
    return S_OK;
}

HRESULT VariantCopy(VARIANT* target, const VARIANT* source)
{
    if (target == source)
        return S_OK;
    if (!isKnown(source->type))
        return DISP_E_BADVARTYPE;
    // Starts as a flat copy, in which content that the source owns is then replaced by a duplicate
    // or gets another reference. References keep pointing to the same place.
    VARIANT copy = *source;
    if (isArray(source->type)) {
        if (const HRESULT result = SafeArrayCopy(source->array, &copy.array); result != S_OK)
            return result;
    } else if (source->type == VT_BSTR && source->string) {
        copy.string = SysAllocStringLen(source->string, SysStringLen(source->string));
        if (!copy.string)
            return E_OUTOFMEMORY;
    } else if (isObject(source->type) && source->object) {
        source->object->AddRef();
    }
    // Comes after the duplication, because the source may be part of the target's old content,
    // such as an element of its array. If the target's type is unknown, the duplicate must be
    // freed again.
    if (const HRESULT result = VariantClear(target); result != S_OK) {
        VariantClear(&copy);
        return result;
    }
    *target = copy;
    return S_OK;
}

HRESULT VariantChangeType(VARIANT* target, const VARIANT* source, VARTYPE type)
{
    // Borrows the source's content and must never be cleared. A reference that already has the
    // requested type isn't followed, but copied as a reference.
    VARIANT value = *source;
    if (source->type != type && (source->type & VT_BYREF)) {
        if (const HRESULT result = follow(*source, value); result != S_OK)
            return result;
    }
    VARIANT converted;
    converted.type = type;
    HRESULT result = convert(value, converted);
    // A failed convert() leaves no content in `converted`, so there is nothing to free.
    if (result != S_OK)
        return result;
    result = VariantClear(target);
    if (result == S_OK)
        *target = converted;
    else
        VariantClear(&converted);
    return result;
}

QDateTime fromVariantDate(double days)
{
    // For dates before the first day, the time of day still counts forwards.
    const double whole = std::trunc(days);
    // The value -1.25 is day -1 plus a quarter of a day, 1899-12-29 06:00, and 25569.5 is noon on
    // 1970-01-01.
    const double milliseconds =
        (whole - DaysFrom1899To1970 + std::abs(days - whole)) * double(MillisecondsPerDay);
    // Keeps the number within the range of llround(), about 31,700 years around 1970. NaN and
    // infinity fail the comparison too and give an invalid date.
    constexpr double furthest = 1e15;
    if (!(std::abs(milliseconds) < furthest))
        return {};
    return QDateTime::fromMSecsSinceEpoch(std::llround(milliseconds), Qt::UTC);
}
