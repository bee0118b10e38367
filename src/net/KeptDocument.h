#pragma once

#include "platform/Export.h"

#include <QFileSystemWatcher>
#include <QTimer>

#include <functional>

namespace platform {
struct HttpAnswer;
}

// A document that a server gives to all programs of this user. The last whole one is kept, and each program
// hears when any of them has got a newer one. The server is asked in the background: at the start, each hour,
// and when somebody knows that there is news. GUI thread.
class CORVANE_EXPORT KeptDocument : public QObject
{
    Q_OBJECT

public:
    // The address is asked for each time; only https will do, and none means that there is no server. What
    // isn't whole is dropped.
    KeptDocument(const QString& path, std::function<QString()> address,
                 std::function<bool(const QByteArray& text)> isWhole, QObject* parent = nullptr);

    // The first call begins.
    void start();
    // Whether it is known what there is, which may be nothing.
    bool isReady() const { return m_isReady; }
    const QByteArray& text() const { return m_text; }
    // Asks the server, after the answer that is on its way.
    void refresh();

Q_SIGNALS:
    // Comes once, after the first changed() if there is anything.
    void ready();
    void changed();
    // The server was asked, whatever came of it.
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
    const std::function<bool(const QByteArray& text)> m_isWhole;
    QTimer m_hour;
    QFileSystemWatcher m_watcher;
    QByteArray m_text;
    bool m_isStarted = false;
    bool m_isReady = false;
    bool m_isAsking = false;
    bool m_hasMissedNews = false; // while it was asking
};
