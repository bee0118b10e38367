#pragma once

#include "web/bridge/dispatch/PageHttpAccess.h"

namespace corvane {

// A request that the page of a web dialog waits for. It belongs to the dialog's JavaScript object. While the
// application asks the user something, its time can stand still (KxCommonJsApi::stopHttpAccessTimer).
class CORVANE_EXPORT KCommonHttpAccess : public PageHttpAccess
{
    Q_OBJECT

public:
    // The page gets a body of the type "json" read, and any other as text.
    KCommonHttpAccess(QNetworkReply* reply, const QString& callback, const QString& type, int timeout);
    ~KCommonHttpAccess() override;

    const QString& type() const { return m_type; }
    // Of the address that was asked; empty once the reply is gone.
    QString host() const;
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
