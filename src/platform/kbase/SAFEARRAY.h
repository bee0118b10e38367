#pragma once

#include "platform/kbase/VARIANT.h"

#include <vector>

struct SAFEARRAYBOUND
{
    quint32 count = 0;
    qint32 first = 0;
};

// An array of variants with any number of dimensions. Each has its own first index.
struct SAFEARRAY
{
    // The last dimension first.
    std::vector<SAFEARRAYBOUND> bounds;
    std::vector<VARIANT> elements;
};

// The dimensions in their order; null when there are none or no memory for so many elements.
CORVANE_EXPORT SAFEARRAY* SafeArrayCreate(const std::vector<SAFEARRAYBOUND>& dimensions);
CORVANE_EXPORT HRESULT SafeArrayDestroy(SAFEARRAY* array);
// A null array gives a null copy.
CORVANE_EXPORT HRESULT SafeArrayCopy(const SAFEARRAY* array, SAFEARRAY** copy);

// Both copy. The indexes are those of all dimensions in their order; one outside is DISP_E_BADINDEX.
CORVANE_EXPORT HRESULT SafeArrayGetElement(const SAFEARRAY* array, const qint32* indexes, VARIANT* element);
CORVANE_EXPORT HRESULT SafeArrayPutElement(SAFEARRAY* array, const qint32* indexes, const VARIANT* element);
