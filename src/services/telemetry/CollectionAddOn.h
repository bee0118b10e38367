#pragma once

#include <QtGlobal>

class QLibrary;
class QString;

// The functions of the add-on that keeps usage events and sends them on. Each is null until the add-on is
// loaded, and stays so when the add-on doesn't have it. All may be called from any thread. Texts end in a
// zero and count only during the call; an event's values travel in a handle, which may be null.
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

// How a text is handed to the add-on. The text has to outlive the call.
CollectionAddOn::Text addOnText(const QString& text);

// Key and value pairs on their way into the add-on, which copies what it keeps.
class CollectionValues
{
public:
    // Empty when the add-on can't take pairs.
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
