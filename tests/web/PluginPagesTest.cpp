#include "plugins/PluginProgram.h"
#include "support/RootPages.h"
#include "support/ShippedSkin.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/KCefView.h"

#include <QAbstractButton>
#include <QApplication>
#include <QDir>
#include <QImage>
#include <QMessageBox>
#include <QTimer>

namespace {

class PluginPagesTest : public support::PluginProgram
{
protected:
    PluginPagesTest() { support::letRootShowPages(); }

    void serve(const char* path, const QByteArray& title)
    {
        m_servers.on("GET", path, "", [=](const servers::Request&) {
            return servers::Answer{200, "<title>" + title + "</title>", "text/html"};
        });
    }
};

} // namespace

TEST_F(PluginPagesTest, PluginPagesCanOpenOnlyAllowedSites)
{
    KPluginManager& manager = startProgram();
    ASSERT_TRUE(waitFor([&] { return manager.getPlugin("handbook"); }));
    serve("/first", "First");
    serve("/second", "Second");
    {
        QWidget window;
        auto* const view = new KCefView(&window);
        view->setBrowserGroupName("handbook");
        view->createBrowser(m_servers.url("/first", "http"));
        window.show();
        ASSERT_TRUE(waitFor([&] { return view->title() == "First"; }));
        view->executeJavaScript(QString("location = 'http://127.0.0.1:%1/second'").arg(m_servers.port()));
        view->executeJavaScript("setTimeout(() => document.title = 'Still first', 200)");
        EXPECT_TRUE(waitFor([&] { return view->title() == "Still first"; }));
        EXPECT_TRUE(m_servers.requests("/second").empty());
        view->executeJavaScript("location = '/second'");
        EXPECT_TRUE(waitFor([&] { return view->title() == "Second"; }));
    }
    corvane::DestroyMAVJSCore();
}

TEST_F(PluginPagesTest, SitesInWindowsOfAPluginsPageDoNotHaveItsRights)
{
    KPluginManager& manager = startProgram();
    ASSERT_TRUE(waitFor([&] { return manager.getPlugin("handbook"); }));
    const QByteArray call = "</title><script>try { Application.Arg2Json('{}'); document.title = 'Used' }"
                            "catch ({message}) { document.title = message }</script><title>";
    serve("/other", call);
    serve("/first", call + "</title><script>open('//127.0.0.1:' + location.port + '/other')</script><title>");
    {
        QWidget window;
        KxWebViewContainer view(&window, KxWebView_Cef, "test", KxWebViewJsApi_Core, "");
        KxWebViewContainer* opened = nullptr;
        QObject::connect(&view, &KxWebViewContainer::checkIsNewBrowserWindowCreated,
                         [](bool& isWanted) { isWanted = true; });
        QObject::connect(&view, &KxWebViewContainer::newBrowserWindowCreated,
                         [&](int, KxWebViewContainer* container) { opened = container; });
        view.setBrowserGroupName("handbook");
        view.createBrowser(m_servers.url("/first", "http"));
        EXPECT_TRUE(waitFor([&] { return opened && opened->title().startsWith("This page may not use"); }));
        EXPECT_EQ(view.title(), "Used");
    }
    corvane::DestroyMAVJSCore();
}

TEST_F(PluginPagesTest, TheUserDecidesWhichSitesUseNativeLibrariesInAPluginWithoutPermissions)
{
    KPluginManager& manager = startProgram();
    ASSERT_TRUE(waitFor([&] { return manager.getPlugin("dictionary"); }));
    serve("/words",
          "</title><script>try { Extention.VekNativeX.CreateObject('none'); document.title = 'Used' }"
          "catch ({message}) { document.title = message }</script><title>");
    {
        QWidget window;
        auto* const view = new KCefView(&window);
        view->setBrowserGroupName("dictionary");
        window.show();
        QMessageBox::ButtonRole answer = QMessageBox::YesRole;
        int questionCount = 0;
        QTimer user;
        user.callOnTimeout([&] {
            auto* const box = qobject_cast<QMessageBox*>(QApplication::activeModalWidget());
            for (QAbstractButton* const button : box ? box->buttons() : QList<QAbstractButton*>()) {
                if (box->buttonRole(button) != answer || !button->isEnabled())
                    continue;
                ++questionCount;
                return button->click();
            }
        });
        user.start(10);
        view->createBrowser(m_servers.url("/words", "http"));
        EXPECT_TRUE(waitFor([&] { return questionCount == 1; }));
        answer = QMessageBox::NoRole;
        view->loadUrl(QString("http://127.0.0.1:%1/words").arg(m_servers.port()));
        EXPECT_TRUE(waitFor([&] { return view->title().startsWith("This page may not use"); }));
        EXPECT_EQ(questionCount, 2);
    }
    corvane::DestroyMAVJSCore();
}

TEST_F(PluginPagesTest, APluginsPageGetsTheIconsOfItsPlugin)
{
    KPluginManager& manager = startProgram();
    ASSERT_TRUE(waitFor([&] { return manager.getPlugin("handbook"); }));
    const support::ShippedSkin skin;
    const auto folder = [&] { return manager.getPluginPath("handbook", true); };
    ASSERT_TRUE(waitFor([&] { return QFileInfo(folder()).isDir(); }));
    ASSERT_TRUE(QDir(folder()).mkpath("icons/24x24"));
    // The theme has an icon with this name, too.
    QImage picture(12, 12, QImage::Format_ARGB32);
    picture.fill(Qt::red);
    ASSERT_TRUE(picture.save(folder() + "/icons/24x24/branch_expand_s_24.png"));
    serve("/icons", "Icons</title><img src='quillimg://skin/icon/24/24/branch_expand_s_24'><title>");
    {
        QWidget window;
        for (const auto& [group, width] : {std::pair("handbook", "12"), std::pair("", "24")}) {
            auto* const view = new KCefView(&window);
            view->setBrowserGroupName(group);
            view->createBrowser(m_servers.url("/icons", "http"));
            window.show();
            view->executeJavaScript("const tell = () => document.title = document.images[0].naturalWidth;"
                                    "document.readyState === 'complete' ? tell() : window.onload = tell");
            EXPECT_TRUE(waitFor([&] { return view->title() == width; })) << group;
        }
    }
    corvane::DestroyMAVJSCore();
}
