#pragma once

#include "FeatureDocument.h"

#include "net/KeptDocument.h"
#include "services/remoteconfig/KTessel.h"

#include <memory>
#include <mutex>

// Where the remote configuration comes from. One a program, in the GUI thread.
class Q_DECL_EXPORT FeatureSource : public QObject
{
    Q_OBJECT

public:
    // Null without an application object.
    static FeatureSource* instance();

    explicit FeatureSource(QObject* parent);

    // The first call begins.
    void start() { m_source.start(); }
    // Whether it is known what there is, which may be nothing.
    bool isReady() const { return m_source.isReady(); }
    // From any thread.
    std::shared_ptr<const FeatureDocument> document() const;

    // Asks the server if one of them says that there is news: {"event": "features"}.
    void hear(const QList<KTessel::PendingMessage>& messages);

Q_SIGNALS:
    // Comes once, after the first changed() if there is anything.
    void ready();
    void changed();

private:
    void read();

    KeptDocument m_source;
    mutable std::mutex m_mutex; // guards the document
    std::shared_ptr<const FeatureDocument> m_document;
};
