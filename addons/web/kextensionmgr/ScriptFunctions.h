#pragma once

#include "platform/kbase/VARIANT.h"
#include "web/bridge/jscore/KJCExtentionObjBase.h"

#include <vector>

// A native object of pages that has only functions.
class ScriptFunctions : public KJCExtentionObjBase
{
public:
    struct Function
    {
        QString name;
        std::vector<VARTYPE> parameters;
        // The implementation. `arguments` has one value of the right type for each parameter.
        void (*call)(const KJSVariant* arguments, KJSVariant& result);
    };
    // The functions of an object. Objects with the same functions share one.
    struct Class
    {
        explicit Class(std::vector<Function> all);

        const std::vector<Function> functions;
        const qint32 id;
    };

    explicit ScriptFunctions(const Class& type)
        : m_class(type)
    {}

    qint32 GetClassId() override { return m_class.id; }
    HRESULT GetMembers(const JSContextEnv& caller, IJSPropertyList* members) override;
    HRESULT GetProperty(const JSContextEnv&, qint32, KJSVariant*) override { return E_INVALIDARG; }
    HRESULT PutProperty(const JSContextEnv&, qint32, const KJSVariant&) override { return E_INVALIDARG; }
    HRESULT Invoke(const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments, KJSVariant* result,
                   KJSVariant* error) override;

private:
    const Class& m_class;
};
