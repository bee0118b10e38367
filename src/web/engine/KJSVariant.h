#pragma once

#include "platform/kbase/VARIANT.h"
#include "web/engine/host/ScriptValues.h"

#include <memory>

// Kinds of values that only the JavaScript core and the processes beside it know. What the payload means is
// their creators' affair.
enum : VARTYPE {
    KJSVariant_FirstKind = 0x8001,
    // These four point to something in shared memory, which goes with the last value that has it.
    KJSVariant_SectionA = 0x8002,
    KJSVariant_SectionB = 0x8003,
    KJSVariant_SectionText = 0x800D,
    KJSVariant_SectionC = 0x800E,
    // A block that says its own size.
    KJSVariant_Block = 0x8007,
    KJSVariant_LastKind = 0x800F,
};

constexpr bool isInSharedMemory(VARTYPE type)
{
    return type == KJSVariant_SectionA || type == KJSVariant_SectionB || type == KJSVariant_SectionText ||
           type == KJSVariant_SectionC;
}

// A value between pages and native code. Its copies share one text instead of duplicating it, also on several
// threads; a single value belongs to one thread at a time. Other libraries know its layout.
class CORVANE_EXPORT KJSVariant : public VARIANT
{
public:
    KJSVariant() = default;
    KJSVariant(const KJSVariant& other);
    KJSVariant(KJSVariant&& other) noexcept;
    ~KJSVariant();
    KJSVariant& operator=(const KJSVariant& other);
    KJSVariant& operator=(KJSVariant&& other) noexcept;
    // Duplicates a text. A value in shared memory whose owner isn't known can't be taken: this one is empty
    // then.
    KJSVariant& operator=(const VARIANT& other);

    HRESULT Clear();
    // Null is a text of its own kind: no characters, and no memory for them.
    void setString(const char16_t* text, unsigned length);
    void setString(const QString& text);
    void setBool(VARIANT_BOOL value);
    void setDouble(double value);
    // One of the core's kinds; the payload goes with the last copy.
    void setPayload(VARTYPE kind, std::shared_ptr<void> payload);

    // Becomes the source, else itself, as another type. On failure it stays as it was.
    HRESULT ChangeType(VARTYPE type, const VARIANT* source = nullptr);
    // Gives the content to a plain value, which owns it from then on; this one is empty afterwards. Refused
    // for what lies in shared memory: a plain value couldn't give it back.
    HRESULT Detach(VARIANT* out);

    // Both convert the value in place when they have to, and answer null when it can't be converted. What
    // they return stays the value's.
    BSTR toBSTR();
    IUnknown* toUnknown();

private:
    HRESULT InternalCopy(const VARIANT& source);
    // Takes over what the plain value owns.
    void take(const VARIANT& source);

    std::shared_ptr<void> m_holder;
};
static_assert(sizeof(KJSVariant) == 40, "other libraries know this layout");

// They would free what copies still share.
HRESULT VariantClear(KJSVariant*) = delete;
HRESULT VariantCopy(KJSVariant*, const VARIANT*) = delete;
HRESULT VariantChangeType(KJSVariant*, const VARIANT*, VARTYPE) = delete;

// The value of a type that has its payload in that member: jsValue(VT_I4, &VARIANT::int32, 7).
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

// A copy of what a reference leads to; empty when that is nothing, or one more reference.
CORVANE_EXPORT KJSVariant followReference(const VARIANT& reference);

// Appends the array's elements; the last dimension runs fastest.
CORVANE_EXPORT void flattenSafeArray(const SAFEARRAY* array, KJSVariantList& list);
// The other way round, into an array that has room for the list.
CORVANE_EXPORT void fillSafeArray(SAFEARRAY* array, const KJSVariantList& list);
// The list as an array whose first index is 1.
CORVANE_EXPORT void listToSafeArray(const KJSVariantList& list, KJSVariant& array);
