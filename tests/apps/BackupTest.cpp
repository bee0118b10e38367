/*
 * Checks how copies of documents are traced to their originals, and where the backup centre opens.
 * The BackupTest cases write records into the default backup folder and ask the helper about them.
 * The BackupCentreTest cases start the program with a catalogue from a test server: with the app's
 * plugin the centre opens as a frame with a page, without it as a folder in the file manager.
 */
#include "apps/centre/KAppProxyFrameWidget.h"
#include "apps/services/KBackupCenterHelper.h"
#include "apps/services/KBackupCenterMgr.h"
#include "platform/krt/settings.h"
#include "plugins/PluginProgram.h"
#include "plugins/apps/KAppContext.h"
#include "plugins/apps/KAppMgr.h"
#include "support/Files.h"
#include "support/HostTest.h"

#include <QDesktopServices>
#include <QDir>
#include <QJsonArray>
#include <QJsonObject>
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
    // The paths go into the XML unescaped, so they must not contain quotes or markup. Both are
    // passed to one arg() call, which leaves a "%2" inside the first path alone.
    static QByteArray record(const QString& original, const QString& copy)
    {
        return QString("<file id='%1' backupfile='%2'/>").arg(original, copy).toUtf8();
    }
};

// Takes the place of the system's file manager. QDesktopServices calls open() by its name, so it
// has to be a slot.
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
    // The first two records share an original, but the copy of the first doesn't exist; the record
    // file itself serves as a copy that does. The third differs from them by case alone. The
    // one/two pair forms a circle, and first, second and third form a chain.
    writeRecords(record("/home/Ann/A.pdf", "/none/1.pdf") +
                 record("/home/Ann/A.pdf", folder + "/rcvr_pdf.ini") +
                 record("/home/ann/a.pdf", folder + "/small.pdf") + record("/one.pdf", "/two.pdf") +
                 record("/two.pdf", "/one.pdf") + record("/first.pdf", "/second.pdf") +
                 record("/second.pdf", "/third.pdf"));
    EXPECT_EQ(getPdfBackupFilePath("/home/Ann/A.pdf", false, false), "/none/1.pdf");
    // The last argument asks for a copy that exists, so the first record is passed over.
    EXPECT_EQ(getPdfBackupFilePath("/home/Ann/A.pdf", false, true), folder + "/rcvr_pdf.ini");
    EXPECT_EQ(getPdfBackupFilePath("/home/ann/a.pdf", false, false), folder + "/small.pdf");
    // An exact match goes first, as in the line above. When there is none, case is ignored and the
    // first such record wins.
    EXPECT_EQ(getPdfBackupFilePath("/HOME/ANN/A.PDF", false, false), "/none/1.pdf");
    EXPECT_EQ(getPdfOriginalFilePath("/third.pdf", false), "/second.pdf");
    EXPECT_EQ(getFirstOriginalFilePath("/third.pdf"), "/first.pdf");
    getFirstOriginalFilePath("/one.pdf"); // must not run forever
    // The records are still in the default folder, and must be found there after another folder
    // has been chosen.
    krt::KCommonSettings().setValue("BackupPath", QDir::homePath());
    EXPECT_EQ(getPdfOriginalFilePath(folder + "/rcvr_pdf.ini", true), "/home/Ann/A.pdf");
    EXPECT_EQ(backupIdToBackFileName("/x/sulohome/cache/PDF/backup/a.pdf"), "/x/sulohome/backup/a.pdf");
    // The stray < at the end breaks the XML, and then the complete record before it doesn't count
    // either.
    writeRecords("<file id='/a.pdf' backupfile='/b.pdf'/><");
    EXPECT_EQ(getPdfOriginalFilePath("/b.pdf", false), "");
}

using BackupCentreTest = support::PluginProgram;

TEST_F(BackupCentreTest, TheAppOpensAtThePage)
{
    // The answer must be in place before the program starts, because the catalogue is loaded then.
    m_servers.on("GET", "/apps/catalogue", "", [](const servers::Request&) {
        return servers::Answer{200, R"({"apps": [{"appId": "backupcenterv3", "plugin": "appsums"}]})",
                               "application/json"};
    });
    const KPluginManager& plugins = startProgram();
    const KAppMgr* const apps = corvane::application()->getAppMgr();
    // The app can be opened when both its catalogue entry and its plugin are there; waiting for
    // one of them isn't enough.
    ASSERT_TRUE(waitFor([&] { return apps->isLoaded() && plugins.isLoadFinished(); }));
    EXPECT_TRUE(KBackupCenterMgr::instance()->openBackupCenter(KBackupCenterMgr::Backup_Setup, {{"a", 1}}));
    const KAppProxyFrameWidget* frame = nullptr;
    for (const QWidget* const window : QApplication::topLevelWidgets())
        frame = frame ? frame : qobject_cast<const KAppProxyFrameWidget*>(window);
    ASSERT_TRUE(frame);
    EXPECT_EQ(frame->targetAppContext().src, "other");
    // The page's name is added to the caller's arguments under the key page.
    EXPECT_EQ(frame->targetAppContext().extArgs, (QVariantMap{{"a", 1}, {"page", "Backup_Setup"}}));
    delete frame;
}

TEST_F(BackupCentreTest, TheBackupsAreShownWithoutTheAppsPlugin)
{
    m_servers.on("GET", "/apps/catalogue", "", [](const servers::Request&) {
        return servers::Answer::json({{"apps", QJsonArray{QJsonObject{{"appId", "backupcenterv3"}}}}});
    });
    // The plugin's answer is an hour late, so it doesn't come during the test, while the catalogue
    // does.
    m_servers.spoil("/per-plugin/", servers::Fault::late(std::chrono::hours(1)));
    startProgram();
    FileManager files;
    QDesktopServices::setUrlHandler("file", &files, "open");
    KBackupCenterMgr& backups = *KBackupCenterMgr::instance();
    // Gives the addresses opened by this call and empties the list for the next one.
    const auto open = [&] {
        EXPECT_TRUE(backups.openBackupCenter(KBackupCenterMgr::Backup_Home, {}));
        return std::exchange(files.opened, {});
    };
    const QList<QUrl> folder{QUrl::fromLocalFile(KBackupCenterHelper::defaultBackupPath())};
    EXPECT_EQ(open(), folder);
    // The first opening came before the catalogue was known. Now the app is known, but still lacks
    // its plugin, and the folder has to open again.
    EXPECT_TRUE(waitFor([&] { return backups.checkBackupCenterV3(); }));
    // The user has chosen a folder on a drive that isn't connected now.
    krt::KCommonSettings().setValue("BackupPath", "/proc/drive/backups");
    EXPECT_EQ(open(), folder);
    EXPECT_TRUE(KBackupCenterHelper::isBackupFileName("/proc/drive/backups/a.pdf"));
    QDesktopServices::unsetUrlHandler("file");
}

TEST_F(BackupTest, PagesHaveNames)
{
    EXPECT_EQ(KBackupCenterMgr::convertPageType(KBackupCenterMgr::Backup_OnTopHint), "Backup_OnTopHint");
    // A number outside the enumeration gives an empty name, and an unknown name leads to the home
    // page.
    EXPECT_EQ(KBackupCenterMgr::convertPageType(KBackupCenterMgr::PageType(6)), "");
    EXPECT_EQ(KBackupCenterMgr::convertPageType("Backup_Setup"), KBackupCenterMgr::Backup_Setup);
    EXPECT_EQ(KBackupCenterMgr::convertPageType("nothing"), KBackupCenterMgr::Backup_Home);
    EXPECT_FALSE(KBackupCenterMgr::instance()->isValid());
}

#include "BackupTest.moc"
