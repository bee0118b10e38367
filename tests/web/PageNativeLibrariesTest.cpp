#include "CoreTest.h"
#include "WebViewTest.h"
#include "platform/krt/dirs.h"
#include "web/engine/KCefView.h"

#include <QDir>
#include <QSettings>

#include <csignal>

namespace {

TEST_F(WebViewTest, APageOutlivesTheProcessOfItsNativeObjects)
{
    const QString folder = krt::dirs::halvaneHome() + "/vek/jsaddons/binary";
    QDir().mkpath(folder);
    QSettings(folder + "/VEKNativeX.conf", QSettings::IniFormat).setValue("wordcount/path", WORDCOUNT);

    // Pages of other sites need permission.
    class NobodyAllowed : public EverythingAllowed
    {
        bool OnQueryApiAuthorization(const QueryAuthInfo&) override { return false; }
    };
    IMAVJSCore* const core = application.GetJSCoreService();
    core->RegisterAuthorizer({}, kbase::create<NobodyAllowed>().get());

    KCefView view(&window);
    const auto process = [&] { return view.title().section(' ', 1).toInt(); };
    view.createBrowser(page("/words", R"(<script>
        const begin = () => words = Extention.VekNativeX.CreateObject('wordcount')
        try { begin() } catch (error) { document.title = error.message }
    </script>)"));
    EXPECT_TRUE(waitFor([&] { return view.title().startsWith("This page may not use"); }));
    core->RegisterAuthorizer({}, kbase::create<EverythingAllowed>().get());
    view.executeJavaScript("begin(); document.title = words.add('two words') + ' ' + words.process");
    ASSERT_TRUE(waitFor([&] { return process() > 0; })) << qPrintable(view.title());
    EXPECT_EQ(view.title().section(' ', 0, 0), "2");
    const int first = process();
    EXPECT_NE(first, int(QCoreApplication::applicationPid()));

    ::kill(first, SIGKILL);
    view.executeJavaScript("try { words.add('more') } catch (error) { document.title = error.message }");
    EXPECT_TRUE(waitFor([&] { return view.title() == "Extention.VekNativeX.CreateObject.add failed"; }))
        << qPrintable(view.title());
    // An object of the new process isn't mistaken for the lost one, nor the lost one for the new.
    view.executeJavaScript("old = words; begin(); try { old.add('lost') } catch {}"
                           "document.title = words.add('one') + ' ' + words.process");
    EXPECT_TRUE(waitFor([&] { return process() > 0; })) << qPrintable(view.title());
    EXPECT_EQ(view.title().section(' ', 0, 0), "1");
    EXPECT_NE(process(), first);
}

} // namespace
