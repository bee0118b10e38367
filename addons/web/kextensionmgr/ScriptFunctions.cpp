/*
 * Presents a table of native functions to scripts as the methods of an object. A method's ID is
 * its index in the table: GetMembers() numbers the methods in that order, and Invoke() finds the
 * function by the number and checks the arguments before it calls it.
 */
#include "ScriptFunctions.h"

#include "web/engine/JSCoreHost.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSPropertyList.h"
#include "web/engine/host/IMAVJSCore.h"

static qint32 newClassId()
{
    IMAVJSCore* const core = corvane::GetMAVJSCore();
    // A class keeps this ID for good, so the core must exist before the first class is made.
    return core ? core->AllocClassId() : E_FAIL;
}

ScriptFunctions::Class::Class(std::vector<Function> all)
    : functions(std::move(all))
    , id(newClassId())
{}

HRESULT ScriptFunctions::GetMembers(const JSContextEnv&, IJSPropertyList* members)
{
    qint32 id = 0;
    for (const Function& function : m_class.functions) {
        IJSMember* const member = members->AddMember(function.name, IJSPropertyList::Method, id++);
        for (const VARTYPE type : function.parameters)
            member->AddParameter(type);
    }
    return S_OK;
}

HRESULT ScriptFunctions::Invoke(const JSContextEnv&, qint32 id, const JSApiArguments& arguments,
                                KJSVariant* result, KJSVariant*)
{
    if (id < 0 || std::size_t(id) >= m_class.functions.size())
        return E_INVALIDARG;
    const Function& function = m_class.functions[std::size_t(id)];
    // Surplus arguments are ignored: a function with one parameter accepts two arguments, but not
    // none.
    if (arguments.count < function.parameters.size())
        return E_INVALIDARG;
    for (std::size_t i = 0; i < function.parameters.size(); ++i) {
        // Types must match exactly, as nothing is converted: a number for a VT_BSTR parameter is
        // refused.
        if (arguments.values[i].type != function.parameters[i])
            return E_INVALIDARG;
    }
    function.call(arguments.values, *result);
    return S_OK;
}
