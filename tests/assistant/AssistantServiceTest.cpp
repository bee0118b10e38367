/*
 * Lets a page call the assistant's service and checks the calls the page receives back.
 * askService() and answerTo() both start with own.ask() and then wait for later answers, and
 * newChat() supplies the chat id that a valid question needs. The first test also hands over a
 * document through shared memory and reads the kept history. The other two cover faults of the
 * server, refused calls and a page that is replaced before its reply arrives.
 */
#include "AssistantTest.h"

#include "assistant/KCopilotManager.h"
#include "gallery/KxMainWindow.h"
#include "platform/krt/settings.h"
#include "runtime/sharing/KSharedMemoryCommon.h"
#include "support/LoggedLines.h"

// Tests of pages that call the assistant's service through its add-ons.

namespace {

using servers::Fault;
using support::at;

// A window with a text, whose page gets the assistant's replies.
class TextWindow : public KxMainWindow
{
    Q_OBJECT

public:
    // The first test's event carries the same id in local_doc_id, so change both together.
    QString documentId() const override { return "notes"; }
    QString documentText() const override { return "Pears ripen late. Plums are blue."; }
    void hearFromAssistant(const QJsonObject& message, const QString&) override { messages << message; }
    // Has to stay invokable, because getSessMsgHistory() is given the receiving object and this
    // method's name as a string.
    Q_INVOKABLE void hearHistory(const QVariantMap& answer)
    {
        history << QJsonObject::fromVariantMap(answer);
    }

    QList<QJsonObject> messages;
    QList<QJsonObject> history;
};

class AssistantServiceTest : public AssistantTest
{
protected:
    // The service takes the data as JSON text inside the outer object, so the inner object is
    // serialised here instead of being nested.
    static QJsonObject withData(const QJsonObject& data)
    {
        return {{"data", QString::fromUtf8(QJsonDocument(data).toJson())}, {"source", "test"}};
    }
    // Calls the method and returns the result, which arrives later.
    QJsonObject askService(const QString& method, const QJsonObject& data)
    {
        // The direct reply confirms only that the call was accepted. The result comes with the
        // second call of the page's function, hence index 1.
        const QJsonObject first = own.ask("common.copilotIpcClient." + method, withData(data));
        EXPECT_EQ(first["result"], true) << QJsonDocument(first).toJson().constData();
        return answers(2)[1]["result"].toObject();
    }
    QString newChat() { return at(askService("getChatSession", {{"new", true}}), "data.chat_id").toString(); }
    // Returns the assistant's answer, put together from its pieces, or the error.
    QString answerTo(const QJsonObject& question)
    {
        own.ask("common.copilotIpcClient.sendCompletionMsg", withData(question));
        QString text;
        // Pieces keep coming until one has msg_finished set to true. The first answer can't end
        // the wait, because its result is a plain true without such a field.
        waitFor([&] {
            return !at(own.answer(), "result.msg_finished").isNull() &&
                   at(own.answer(), "result.msg_finished").toBool();
        });
        // Text and error code are both read from each answer, because an answer can fail after
        // some pieces have arrived. A missing field adds an empty string, so the confirmation
        // contributes nothing.
        for (const QJsonObject& answer : answers(2))
            text += at(answer, "result.data.text").toString() + at(answer, "result.error_code").toString();
        return text;
    }
    KCopilotManager& assistant()
    {
        // The setting is written before getCopilotManager() is called, so the manager is obtained
        // with the switch already in place.
        krt::KPluginsSettings settings;
        settings.beginGroup("kbasewebapi");
        settings.setValue("testCopilot", "true");
        return *application.getCopilotManager({});
    }
};

} // namespace

TEST_F(AssistantServiceTest, AnswersAboutATextComeInPiecesAndAreKept)
{
    TextWindow window;
    CopilotEvent event;
    event.task_id = "1";
    event.event_name = "event_get_document";
    event.basic_info.local_doc_id = "notes";
    assistant().recvSorrelDockPanelMsg(copilotEventToJson(event), "chat");
    // Two messages are awaited, because the description of the document is taken from the second
    // one.
    ASSERT_TRUE(waitFor([&] { return window.messages.size() == 2; }));
    const QJsonObject document = at(window.messages[1], "data.business_info.biz_data").toObject();

    const QString chat = newChat();
    // Only the sentence about plums is expected, and it can be known only from the window's text.
    // The pieces are joined unchanged, hence the space at the end.
    EXPECT_EQ(answerTo({{"chat_id", chat}, {"question", "What about plums?"}, {"document", document}}),
              "The text says: Plums are blue. ");
    // A confirmation and an answer in one block would make two calls, so more than five show that
    // the text came in pieces.
    EXPECT_GT(own.calls.size(), 5);

    // The document is released only after the answer, since the question refers to the shared
    // memory by its key. Afterwards, attaching with that key has to fail.
    event.event_name = "event_release_document";
    assistant().recvSorrelDockPanelMsg(copilotEventToJson(event), "chat");
    KSharedMemoryCommon memory(at(document, "shared_memory_data.key").toString());
    EXPECT_FALSE(memory.attach(IKSharedMemoryWrapper::ReadOnly));

    // Each object gets the reply to its own call.
    TextWindow other;
    ASSERT_TRUE(assistant().createCopilot("session", {}, {}));
    // Both requests start before either reply is awaited, so a mix-up of the receivers would show.
    // The second id is an explicit QString because the initializer list needs pairs of one type.
    for (const auto& [asker, id] : {std::pair(&window, chat), std::pair(&other, QString("none"))}) {
        assistant().getSessMsgHistory("session", withData({{"chat_id", id}}).toVariantMap(),
                                      {asker, "hearHistory"});
    }
    ASSERT_TRUE(waitFor([&] { return !window.history.isEmpty() && !other.history.isEmpty(); }));
    const QJsonArray messages = at(window.history[0], "data.msg_list").toArray();
    // One question makes one entry, which holds the question's text. The unknown chat "none" gives
    // an empty list.
    ASSERT_EQ(messages.size(), 1);
    EXPECT_EQ(at(messages[0], "ext_bubble_info.reply_data.reply_input.text"), "What about plums?");
    EXPECT_TRUE(at(other.history[0], "data.msg_list").toArray().isEmpty());
}

TEST_F(AssistantServiceTest, PagesLearnWhenTheServiceIsAwayOrBreaksOff)
{
    const QJsonObject question{{"chat_id", newChat()}, {"question", "?"}};
    const QString path = "/assistant/send_completion_msg";
    servers.spoil(path, Fault::missing(), 5);
    EXPECT_EQ(answerTo(question), "service_away");
    // The first fault is removed before the next one is set, so the two can't mix.
    servers.heal();
    servers.spoil(path, Fault::cut(200));
    // Pieces received before the break may stand in front of the code in the joined text, so only
    // the end is compared.
    EXPECT_TRUE(answerTo(question).endsWith("answer_broken"));
    EXPECT_NE(at(own.answer(), "result.error_message"), "");
    EXPECT_EQ(answerTo({{"chat_id", "none"}, {"question", "?"}}), "no_such_chat");
}

TEST_F(AssistantServiceTest, AcceptsOnlyValidCallsFromTheSuitesPages)
{
    const QString method = "common.copilotIpcClient.ipcAsyncCall";
    QJsonObject call = withData({{"new", true}});
    call["callMethod"] = "copilotIpcCall";
    // The call still lacks its action here. It is completed below, so that the next refusal has
    // another cause.
    EXPECT_EQ(own.ask(method, call)["errormsg"], "callMethod or action or data or callback are empty");
    call["action"] = "get_chat_session";
    // The same complete call is refused to the foreign page and accepted from the suite's own, so
    // the calling page makes the difference.
    EXPECT_EQ(foreign.ask(method, call)["errormsg"], "permission denied.");
    EXPECT_EQ(own.ask(method, call)["result"], true);
    EXPECT_NE(at(answers(2)[1], "result.data.chat_id").toString(), "");
    // This method takes another kind of argument.
    call["callMethod"] = "getSessMsgHistory";
    EXPECT_EQ(own.ask(method, call)["errormsg"], "taskId is empty");
    EXPECT_EQ(own.ask("common.copilotIpcClient.getChatSession", {{"data", QJsonObject()}})["errormsg"],
              "data or callback are empty");

    // A page of another site replaces the page before the reply arrives.
    own.ask("common.copilotIpcClient.getChatSession", withData({{"new", true}}));
    // The address changes while the reply is still on its way. Clearing the calls drops the
    // confirmation, so anything recorded later would be a reply delivered to the wrong page.
    own.address = support::ForeignPage;
    own.calls.clear();
    // The page must stay silent, so the log has to tell when the reply has come. Two lines are
    // expected because this test has two accepted calls: the one with get_chat_session above and
    // the last one. Another accepted call would change the number.
    ASSERT_TRUE(waitFor([] {
        const auto lines = support::loggedLines();
        return std::count_if(lines.begin(), lines.end(), [](const std::string& line) {
                   return line.find("response is finished") != std::string::npos;
               }) == 2;
    }));
    EXPECT_TRUE(own.calls.isEmpty());
}

#include "AssistantServiceTest.moc"
