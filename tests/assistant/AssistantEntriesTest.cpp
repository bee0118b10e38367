#include "AssistantTest.h"

#include "assistant/KAIFuncCaller.h"
#include "platform/krt/settings.h"
#include "plugins/manager/KPluginManager.h"
#include "support/Input.h"
#include "ui/windows/NuvoContentDlg.h"

// Tests for the assistant's entries, with their add-on or with an object that replaces it.

namespace {

using support::at;
using ::testing::ElementsAre;

constexpr char AddOn[] = "kcopilotentrylite";

class EntryStandIn : public QObject
{
    Q_OBJECT

public:
    Q_INVOKABLE QVariantMap queryFunctionInfo(const QString& key)
    {
        return key == "translate" ? QVariantMap{{"plugin_name", "translator"}} : QVariantMap();
    }
    Q_INVOKABLE void triggerCopilot(QWidget*, const QString& entryId, const QVariantMap& parameters)
    {
        started << entryId + ' ' + parameters["plugin_name"].toString();
    }

    QStringList started;
};

class AssistantEntriesTest : public AssistantTest
{
protected:
    static void set(const QString& key, const QVariant& value)
    {
        krt::KPluginsSettings settings;
        settings.beginGroup(AddOn);
        settings.setValue(key, value);
    }
    // Waits until the plug-in manager knows all plug-ins, which must be before add-ons are loaded.
    void loadPlugins()
    {
        KPluginManager* const plugins = KPluginManager::getInstance();
        plugins->loadEx();
        ASSERT_TRUE(waitFor([&] { return plugins->isLoadFinished(); }));
    }
};

} // namespace

TEST_F(AssistantEntriesTest, PagesHearOfASwitchAtOnce)
{
    loadPlugins();
    own.send("common.event.addEventListener",
             {{"eventName", "event.copilotentry.change"}, {"callbackName", "changed"}});
    const auto isVisible = [&] {
        const QString text =
            own.ask("common.copilotentry.getEntryVisible", {{"entryId", "toolbar"}})["result"].toString();
        return at(QJsonDocument::fromJson(text.toUtf8()).object(), "param.visible");
    };
    EXPECT_EQ(isVisible(), true);
    EXPECT_EQ(isVisible(), true);
    own.calls.clear();
    set("entries/toolbar", false);
    EXPECT_EQ(answers(1, "changed"), (QList<QJsonObject>{{{"entry", "toolbar"}, {"bVisible", false}}}));
    EXPECT_EQ(isVisible(), false);

    set("access", false);
    own.send("common.event.addEventListener",
             {{"eventName", "event.copilotentry.checkaiaccess"}, {"callbackName", "checked"}});
    EXPECT_EQ(at(own.ask("common.copilotentry.checkAIAccess", {{"from", "menu"}}), "result.continue"), false);
    EXPECT_EQ(answers(1, "checked")[0], (QJsonObject{{"from", "menu"}, {"result", false}}));
}

TEST_F(AssistantEntriesTest, PagesAskWhetherTheUserHasAgreed)
{
    const auto isCertified = [&] {
        EXPECT_EQ(own.ask("common.copilotCertification.isUserCertification")["result"], true);
        return at(answers(2)[1], "result.isCertification");
    };
    EXPECT_EQ(isCertified(), false);
    // One dialog answers all calls, but only for the source that it shows.
    for (int count = 0; count < 2; ++count)
        own.ask("common.copilotCertification.showProtocolWidget",
                {{"delayCallback", true}, {"source", "another"}});
    for (QWidget* const window : QApplication::topLevelWidgets()) {
        auto* const dialog = qobject_cast<NuvoContentDlg*>(window);
        if (!dialog)
            continue;
        support::press(dialog, Qt::Key_Return);
        EXPECT_TRUE(dialog->isVisible()) << "the key was meant for the page";
        dialog->onLeftButtonClicked();
    }
    for (const QJsonObject& answer : answers(2))
        EXPECT_EQ(at(answer, "result.isCertificationFinish"), true);
    EXPECT_EQ(isCertified(), true);
    own.ask("common.copilotCertification.isAcceptedProtocol", {{"protocolName", "another"}});
    EXPECT_EQ(at(answers(2)[1], "result.isAccepted"), false);
}

TEST_F(AssistantEntriesTest, AFunctionStartsOnceItsAddOnIsThere)
{
    KAIFuncCaller caller;
    QWidget window;
    const QVariantMap request{{"ai_func_key", "translate"}, {"entry_id", "link"}};
    caller.deeplinkCallAIFunc(&window, {{"ai_func_key", "translate"}});
    EXPECT_FALSE(KPluginManager::getPluginInstanceObject(AddOn));
    caller.deeplinkCallAIFunc(&window, {{"ai_func_key", "unknown"}, {"entry_id", "first"}});
    EXPECT_TRUE(KPluginManager::getPluginInstanceObject(AddOn)) << "the link loads it";
    // The add-on's object is removed before another one replaces it.
    KPluginManager::unRegisterPluginInstanceObject(AddOn);
    caller.deeplinkCallAIFunc(&window, request);
    EntryStandIn entry;
    KPluginManager::registerPluginInstanceObject("another", &entry);
    KPluginManager::registerPluginInstanceObject(AddOn, &entry);
    EXPECT_TRUE(waitFor([&] { return !entry.started.isEmpty(); }));
    {
        QWidget closed;
        caller.deeplinkCallAIFunc(&closed, request);
    }
    caller.deeplinkCallAIFunc(&window, {{"ai_func_key", "x"}, {"entry_id", "menu"}, {"plugin_name", "own"}});
    EXPECT_TRUE(waitFor([&] { return entry.started.size() == 2; }));
    EXPECT_THAT(entry.started, ElementsAre("link translator", "menu own"));
    KPluginManager::unRegisterPluginInstanceObject(AddOn);
    KPluginManager::unRegisterPluginInstanceObject("another");
}

#include "AssistantEntriesTest.moc"
