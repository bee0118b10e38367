#include "services/telemetry/CollectionAddOn.h"

#include <QLibrary>

namespace {

template<typename Function>
void resolveOne(QLibrary& library, const char* name, Function& function)
{
    function = reinterpret_cast<Function>(library.resolve(name));
}

} // namespace

void CollectionAddOn::resolve(QLibrary& library)
{
    resolveOne(library, "dc_Init", init);
    resolveOne(library, "dc_Uninit", uninit);
    resolveOne(library, "dc_SendAppStartInfoc", sendAppStart);
    resolveOne(library, "dc_SendAppStartInfocV2", sendAppStartWithValues);
    resolveOne(library, "dc_SendAppEndInfoc", sendAppEnd);
    resolveOne(library, "dc_SendCommonEventInfocV3", sendEventOfApplication);
    resolveOne(library, "dc_UpdateAccountID", updateAccountId);
    resolveOne(library, "dc_UpdateDynamicParamUrl", updateParametersUrl);
    resolveOne(library, "dc_UpdateDefaultEventSendUrl", updateCollectorUrl);
    resolveOne(library, "dc_CreateDataHandle", createHandle);
    resolveOne(library, "dc_CloseDataHandle", closeHandle);
    resolveOne(library, "dc_AddKeyValue", addKeyValue);
    resolveOne(library, "dc_SendCommonEventInfoc", sendEvent);
    resolveOne(library, "dc_SendCountEventInfoc", sendCountEvent);
    resolveOne(library, "dc_CheckABTestTagExist", hasTestTag);
    resolveOne(library, "dc_SetInfocCallback", setCallback);
    resolveOne(library, "dc_UpdateCustomHeaders", updateHeaders);
}

CollectionAddOn::Text addOnText(const QString& text)
{
    return reinterpret_cast<CollectionAddOn::Text>(text.utf16());
}

CollectionValues::CollectionValues(const CollectionAddOn& addOn)
    : m_addOn(addOn)
{
    if (addOn.createHandle && addOn.closeHandle && addOn.addKeyValue)
        m_handle = addOn.createHandle();
}

CollectionValues::~CollectionValues()
{
    if (m_handle)
        m_addOn.closeHandle(m_handle);
}

void CollectionValues::add(const QString& key, const QString& value)
{
    if (m_handle)
        m_addOn.addKeyValue(m_handle, addOnText(key), addOnText(value));
}
