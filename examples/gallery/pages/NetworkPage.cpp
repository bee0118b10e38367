/*
 * Stacks four groups that show the connection state, a WebSocket echo, a time query and the
 * exchange with another process. The create methods build the widgets, connect the signals and
 * return a finished group, and later events just replace the text of a label. The WebSocket and
 * the time query take their address or port from the shared m_servers at each click.
 */
#include "Pages.h"
#include "pages/NeighbourPart.h"
#include "pages/PageParts.h"

#include "net/KNetworkStateMaintainer.h"
#include "net/NetworkMonitorWinImpl.h"
#include "net/sockets/KGetNtpInfo.h"
#include "net/sockets/KWebsocketEx.h"
#include "platform/NetworkWatch.h"
#include "servers/SocketServers.h"
#include "ui/controls/NuvoButton.h"
#include "ui/draw/DesignPixels.h"

#include <QFormLayout>
#include <QLabel>
#include <QLineEdit>
#include <QLocale>

// Shows whether this computer is online, a WebSocket, a time server, and another process. The servers are
// test servers.

namespace {

class NetworkPage : public QWidget
{
public:
    NetworkPage()
    {
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        for (QWidget* part : {createState(), createEcho(), createTime(), createNeighbourPart()}) {
            // With Maximum, a part isn't made higher than its size hint, so the stretch at the end
            // takes the spare height.
            part->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
            layout->addWidget(part);
        }
        layout->addStretch();
    }

private:
    static QString onlineText(bool isOnline) { return isOnline ? tr("Online") : tr("Offline"); }

    QWidget* createState()
    {
        auto* route = new QLabel(onlineText(platform::isConnectedToInternet()));
        // The label has its first text already, and the callback replaces it later. The callback
        // keeps a plain pointer to the label. The page's reference to the monitor is released
        // before QWidget's destructor deletes the label.
        m_monitor = NetworkMonitorWinImpl::createNetworkMonitor(
            [route](bool isOnline) { route->setText(onlineText(isOnline)); });
        m_monitor->listenNetworkRecover();
        auto* answer = new QLabel(onlineText(KNetworkStateMaintainer::isConnectedToInternet()));
        connect(KNetworkStateMaintainer::instance(), &KNetworkStateMaintainer::networkStateChange, answer,
                [answer](bool isOnline) { answer->setText(onlineText(isOnline)); });
        auto* table = new QWidget;
        auto* form = new QFormLayout(table);
        form->setContentsMargins(0, 0, 0, 0);
        form->addRow(tr("This computer's connection:"), route);
        form->addRow(tr("A server replies:"), answer);
        return group(tr("Network"), {table});
    }

    QWidget* createEcho()
    {
        m_text = named(tr("Message"), new QLineEdit(tr("Hello")));
        auto* send = new NuvoButton(tr("Send"));
        auto* answer = new QLabel(tr("Nothing sent yet"));
        connect(send, &NuvoButton::clicked, this, [this, answer] {
            // This text is set before the socket is used, so that it can't overwrite an answer or
            // an error that arrives during the calls below.
            answer->setText(tr("Connecting…"));
            m_socket.open(m_servers.webSocketUrl());
            m_socket.send(m_text->text());
        });
        // The socket's signals are connected once, outside the click handler. Otherwise each click
        // would add a connection, and the third reply would be handled three times.
        connect(&m_socket, &KWebsocketEx::onmessage, answer,
                [answer](const QString& text) { answer->setText(tr("The server replies: %1").arg(text)); });
        connect(&m_socket, &KWebsocketEx::onerror, answer,
                [answer] { answer->setText(tr("The server can't be reached.")); });
        return group(tr("WebSocket"), {inOneLine({m_text, send}), answer});
    }

    QWidget* createTime()
    {
        auto* ask = new NuvoButton(tr("Get the time"));
        auto* answer = new QLabel(tr("Not asked yet"));
        connect(ask, &NuvoButton::clicked, this, [this, answer] {
            // Each click creates a query of its own. The page is its parent and deletes it if it
            // never finishes.
            auto* query = new KGetNtpInfo(this, "127.0.0.1", m_servers.timePort());
            connect(query, &KGetNtpInfo::finished, answer, [query, answer](bool ok) {
                answer->setText(ok ? QLocale().toString(query->getLastSyncInternetTime())
                                   : tr("The server doesn't answer."));
                // The query is still emitting its signal here, so it can't be deleted directly.
                query->deleteLater();
            });
            // Runs after the connection is made, so that a signal emitted during the call isn't
            // missed.
            query->run();
        });
        return group(tr("Time server"), {inOneLine({ask}), answer});
    }

    // Declared before the socket and therefore destroyed after it.
    servers::SocketServers m_servers;
    std::shared_ptr<IKNetworkMonitor> m_monitor;
    KWebsocketEx m_socket;
    // Set by createEcho. The widget belongs to the group that contains it.
    QLineEdit* m_text;
};

QWidget* createPage()
{
    return new NetworkPage;
}

const Page page(PageGroup::Services, "network", "Network",
                "Online or offline, WebSockets, time servers and other programs",
                "KNetworkStateMaintainer, KWebsocketEx, KGetNtpInfo, KIPCClientChannel", createPage);

} // namespace
