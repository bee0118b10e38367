#pragma once

#include <QObject>
#include <QPointer>
#include <QVariantMap>

// What the cloud service is doing, for programs that show it: "running", "online" and "logined".
class StatusManager : public QObject
{
    Q_OBJECT

public:
    void setStatus(const QVariantMap& status);
    // Calls the receiver's member later with (bool ok, QString name, QVariantMap status). An empty name means
    // everything.
    bool request(const QString& name, const QPointer<QObject>& receiver, const QString& member) const;

Q_SIGNALS:
    void statusChanged(const QVariantMap& status);

private:
    QVariantMap m_status;
};
