#pragma once

#include "web/bridge/dispatch/PageHttpAccess.h"

namespace corvane {

// An HTTP request of a web dialog's page. Owned by the dialog's JavaScript object.
// KxCommonJsApi::stopHttpAccessTimer() can pause its time limit while the program waits for the user.
class CORVANE_EXPORT KCommonHttpAccess : public PageHttpAccess
{
    Q_OBJECT

public:
    // Creates the request for `reply`. If `type` is "json", the page gets the body as an object, otherwise as
    // a string.
    KCommonHttpAccess(QNetworkReply* reply, const QString& callback, const QString& type, int timeout);
    ~KCommonHttpAccess() override;

    const QString& type() const { return m_type; }
    // Returns the host of the request's URL, or an empty string if the reply has been deleted.
    QString host() const;
    // Returns the path of the request's URL, or an empty string if the reply has been deleted.
    QString path() const;

    void add2WaitControl();
    static void stopWaitingTimers();
    static void startWaitingTimers();

public Q_SLOTS:
    void go();

Q_SIGNALS:
    void done(corvane::KCommonHttpAccess* access);

protected:
    void notify() override;
    void disconnectSlot() override;

private:
    const QString m_type;
};

} // namespace corvane
