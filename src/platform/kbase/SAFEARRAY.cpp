/*
 * Stores the elements of all dimensions in one vector and owns their content. Reading and writing
 * go through find(), which turns the indexes into a position, and VariantCopy(), which duplicates
 * the content. Copying an array calls VariantCopy() for each element, which can lead back here if
 * an element is an array itself.
 */
#include "platform/kbase/SAFEARRAY.h"

#include <memory>
#include <new>
#include <stdexcept>

namespace {

// More elements than any program needs. Arrays from outside can claim any number.
constexpr quint64 MostElements = 0x7FFFFFFF / sizeof(VARIANT);

// Returns null if an index is out of range. The bounds are walked from the back, which is the
// normal order, so the last dimension varies fastest. With 3 elements from 1 and 4 from 0, the
// indexes 2 and 3 give offsets 1 and 3, thus position 1 * 4 + 3 = 7.
const VARIANT* find(const SAFEARRAY* array, const qint32* indexes)
{
    std::size_t position = 0;
    for (std::size_t i = array->bounds.size(); i-- > 0; ++indexes) {
        const SAFEARRAYBOUND& bound = array->bounds[i];
        const qint64 offset = qint64(*indexes) - bound.first;
        if (offset < 0 || offset >= bound.count)
            return nullptr;
        position = position * bound.count + std::size_t(offset);
    }
    return &array->elements[position];
}

} // namespace

SAFEARRAY* SafeArrayCreate(const std::vector<SAFEARRAYBOUND>& dimensions)
{
    quint64 count = dimensions.empty() ? 0 : 1;
    for (const SAFEARRAYBOUND& dimension : dimensions) {
        count *= dimension.count;
        // Checked after each factor, so that the next 32-bit factor can't overflow the 64-bit
        // product.
        if (count > MostElements)
            return nullptr;
    }
    if (dimensions.empty())
        return nullptr;
    try {
        auto array = std::make_unique<SAFEARRAY>();
        array->bounds.assign(dimensions.rbegin(), dimensions.rend());
        array->elements.resize(std::size_t(count));
        return array.release();
    } catch (const std::bad_alloc&) {
        return nullptr;
    }
}

HRESULT SafeArrayDestroy(SAFEARRAY* array)
{
    if (array) {
        for (VARIANT& element : array->elements)
            VariantClear(&element);
        delete array;
    }
    return S_OK;
}

HRESULT SafeArrayCopy(const SAFEARRAY* array, SAFEARRAY** copy)
{
    *copy = nullptr;
    if (!array)
        return S_OK;
    // Reverses the stored bounds, as SafeArrayCreate() expects the normal order.
    SAFEARRAY* result = SafeArrayCreate({array->bounds.rbegin(), array->bounds.rend()});
    if (!result)
        return E_OUTOFMEMORY;
    for (std::size_t i = 0; i < array->elements.size(); ++i) {
        const HRESULT copied = VariantCopy(&result->elements[i], &array->elements[i]);
        if (copied != S_OK) {
            // Elements that weren't reached are still empty, so the partial copy can be destroyed
            // as usual.
            SafeArrayDestroy(result);
            return copied;
        }
    }
    *copy = result;
    return S_OK;
}

HRESULT SafeArrayGetElement(const SAFEARRAY* array, const qint32* indexes, VARIANT* element)
{
    if (!array || !indexes || !element)
        return E_INVALIDARG;
    const VARIANT* found = find(array, indexes);
    if (!found)
        return DISP_E_BADINDEX;
    // The old content of element isn't freed, because it may be uninitialised.
    *element = {};
    return VariantCopy(element, found);
}

HRESULT SafeArrayPutElement(SAFEARRAY* array, const qint32* indexes, const VARIANT* element)
{
    if (!array || !indexes || !element)
        return E_INVALIDARG;
    const VARIANT* found = find(array, indexes);
    return found ? VariantCopy(const_cast<VARIANT*>(found), element) : DISP_E_BADINDEX;
}
