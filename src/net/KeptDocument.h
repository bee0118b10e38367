#pragma once

#include "platform/Export.h"

#include <QFileSystemWatcher>
#include <QTimer>

#include <functional>

class NetworkReturn;

namespace platform {
struct HttpAnswer;
}

// A document from a server for all programs of this user. Stores the last valid version. When a program gets
// a newer one, all are notified. Requests it in the background: at the start, every hour, after refresh(),
// and, if there is no version yet, when the network returns. GUI thread only.
class CORVANE_EXPORT KeptDocument : public QObject
{
    Q_OBJECT

public:
    // `address` is called for each request. It must return an https address, or an empty string if there is
    // no server. findFault checks each response. It returns an empty string if the response is valid, or else
    // the reason for dropping it.
    KeptDocument(const QString& path, std::function<QString()> address,
                 std::function<QString(const QByteArray& text)> findFault, QObject* parent = nullptr);

    // Starts requesting the document. Later calls have no effect.
    void start();
    // Returns whether the first check has ended. There may still be no document.
    bool isReady() const { return m_isReady; }
    const QByteArray& text() const { return m_text; }
    // Requests the document again, after a pending request has ended.
    void refresh();

Q_SIGNALS:
    // Emitted once when the first check has ended, after changed() if there is a document.
    void ready();
    void changed();
    // Emitted after each request, successful or not.
    void refreshed();

private:
    void fetch();
    void take(const platform::HttpAnswer& answer);
    void endFetch();
    void readKeptCopy();
    void use(const QByteArray& text);
    void becomeReady();
    void warn(const QString& message) const;

    const QString m_path;
    const std::function<QString()> m_address;
    const std::function<QString(const QByteArray& text)> m_findFault;
    QTimer m_hour;
    NetworkReturn* const m_networkReturn;
    QFileSystemWatcher m_watcher;
    QByteArray m_text;
    bool m_isStarted = false;
    bool m_isReady = false;
    bool m_isAsking = false;
    bool m_hasMissedNews = false; // whether refresh() was called during a request
};
