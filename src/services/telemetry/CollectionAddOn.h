#pragma once

#include <QtGlobal>

class QLibrary;
class QString;

// The functions of the add-on that stores and sends usage events. They are null until the add-on is loaded,
// and if it doesn't have them. Thread-safe. Strings end with a zero and must be valid only during the call.
// An event's values are passed as a handle, which can be null.
struct CollectionAddOn
{
    using Text = const char16_t*;
    using Handle = void*;
    using Callback = void (*)(Text first, Text second, Text third, char16_t** answer, unsigned long size);

    void resolve(QLibrary& library);

    void (*init)(Text cachePath, Text applicationId, Text version, Text channel, Text guid, Text uuid,
                 Text userId, Handle headers, bool isDebugging) = nullptr;
    void (*uninit)() = nullptr;
    void (*sendAppStart)(bool isFirstStart, Text startType, int a, int b) = nullptr;
    void (*sendAppStartWithValues)(bool isFirstStart, Text startType, int a, int b, Handle values) = nullptr;
    void (*sendAppEnd)(qint64 runTime, unsigned a, int b) = nullptr;
    int (*sendEventOfApplication)(Text name, Handle values, unsigned a, unsigned b, Text token) = nullptr;
    void (*updateAccountId)(Text userId) = nullptr;
    void (*updateParametersUrl)(Text url) = nullptr;
    void (*updateCollectorUrl)(Text url) = nullptr;
    Handle (*createHandle)() = nullptr;
    void (*closeHandle)(Handle values) = nullptr;
    void (*addKeyValue)(Handle values, Text key, Text value) = nullptr;
    void (*sendEvent)(Text name, Handle values, unsigned a, unsigned b) = nullptr;
    void (*sendCountEvent)(Text name, unsigned a, unsigned b, unsigned c) = nullptr;
    bool (*hasTestTag)(Text tag) = nullptr;
    void (*setCallback)(Callback callback) = nullptr;
    void (*updateHeaders)(Handle values) = nullptr;
};

// Converts text for the add-on without copying it, so text must exist during the call.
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
