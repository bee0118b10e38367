#pragma once

#include "apps/exporting/IPCMessage.h"

#include <QObject>

class IPCServer;

// The export service's connection to one program that exports.
class Master : public QObject
{
    Q_OBJECT

public:
    Master(const QString& pipeName, QObject* parent);
    ~Master() override;

    // Waits for the program's connection. Returns false if the server can't be created.
    bool start();
    void sendMessage(const IPCMessage& message);
    // Accepts no more connections. An existing one stays open.
    void stop();

public Q_SLOTS:
    void onRecvMessage(const QString& text);
    // Sends the progress, as a response to the program's last request.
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
