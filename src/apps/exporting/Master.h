#pragma once

#include "apps/exporting/IPCMessage.h"

#include <QObject>

class IPCServer;

// The export service's side of the conversation with one exporting program.
class Master : public QObject
{
    Q_OBJECT

public:
    Master(const QString& pipeName, QObject* parent);
    ~Master() override;

    // False when nobody can connect.
    bool start();
    void sendMessage(const IPCMessage& message);
    // Nobody connects any more. Who is connected stays.
    void stop();

public Q_SLOTS:
    void onRecvMessage(const QString& text);
    // Answers the last response.
    void onProgress(int percent);

Q_SIGNALS:
    void connected();
    void disconnected();
    void exportResult(const QString& result);
    void cancelExportResult(const QString& result);

private:
    const QString m_pipeName;
    IPCServer* const m_server;
    QUuid m_uuid;
};
