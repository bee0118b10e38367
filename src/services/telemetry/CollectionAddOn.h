#pragma once

#include <QtGlobal>

class QLibrary;
class QString;

// The functions of the add-on that stores and sends usage events. Strings end with a zero and must be valid
// only during the call. An event's values are passed as a handle, which can be null. Thread-safe.
extern "C" {
Q_DECL_EXPORT void dc_Init(const char16_t* cachePath, const char16_t* applicationId, const char16_t* version,
                           const char16_t* channel, const char16_t* guid, const char16_t* uuid,
                           const char16_t* userId, const void* headers, bool isDebugging);
Q_DECL_EXPORT void dc_Uninit();
Q_DECL_EXPORT void dc_SendAppStartInfoc(bool isFirstStart, const char16_t* startType, int a, int b);
Q_DECL_EXPORT void dc_SendAppStartInfocV2(bool isFirstStart, const char16_t* startType, int a, int b,
                                          const void* values);
Q_DECL_EXPORT void dc_SendAppEndInfoc(qint64 runTime, unsigned a, int b);
Q_DECL_EXPORT int dc_SendCommonEventInfocV3(const char16_t* name, const void* values, unsigned a, unsigned b,
                                            const char16_t* token);
Q_DECL_EXPORT void dc_UpdateAccountID(const char16_t* userId);
Q_DECL_EXPORT void dc_UpdateDynamicParamUrl(const char16_t* url);
Q_DECL_EXPORT void dc_UpdateDefaultEventSendUrl(const char16_t* url);
Q_DECL_EXPORT void* dc_CreateDataHandle();
Q_DECL_EXPORT void dc_CloseDataHandle(void* values);
Q_DECL_EXPORT void dc_AddKeyValue(void* values, const char16_t* key, const char16_t* value);
Q_DECL_EXPORT void dc_SendCommonEventInfoc(const char16_t* name, const void* values, unsigned a, unsigned b);
Q_DECL_EXPORT void dc_SendCountEventInfoc(const char16_t* name, unsigned a, unsigned b, unsigned c);
Q_DECL_EXPORT bool dc_CheckABTestTagExist(const char16_t* tag);
Q_DECL_EXPORT void dc_SetInfocCallback(void (*callback)(const char16_t* first, const char16_t* second,
                                                        const char16_t* third, char16_t** answer,
                                                        unsigned long size));
Q_DECL_EXPORT void dc_UpdateCustomHeaders(const void* values);

Q_DECL_EXPORT void remoteConfigFetch(bool flag, void (*finished)(bool isFetched));
// Copies the value into `buffer` if it fits. Returns its size.
Q_DECL_EXPORT int remoteConfigValueForKey(const char16_t* key, char16_t* buffer, int size);
}

// The add-on's functions for events. A function is null if the add-on isn't loaded or doesn't have it.
struct CollectionAddOn
{
    using Text = const char16_t*;
    using Handle = void*;

    void resolve(QLibrary& library);

    decltype(&dc_Init) init = nullptr;
    decltype(&dc_Uninit) uninit = nullptr;
    decltype(&dc_SendAppStartInfoc) sendAppStart = nullptr;
    decltype(&dc_SendAppStartInfocV2) sendAppStartWithValues = nullptr;
    decltype(&dc_SendAppEndInfoc) sendAppEnd = nullptr;
    decltype(&dc_SendCommonEventInfocV3) sendEventOfApplication = nullptr;
    decltype(&dc_UpdateAccountID) updateAccountId = nullptr;
    decltype(&dc_UpdateDynamicParamUrl) updateParametersUrl = nullptr;
    decltype(&dc_UpdateDefaultEventSendUrl) updateCollectorUrl = nullptr;
    decltype(&dc_CreateDataHandle) createHandle = nullptr;
    decltype(&dc_CloseDataHandle) closeHandle = nullptr;
    decltype(&dc_AddKeyValue) addKeyValue = nullptr;
    decltype(&dc_SendCommonEventInfoc) sendEvent = nullptr;
    decltype(&dc_SendCountEventInfoc) sendCountEvent = nullptr;
    decltype(&dc_CheckABTestTagExist) hasTestTag = nullptr;
    decltype(&dc_SetInfocCallback) setCallback = nullptr;
    decltype(&dc_UpdateCustomHeaders) updateHeaders = nullptr;
};

// Converts `text` for the add-on without copying it, so it must exist during the call.
CollectionAddOn::Text addOnText(const QString& text);

// Key-value pairs for the add-on, which copies what it stores.
class CollectionValues
{
public:
    // Creates an empty object if the add-on doesn't support pairs.
    explicit CollectionValues(const CollectionAddOn& addOn);
    ~CollectionValues();
    CollectionValues(const CollectionValues&) = delete;
    CollectionValues& operator=(const CollectionValues&) = delete;

    CollectionAddOn::Handle handle() const { return m_handle; }
    void add(const QString& key, const QString& value);

private:
    const CollectionAddOn& m_addOn;
    CollectionAddOn::Handle m_handle = nullptr;
};
