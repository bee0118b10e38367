#pragma once

#include "platform/Export.h"

#include <QNetworkReply>

#include <memory>

// One request that a page waits for: it ends once, with the reply, with an error or when its time is over.
// Subclasses tell of it with a signal of their own. Whoever sends owns it, and its reply goes with it.
class CORVANE_EXPORT PageHttpAccess : public QObject
{
    Q_OBJECT

public:
    // A time of 0 or less has no end. It runs from startTimer() on.
    PageHttpAccess(QNetworkReply* reply, const QString& callback, int timeout);
    ~PageHttpAccess() override;

    void startTimer();
    // False when it doesn't run.
    bool stopTimer();

    // The page's function that waits for the answer.
    const QString& callback() const;
    // The site that asked. Another one that is shown by then gets no answer.
    QUrl page() const;
    void setPage(const QUrl& page);
    // Sets the page of another site that gets the reply, or an empty address. What that page may not read is
    // a network error.
    void setStranger(const QUrl& page);

    // The body, and as text.
    const QByteArray& rawResult() const;
    QString result() const;
    bool isTimeout() const;
    bool isNetworkError() const;
    QNetworkReply::NetworkError networkErrorCode() const;
    // 0 without an answer.
    int statusCode() const;
    QPointer<QNetworkReply> getNetworkReplayObject() const;

protected:
    // It has ended. What is called may delete this object.
    virtual void notify() = 0;
    // No more news of the reply.
    virtual void disconnectSlot();

private:
    bool readBody();
    void finish();

    struct Private;
    const std::unique_ptr<Private> d;
};
