// The functions that the suite's library finds by name. Events before dc_Init() are dropped.

#include "Collector.h"

#include "services/telemetry/CollectionAddOn.h"

#include <QDateTime>
#include <QThread>

#include <mutex>
#include <shared_mutex>
#include <utility>

// C linkage keeps the names unmangled, so they can be looked up as written. Default visibility
// exports them even if the library is built with hidden symbols.
#define ENTRY extern "C" __attribute__((visibility("default")))

namespace {

using Text = const char16_t*;

// Shared by calls, and locked exclusively to start and end the collection.
std::shared_mutex mutex;
// Set and cleared together with thread, under the exclusive lock. Null means that no collection is
// running.
Collector* collector = nullptr;
QThread* thread = nullptr;

QString string(Text text)
{
    return text ? QString::fromUtf16(text) : QString();
}

// Returns a copy, so the result doesn't depend on the handle afterwards. A handle that isn't null
// must come from dc_CreateDataHandle(), because the cast can't check it.
Values valuesOf(const void* handle)
{
    return handle ? *static_cast<const Values*>(handle) : Values();
}

void add(Text name, const void* handle, QJsonObject event)
{
    // Held until the event has been handed over, so that dc_Uninit() can't take the collector away
    // and delete it during the call.
    const std::shared_lock lock(mutex);
    if (!collector)
        return;
    if (handle) {
        QJsonObject values;
        const auto& pairs = *static_cast<const Values*>(handle);
        for (auto pair = pairs.begin(); pair != pairs.end(); ++pair)
            values.insert(pair.key(), pair.value());
        event.insert("values", values);
    }
    // The time of the call, in milliseconds, not the time of storing or sending.
    event.insert("time", QDateTime::currentMSecsSinceEpoch());
    collector->add(string(name), event);
}

} // namespace

ENTRY void dc_Init(Text cachePath, Text applicationId, Text version, Text channel, Text guid, Text uuid,
                   Text userId, const void* headers, bool isDebugging)
{
    const std::unique_lock lock(mutex);
    // While a collection is running, another call changes nothing, even with other arguments.
    if (collector)
        return;
    const Values identity{{"application", string(applicationId)},
                          {"version", string(version)},
                          {"channel", string(channel)},
                          {"guid", string(guid)},
                          {"uuid", string(uuid)},
                          {"user", string(userId)},
                          {"debugging", isDebugging ? "true" : "false"}};
    collector = new Collector(string(cachePath), identity, valuesOf(headers));
    thread = new QThread;
    thread->setObjectName("vizozo");
    // Moved before the thread starts, so that all queued calls, timers and requests of the
    // collector run there and not on the caller's thread.
    collector->moveToThread(thread);
    thread->start(QThread::LowPriority);
}

ENTRY void dc_Uninit()
{
    std::unique_lock lock(mutex);
    // The exclusive lock is granted when no call is using the collector any more. Calls that come
    // later find null and do nothing.
    Collector* const ending = std::exchange(collector, nullptr);
    QThread* const endingThread = std::exchange(thread, nullptr);
    // The thread may be calling a function of the program that calls this library again.
    lock.unlock();
    if (!ending)
        return;
    // Waits until finish() has run on the collector's thread. So this function must not be called
    // on that thread, for example from a callback of remoteConfigFetch(), because it would wait
    // for itself.
    QMetaObject::invokeMethod(ending, &Collector::finish, Qt::BlockingQueuedConnection);
    endingThread->quit();
    endingThread->wait();
    // Deleted after wait(), when the thread can no longer deliver anything to the object.
    delete ending;
    delete endingThread;
}

ENTRY void* dc_CreateDataHandle()
{
    // The caller owns the handle until dc_CloseDataHandle(). The send functions copy its pairs, so
    // it can be closed or reused right after a call.
    return new Values;
}

ENTRY void dc_CloseDataHandle(void* handle)
{
    delete static_cast<Values*>(handle);
}

ENTRY void dc_AddKeyValue(void* handle, Text key, Text value)
{
    // A key that is added again replaces the earlier value.
    if (handle)
        static_cast<Values*>(handle)->insert(string(key), string(value));
}

ENTRY void dc_SendCommonEventInfoc(Text name, const void* handle, unsigned a, unsigned b)
{
    // QJsonValue has no constructor for unsigned, so the cast chooses the one for int.
    add(name, handle, {{"a", int(a)}, {"b", int(b)}});
}

ENTRY int dc_SendCommonEventInfocV3(Text name, const void* handle, unsigned a, unsigned b, Text token)
{
    add(name, handle, {{"a", int(a)}, {"b", int(b)}, {"token", string(token)}});
    // The result is the same if the event was dropped because no collection is running.
    return 1;
}

ENTRY void dc_SendCountEventInfoc(Text name, unsigned a, unsigned b, unsigned c)
{
    add(name, nullptr, {{"a", int(a)}, {"b", int(b)}, {"c", int(c)}});
}

ENTRY void dc_SendAppStartInfocV2(bool isFirstStart, Text startType, int a, int b, const void* handle)
{
    add(u"app_start", handle, {{"a", a}, {"b", b}, {"first", isFirstStart}, {"type", string(startType)}});
}

ENTRY void dc_SendAppStartInfoc(bool isFirstStart, Text startType, int a, int b)
{
    dc_SendAppStartInfocV2(isFirstStart, startType, a, b, nullptr);
}

ENTRY void dc_SendAppEndInfoc(qint64 runTime, unsigned a, int b)
{
    add(u"app_end", nullptr, {{"a", int(a)}, {"b", b}, {"duration", runTime}});
}

ENTRY void dc_UpdateAccountID(Text userId)
{
    const std::shared_lock lock(mutex);
    // Replaces the user given to dc_Init(). Events added before are still reported under the
    // earlier user.
    if (collector)
        collector->setIdentity("user", string(userId));
}

ENTRY void dc_UpdateCustomHeaders(const void* handle)
{
    const std::shared_lock lock(mutex);
    // Adds to the headers in use: equal names are replaced, and the others stay.
    if (collector)
        collector->addHeaders(valuesOf(handle));
}

ENTRY void dc_UpdateDynamicParamUrl(Text url)
{
    const std::shared_lock lock(mutex);
    if (collector)
        collector->setParametersUrl(string(url));
}

ENTRY void dc_UpdateDefaultEventSendUrl(Text url)
{
    const std::shared_lock lock(mutex);
    if (collector)
        collector->setCollectorUrl(string(url));
}

ENTRY bool dc_CheckABTestTagExist(Text tag)
{
    const std::shared_lock lock(mutex);
    return collector && collector->hasTestTag(string(tag));
}

// Does nothing, because the collection never calls the program.
ENTRY void dc_SetInfocCallback(void (*)(Text, Text, Text, char16_t**, unsigned long)) {}

ENTRY void remoteConfigFetch(bool, void (*finished)(bool isFetched))
{
    // With a collection, the callback runs later on the collector's thread. Without one, it runs
    // at once on the caller's thread, while the shared lock is held.
    const std::shared_lock lock(mutex);
    if (collector)
        collector->fetchParameters(finished);
    else
        finished(false);
}

ENTRY int remoteConfigValueForKey(Text key, char16_t* buffer, int size)
{
    const std::shared_lock lock(mutex);
    const QString value = collector ? collector->parameter(string(key)) : QString();
    // A value that doesn't fit isn't copied in part. For "true", a size of 3 leaves the buffer
    // untouched and a size of 4 fills it. No null is appended, so the caller needs the returned
    // length, which it can also get with a null buffer.
    if (buffer && value.size() <= size)
        std::copy(value.utf16(), value.utf16() + value.size(), buffer);
    return value.size();
}
