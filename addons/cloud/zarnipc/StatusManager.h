#pragma once

#include <QObject>
#include <QPointer>
#include <QVariantMap>

// Reports the state of the cloud service to programs that display it: "running", "online" and "logined".
class StatusManager : public QObject
{
    Q_OBJECT

public:
    void setStatus(const QVariantMap& status);
    // Calls the receiver's member later with (bool ok, QString name, QVariantMap status). If `name` is empty,
    // `status` contains all values.
    bool request(const QString& name, const QPointer<QObject>& receiver, const QString& member) const;

Q_SIGNALS:
    void statusChanged(const QVariantMap& status);

private:
    QVariantMap m_status;
};
