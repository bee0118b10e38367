#include "GalleryServers.h"
#include "GalleryWindow.h"
#include "Pages.h"
#include "ServersInUse.h"
#include "WebPageTest.h"
#include "platform/krt/settings.h"
#include "plugins/manager/KPluginManager.h"
#include "support/SignIn.h"
#include "web/containers/KxWebViewContainer.h"

#include <QAbstractSlider>
#include <QCheckBox>

namespace {

using ::testing::HasSubstr;
using ::testing::Not;

class AssistantPage : ServersInUse, public WebPageTest
{
protected:
    AssistantPage()
    {
        krt::KPluginsSettings settings;
        settings.beginGroup("kbasewebapi");
        settings.setValue("testCopilot", "true");
        KPluginManager::getInstance()->loadEx();
    }
    void open(GalleryWindow& window)
    {
        window.show();
        window.showPage(pageIndex("assistant"));
        view = window.findChild<KxWebViewContainer*>();
        QObject::connect(view, &KxWebViewContainer::titleChanged, &window,
                         [this](const QString& title) { shown = title.toStdString(); });
        ASSERT_TRUE(waitFor([this] { return shown == "Drawn"; }));
    }
    // Waits until the chat contains the text.
    bool shows(const std::string& text)
    {
        return waitFor([&] {
            view->executeJavaScript("document.title = document.body.innerText.replace(/\\s+/g, ' ')");
            return shown.find(text) != std::string::npos;
        });
    }
    void ask(const char* question) { view->executeJavaScript(QString("askAssistant('%1')").arg(question)); }
    static void tick(const GalleryWindow& window, const QString& text)
    {
        for (QCheckBox* const box : window.findChildren<QCheckBox*>()) {
            if (box->text() == text)
                box->click();
        }
    }

    KxWebViewContainer* view = nullptr;
    std::string shown;
};

} // namespace

TEST_F(AssistantPage, ChatsAboutTheTextBesideItAndRemembers)
{
    {
        GalleryWindow window;
        open(window);
        ask("How long do plums keep?");
        EXPECT_TRUE(shows("They keep for three days in a cool place."));
        localServers().spoil("/assistant/send_completion_msg", servers::Fault::cut(400));
        ask("And pears?");
        EXPECT_TRUE(shows("The answer was cut off."));
        tick(window, "The service is una&vailable");
        ask("And apples?");
        EXPECT_TRUE(shows("The assistant can't be reached."));
        tick(window, "The service is una&vailable");
        tick(window, "The assistant is &on");
        EXPECT_TRUE(waitFor([&] {
            view->executeJavaScript("document.title = question.placeholder");
            return shown == "The assistant is switched off";
        }));
    }
    GalleryWindow window;
    open(window);
    EXPECT_TRUE(shows("They keep for three days in a cool place."));

    tick(window, "Load the chat from another si&te");
    EXPECT_TRUE(shows("The program says: permission denied."));
    EXPECT_THAT(shown, Not(HasSubstr("three days")));
}

TEST_F(AssistantPage, ShowsThePointsThatAnswersCost)
{
    ASSERT_EQ(support::signIn("Ann"), "");
    GalleryWindow window;
    open(window);
    window.findChild<QAbstractSlider*>("points")->setValue(51);
    EXPECT_TRUE(shows("51% of your points"));
    ask("How long do plums keep?");
    EXPECT_TRUE(shows("50% of your points"));
    EXPECT_TRUE(shows("Half of your AI points are used."));
}
