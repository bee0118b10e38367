#pragma once

#include "platform/kbase/KComObject.h"
#include "platform/kbase/VARIANT.h"
#include "web/engine/host/IJSExtentionObject.h"

#include <vector>

// A native object of pages that has nothing but functions.
class ScriptFunctions : public IJSExtentionObject
{
public:
    struct Function
    {
        QString name;
        std::vector<VARTYPE> parameters;
        // Gets as many arguments as it has parameters, each of its type.
        void (*call)(const KJSVariant* arguments, KJSVariant& result);
    };
    // Made once for all objects that have the same functions.
    struct Class
    {
        explicit Class(std::vector<Function> all);

        const std::vector<Function> functions;
        const qint32 id;
    };

    explicit ScriptFunctions(const Class& type)
        : m_class(type)
    {}

    HRESULT QueryInterface(const GUID& identifier, void** object) override;
    qint32 GetClassId() override { return m_class.id; }
    HRESULT GetMembers(const JSContextEnv& caller, IJSPropertyList* members) override;
    HRESULT GetProperty(const JSContextEnv&, qint32, KJSVariant*) override { return E_INVALIDARG; }
    HRESULT PutProperty(const JSContextEnv&, qint32, const KJSVariant&) override { return E_INVALIDARG; }
    HRESULT Invoke(const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments, KJSVariant* result,
                   KJSVariant* error) override;
    qint64 GetBindValue() override { return m_bindValue; }
    void SetBindValue(qint64 value) override { m_bindValue = value; }
    quint32 GetHostValue() override { return m_hostValue; }
    void SetHostValue(quint32 value) override { m_hostValue = value; }

private:
    const Class& m_class;
    qint64 m_bindValue = 0;
    quint32 m_hostValue = 0;
};
