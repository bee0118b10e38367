// Tests of pages' calls about their window, the clipboard and dialogs.

#include "PageTest.h"

#include "support/Files.h"
#include "support/Input.h"
#include "support/PageUser.h"
#include "support/ProductFile.h"
#include "ui/windows/ContainerWindow.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/util/KxJSApiUtilHandler.h"
#include "web/jsapi/util/KxUtilWebWidget.h"

#include <QClipboard>
#include <QColorDialog>
#include <QDialog>
#include <QDir>
#include <QFileDialog>
#include <QLineEdit>
#include <QMessageBox>
#include <QMimeData>
#include <QPointer>
#include <QPushButton>
#include <QScreen>
#include <QTemporaryDir>
#include <QTimer>

namespace {

// A page in a window.
class ShownPage : public support::StandInPage
{
public:
    explicit ShownPage(QWidget* window, const QString& address = support::OwnPage)
        : StandInPage(address)
        , view(new QWidget(window))
    {}
    QWidget* getWebView() override { return view; }
    void addDragArea(const QRect& area) override { dragArea = area; }

    QPointer<QWidget> view;
    QRect dragArea;
};

class PageWindowTest : public support::HostTest
{
protected:
    PageWindowTest()
    {
        window.resize(300, 200);
        window.show();
    }
    // Calls act with the next dialog that opens.
    template<typename Dialog>
    void whenOpen(const std::function<void(Dialog&)>& act)
    {
        auto* const user = new QTimer(&application);
        user->start(10);
        user->callOnTimeout([=] {
            if (auto* const dialog = qobject_cast<Dialog*>(QApplication::activeModalWidget())) {
                user->stop();
                user->deleteLater();
                act(*dialog);
            }
        });
    }

    QWidget window;
    std::unique_ptr<ShownPage> page = std::make_unique<ShownPage>(&window);
};

// Uses the suite's own dialogs, as on machines without others.
struct SuiteDialogs
{
    SuiteDialogs() { support::writeProductFile("[Support]\nIsEulerOSInHwpad=true\n"); }
};

class PageWithSuiteDialogs : public SuiteDialogs, public PageWindowTest
{};

class Widgets : public KxUtilWebWidgetFactoryBase
{
public:
    KxUtilWebWidget* create(QWidget* parent) override { return last = new KxUtilWebWidget(parent); }
    KxUtilWebWidget* last = nullptr;
};

} // namespace

TEST_F(PageWindowTest, PagesMoveTheWindowAroundThem)
{
    page->send("common.webview.resize", {{"width", 400}, {"height", 250}});
    EXPECT_EQ(window.size(), QSize(400, 250));
    page->send("common.webview.resize", {{"width", 30000}, {"height", 30000}});
    EXPECT_EQ(window.size(), window.screen()->availableSize()) << "it would take gigabytes";
    page->send("common.webview.addDragArea", {{"left", 10}, {"top", 5}, {"width", 100}, {"height", 30}});
    EXPECT_EQ(page->dragArea, QRect(10, 5, 100, 30));
    EXPECT_EQ(page->ask("common.webview.getWindowClassName")["windowClassName"], "QWidget");

    QWidget inner(&window, Qt::Tool);
    inner.setProperty(corvane::SubOwnedWindowFlag, true);
    inner.show();
    ShownPage(&inner).send("common.webview.close");
    EXPECT_TRUE(inner.isVisible());
    EXPECT_FALSE(window.isVisible());

    QWidget alone;
    alone.setProperty(corvane::SubOwnedWindowFlag, true);
    alone.show();
    ShownPage(&alone).send("common.webview.close");
    EXPECT_FALSE(alone.isVisible());
}

TEST_F(PageWindowTest, OnlyOwnPagesReadTheClipboard)
{
    ShownPage foreign(&window, support::ForeignPage);
    support::click(*foreign.view, foreign.address);
    const QJsonArray entries{QJsonObject{{"type", "text/html"}, {"data", "<b>ä</b>"}},
                             QJsonObject{{"type", "text/plain"}, {"data", "ä"}},
                             QJsonObject{{"type", "application/x-mine"}, {"data", "abc"}}};
    EXPECT_EQ(foreign.ask("common.webview.setClipboardData", {{"dataArray", entries}})["callstatus"],
              "error");
    EXPECT_EQ(page->ask("common.webview.setClipboardData", {{"dataArray", entries}})["callstatus"], "ok");
    EXPECT_EQ(QGuiApplication::clipboard()->mimeData()->data("application/x-mine"), "abc");
    EXPECT_EQ(page->ask("common.webview.getClipboardData")["dataArray"],
              (QJsonArray{QJsonObject{{"type", "text/html"}, {"data", "PGI+w6Q8L2I+"}},
                          QJsonObject{{"type", "text/plain"}, {"data", "w6Q="}}}));
    EXPECT_EQ(page->ask("common.util.getClipboardText")["text"], "ä");
    for (const char* const method :
         {"common.webview.getClipboardData", "common.util.getClipboardText", "common.vekoffice.getAppInfo"})
        EXPECT_EQ(foreign.ask(method)["errormsg"], "permission denied.") << method;
    EXPECT_EQ(page->ask("common.vekoffice.getAppInfo").size(), 17);
}

TEST_F(PageWindowTest, UsersChooseFilesFoldersAndColours)
{
    const QTemporaryDir folder;
    QFile file(folder.filePath("letter.txt"));
    ASSERT_TRUE(file.open(QFile::WriteOnly) && file.resize(2048));
    const auto accept = [](const QString& path) {
        return [=](QFileDialog& dialog) {
            dialog.findChild<QLineEdit*>("fileNameEdit")->setText(path);
            QMetaObject::invokeMethod(&dialog, "accept");
        };
    };
    whenOpen<QFileDialog>(accept(file.fileName()));
    EXPECT_EQ(page->ask("common.util.selectFile",
                        {{"filter", QJsonArray{"Texts (*.txt)", "All (*)"}}})["result"]["fileList"],
              (QJsonArray{QJsonObject{{"exists", true},
                                      {"name", "letter.txt"},
                                      {"path", file.fileName()},
                                      {"size", "2"},
                                      {"suffix", "txt"}}}));
    whenOpen<QFileDialog>([](QFileDialog& dialog) { dialog.reject(); });
    EXPECT_EQ(page->ask("common.util.selectFile")["result"]["fileList"],
              (QJsonArray{QJsonObject{{"exists", false}}}));
    whenOpen<QFileDialog>(accept(folder.path()));
    EXPECT_EQ(page->ask("common.util.selectPath", {{"defaultPath", QDir::rootPath()}})["result"]["path"],
              folder.path());
    whenOpen<QFileDialog>(accept(folder.filePath("new.txt")));
    EXPECT_EQ(page->ask("common.util.getSaveFileName", {{"filePath", folder.filePath("a.txt")}})["fileName"],
              folder.filePath("new.txt"));
    whenOpen<QColorDialog>([](QColorDialog& dialog) {
        EXPECT_EQ(dialog.currentColor(), QColor(Qt::red));
        dialog.accept();
    });
    EXPECT_FALSE(page->ask("common.util.pickColor", {{"initColor", "rgba(255,0,0,1)"}})["result"]["color"]
                     .toString()
                     .isEmpty());

    // A host may create a handler without a page.
    KxJSApiUtilHandler alone(&window, nullptr);
    KxWebViewJSContext context;
    whenOpen<QFileDialog>([](QFileDialog& dialog) { dialog.reject(); });
    alone.selectFile(context);
    EXPECT_FALSE(QApplication::activeModalWidget());
}

TEST_F(PageWindowTest, KeysThatWereMeantForAForeignPageChooseNoFile)
{
    const QTemporaryDir folder;
    const QString file = support::writeFile(folder.filePath("private.txt"), "secret");
    ShownPage foreign(&window, support::ForeignPage);
    int keys = 0;
    whenOpen<QFileDialog>([&](QFileDialog& dialog) {
        for (; keys < 3 && dialog.isVisible(); ++keys)
            support::press(dialog.findChild<QLineEdit*>("fileNameEdit"), Qt::Key_Return);
        dialog.reject();
    });
    const QJsonObject answer = foreign.ask("common.util.selectFile", {{"defaultPath", file}});
    EXPECT_EQ(keys, 3);
    EXPECT_EQ(answer["result"]["fileList"], (QJsonArray{QJsonObject{{"exists", false}}}));
}

TEST_F(PageWindowTest, ForeignPagesCantStopTheFileDialogByFilters)
{
    ShownPage foreign(&window, support::ForeignPage);
    QStringList patterns;
    for (int i = 0; i < 100; ++i)
        patterns << QString("*.office%1").arg(i);
    const QString office = "Office (" + patterns.join(' ') + ')';
    QStringList filters;
    for (const QString& filter : {office, "Slow (" + QString("*[;a]").repeated(10) + ")"}) {
        whenOpen<QFileDialog>([&](QFileDialog& dialog) {
            filters << dialog.nameFilters().value(0);
            dialog.reject();
        });
        foreign.ask("common.util.selectFile", {{"filter", QJsonArray{filter}}});
    }
    ASSERT_EQ(filters.size(), 2);
    EXPECT_EQ(filters[0], office);
    EXPECT_NE(filters[1].left(4), "Slow");
}

TEST_F(PageWindowTest, UsersCanSilenceAForeignPage)
{
    page = std::make_unique<ShownPage>(&window, support::ForeignPage);
    int dialogs = 0;
    int questions = 0;
    QTimer user;
    user.callOnTimeout([&] {
        if (auto* const dialog = qobject_cast<QFileDialog*>(QApplication::activeModalWidget())) {
            ++dialogs;
            page->send("common.util.selectFile"); // opens no second one
            dialog->reject();
        } else if (auto* const box = qobject_cast<QMessageBox*>(QApplication::activeModalWidget())) {
            ++questions;
            EXPECT_EQ(box->windowTitle(), "site.example");
            box->defaultButton()->click();
        }
    });
    user.start(10);
    for (int i = 0; i < 100; ++i)
        page->ask("common.util.selectFile");
    EXPECT_EQ(questions, 1);
    EXPECT_EQ(dialogs, 3);
    page->address = QUrl("https://next.example/");
    page->ask("common.util.selectFile");
    EXPECT_EQ(dialogs, 3) << "a silenced page goes on to another site";
    support::click(*page->view, page->address);
    page->ask("common.util.selectFile");
    EXPECT_EQ(dialogs, 4);
}

TEST_F(PageWindowTest, APageMayCloseUnderItsOwnDialog)
{
    const char* const methods[] = {"common.util.selectFile", "common.util.selectPath",
                                   "common.util.getSaveFileName", "common.util.download"};
    for (const char* const method : methods) {
        page = std::make_unique<ShownPage>(&window);
        whenOpen<QFileDialog>([this](QFileDialog&) {
            delete page->view;
            page.reset();
        });
        page->send(method, {{"selectSaveFileName", true}, {"filename", "a"}});
        EXPECT_FALSE(page) << method;
        EXPECT_FALSE(QApplication::activeModalWidget()) << method;
    }
}

TEST_F(PageWithSuiteDialogs, MayCloseUnderThem)
{
    for (const char* const method : {"common.util.selectPath", "common.util.getSaveFileName"}) {
        page = std::make_unique<ShownPage>(&window);
        whenOpen<QDialog>([this](QDialog& dialog) {
            delete page->view;
            page.reset();
            dialog.reject();
        });
        page->send(method);
        EXPECT_FALSE(page) << method;
    }
}

TEST_F(PageWindowTest, SmallWindowsOfPagesHaveACross)
{
    EXPECT_EQ(page->ask("common.util.createWebWidget")["message"], "can not find widget factory");
    Widgets widgets;
    auto* const util = qobject_cast<KxJSApiUtilHandler*>(page->object->findHandler("common.util.").second);
    ASSERT_TRUE(util);
    util->setWebWidgetFactory(&widgets);
    page->send("common.util.createWebWidget", {{"width", 300}, {"startupurl", "https://a.example/"}});
    ASSERT_TRUE(widgets.last);
    EXPECT_EQ(widgets.last->size(), QSize(300, 556));
    EXPECT_EQ(widgets.last->startupUrl(), "https://a.example/");
    EXPECT_TRUE(widgets.last->isVisible());
    QWidget* const cross = widgets.last->childAt(300 - 40 + 8, 24 + 8);
    ASSERT_TRUE(cross);
    QMetaObject::invokeMethod(cross, "click");
    EXPECT_FALSE(widgets.last->isVisible());
}

TEST_F(PageWindowTest, APanelOffersWhatAMembershipHas)
{
    const auto ask = [this](const QString& time) {
        return page->ask("common.util.showOperationPanel", {{"channelCode", "doc_check"}, {"tipTime", time}});
    };
    EXPECT_EQ(ask("Pay")["errormsg"], "tipTime is invalid");
    EXPECT_EQ(ask("pay"), QJsonObject());
    auto* const panel = window.findChild<QDialog*>();
    ASSERT_TRUE(panel);
    panel->accept();
    EXPECT_EQ(page->answer()["result"].toObject(),
              (QJsonObject{{"channelCode", "doc_check"}, {"result", 1}}));

    EXPECT_EQ(page->ask("common.util.getPrivilegeText", {{"id", "doc_check"}})["result"],
              "Checks of documents");
    const std::pair<QJsonObject, const char*> refused[] = {
        {{{"width", 16}}, "Invalid size!"},
        {{{"size", 4096}}, "Invalid size!"},
        {{{"size", 16}, {"mode", "Hover"}}, "Invalid mode!"},
        {{{"size", 16}}, "Icon not found!"}};
    for (auto [parameters, problem] : refused) {
        parameters["name"] = "none";
        EXPECT_EQ(page->ask("common.util.getPrivilegeIcon", parameters)["errormsg"], problem);
    }
}

TEST_F(PageWindowTest, AWindowWhosePageFallsSilentIsClosed)
{
    page->send("common.util.regHeartbeatMonitor", {{"interval", 1}});
    const auto* const watch = page->object->findHandler("common.util.")
                                  .second->findChild<QTimer*>(QString(), Qt::FindDirectChildrenOnly);
    ASSERT_TRUE(watch);
    // The next page hasn't registered, so its silence doesn't close the window.
    bool isIntercepted = false;
    Q_EMIT page->beforeBrowser(isIntercepted, "mavapp://next");
    page->send("common.util.heartbeat");
    EXPECT_FALSE(watch->isActive());
    // A call can also be handled after that signal.
    page->send("common.util.regHeartbeatMonitor", {{"interval", 1}});
    const QUrl address = std::exchange(page->address, QUrl("mavapp://next"));
    EXPECT_TRUE(waitFor([&] { return !watch->isActive(); }));
    EXPECT_TRUE(window.isVisible());
    page->send("common.util.heartbeat");
    EXPECT_TRUE(watch->isActive()) << "the page has changed its own address";
    page->address = address;

    page->send("common.util.regHeartbeatMonitor", {{"interval", "soon"}});
    bool isOver = false;
    QObject::connect(watch, &QTimer::timeout, [&] { isOver = true; });
    {
        QDialog question;
        question.setModal(true);
        question.show();
        EXPECT_TRUE(waitFor([&] { return isOver; }));
        EXPECT_EQ(watch->interval(), 3000) << "a page that waits for an answer is silent, too";
    }
    EXPECT_TRUE(waitFor([&] { return !window.isVisible(); }));
}
