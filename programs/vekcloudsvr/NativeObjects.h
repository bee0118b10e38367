#pragma once

#include "web/bridge/nativex/NativeXRequest.h"
#include "web/bridge/nativex/SdkVEKJSObjectType.h"
#include "web/engine/KJSVariant.h"

#include <unordered_map>

// Stores the objects of native libraries that pages use, keyed by their numbers, and handles the pages'
// calls.
class NativeObjects
{
public:
    NativeObjects();
    ~NativeObjects();
    Q_DISABLE_COPY(NativeObjects)

    KJSVariantList answer(const KJSVariantList& request);
    // Returns whether a function of a library is running. Meanwhile, other calls can be handled, but nothing
    // may be deleted that the function uses.
    bool isCalling() const { return m_callCount > 0; }
    void releaseObjectsOfEndedClients();

private:
    struct Entry
    {
        IVEKJSObject* object;
        SdkVEKJSObjectType* type;
        quint32 client;     // the ID of its process
        QByteArray library; // the path, encoded as a file name
    };

    qint64 add(IVEKJSObject* object, quint32 client, const QByteArray& library);
    void release(qint64 number);
    KJSVariantList membersOf(qint64 typeKey) const;
    KJSVariantList call(const KJSVariantList& request);
    KJSVariantList create(const KJSVariantList& request);

    std::unordered_map<qint64, Entry> m_objects;
    std::unordered_map<qint64, SdkVEKJSObjectType> m_types;
    qint64 m_lastNumber;
    int m_callCount = 0;
};
