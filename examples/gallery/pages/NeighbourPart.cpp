/*
 * Starts a second process on demand, exchanges Thrift calls with it in both directions and shows
 * the outcome in a label. A click hands a question to ask, which queues it. The queue is sent by
 * work, either at once over a good channel or after the new process has written its first output.
 * Replies come back through callbacks, and calls from the other process arrive in name and hear.
 * setSelf has to run before the first question, because it creates the channel and the client. The
 * buttons' handlers share ownership of the process object.
 */
#include "pages/NeighbourPart.h"

#include "Caller.h"
#include "Neighbour.h"
#include "pages/PageParts.h"

#include "ipc/KChannelNotifyHandler.h"
#include "ipc/KIPCClientChannel.h"
#include "ui/controls/NuvoButton.h"

#include <thrift/async/TAsyncProtocolProcessor.h>
#include <thrift/protocol/TBinaryProtocol.h>

#include <QCoreApplication>
#include <QLabel>
#include <QLineEdit>
#include <QPointer>
#include <QProcess>

namespace {

using apache::thrift::protocol::TBinaryProtocolFactory;

TBinaryProtocolFactory protocols;

// The other process, which is started when it is first needed, and the functions that it can call.
class NeighbourProcess : public QObject, public KChannelNotifyHandler, public neighbour::CallerCobSvIf
{
public:
    using Client = neighbour::NeighbourCobClient;

    explicit NeighbourProcess(std::function<void(const QString&)> tell)
        : m_tell(std::move(tell))
    {
        // Output from the process is the signal that it can be connected to. What it says doesn't
        // matter, so it is read and dropped. The connection comes before work, which sends the
        // waiting questions over it.
        connect(&m_process, &QProcess::readyReadStandardOutput, this, [this] {
            m_process.readAll();
            m_channel->connectToServer(m_name.toStdWString());
            work();
        });
        // Any error drops the waiting questions, so that they aren't sent to a process that is
        // started later. A message is shown here just for a failed start.
        connect(&m_process, &QProcess::errorOccurred, this, [this](QProcess::ProcessError error) {
            m_waiting.clear();
            if (error == QProcess::FailedToStart)
                m_tell(tr("The other program couldn't be started."));
        });
    }
    ~NeighbourProcess() override
    {
        // Disconnecting comes first, because waitForFinished can still emit signals, and their
        // handlers would use an object that is being destroyed. Closing the write channel gives
        // the process the end of its input. The wait blocks for up to 30 seconds by default.
        m_process.disconnect(this);
        m_process.closeWriteChannel();
        m_process.waitForFinished();
    }

    // Passes this object to the channel. The page owns it.
    void setSelf(const std::shared_ptr<NeighbourProcess>& self)
    {
        // The pointer doesn't own the object.
        const std::shared_ptr<neighbour::CallerCobSvIf> service(self.get(), [](auto*) {});
        m_channel = std::make_shared<KIPCClientChannel>(self);
        // The processor goes to a channel that this object holds. If the service pointer owned the
        // object, it would keep itself alive.
        m_channel->setServiceProcessor(std::make_shared<apache::thrift::async::TAsyncProtocolProcessor>(
            std::make_shared<neighbour::CallerAsyncProcessor>(service),
            std::make_shared<TBinaryProtocolFactory>()));
        m_client = std::make_unique<Client>(m_channel, &protocols);
    }

    // Queues the question in every case. If the process is starting, or runs without a good
    // channel, nothing else happens here, and the question waits for the handler of the process's
    // output. Two early clicks thus leave two entries, which are sent in that order.
    void ask(const std::function<void(Client&)>& question)
    {
        m_waiting.push_back(question);
        if (m_channel->good())
            work();
        else if (m_process.state() == QProcess::NotRunning)
            m_process.start(QCoreApplication::applicationDirPath() + "/neighbour", {m_name});
    }

    void onDisconnected() override { m_tell(tr("The other program has ended.")); }

    void name(std::function<void(const std::string&)> answer) override { answer("gallery"); }
    // The other process's call is completed by calling done, not by returning.
    void hear(std::function<void()> done, const std::string& text) override
    {
        m_tell(tr("It notifies all programs: %1").arg(QString::fromStdString(text)));
        done();
    }

private:
    void work()
    {
        try {
            // The queue is emptied before the first question runs, so a question that is added
            // meanwhile can't disturb the loop. If the second of three questions throws, the third
            // is dropped as well.
            for (const auto& question : std::exchange(m_waiting, {}))
                question(*m_client);
        } catch (const std::exception&) {
            m_tell(tr("The other program can't be reached."));
        }
    }

    const std::function<void(const QString&)> m_tell;
    // The process ID keeps galleries that run at the same time apart: process 4120 uses
    // "gallery-4120". The other process gets the same name as its argument.
    const QString m_name = QString("gallery-%1").arg(QCoreApplication::applicationPid());
    QProcess m_process;
    std::vector<std::function<void(Client&)>> m_waiting;
    std::shared_ptr<KIPCClientChannel> m_channel;
    std::unique_ptr<Client> m_client;
};

NuvoButton* button(const QString& text, const std::function<void()>& clicked)
{
    auto* button = new NuvoButton(text);
    // The button is also the context, so the handler and what it captured are released when the
    // button is deleted.
    QObject::connect(button, &NuvoButton::clicked, button, clicked);
    return button;
}

} // namespace

QWidget* createNeighbourPart()
{
    using Client = NeighbourProcess::Client;
    const auto tr = [](const char* text) { return QCoreApplication::translate("Gallery", text); };
    auto* text = named(tr("Text for the other program"), new QLineEdit(tr("How many words?")));
    auto* news = new QLabel(tr("The other program isn't running yet."));
    // The process object can report something when the label is already deleted. QPointer is null
    // then, and the line is ignored.
    const auto tell = [news = QPointer<QLabel>(news)](const QString& line) {
        if (news)
            news->setText(line);
    };
    const auto process = std::make_shared<NeighbourProcess>(tell);
    process->setSelf(process);

    auto* count = button(tr("Count the words"), [=] {
        // The question doesn't capture the process object, which would otherwise own itself
        // through its queue.
        process->ask([=](Client& client) {
            const auto show = [=](Client* answered) {
                tell(tr("It replies: %1").arg(answered->recv_countWords()));
            };
            // The text is read when the question is sent, not at the click, so edits made while
            // the process starts are included.
            client.countWords(show, text->text().toStdString());
        });
    });
    auto* greet = button(tr("Let it call back"), [=] {
        process->ask([=](Client& client) {
            client.greet([=](Client* answered) {
                std::string greeting;
                answered->recv_greet(greeting);
                tell(tr("It has called this program and replies: %1").arg(QString::fromStdString(greeting)));
            });
        });
    });
    auto* everyone = button(tr("Notify all programs"), [=] {
        // The reply carries nothing to show, so its callback is empty. The visible result comes
        // through hear.
        process->ask(
            [=](Client& client) { client.tellEveryone([](Client*) {}, text->text().toStdString()); });
    });
    return group(tr("Another program"), {inOneLine({text, count, greet, everyone}), news});
}
