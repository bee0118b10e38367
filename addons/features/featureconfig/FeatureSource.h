#pragma once

#include "FeatureDocument.h"

#include "net/KeptDocument.h"
#include "services/remoteconfig/KTessel.h"

#include <memory>
#include <mutex>

// Provides the remote configuration. Each program has one object. GUI thread only.
class Q_DECL_EXPORT FeatureSource : public QObject
{
    Q_OBJECT

public:
    // Returns null if there is no application object.
    static FeatureSource* instance();

    explicit FeatureSource(QObject* parent);

    // Starts requesting the configuration. Later calls do nothing.
    void start() { m_source.start(); }
    // Returns whether the configuration is known. It can be empty.
    bool isReady() const { return m_source.isReady(); }
    // Thread-safe.
    std::shared_ptr<const FeatureDocument> document() const;

    // Requests the configuration again if one of the messages reports a change: {"event": "features"}.
    void hear(const QList<KTessel::PendingMessage>& messages);

Q_SIGNALS:
    // Emitted once, when the configuration is known. If it isn't empty, changed() is emitted first.
    void ready();
    void changed();

private:
    void read();

    KeptDocument m_source;
    bool m_isRefreshing = false; // whether a refresh is due on the next turn of the event loop
    mutable std::mutex m_mutex;  // guards the document
    std::shared_ptr<const FeatureDocument> m_document;
};
