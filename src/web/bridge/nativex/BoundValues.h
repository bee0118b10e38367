#pragma once

#include "platform/kbase/xo_comptr.h"
#include "web/engine/KJSVariant.h"

// Puts what is bound to them in the place of arguments that are objects of this class, and answers the
// objects, which have to be held until the call returns. Objects of other classes stay: what their values
// mean is their own affair.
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
