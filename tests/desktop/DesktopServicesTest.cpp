#include "desktop/JumpLists.h"
#include "desktop/KCloudLauncherHelper.h"
#include "desktop/KCustomDestList.h"
#include "desktop/KDownloadFileDialog.h"
#include "desktop/KFaviconDownloader.h"
#include "desktop/KFeedbackDlgMgr.h"
#include "desktop/KWindowsStateProxy.h"
#include "desktop/NuvoVersionHelper.h"
#include "desktop/TipsClient.h"
#include "platform/CommandLine.h"
#include "platform/desktop/DesktopEntry.h"
#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"
#include "runtime/threads/KThreadTiming.h"
#include "support/Files.h"
#include "support/HostTest.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"
#include "ui/controls/NuvoButton.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QBuffer>
#include <QDesktopServices>
#include <QDialog>
#include <QLabel>
#include <QPlainTextEdit>
#include <QPointer>
#include <QStandardPaths>
#include <QTimer>
#include <QUrlQuery>

namespace {

class DesktopServicesTest : public support::HostTest
{
protected:
    static void open(const QString& path) { AppendToRecentList({"", path.toUtf8().toBase64(), "vek;"}); }
    static QStringList stored()
    {
        krt::KPluginsSettings settings(QSettings::UserScope);
        settings.beginGroup("mavmisc/RecentFiles/vek");
        QStringList files;
        for (int i = 1; !settings.value(QString::number(i)).toString().isEmpty(); ++i)
            files << settings.value(QString::number(i)).toString();
        return files;
    }
    // Returns the text of the notice, which is closed immediately.
    static QString noticeOfMissingFeature(bool startsUpdater)
    {
        QString text;
        QTimer::singleShot(0, [&] {
            auto* const notice = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            text = notice->findChild<QLabel*>()->text();
            notice->reject();
        });
        corvane::NuvoVersionHelper::showNeedUpateFullPackMsgBox(static_cast<QWidget*>(nullptr),
                                                                startsUpdater);
        return text;
    }
};

// A program outside the preview mode, because only such programs show tips.
class ShownProgram : public KCoreApplication
{
public:
    using KCoreApplication::KCoreApplication;
    bool isInPreviewMode() override { return false; }
};

using ShownProgramTest = support::ProgramTest<ShownProgram>;

// Receives addresses in place of the desktop.
class Addresses : public QObject
{
    Q_OBJECT
public:
    Addresses() { QDesktopServices::setUrlHandler("mailto", this, "open"); }
    ~Addresses() override { QDesktopServices::unsetUrlHandler("mailto"); }
    Q_SLOT void open(const QUrl& url) { opened << url; }
    QList<QUrl> opened;
};

} // namespace

TEST_F(DesktopServicesTest, TheDesktopsMenuOffersTheLastFilesAndNewOnes)
{
    // Installs one of the suite's programs.
    qputenv("XDG_DATA_DIRS", QFile::encodeName(QDir::homePath() + "/installed"));
    platform::DesktopEntry installed;
    installed.setValue("Type", "Application");
    installed.setValue("Name", "Writer");
    installed.setCommand({"/bin/true"});
    installed.setList("MimeType", {"text/x-one", "text/x-two"});
    const QString folder = QDir::homePath() + "/installed/applications/";
    ASSERT_TRUE(installed.write(folder + "Halvane.Divive.VEK.desktop"));
    ASSERT_TRUE(installed.write(folder + "other.desktop"));
    support::writeFile(folder + "mimeinfo.cache",
                       "[MIME Cache]\ntext/x-one=Halvane.Divive.VEK.desktop;other.desktop;\n"
                       "text/x-two=other.desktop;Halvane.Divive.VEK.desktop;\n");
    for (int i = 1; i <= 21; ++i)
        open(QString("/texts/%1.DOCX").arg(i));
    EXPECT_EQ(stored().size(), 20);
    EXPECT_EQ(stored().first(), "/texts/21.DOCX");
    EXPECT_EQ(stored().last(), "/texts/2.DOCX");
    open("/texts/5.DOCX");
    EXPECT_EQ(stored().size(), 20) << "it was there already";
    const QString tricky = "/texts/a\" -run \"b\n50%.docx";
    open(tricky);
    AppendToRecentList({"", "eA=="});
    EXPECT_EQ(stored().first(), tricky);

    const KCustomDestList list("Halvane.Divive.VEK");
    const auto entry = platform::DesktopEntry::read(list.path());
    ASSERT_TRUE(entry);
    EXPECT_EQ(entry->list("Actions").size(), 24);
    EXPECT_EQ(entry->command("Desktop Action recent1"),
              QStringList({krt::dirs::app() + "/vekoffice", tricky, "/from=taskbar_recent"}));
    EXPECT_EQ(entry->value("Name", "Desktop Action new1"), "New document");
    // The types of files open with the same programs as before.
    const QStringList programs = {"Halvane.Divive.VEK.desktop", "other.desktop"};
    EXPECT_EQ(platform::programsFor("text/x-one"), programs);
    EXPECT_EQ(platform::programsFor("text/x-two"), QStringList({programs[1], programs[0]}));
    ClearCustomDestList();
    EXPECT_FALSE(QFile::exists(list.path()));
    CreateCustomDestList();
    EXPECT_TRUE(QFile::exists(list.path()));
    EXPECT_FALSE(QFile::exists(KCustomDestList("Halvane.Divive.PDF").path())) << "it isn't installed";
}

TEST_F(DesktopServicesTest, NobodyWaitsForAFeatureThatNothingInstalls)
{
    const QString text = noticeOfMissingFeature(true);
    EXPECT_TRUE(text.startsWith("This feature isn't part of your installation")) << qPrintable(text);
}

// Names this program as the product's updater.
struct Updater
{
    Updater()
    {
        const QFileInfo program(QFileInfo("/proc/self/exe").symLinkTarget());
        support::writeProductFile("[Product]\nUpdater=" + program.fileName().toUtf8() + '\n');
    }
};

class UpdaterTest : private Updater, public DesktopServicesTest
{};

// The updater may have been started by an earlier call.
TEST_F(UpdaterTest, WhoDoesntStartTheUpdaterStillWaitsForIt)
{
    const QString text = noticeOfMissingFeature(false);
    EXPECT_TRUE(text.startsWith("This feature is being downloaded and installed")) << qPrintable(text);
}

TEST_F(DesktopServicesTest, SitesShowTheirIcons)
{
    support::LocalServers local;
    QByteArray png;
    QBuffer buffer(&png);
    QImage image(16, 16, QImage::Format_RGB32);
    image.fill(Qt::red);
    image.save(&buffer, "PNG");
    local.on("GET", "/icon", "", [=](const servers::Request&) {
        return servers::Answer{200, png, "image/png"};
    });
    QList<QIcon> found;
    const auto take = [&](const QList<QIcon>& icons) { found += icons; };
    QObject receiver;
    KFaviconDownloader& downloader = *KFaviconDownloader::instance();
    downloader.download({"file:///etc/passwd"}, &receiver, take);
    downloader.download({local.url("/nothing", "http")}, &receiver, take);
    downloader.download({local.url("/icon", "http"), "http://unused"}, &receiver, take);
    EXPECT_TRUE(waitFor([&] { return !found.isEmpty(); }));
    EXPECT_EQ(found.size(), 1);
    downloader.download({"data:image/png;base64," + png.toBase64()}, &receiver, take);
    EXPECT_EQ(found.size(), 2);
}

TEST_F(DesktopServicesTest, FeedbackIsAMailWithItsSubject)
{
    Addresses addresses;
    KFeedbackDlgMgr* const feedback = application.feedbackDlgMgr();
    ASSERT_TRUE(feedback);
    for (const char* subject : {"Fine & good", "Another"})
        EXPECT_TRUE(feedback->showFeedbackEmail(nullptr, subject));
    ASSERT_EQ(addresses.opened.size(), 2);
    EXPECT_TRUE(
        addresses.opened[0].query(QUrl::FullyEncoded).startsWith("subject=Fine%20%26%20good%20Feedback"))
        << addresses.opened[0].toString().toStdString();
    EXPECT_TRUE(addresses.opened[1].query().startsWith("subject=Another"));
}

TEST_F(DesktopServicesTest, FeedbackIsntLostWithoutAMailProgram)
{
    Addresses addresses;
    KFeedbackDlgMgr* const feedback = application.feedbackDlgMgr();
    ASSERT_TRUE(feedback);
    EXPECT_TRUE(feedback->showFeedbackDlg(nullptr, "I like it", false, 3));
    EXPECT_EQ(feedback->property("FeedbackOption"), 3);
    const QPointer<NuvoContentDlg> dialog =
        qobject_cast<NuvoContentDlg*>(QApplication::topLevelWidgets().value(0));
    ASSERT_TRUE(dialog);
    const auto* const editor = qobject_cast<QPlainTextEdit*>(dialog->focusWidget());
    ASSERT_TRUE(editor);
    EXPECT_TRUE(editor->textCursor().atEnd());
    dialog->getButton(NuvoContentDlg::LeftButton)->click();
    EXPECT_TRUE(dialog->isVisible());
    EXPECT_TRUE(dialog->getContent().contains("feedback@")) << qPrintable(dialog->getContent());

    const QString applications = QStandardPaths::writableLocation(QStandardPaths::ApplicationsLocation);
    support::writeFile(applications + "/mail.desktop", "[Desktop Entry]\nType=Application\nExec=true\n");
    support::writeFile(applications + "/mimeinfo.cache",
                       "[MIME Cache]\nx-scheme-handler/mailto=mail.desktop;\n");
    EXPECT_TRUE(waitFor([&] {
        if (dialog && dialog->isVisible())
            dialog->getButton(NuvoContentDlg::LeftButton)->click();
        return !dialog;
    }));
    const QUrlQuery mail(addresses.opened.last());
    EXPECT_EQ(mail.queryItemValue("body"), "I like it");
    EXPECT_TRUE(mail.queryItemValue("subject").startsWith("Feedback"));
}

TEST_F(ShownProgramTest, OneObjectShowsTipsAndOneWatchesWindows)
{
    ITipsClientManager* const tips = tipsClientMgrInstance();
    EXPECT_TRUE(tips);
    EXPECT_EQ(tipsClientMgrInstance(), tips);
    IKWindowsState* const windows = windowsStateProxyInstance();
    ASSERT_TRUE(windows);
    EXPECT_EQ(windowsStateProxyInstance(), windows);
    QWidget window;
    windows->watchWindow(1, &window);
    window.show(); // has no effect without a cloud service
}

TEST_F(DesktopServicesTest, CommandsOfTheBackgroundProgram)
{
    using corvane::KLauncherRunParam;
    KLauncherRunParam check("ignored", {"too"});
    check.kind = KLauncherRunParam::CheckService;
    EXPECT_EQ(check.toArguments(), QStringList({"CheckService"}));
    KLauncherRunParam plain({"a", "b"});
    plain.isAdministrator = true;
    EXPECT_EQ(plain.toArguments(), QStringList({"-User=Admin", "a", "b"}));
    EXPECT_EQ(KLauncherRunParam("tool", {"a"}).toArguments(), QStringList({"Run", "tool", "a"}));
    // An argument must never be split into several.
    const QStringList tricky = {"a\" -Rep \"b", "a -Rep b\"", "\"a\" -Rep \"b\"", "ends in \\", ""};
    EXPECT_EQ(platform::splitCommandLine(KLauncherRunParam(tricky).toCommandLine()), tricky);
    EXPECT_EQ(KLauncherRunParam({"\"a b\"", "c"}).toCommandLine(), "\"a b\" c");
    EXPECT_FALSE(corvane::KCloudLauncherHelper::run(plain)) << "it isn't installed";
}

TEST_F(DesktopServicesTest, DownloadsDontGoWhereTheSuiteIs)
{
    EXPECT_TRUE(KDownloadFileDialog::checkDownloadLocation({}, nullptr));
    EXPECT_TRUE(KDownloadFileDialog::checkDownloadLocation(QDir::tempPath() + "/a", nullptr));
    QTimer::singleShot(0, [] {
        if (auto* const notice = qobject_cast<QDialog*>(QApplication::activeModalWidget()))
            notice->accept();
    });
    EXPECT_FALSE(KDownloadFileDialog::checkDownloadLocation(krt::dirs::app() + "/a", nullptr));
}

#include "DesktopServicesTest.moc"
