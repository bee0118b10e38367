#pragma once

#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

// Decides what pages may call, for one group of names.
class IKJSApiAuthorizer : public IUnknown
{
public:
    static constexpr GUID iid{"0039EA79-5AF0-4FF9-A810-6F2B61CBCDED"};

    virtual HRESULT InitAuthList() = 0;
    virtual bool OnQueryApiAuthorization(const QueryAuthInfo& question) = 0;
    // Called after an allowed call, with its arguments and result.
    virtual HRESULT OnCollectInfo(const QueryAuthInfo& question, const KJSVariantList& arguments,
                                  const KJSVariant& result) = 0;
};
