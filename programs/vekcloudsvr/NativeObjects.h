#pragma once

#include "web/bridge/nativex/NativeXRequest.h"
#include "web/bridge/nativex/SdkVEKJSObjectType.h"
#include "web/engine/KJSVariant.h"

#include <unordered_map>

// The objects that native libraries have created for pages, keyed by their numbers. Handles the pages'
// requests to them.
class NativeObjects
{
public:
    NativeObjects();
    ~NativeObjects();
    Q_DISABLE_COPY(NativeObjects)

    KJSVariantList answer(const KJSVariantList& request);
    // Returns whether a library's function is running. Requests can be handled meanwhile, but nothing that
    // the function uses may be released.
    bool isCalling() const { return m_callCount > 0; }
    void releaseObjectsOfEndedClients();

private:
    struct Entry
    {
        IVEKJSObject* object;
        SdkVEKJSObjectType* type;
        quint32 client;     // the client's process ID
        QByteArray library; // the library's path, encoded as a file name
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
