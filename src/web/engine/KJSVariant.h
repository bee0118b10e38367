#pragma once

#include "platform/kbase/VARIANT.h"
#include "web/engine/host/ScriptValues.h"

#include <memory>

// Kinds of values that only the JavaScript core and its processes know. Their creator defines what the
// payload means.
enum : VARTYPE {
    KJSVariant_FirstKind = 0x8001,
    // Points to shared memory, as the next three kinds do. The memory is freed with the last value that
    // refers to it.
    KJSVariant_SectionA = 0x8002,
    KJSVariant_SectionB = 0x8003,
    KJSVariant_SectionText = 0x800D,
    KJSVariant_SectionC = 0x800E,
    // A block of memory that begins with its size.
    KJSVariant_Block = 0x8007,
    KJSVariant_LastKind = 0x800F,
};

constexpr bool isInSharedMemory(VARTYPE type)
{
    return type == KJSVariant_SectionA || type == KJSVariant_SectionB || type == KJSVariant_SectionText ||
           type == KJSVariant_SectionC;
}

// A value that pages and native code pass to each other. Copies share one string, also on several threads,
// but each value must be used from one thread at a time. Other libraries depend on the layout.
class CORVANE_EXPORT KJSVariant : public VARIANT
{
public:
    KJSVariant() = default;
    KJSVariant(const KJSVariant& other);
    KJSVariant(KJSVariant&& other) noexcept;
    ~KJSVariant();
    KJSVariant& operator=(const KJSVariant& other);
    KJSVariant& operator=(KJSVariant&& other) noexcept;
    // Copies the value. Strings are duplicated. If `other` is in shared memory whose owner isn't known, this
    // value becomes empty.
    KJSVariant& operator=(const VARIANT& other);

    HRESULT Clear();
    // Sets a string. If `text` is null, the string is null, not empty.
    void setString(const char16_t* text, unsigned length);
    void setString(const QString& text);
    void setBool(VARIANT_BOOL value);
    void setDouble(double value);
    // Sets a value of one of the core's kinds. The payload is deleted with the last copy.
    void setPayload(VARTYPE kind, std::shared_ptr<void> payload);

    // Converts `source`, or this value if `source` is null, to the type and stores the result here. If that
    // fails, this value is left unchanged.
    HRESULT ChangeType(VARTYPE type, const VARIANT* source = nullptr);
    // Moves the content to `out`, which then owns it. Fails if the content is in shared memory, which a plain
    // VARIANT can't free.
    HRESULT Detach(VARIANT* out);

    // Converts this value to a string if necessary and returns it, or null if it can't be converted. Doesn't
    // transfer ownership.
    BSTR toBSTR();
    // Converts this value to an object if necessary and returns it, or null if it can't be converted. Doesn't
    // transfer ownership.
    IUnknown* toUnknown();

private:
    HRESULT InternalCopy(const VARIANT& source);
    // Takes ownership of the source's content.
    void take(const VARIANT& source);

    std::shared_ptr<void> m_holder;
};
static_assert(sizeof(KJSVariant) == 40, "other libraries know this layout");

// Deleted, because the function for VARIANT would free memory that copies share.
HRESULT VariantClear(KJSVariant*) = delete;
HRESULT VariantCopy(KJSVariant*, const VARIANT*) = delete;
HRESULT VariantChangeType(KJSVariant*, const VARIANT*, VARTYPE) = delete;

// Returns a value of the type with the payload in the given member, for example jsValue(VT_I4,
// &VARIANT::int32, 7).
template<typename Payload>
KJSVariant jsValue(VARTYPE type, Payload VARIANT::*member, Payload payload)
{
    KJSVariant value;
    value.type = type;
    value.*member = payload;
    return value;
}
inline KJSVariant jsValue(const QString& text)
{
    KJSVariant value;
    value.setString(text);
    return value;
}

// Returns a copy of the value that the reference points to. Returns an empty value if there is none or it is
// a reference itself.
CORVANE_EXPORT KJSVariant followReference(const VARIANT& reference);

// Appends the elements of the array to the list. The last dimension varies fastest.
CORVANE_EXPORT void flattenSafeArray(const SAFEARRAY* array, KJSVariantList& list);
// Copies the list into the array, which must have room for it. The last dimension varies fastest.
CORVANE_EXPORT void fillSafeArray(SAFEARRAY* array, const KJSVariantList& list);
// Stores the list in `array` as a SAFEARRAY whose first index is 1.
CORVANE_EXPORT void listToSafeArray(const KJSVariantList& list, KJSVariant& array);
