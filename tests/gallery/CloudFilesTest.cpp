#include "FakePaneDialog.h"
#include "GalleryApplication.h"
#include "Host.h"
#include "OwnCloudPage.h"
#include "filedialog/KFileDialogEx.h"
#include "filedialog/KslInputBox.h"
#include "filedialog/cloudpage/KCloudCtrl.h"
#include "filedialog/cloudpage/kWebviewDialog.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "support/CloudProcess.h"
#include "support/EventLoopTest.h"
#include "support/Files.h"
#include "support/RootPages.h"
#include "support/SignIn.h"
#include "ui/controls/NuvoButton.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/engine/JSCoreHost.h"

#include <QClipboard>
#include <QDir>
#include <QMimeData>
#include <QTemporaryDir>
#include <QTimer>

#include <csignal>

namespace {

// Tests the cloud's page in the file dialog with Ann's cloud files.
class CloudFilesTest : public support::EventLoopTest
{
protected:
    CloudFilesTest()
    {
        support::letRootShowPages();
        setUpSkin(application, false);
        application.startCloudService();
    }
    ~CloudFilesTest() override
    {
        pane.reset();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        corvane::DestroyMAVJSCore();
        corvane::ShutdownCef();
    }

    void show(bool isOpenDialog)
    {
        dialog.isOpening = isOpenDialog;
        pane = std::make_unique<KCloudCtrl>(&dialog);
        pane->setInputs(
            {{"Filters", "Documents|*.docx|Texts|*.txt"}, {"FilterIndex", 1}, {"saveFileName", "Plan"}});
        QObject::connect(pane.get(), &KCloudCtrl::fileChosen, pane.get(),
                         [this](const QString&, const QString& path) { chosen = path; });
        pane->resize(700, 400);
        pane->show();
        page = pane->findChild<kWebviewDialog*>();
    }
    KxWebViewContainer& view() const { return *page->container(); }
    // Signs in and returns Ann's folder in the cloud.
    QString signIn()
    {
        EXPECT_EQ(support::signIn("Ann"), "");
        KZarnIpcLoginCache login;
        EXPECT_TRUE(waitFor([&] {
            application.cloudService()->getUserLoginInfo(&login);
            return !login.localSyncFolderPathList.isEmpty();
        }));
        return login.localSyncFolderPathList.value(0);
    }
    // Runs the steps as soon as the page fulfils the condition.
    bool play(const QByteArray& condition, const QByteArray& steps)
    {
        const QByteArray played = "played " + QByteArray::number(++lastStep);
        const QByteArray script = "if (document.title != '" + played + "' && " + condition + ") { " + steps +
                                  "; document.title = '" + played + "'; }";
        return waitFor([&] {
            view().executeJavaScript(script);
            return view().title() == played;
        });
    }

    int argumentCount = 1;
    char programName[8] = "gallery";
    char* arguments[2] = {programName, nullptr};
    GalleryApplication application{argumentCount, arguments};
    FakePaneDialog dialog;
    std::unique_ptr<KCloudCtrl> pane;
    kWebviewDialog* page = nullptr;
    QString chosen;
    int lastStep = 0;
};

} // namespace

TEST_F(CloudFilesTest, AreOpenedAndSavedOnThePage)
{
    show(true);
    EXPECT_TRUE(play("!document.getElementById('signedOut').hidden", "")) << "nobody is signed in";
    const QString root = signIn();
    const QString file = support::writeFile(root + "/Letters/To Bea.docx", "");

    show(true);
    ASSERT_TRUE(play("document.querySelector('li')", "document.querySelector('li').ondblclick()"));
    ASSERT_TRUE(play("document.querySelector('li').textContent.startsWith('To Bea')",
                     "document.querySelector('li').ondblclick()"));
    EXPECT_TRUE(waitFor([&] { return !chosen.isEmpty(); }));
    EXPECT_EQ(chosen, file);
    EXPECT_EQ(dialog.endings, 1);

    show(false);
    // With its extension, the first name is one byte too long.
    ASSERT_TRUE(play("document.querySelector('li')",
                     "document.getElementById('name').value = 'x'.repeat(251);"
                     "document.getElementById('confirm').click()"));
    ASSERT_TRUE(play("document.getElementById('notice').textContent",
                     "document.getElementById('name').value = 'Plan.';"
                     "document.getElementById('confirm').click()"));
    EXPECT_TRUE(waitFor([&] { return dialog.endings == 2; }));
    EXPECT_EQ(chosen, root + "/Plan.docx");

    // Pressing Return twice must not replace the file.
    QFile plan(chosen);
    ASSERT_TRUE(plan.open(QFile::WriteOnly));
    show(false);
    ASSERT_TRUE(play("document.querySelector('li')",
                     "for (const time of [1, 2]) document.getElementById('confirm').click()"));
    ASSERT_TRUE(play("!document.getElementById('replace').hidden", ""));
    EXPECT_EQ(dialog.endings, 2);
    ASSERT_TRUE(play("true", "document.getElementById('replace').click()"));
    EXPECT_TRUE(waitFor([&] { return dialog.endings == 3; }));

    // If a folder is selected and confirmed, it is opened.
    show(false);
    ASSERT_TRUE(play("document.querySelector('li')", "document.querySelector('li').click();"
                                                     "document.getElementById('confirm').click()"));
    EXPECT_TRUE(play("document.querySelector('li').textContent.startsWith('To Bea')", ""));
    EXPECT_EQ(dialog.endings, 3);
}

TEST_F(CloudFilesTest, CanBeSavedAfterTheServiceHasNotResponded)
{
    const QString root = signIn();
    pid_t service = 0;
    ASSERT_TRUE(waitFor([&] { return (service = support::cloudProcess()) != 0; }));
    const auto expectNotice = [&](const std::function<void()>& steps) {
        ::kill(service, SIGSTOP);
        EXPECT_TRUE(waitFor([=] { return support::isStopped(service); }));
        steps();
        EXPECT_TRUE(play("document.getElementById('notice').textContent", ""));
        ::kill(service, SIGCONT);
    };
    const auto save = [&] { EXPECT_TRUE(play("true", "document.getElementById('confirm').click()")); };
    expectNotice([&] { show(false); });
    ASSERT_TRUE(play("document.querySelector('nav button')", "")) << "the folder is shown late";
    expectNotice(save);
    EXPECT_EQ(dialog.endings, 0);
    save();
    EXPECT_TRUE(waitFor([&] { return dialog.endings == 1; }));
    EXPECT_EQ(chosen, root + "/Plan.docx");
}

TEST_F(CloudFilesTest, CannotBeSavedWhileTheirDriveIsMissing)
{
    const QString root = signIn();
    ASSERT_TRUE(QDir(root).removeRecursively());
    support::writeFile(root, "");
    show(false);
    const QByteArray isSaid =
        "document.getElementById('notice').textContent == 'This folder can\\'t be shown.'";
    ASSERT_TRUE(play(isSaid, "document.getElementById('notice').textContent = '';"
                             "document.getElementById('confirm').click()"));
    EXPECT_TRUE(play(isSaid, ""));
    EXPECT_EQ(dialog.endings, 0);
}

TEST_F(CloudFilesTest, AreHiddenFromTheNextUser)
{
    support::writeFile(signIn() + "/Diary.docx", "");
    show(true);
    ASSERT_TRUE(play("document.querySelector('li')", ""));
    const pid_t service = support::cloudProcess();
    ASSERT_GT(service, 0);
    ::kill(service, SIGSTOP);
    EXPECT_EQ(support::signIn("Bea"), "");
    EXPECT_TRUE(play("!document.querySelector('li')", "")) << "also if the service is slow";
    ::kill(service, SIGCONT);
}

TEST_F(CloudFilesTest, MayHaveAPageOfTheProgramsOwn)
{
    const QTemporaryDir folder;
    const QString file = support::writeFile(folder.filePath("Plan.docx"), "");
    KslInputBox::Parameters input{{"IsShowCloudTab", "1"}, {"IsShowLumioEducationTab", "1"}};
    KslInputBox::Parameters output;
    OwnCloudHost host;
    const auto run = [&](int type, int place, const std::function<void()>& steps) {
        KslInputBox box;
        box.init(&host, nullptr, &input, &output, false);
        OwnCloudPage* own = nullptr;
        QTimer::singleShot(0, [&] {
            KFileDialogEx* const dialog = KFileDialogEx::current();
            dialog->onNavItemActivated(place);
            steps();
            if (KFileDialogEx::current() && own && own->isVisible())
                dialog->cancel();
        });
        return box.showModal(nullptr, type,
                             [&](QWidget*, QWidget*& page, IPluginExControlBase*& control, bool&) {
                                 own = new OwnCloudPage(folder.path());
                                 page = own;
                                 control = own;
                             });
    };
    const auto choose = [] {
        const QWidget* const dialog = QApplication::activeModalWidget();
        auto* const own = dialog->findChild<OwnCloudPage*>();
        EXPECT_TRUE(own->isAncestorOf(dialog->focusWidget()));
        own->findChild<NuvoButton*>()->click();
    };
    EXPECT_EQ(run(1, NavigationId::PersonalCloud, choose), QStringList(file));
    EXPECT_EQ(output["CloudFileId"], "own-Plan.docx");
    EXPECT_EQ(run(0, NavigationId::Education, [] {}), QStringList());
    EXPECT_EQ(host.chosen, "Education");
}

TEST_F(CloudFilesTest, AreShownByType)
{
    const QString root = signIn();
    for (const char* const name : {"/Notes.txt", "/Plan 10.docx", "/Plan 9.docx"})
        support::writeFile(root + name, "");
    show(true);
    const auto press = [](const QByteArray& key) {
        return "document.getElementById('type').dispatchEvent(new KeyboardEvent('keydown', {key: '" + key +
               "'}))";
    };
    ASSERT_TRUE(play("document.querySelectorAll('li').length == 2 && "
                     "document.querySelector('li').textContent.startsWith('Plan 9')",
                     press(" ") + ';' + press("ArrowDown") + ';' + press("Enter")));
    EXPECT_TRUE(play("document.querySelector('li').textContent.startsWith('Notes')", press("d")));
    EXPECT_TRUE(play("document.querySelectorAll('li').length == 2", ""));

    // Other programs save files while the dialog is open.
    support::writeFile(root + "/Plan 11.docx", "");
    pane->setViewIndex(0, false);
    EXPECT_TRUE(play("document.querySelectorAll('li').length == 3", ""));

    // The user goes on typing after choosing a type, also a name that was typed in the dialog's own field.
    show(false);
    const QByteArray name = "document.getElementById('name')";
    const auto chooseTexts = [&] {
        return play(name + ".value == 'Report'", "document.getElementById('type1').onclick()") &&
               play(name + ".value == 'Report.txt' && " + name + ".selectionStart == 6 && " + name +
                        ".selectionEnd == 6",
                    "");
    };
    ASSERT_TRUE(play("document.querySelector('li')", name + ".value = 'Report'; " + name + ".oninput()"));
    EXPECT_TRUE(chooseTexts());
    pane->setInputs({{"saveFileName", "Report"}, {"IsNameTyped", true}});
    EXPECT_TRUE(chooseTexts());
}

TEST_F(CloudFilesTest, AreShared)
{
    const QString root = signIn();
    const QString file = support::writeFile(root + "/Plan.docx", "");
    show(true);
    QTimer message;
    bool isShared = false;
    QObject::connect(&message, &QTimer::timeout, [&] {
        if (!QApplication::activeModalWidget())
            return;
        isShared = true;
        QApplication::activeModalWidget()->close();
    });
    message.start(10);
    ASSERT_TRUE(play("document.querySelector('li')",
                     "document.querySelector('li').onclick(); document.getElementById('share').click()"));
    EXPECT_TRUE(waitFor([&] { return isShared; }));
    EXPECT_EQ(QApplication::clipboard()->mimeData()->urls(), QList<QUrl>{QUrl::fromLocalFile(file)});
}

TEST_F(CloudFilesTest, AreAPlaceOfTheWholeDialog)
{
    const QString root = signIn();
    const QString file = support::writeFile(root + "/Plan.docx", "");
    KslInputBox::Parameters input{
        {"IsShowCloudTab", "1"}, {"IsShowThirdCloud", "1"}, {"Filters", "Documents|*.docx"}, {"Index", "1"}};
    KslInputBox::Parameters output;
    KslInputBox box;
    box.init(nullptr, nullptr, &input, &output, false);
    const auto choose = [&](const QByteArray& steps) {
        QTimer::singleShot(0, [=] {
            KFileDialogEx* const dialog = KFileDialogEx::current();
            ASSERT_TRUE(dialog && dialog->dialogWindow());
            EXPECT_TRUE(waitFor([&] { return dialog->dialogWindow()->isActiveWindow(); }));
            dialog->onNavItemActivated(NavigationId::PersonalCloud);
            page = dialog->dialogWindow()->findChild<kWebviewDialog*>();
            // The page gets the keyboard focus as soon as it is visible.
            EXPECT_TRUE(
                waitFor([&] { return view().getWebView()->isAncestorOf(QApplication::focusWidget()); }));
            if (!page || !play("document.querySelector('li')", steps))
                dialog->cancel();
        });
        return box.showModal(nullptr, 1);
    };
    EXPECT_EQ(choose("document.querySelector('li').ondblclick()"), QStringList(file));
    EXPECT_EQ(output["IsOpenFromCloudWebview"], "1");
    EXPECT_NE(output["CloudFileId"], "");

    // Some programs want the IDs of the file and its group instead of the path.
    input["IsReturnCloudMetaData"] = "1";
    const QStringList ids = choose("document.querySelector('li').ondblclick()").value(0).split('|');
    EXPECT_EQ(ids.value(0), output["CloudFileId"]);
    EXPECT_NE(ids.value(1), "");
    input.remove("IsReturnCloudMetaData");

    // The page can also be used to choose a folder.
    ASSERT_TRUE(QDir().mkpath(root + "/Letters"));
    input["IsOpenDirDialog"] = "1";
    EXPECT_EQ(choose("document.getElementById('confirm').click()"), QStringList(root));
    EXPECT_EQ(choose("document.querySelector('li').onclick(); document.getElementById('confirm').click()"),
              QStringList(root + "/Letters"));
}

TEST_F(CloudFilesTest, AreNotForOtherPages)
{
    show(true);
    ASSERT_TRUE(play("!document.getElementById('signedOut').hidden", ""));
    view().loadString(
        "<script>const answer = result => document.title = result.errormsg || 'told';"
        "addEventListener('load', () => cefQuery({request:"
        "'jsAsynCall(\"{\"method\": \"jsGetLoginInfo\", \"callback\": \"answer\"}\")'}));</script>",
        "http://elsewhere.example/");
    EXPECT_TRUE(waitFor([this] { return view().title() == "not for this page"; }))
        << qPrintable(view().title());
}
