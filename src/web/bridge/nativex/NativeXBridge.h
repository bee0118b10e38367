#pragma once

#include "web/bridge/jscore/KJCExtentionObjBase.h"
#include "web/bridge/nativex/SdkVEKJSObjectType.h"
#include "web/engine/KJSVariant.h"

// The base class of the pages' objects that native libraries implement, in this process or in another one.
class NativeXBridge : public KJCExtentionObjBase
{
public:
    qint32 GetClassId() override { return m_classId; }
    HRESULT GetProperty(const JSContextEnv& caller, qint32 id, KJSVariant* result) override
    {
        return use(caller, id, SdkVEKJSObjectType::Read, {}, result);
    }
    HRESULT PutProperty(const JSContextEnv& caller, qint32 id, const KJSVariant& value) override
    {
        KJSVariant nothing;
        return use(caller, id, SdkVEKJSObjectType::Write, {value}, &nothing);
    }
    HRESULT Invoke(const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments, KJSVariant* result,
                   KJSVariant*) override
    {
        return use(caller, id, SdkVEKJSObjectType::Call,
                   {arguments.values, arguments.values + arguments.count}, result);
    }

protected:
    explicit NativeXBridge(qint32 classId)
        : m_classId(classId)
    {}

private:
    virtual HRESULT use(const JSContextEnv& caller, qint32 id, SdkVEKJSObjectType::Access access,
                        KJSVariantList arguments, KJSVariant* result) = 0;

    const qint32 m_classId;
};
