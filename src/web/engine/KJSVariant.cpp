#include "web/engine/KJSVariant.h"

#include "platform/kbase/SAFEARRAY.h"

#include <cstdlib>
#include <cstring>
#include <utility>

namespace {

bool isOwnKind(VARTYPE type)
{
    return type >= KJSVariant_FirstKind && type <= KJSVariant_LastKind;
}

bool isObject(VARTYPE type)
{
    return type == VT_UNKNOWN || type == VT_DISPATCH;
}

// Copies a block. Its first number is the count of its entries, the third one the number of characters of
// each.
void* copyBlock(const void* block)
{
    if (!block)
        return nullptr;
    qint32 count = 0;
    std::memcpy(&count, block, sizeof count);
    std::size_t size = sizeof count;
    if (count > 0) {
        quint32 length = 0;
        std::memcpy(&length, static_cast<const char*>(block) + 2 * sizeof count, sizeof length);
        size += std::size_t(count) * (std::size_t(length) * sizeof(char16_t) + 6);
    }
    void* copy = std::malloc(size);
    if (copy)
        std::memcpy(copy, block, size);
    return copy;
}

} // namespace

KJSVariant::KJSVariant(const KJSVariant& other)
    : VARIANT()
    , m_holder(other.m_holder)
{
    InternalCopy(other);
}

KJSVariant::KJSVariant(KJSVariant&& other) noexcept
    : VARIANT(std::exchange(static_cast<VARIANT&>(other), VARIANT()))
    , m_holder(std::move(other.m_holder))
{}

KJSVariant::~KJSVariant()
{
    Clear();
}

KJSVariant& KJSVariant::operator=(const KJSVariant& other)
{
    return *this = KJSVariant(other);
}

KJSVariant& KJSVariant::operator=(KJSVariant&& other) noexcept
{
    // The old content is freed last, because it may own what the new content was taken from.
    KJSVariant taken(std::move(other));
    std::swap(static_cast<VARIANT&>(*this), static_cast<VARIANT&>(taken));
    m_holder.swap(taken.m_holder);
    return *this;
}

KJSVariant& KJSVariant::operator=(const VARIANT& other)
{
    KJSVariant copy;
    copy.InternalCopy(other);
    return *this = std::move(copy);
}

HRESULT KJSVariant::Clear()
{
    if (type != VT_BSTR && !isOwnKind(type))
        return VariantClear(static_cast<VARIANT*>(this));
    static_cast<VARIANT&>(*this) = {};
    const std::shared_ptr<void> released = std::move(m_holder);
    return S_OK;
}

// Copies the source into this value, which must be empty but can already share the source's holder.
HRESULT KJSVariant::InternalCopy(const VARIANT& source)
{
    const bool isShared = m_holder && m_holder.get() == source.pointer;
    if (source.type == VT_BSTR && !isShared) {
        setString(source.string, SysStringLen(source.string));
        return type == VT_BSTR ? S_OK : E_OUTOFMEMORY;
    }
    if (source.type != VT_BSTR && !isOwnKind(source.type))
        return VariantCopy(static_cast<VARIANT*>(this), &source);
    if (isInSharedMemory(source.type) && !isShared)
        return DISP_E_BADVARTYPE;
    static_cast<VARIANT&>(*this) = source;
    return S_OK;
}

void KJSVariant::take(const VARIANT& source)
{
    KJSVariant taken;
    if (source.type == VT_BSTR && source.string)
        taken.m_holder = std::shared_ptr<void>(source.string, [](void* text) { SysFreeString(BSTR(text)); });
    static_cast<VARIANT&>(taken) = source;
    *this = std::move(taken);
}

void KJSVariant::setString(const char16_t* text, unsigned length)
{
    VARIANT value;
    value.type = VT_BSTR;
    value.string = text ? SysAllocStringLen(text, length) : nullptr;
    if (text && !value.string) {
        value.type = VT_ERROR;
        value.int32 = E_OUTOFMEMORY;
    }
    take(value);
}

void KJSVariant::setString(const QString& text)
{
    setString(text.isNull() ? nullptr : reinterpret_cast<const char16_t*>(text.utf16()),
              unsigned(text.size()));
}

void KJSVariant::setBool(VARIANT_BOOL value)
{
    Clear();
    type = VT_BOOL;
    boolean = value;
}

void KJSVariant::setDouble(double value)
{
    Clear();
    type = VT_R8;
    float64 = value;
}

void KJSVariant::setPayload(VARTYPE kind, std::shared_ptr<void> payload)
{
    Clear();
    type = kind;
    pointer = payload.get();
    m_holder = std::move(payload);
}

HRESULT KJSVariant::ChangeType(VARTYPE newType, const VARIANT* source)
{
    VARIANT converted;
    const HRESULT result = VariantChangeType(&converted, source ? source : this, newType);
    if (result == S_OK)
        take(converted);
    return result;
}

HRESULT KJSVariant::Detach(VARIANT* out)
{
    if (isInSharedMemory(type))
        return DISP_E_BADVARTYPE;
    VARIANT value = *this;
    if (type == VT_BSTR && string)
        value.string = SysAllocStringLen(string, SysStringLen(string));
    else if (type == KJSVariant_Block)
        value.pointer = copyBlock(pointer);
    if (pointer && !value.pointer)
        return E_OUTOFMEMORY;

    const HRESULT result = VariantClear(out);
    if (result != S_OK) {
        if (type == VT_BSTR)
            SysFreeString(value.string);
        else if (type == KJSVariant_Block)
            std::free(value.pointer);
        return result;
    }
    *out = value;
    // The other types weren't copied, so out owns their content now.
    if (type == VT_BSTR || isOwnKind(type))
        return Clear();
    static_cast<VARIANT&>(*this) = {};
    return S_OK;
}

BSTR KJSVariant::toBSTR()
{
    return type == VT_BSTR || ChangeType(VT_BSTR) == S_OK ? string : nullptr;
}

IUnknown* KJSVariant::toUnknown()
{
    const bool isReference = type == (VT_BYREF | VT_VARIANT) && variant;
    const VARIANT& value = isReference ? *variant : *this;
    if (isObject(value.type))
        return value.object;
    return ChangeType(VT_UNKNOWN) == S_OK ? object : nullptr;
}

KJSVariant followReference(const VARIANT& reference)
{
    KJSVariant value;
    if (reference.type != (VT_BYREF | VT_VARIANT))
        value.ChangeType(reference.type & ~VT_BYREF, &reference);
    else if (reference.variant && !(reference.variant->type & VT_BYREF))
        value = *reference.variant;
    return value;
}

void flattenSafeArray(const SAFEARRAY* array, KJSVariantList& list)
{
    if (!array)
        return;
    list.reserve(list.size() + array->elements.size());
    for (const VARIANT& element : array->elements) {
        list.emplace_back();
        list.back() = element;
    }
}

void fillSafeArray(SAFEARRAY* array, const KJSVariantList& list)
{
    const std::size_t count = array ? std::min(array->elements.size(), list.size()) : 0;
    for (std::size_t i = 0; i < count; ++i)
        VariantCopy(&array->elements[i], &list[i]);
}

void listToSafeArray(const KJSVariantList& list, KJSVariant& array)
{
    SAFEARRAY* elements = SafeArrayCreate({{quint32(list.size()), 1}});
    fillSafeArray(elements, list);
    array.Clear();
    array.type = elements ? VARTYPE(VT_ARRAY | VT_VARIANT) : VARTYPE(VT_ERROR);
    if (elements)
        array.array = elements;
    else
        array.int32 = E_OUTOFMEMORY;
}
