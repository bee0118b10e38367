#pragma once

#include "platform/kbase/VARIANT.h"

#include <vector>

struct SAFEARRAYBOUND
{
    quint32 count = 0;
    qint32 first = 0;
};

// An array of variants with any number of dimensions. Each dimension has its own first index.
struct SAFEARRAY
{
    // The bounds in reverse order: the last dimension is first.
    std::vector<SAFEARRAYBOUND> bounds;
    std::vector<VARIANT> elements;
};

// Creates an array. The dimensions are in their normal order. Returns null if there are none or there isn't
// enough memory.
CORVANE_EXPORT SAFEARRAY* SafeArrayCreate(const std::vector<SAFEARRAYBOUND>& dimensions);
CORVANE_EXPORT HRESULT SafeArrayDestroy(SAFEARRAY* array);
// Sets `copy` to a copy of the array. If `array` is null, sets it to null.
CORVANE_EXPORT HRESULT SafeArrayCopy(const SAFEARRAY* array, SAFEARRAY** copy);

// Copies an element to `element`. `indexes` contains one index for each dimension, in their normal order. If
// an index is outside the array, returns DISP_E_BADINDEX.
CORVANE_EXPORT HRESULT SafeArrayGetElement(const SAFEARRAY* array, const qint32* indexes, VARIANT* element);
// Stores a copy of `element` in the array. For `indexes`, see SafeArrayGetElement().
CORVANE_EXPORT HRESULT SafeArrayPutElement(SAFEARRAY* array, const qint32* indexes, const VARIANT* element);
