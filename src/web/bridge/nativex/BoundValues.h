#pragma once

#include "platform/kbase/xo_comptr.h"
#include "web/engine/KJSVariant.h"

// Replaces each argument that is an object of the class Bridge with the object's bound value. Returns the
// objects, which the caller must hold until the call returns. Leaves objects of other classes unchanged.
template<typename Bridge>
std::vector<kbase::xo_comptr<Bridge>> takeBoundValues(KJSVariantList& arguments)
{
    std::vector<kbase::xo_comptr<Bridge>> held;
    for (KJSVariant& argument : arguments) {
        if (argument.type != VT_UNKNOWN && argument.type != VT_DISPATCH)
            continue;
        const auto object = kbase::xo_comptr<IUnknown>(argument.object).query<Bridge>();
        if (!object)
            continue;
        argument.Clear();
        argument.type = VT_BYREF;
        argument.int64 = object->GetBindValue();
        held.push_back(object);
    }
    return held;
}
