#include "apps/exporting/Master.h"

#include "apps/exporting/IPCServer.h"
#include "platform/krt/settings.h"
#include "runtime/KxLoggerLite.h"

namespace {

constexpr char Component[] = "advancedexportpdf";

// Returns whether the user's settings enable the log.
bool isLogOn()
{
    static const bool isOn = [] {
        krt::KPluginsSettings settings;
        settings.beginGroup("advancedexportpdf");
        return settings.value("writelog").toString() == "1";
    }();
    return isOn;
}

void log(const QString& function, const QString& message)
{
    if (!isLogOn())
        return;
    KxLoggerLite::writeInfo(Component, "Function: Master::" + function);
    KxLoggerLite::writeInfo(Component, "Message: " + message);
}

} // namespace

Master::Master(const QString& pipeName, QObject* parent)
    : QObject(parent)
    , m_pipeName(pipeName)
    , m_server(new IPCServer(this))
{
    connect(m_server, &IPCServer::recvMsg, this, &Master::onRecvMessage);
    connect(m_server, &IPCServer::connected, this, &Master::connected);
    connect(m_server, &IPCServer::disconnected, this, &Master::disconnected);
}

Master::~Master() = default;

bool Master::start()
{
    log(__func__, "Client Start.");
    return m_server->listen(m_pipeName);
}

void Master::stop()
{
    m_server->close();
}

void Master::sendMessage(const IPCMessage& message)
{
    m_server->send(message);
}

void Master::onRecvMessage(const QString& text)
{
    const auto message = IPCMessage::fromText(text);
    if (!message || message->kind != IPCMessage::Response)
        return;
    m_uuid = message->uuid;
    const QString result = message->parameters.value("result");
    if (message->action == IPCMessage::Export) {
        log(__func__, "Export PDF.");
        if (!result.isEmpty())
            Q_EMIT exportResult(result);
    } else if (message->action == IPCMessage::Cancel) {
        log(__func__, "Cancel Current Task.");
        if (!result.isEmpty())
            Q_EMIT cancelExportResult(result);
    }
}

void Master::onProgress(int percent)
{
    sendMessage({IPCMessage::Response, IPCMessage::Export, {{"progress", QString::number(percent)}}, m_uuid});
}

#include "moc_Master.cpp"
