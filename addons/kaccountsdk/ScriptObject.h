#pragma once

#include "platform/kbase/KComObject.h"
#include "web/engine/host/IJSExtentionObject.h"

// What any page may know of the account, as its object "Account": whether somebody is signed in. Whose
// account it is, pages ask the bridge, which knows what each of them may learn.
class ScriptObject : public IJSExtentionObject
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override;
    qint32 GetClassId() override;
    HRESULT GetMembers(const JSContextEnv& caller, IJSPropertyList* members) override;
    HRESULT GetProperty(const JSContextEnv& caller, qint32 id, KJSVariant* result) override;
    HRESULT PutProperty(const JSContextEnv& caller, qint32 id, const KJSVariant& value) override;
    HRESULT Invoke(const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments, KJSVariant* result,
                   KJSVariant* error) override;
    qint64 GetBindValue() override { return m_bindValue; }
    void SetBindValue(qint64 value) override { m_bindValue = value; }
    quint32 GetHostValue() override { return m_hostValue; }
    void SetHostValue(quint32 value) override { m_hostValue = value; }

private:
    qint64 m_bindValue = 0;
    quint32 m_hostValue = 0;
};

// Makes a page's object; the second argument isn't used.
HRESULT createScriptObject(KJSVariant& result, void* context);
