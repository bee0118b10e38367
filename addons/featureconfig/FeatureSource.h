#pragma once

#include "FeatureDocument.h"

#include "platform/download/HttpRequest.h"
#include "services/remoteconfig/KTessel.h"

#include <QFileSystemWatcher>
#include <QObject>
#include <QTimer>

#include <memory>
#include <mutex>

// Where the remote configuration comes from. The last whole one is kept for all programs of this user, and
// each hears when any of them has got a newer one. Its server is asked in the background, at the start, each
// hour, and when a message says that there is news. One a program, in the GUI thread.
class Q_DECL_EXPORT FeatureSource : public QObject
{
    Q_OBJECT

public:
    // Null without an application object.
    static FeatureSource* instance();

    explicit FeatureSource(QObject* parent);

    // The first call begins.
    void start();
    // Whether it is known what there is, which may be nothing.
    bool isReady() const { return m_isReady; }
    // From any thread.
    std::shared_ptr<const FeatureDocument> document() const;

    // Asks the server if one of them says that there is news: {"event": "features"}.
    void hear(const QList<KTessel::PendingMessage>& messages);

Q_SIGNALS:
    // Comes once, after the first changed() if there is anything.
    void ready();
    void changed();

private:
    void fetch();
    void take(const platform::HttpAnswer& answer);
    void readKeptCopy();
    void use(const QByteArray& json);
    void becomeReady();

    const QString m_path; // of the kept copy
    QTimer m_hour;
    QFileSystemWatcher m_watcher;
    QByteArray m_text;
    mutable std::mutex m_mutex; // guards the document
    std::shared_ptr<const FeatureDocument> m_document;
    bool m_isStarted = false;
    bool m_isReady = false;
    bool m_isAsking = false;
    bool m_hasMissedNews = false; // meanwhile
};
