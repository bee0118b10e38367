#include "assistant/KCopilotManager.h"
#include "assistant/KCopilotMsgHistoryResult.h"
#include "platform/RuntimeFolder.h"
#include "runtime/sharing/KSharedMemoryCommon.h"
#include "support/EventLoopTest.h"
#include "support/JsonPath.h"

#include <QDir>
#include <QJsonArray>
#include <QJsonDocument>

namespace {

using support::at;
using ::testing::ElementsAre;

class Session : public KCopilot
{
public:
    explicit Session(const QString& id)
        : KCopilot(id, {}, {})
    {}
    using KCopilot::createBubbleId;
    using KCopilot::sendCmdSetTitleBar;
    using KCopilot::sendCmdShowInput;

    void receiveQuestion(const QVariantMap&, const CopilotNotify&) override {}
    void stopQuestion(const QVariantMap&) override {}
    void triggerBubble(const QString&, const QVariantMap&, const CopilotNotify&) override {}
    void notifyEvent(const QString& name, const QVariantMap& parameters) override
    {
        responseEventNotify(name, parameters);
    }
    void dispatchBubbleId(const QVariantMap&) override {}
    QVariantMap getIcon(const QStringList&, const QString&) override { return {}; }
    CopilotSession::SessionType getSessionType() override { return CopilotSession::SessionType(3); }
    QList<CopilotSession::SessionScene> getSessionScene() override { return {}; }
    void triggerQuote(const QString&) override {}
    void clearQuote(const QString&) override {}
    QVariantMap getAction(const QString&) override { return {}; }
    void registerQuoteNotify(const CopilotNotify&) override {}
};

// Records what the dock panel and the shell are told.
class Manager : public KCopilotManager
{
public:
    using KCopilotManager::addWaitingGetKdcDataObject;

    bool createCopilot(const QString& id, const QVariantMap&, const CopilotNotify&) override
    {
        m_copilots.insert(id, new Session(id));
        return true;
    }
    bool isSupportKdcData() override { return isSupported; }
    void fetchKdcData(const QString& taskId, const QJsonObject&, const QString& business,
                      const CopilotNotify& target) override
    {
        const QJsonObject response{{"task_id", taskId}};
        corvane::notify(target, Q_ARG(bool, true), Q_ARG(double, 1), Q_ARG(QString, text),
                        Q_ARG(QJsonObject, response), Q_ARG(QString, business));
    }
    void notifySorrelDockPanel(const QJsonObject& message, const QString&, KxMainWindow*) override
    {
        panel << message;
    }
    void notifyGetKdcResult(const QJsonObject& response, KxMainWindow*) override { shell << response; }
    KxMainWindow* getMainWindowByDocInfo(const CopilotDocInfo&) override { return nullptr; }

    void fetch(const QString& taskId, const QString& waiting = "dockpanel_sorrel")
    {
        if (!waiting.isEmpty())
            addWaitingGetKdcDataObject(taskId, waiting);
        CopilotEvent event;
        event.task_id = taskId;
        event.basic_info.file_path = "/a";
        asyncGetKdcData(copilotEventToJson(event), "chat", false);
    }
    static QJsonObject place(const QJsonObject& response)
    {
        return at(response, "data.business_info.biz_data").toObject();
    }
    QString key() const { return at(place(panel.last()), "shared_memory_data.key").toString(); }

    QString text = "abc";
    bool isSupported = true;
    QList<QJsonObject> panel;
    QList<QJsonObject> shell;
};

QByteArray textBehind(const QString& key)
{
    KSharedMemoryCommon memory(key);
    return memory.attach(IKSharedMemoryWrapper::ReadOnly)
               ? QByteArray(static_cast<const char*>(memory.constData()), memory.dataSize())
               : QByteArray("gone");
}

class Host : public QObject
{
    Q_OBJECT

public:
    Q_INVOKABLE QVariant hear(const QString& event, const QVariantMap& parameters)
    {
        heard << event + ' ' + QJsonDocument::fromVariant(parameters).toJson(QJsonDocument::Compact);
        if (onEvent)
            onEvent();
        return "bubble 7";
    }
    Q_INVOKABLE void hearOfChange(const QJsonObject& document) { heard << document["file_path"].toString(); }

    QStringList heard;
    std::function<void()> onEvent;
};

class AssistantManagerTest : public support::EventLoopTest
{
protected:
    Manager manager;
    Host host;
};

} // namespace

TEST_F(AssistantManagerTest, ATextIsSharedAsLongAsItsTask)
{
    manager.fetch("1");
    ASSERT_EQ(manager.panel.size(), 2);
    EXPECT_EQ(at(manager.panel[0], "data.business_info.upload_file_task_progress"), 0.5);
    const QJsonObject response = manager.panel[1];
    EXPECT_EQ(at(response, "data.basic_info.file_path"), "/a");
    EXPECT_EQ(response["is_notify"], false);
    const QJsonObject place = Manager::place(response);
    EXPECT_EQ(place["is_shared_memory"], true);
    EXPECT_EQ(place["data_type"], "text");
    EXPECT_EQ(at(place, "shared_memory_data.size"), 3);
    const QString first = manager.key();
    EXPECT_EQ(textBehind(first), "abc");

    // A task ID that is used again releases the first task's text.
    manager.fetch("1");
    const QString second = manager.key();
    EXPECT_EQ(textBehind(first), "gone");
    EXPECT_EQ(textBehind(second), "abc");
    manager.asyncStopGetKdcData({{"task_id", "1"}}, "");
    EXPECT_EQ(textBehind(second), "gone");

    manager.fetch("2");
    manager.destoryAllSharedMemory();
    EXPECT_EQ(textBehind(manager.key()), "gone");
    manager.detachSharedMemory("2");
    EXPECT_TRUE(QDir(platform::runtimeFolder() + "/locks").isEmpty()) << "nothing is left behind";
}

TEST_F(AssistantManagerTest, WithoutATextTheOneWhoWaitsIsToldSo)
{
    manager.text.clear();
    manager.fetch("1", "quillane");
    ASSERT_EQ(manager.shell.size(), 1);
    EXPECT_EQ(Manager::place(manager.shell[0])["is_shared_memory"], false);

    manager.isSupported = false;
    manager.panel.clear();
    manager.fetch("2");
    ASSERT_EQ(manager.panel.size(), 1);
    EXPECT_EQ(manager.panel[0]["msg_finished"], true);
    EXPECT_EQ(Manager::place(manager.panel[0])["data_type"], "");

    manager.onGetKdcDataFinished("abc", {{"task_id", "unknown"}}, "chat");
    EXPECT_EQ(manager.panel.size(), 1);
}

TEST_F(AssistantManagerTest, ASessionCanBeDestroyedByWhomItTells)
{
    manager.createCopilot("1", {}, {});
    manager.registerEventNotify("1", {&host, "hear"});
    EXPECT_EQ(manager.getSessionType("1"), 3);
    host.onEvent = [&] { manager.destroyCopilot("1", {}); };
    manager.notifyEvent("1", "end", {});
    EXPECT_EQ(manager.getSessionType("1"), 0);
    manager.notifyEvent("1", "late", {});
    EXPECT_THAT(host.heard, ElementsAre("end {}"));
}

TEST_F(AssistantManagerTest, SessionsTellTheirHostWhatThePageIsToDo)
{
    Session session("1");
    EXPECT_EQ(session.createBubbleId(), "");
    session.registerEventNotify({&host, "hear"});
    EXPECT_EQ(session.createBubbleId(), "bubble 7");
    session.sendCmdSetTitleBar({{"page_theme", "old"}}, "dark");
    session.sendCmdShowInput(copilotprotocol::UIPageType::SecondPage, true);
    session.sendCmdShowInput(copilotprotocol::UIPageType(2), true);
    EXPECT_THAT(host.heard,
                ElementsAre("event_create_bubble_id {}", R"(event_set_title_bar {"page_theme":"dark"})",
                            R"(event_show_input {"page_type":"second_page","visible":true})"));
}

TEST_F(AssistantManagerTest, ChangesReachWhoIsLeftAndHaveThemLeave)
{
    auto gone = std::make_unique<Host>();
    Host other;
    Host reopened;
    manager.registerDocumentModifiedNotification("a", {gone.get(), "hearOfChange"});
    manager.registerDocumentModifiedNotification("b", {&host, "hearOfChange"});
    manager.registerDocumentModifiedNotification("b", {&other, "hearOfChange"});
    manager.registerDocumentModifiedNotification("c", {gone.get(), "hearOfChange"});
    manager.registerDocumentModifiedNotification("dockpanel_sorrel", {});
    gone.reset();
    manager.registerDocumentModifiedNotification("c", {&reopened, "hearOfChange"});
    manager.notifyDocumentModified({{"file_path", "/a"}}, "1", "chat");
    EXPECT_THAT(host.heard, ElementsAre("/a"));
    EXPECT_TRUE(other.heard.isEmpty());
    EXPECT_THAT(reopened.heard, ElementsAre("/a"));
    ASSERT_EQ(manager.panel.size(), 1);
    EXPECT_EQ(at(manager.panel[0], "data.event_name"), "event_document_content_changed");
    manager.registerDocumentModifiedNotification("a", {&other, "hearOfChange"});
    manager.notifyDocumentModified({{"file_path", "/b"}}, "1", "chat");
    EXPECT_THAT(other.heard, ElementsAre("/b"));
}

TEST(AssistantRecords, AreReadWithTheirDefaultsAndComeBackWhole)
{
    EXPECT_TRUE(copilotDocInfoFromJson({}).is_allow_modify);
    EXPECT_FALSE(copilotEventFromJson({}).msg_finished);
    EXPECT_TRUE(copilotResponseFromJson({}).msg_finished);
    EXPECT_EQ(copilotResponseFromJson({{"code", 0}}).code, "");

    CopilotEvent event;
    event.stream = true;
    event.task_id = "1";
    event.event_name = "asked";
    event.basic_info.is_allow_modify = false;
    event.basic_info.kdc_version = "2";
    event.business_info = {{"a", 1}};
    const QJsonObject json = copilotEventToJson(event);
    EXPECT_EQ(json["is_notify"], true);
    EXPECT_EQ(copilotEventToJson(copilotEventFromJson(json)), json);
}

TEST(AssistantHistory, MessagesCanBeChangedBeforeTheyAreHandedOn)
{
    const QString data = R"({"chat": 5, "msg_list": [{"id": 1, "ext_bubble_info": {"reply_data":
                            {"reply_input": {"text": "why"}, "more": 2}}}, {"id": 2}]})";
    KCopilotMsgHistoryResult history({0, {{"data", data}}});
    ASSERT_EQ(history.bubbles().size(), 2);
    history.bubbles()[0].replyInput["text"] = "how";
    history.setOutBubbles({history.bubbles()[0]});
    const QJsonObject reply = QJsonObject::fromVariantMap(history.toVariantMap())["data"].toObject();
    EXPECT_EQ(reply["chat"], 5);
    ASSERT_EQ(reply["msg_list"].toArray().size(), 1);
    const QJsonObject replyData = at(reply, "msg_list.0.ext_bubble_info.reply_data").toObject();
    EXPECT_EQ(at(replyData, "reply_input.text"), "how");
    EXPECT_EQ(replyData["more"], 2);

    KCopilotMsgHistoryResult failed({0, {{"data", data}, {"error_code", "away"}}});
    EXPECT_TRUE(failed.bubbles().isEmpty());
    EXPECT_EQ(failed.toVariantMap()["error_code"], "away");
}

#include "AssistantManagerTest.moc"
