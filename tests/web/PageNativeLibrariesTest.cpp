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

    KCefView view(&window);
    const auto process = [&] { return view.title().section(' ', 1).toInt(); };
    view.createBrowser(page("/words", R"(<script>
        const begin = () => words = Extention.VekNativeX.CreateObject('wordcount')
        begin()
        document.title = words.add('two words') + ' ' + words.process
    </script>)"));
    ASSERT_TRUE(waitFor([&] { return process() > 0; })) << qPrintable(view.title());
    EXPECT_EQ(view.title().section(' ', 0, 0), "2");
    const int first = process();
    EXPECT_NE(first, int(QCoreApplication::applicationPid()));

    ::kill(first, SIGKILL);
    view.executeJavaScript("try { words.add('more') } catch (error) { document.title = error.message }");
    EXPECT_TRUE(waitFor([&] { return view.title() == "Extention.VekNativeX.CreateObject.add failed"; }))
        << qPrintable(view.title());
    // A new one isn't taken for it, nor the other way round.
    view.executeJavaScript("old = words; begin(); try { old.add('lost') } catch {}"
                           "document.title = words.add('one') + ' ' + words.process");
    EXPECT_TRUE(waitFor([&] { return process() > 0; })) << qPrintable(view.title());
    EXPECT_EQ(view.title().section(' ', 0, 0), "1");
    EXPECT_NE(process(), first);
}

} // namespace
