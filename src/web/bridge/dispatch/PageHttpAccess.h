#pragma once

#include "platform/Export.h"

#include <QNetworkReply>

#include <memory>

// A request that the program sends for a page. It ends once: with the reply, with an error or with a
// timeout. Subclasses report the end with their own signal. Owned by the sender. Owns the reply.
class CORVANE_EXPORT PageHttpAccess : public QObject
{
    Q_OBJECT

public:
    // `timeout` is in milliseconds and begins with startTimer(). If it is 0 or less, the request has no
    // timeout.
    PageHttpAccess(QNetworkReply* reply, const QString& callback, int timeout);
    ~PageHttpAccess() override;

    void startTimer();
    // Stops the timeout. Returns false if it wasn't running.
    bool stopTimer();

    // Returns the page's function that gets the result.
    const QString& callback() const;
    // Returns the page that made the request. Only pages of its site get the result.
    QUrl page() const;
    void setPage(const QUrl& page);
    // Sets the page that gets the reply if it belongs to another site, or an empty address for the suite's
    // own pages. If the page isn't allowed to read the reply, it gets a network error.
    void setStranger(const QUrl& page);

    // Returns the reply's body.
    const QByteArray& rawResult() const;
    QString result() const;
    bool isTimeout() const;
    bool isNetworkError() const;
    QNetworkReply::NetworkError networkErrorCode() const;
    // Returns the HTTP status, or 0 without a reply.
    int statusCode() const;
    QPointer<QNetworkReply> getNetworkReplayObject() const;

protected:
    // Called when the request has ended. It may delete this object.
    virtual void notify() = 0;
    // Stops the timeout and disconnects from the reply. Called when the request ends.
    virtual void disconnectSlot();

private:
    int largestBody() const;
    bool readBody();
    void unpackBody();
    void finish();
    void report();

    struct Private;
    const std::unique_ptr<Private> d;
};
