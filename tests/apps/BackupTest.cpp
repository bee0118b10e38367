#include "apps/centre/KAppProxyFrameWidget.h"
#include "apps/services/KBackupCenterHelper.h"
#include "apps/services/KBackupCenterMgr.h"
#include "plugins/PluginProgram.h"
#include "plugins/apps/KAppContext.h"
#include "plugins/apps/KAppMgr.h"
#include "support/Files.h"
#include "support/HostTest.h"
#include "support/ProductFile.h"

#include <QDesktopServices>
#include <QTcpServer>
#include <QUrl>

namespace {

class BackupTest : public support::HostTest
{
protected:
    void writeRecords(const QByteArray& files)
    {
        const QString folder = KBackupCenterHelper::defaultBackupPath();
        support::writeFile(folder + "/rcvr_pdf.ini", "<backup><files>" + files + "</files></backup>");
    }
    static QByteArray record(const QString& original, const QString& copy)
    {
        return QString("<file id='%1' backupfile='%2'/>").arg(original, copy).toUtf8();
    }
};

// A server that accepts connections and never responds.
struct SilentServer
{
    SilentServer()
    {
        server.listen(QHostAddress::LocalHost);
        support::writeProductFile(
            "[Value/AppCentre]\nUrl=\"https://127.0.0.1:" + QByteArray::number(server.serverPort()) + "\"\n");
    }

    QTcpServer server;
};

class SilentNetworkTest : protected SilentServer, public support::HostTest
{};

class FileManager : public QObject
{
    Q_OBJECT

public:
    QList<QUrl> opened;

public Q_SLOTS:
    void open(const QUrl& url) { opened << url; }
};

} // namespace

TEST_F(BackupTest, CopiesLeadToTheirDocuments)
{
    using namespace KBackupCenterHelper;
    const QString folder = backupPath();
    writeRecords(record("/home/Ann/A.pdf", "/none/1.pdf") +
                 record("/home/Ann/A.pdf", folder + "/rcvr_pdf.ini") +
                 record("/home/ann/a.pdf", folder + "/small.pdf") + record("/one.pdf", "/two.pdf") +
                 record("/two.pdf", "/one.pdf") + record("/first.pdf", "/second.pdf") +
                 record("/second.pdf", "/third.pdf"));
    EXPECT_EQ(getPdfBackupFilePath("/home/Ann/A.pdf", false, false), "/none/1.pdf");
    EXPECT_EQ(getPdfBackupFilePath("/home/Ann/A.pdf", false, true), folder + "/rcvr_pdf.ini");
    EXPECT_EQ(getPdfBackupFilePath("/home/ann/a.pdf", false, false), folder + "/small.pdf");
    EXPECT_EQ(getPdfBackupFilePath("/HOME/ANN/A.PDF", false, false), "/none/1.pdf");
    EXPECT_EQ(getPdfOriginalFilePath("/third.pdf", false), "/second.pdf");
    EXPECT_EQ(getFirstOriginalFilePath("/third.pdf"), "/first.pdf");
    getFirstOriginalFilePath("/one.pdf"); // must not run forever
    EXPECT_EQ(backupIdToBackFileName("/x/sulohome/cache/PDF/backup/a.pdf"), "/x/sulohome/backup/a.pdf");
    writeRecords("<file id='/a.pdf' backupfile='/b.pdf'/><");
    EXPECT_EQ(getPdfOriginalFilePath("/b.pdf", false), "");
}

using BackupCentreTest = support::PluginProgram;

TEST_F(BackupCentreTest, TheAppOpensAtThePage)
{
    m_servers.on("GET", "/apps/catalogue", "", [](const servers::Request&) {
        return servers::Answer{200, R"({"apps": [{"appId": "backupcenterv3", "plugin": "appsums"}]})",
                               "application/json"};
    });
    const KPluginManager& plugins = startProgram();
    const KAppMgr* const apps = corvane::application()->getAppMgr();
    ASSERT_TRUE(waitFor([&] { return apps->isLoaded() && plugins.isLoadFinished(); }));
    EXPECT_TRUE(KBackupCenterMgr::instance()->openBackupCenter(KBackupCenterMgr::Backup_Setup, {{"a", 1}}));
    const KAppProxyFrameWidget* frame = nullptr;
    for (const QWidget* const window : QApplication::topLevelWidgets())
        frame = frame ? frame : qobject_cast<const KAppProxyFrameWidget*>(window);
    ASSERT_TRUE(frame);
    EXPECT_EQ(frame->targetAppContext().src, "other");
    EXPECT_EQ(frame->targetAppContext().extArgs, (QVariantMap{{"a", 1}, {"page", "Backup_Setup"}}));
    delete frame;
}

TEST_F(SilentNetworkTest, TheBackupsAreShownWithoutTheServers)
{
    FileManager files;
    QDesktopServices::setUrlHandler("file", &files, "open");
    KBackupCenterMgr& backups = *KBackupCenterMgr::instance();
    EXPECT_TRUE(backups.openBackupCenter(KBackupCenterMgr::Backup_Home, {}));
    EXPECT_EQ(files.opened.size(), 0) << "the app may be found soon";
    // Further clicks don't prolong the wait.
    ASSERT_TRUE(waitFor([&] {
        return !files.opened.isEmpty() || !backups.openBackupCenter(KBackupCenterMgr::Backup_Home, {});
    }));
    EXPECT_FALSE(KAppMgr::getInstance()->isLoaded()) << "the request takes much longer";
    EXPECT_EQ(files.opened, QList<QUrl>{QUrl::fromLocalFile(KBackupCenterHelper::backupPath())});
    QDesktopServices::unsetUrlHandler("file");
}

TEST_F(BackupTest, PagesHaveNames)
{
    EXPECT_EQ(KBackupCenterMgr::convertPageType(KBackupCenterMgr::Backup_OnTopHint), "Backup_OnTopHint");
    EXPECT_EQ(KBackupCenterMgr::convertPageType(KBackupCenterMgr::PageType(6)), "");
    EXPECT_EQ(KBackupCenterMgr::convertPageType("Backup_Setup"), KBackupCenterMgr::Backup_Setup);
    EXPECT_EQ(KBackupCenterMgr::convertPageType("nothing"), KBackupCenterMgr::Backup_Home);
    EXPECT_FALSE(KBackupCenterMgr::instance()->isValid());
}

#include "BackupTest.moc"
