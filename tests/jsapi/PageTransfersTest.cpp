// Tests of pages' downloads and uploads.

#include "PageTest.h"

#include "platform/UseLock.h"
#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "services/domains/KDomainMgr.h"
#include "support/Files.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"

#include <QFileDialog>
#include <QLineEdit>
#include <QSettings>
#include <QStandardPaths>
#include <QTemporaryDir>
#include <QTimer>

namespace {

struct Storage
{
    Storage() { support::writeProductFile(local.productText()); }
    support::LocalServers local;
};

// Tests with servers that start before the program, which reads the product file only once.
class PageTransfersTest : public Storage, public support::PageTest
{
protected:
    PageTransfersTest()
    {
        for (support::StandInPage* const page : {&own, &foreign}) {
            for (const char* const event : {"start", "progress", "end", "error"}) {
                for (const QString kind : {"download", "upload"})
                    page->send("common.event.addEventListener",
                               {{"eventName", "event." + kind + '.' + event}, {"callbackName", event}});
            }
        }
    }
    // Returns how the transfer with that ID has ended.
    QJsonObject outcome(support::StandInPage& page, const QString& id)
    {
        QJsonObject outcome;
        EXPECT_TRUE(waitFor([&] {
            for (const char* const event : {"end", "error"}) {
                for (const QString& text : page.texts(event)) {
                    const QJsonObject told = QJsonDocument::fromJson(text.toUtf8()).object();
                    if (told["id"] == id)
                        outcome = told;
                }
            }
            return !outcome.isEmpty();
        })) << qPrintable(id);
        return outcome;
    }
    // Chooses the file in the next dialog, as a user would.
    void choose(const QString& path)
    {
        auto* const user = new QTimer(&application);
        user->start(10);
        user->callOnTimeout([=] {
            if (auto* const dialog = qobject_cast<QFileDialog*>(QApplication::activeModalWidget())) {
                delete user;
                dialog->findChild<QLineEdit*>("fileNameEdit")->setText(path);
                QMetaObject::invokeMethod(dialog, "accept");
            }
        });
    }

    const QTemporaryDir folder;
    const QString file = folder.filePath("file.txt");
};

} // namespace

TEST_F(PageTransfersTest, DownloadsTellHowTheyGoOn)
{
    const QJsonObject answer =
        own.ask("common.util.download", {{"url", local.url("/files/300000.bin")}, {"path", file}});
    const QString id = answer["id"].toString();
    EXPECT_EQ(answer["path"], file);
    EXPECT_EQ(own.texts("start"), QStringList("{'id': '" + id + "' }"));
    EXPECT_EQ(outcome(own, id), (QJsonObject{{"id", id}}));
    EXPECT_EQ(QFileInfo(file).size(), 300000);
    EXPECT_EQ(own.answer("progress")["progress"], 1);

    const QString missing =
        own.ask("common.util.download", {{"url", local.url("/none")}, {"path", file}})["id"].toString();
    EXPECT_LT(outcome(own, missing)["errorCode"].toInt(), 0);

    const QString slow = own.ask("common.util.download", {{"url", local.url("/files/9000000.bin?speed=1000")},
                                                          {"path", folder.filePath("slow")}})["id"]
                             .toString();
    own.ask("common.util.cancelDownload", {{"taskId", slow}});
    EXPECT_EQ(own.ask("common.util.cancelDownload", {{"taskId", slow}})["errormsg"],
              "download task not found");
    EXPECT_FALSE(QFile::exists(folder.filePath("slow")));
}

TEST_F(PageTransfersTest, TransfersReportOnlyToTheSiteThatStartedThem)
{
    const QString url = local.url("/files/3.bin");
    const QString id = own.ask("common.util.download", {{"url", url}, {"path", file}})["id"].toString();
    own.address = support::ForeignPage;
    EXPECT_EQ(own.ask("common.util.cancelDownload", {{"taskId", id}})["errormsg"], "download task not found");
    own.ask("common.event.addEventListener", {{"eventName", "event.download.end"}, {"callbackName", "end"}});
    ASSERT_TRUE(waitFor([&] { return QFile::exists(file); }));
    choose(file + "2");
    const QJsonObject next = own.ask("common.util.download", {{"url", url}, {"selectSaveFileName", true}, {"filename", "a"}});
    outcome(own, next["id"].toString());
    EXPECT_EQ(own.texts("end").size(), 1);
}

TEST_F(PageTransfersTest, DownloadsGoWhereTheyMay)
{
    const QString paths[] = {"",
                             "relative.txt",
                             folder.filePath("a?"),
                             folder.path() + '/',
                             folder.filePath(QString(300, 'a')),
                             krt::dirs::frameworks("libnew.so"),
                             QDir::homePath() + "/.bashrc",
                             QDir::homePath() + "/x\\..\\.ssh\\authorized_keys",
                             krt::dirs::addons("pool") + "/chart/new"};
    const QString url = local.url("/files/3.bin");
    for (const QString& path : paths)
        EXPECT_EQ(own.ask("common.util.download", {{"url", url}, {"path", path}})["errormsg"], "illegal path")
            << qPrintable(path);

    const auto get = [&](const QJsonObject& parameters) {
        return foreign.ask("common.util.download", parameters);
    };
    EXPECT_EQ(get({{"url", url}, {"path", file}})["errormsg"], "permission denied.");
    choose(file);
    const QJsonObject chosen =
        get({{"url", url}, {"selectSaveFileName", true}, {"filename", "../../proposal"}});
    EXPECT_EQ(chosen["path"], file);
    outcome(foreign, chosen["id"].toString());
    const QString missing = get({{"url", local.url("/none")}, {"path", file}})["id"].toString();
    EXPECT_EQ(outcome(foreign, missing)["errorMsg"], "the server has refused the transfer");
    ASSERT_TRUE(QDir().mkpath(krt::dirs::diviveData()));
    const QString believed = krt::dirs::halvaneHome() + "/accounts.json";
    choose(believed);
    EXPECT_EQ(get({{"url", url}, {"path", believed}, {"selectSaveFileName", true}})["errormsg"],
              "permission denied.");
    foreign.address = QUrl("https://another.example/");
    EXPECT_EQ(get({{"url", url}, {"path", file}})["errormsg"], "permission denied.");
}

TEST_F(PageTransfersTest, FilesReachTheirStores)
{
    ASSERT_TRUE(platform::writeWholeFile(file, QByteArray("A letter")));
    const auto send = [&](const char* method, QJsonObject parameters) {
        parameters["path"] = file;
        const QString id = own.ask(QString("common.util.") + method, parameters)["taskID"].toString();
        EXPECT_EQ(own.texts("start"), QStringList("{\"id\": \"" + id + "\"}")) << method;
        return outcome(own, id);
    };
    const QJsonObject business{{"bucketname", "bucket"}, {"business", "letters"}};
    const auto withOptions = [&](const QJsonObject& options) {
        QJsonObject all = business;
        all["upload"] = options;
        return all;
    };
    const auto signedByPage = [&](const QString& authorization) {
        const QJsonObject headers{{"Authorization", authorization}, {"Resource", "L29wZW4vYQ=="}};
        const QByteArray url = local.url("/storage/buckets/open/a").toUtf8().toBase64();
        return QJsonObject{{"upload", QJsonObject{{"url", QString(url)}, {"header", headers}}}};
    };
    const std::pair<const char*, QJsonObject> ways[] = {
        {"uploadToTumbo", {{"bucketName", "bucket"}}},
        {"uploadToTumbo", {{"bucketName", "open-bucket"}}},
        {"uploadToStovra", signedByPage("any")},
        {"uploadByBusiness", withOptions({{"key_path", "docs"}, {"downurl_type", 1}})},
        {"uploadByBusiness", withOptions({{"key", "letter.txt"}})},
    };
    QStringList urls;
    for (const auto& [method, parameters] : ways) {
        urls << send(method, parameters)["url"].toString();
        const QString id =
            own.ask("common.util.download", {{"url", urls.last()}, {"path", file + "2"}})["id"].toString();
        outcome(own, id);
        EXPECT_EQ(support::contentOf(file + "2"), "A letter") << method << qPrintable(urls.last());
        QFile::remove(file + "2");
    }
    EXPECT_TRUE(urls[3].endsWith("/docs/24b2e132b70887d89460b86c3d3f73e1.txt")) << qPrintable(urls[3]);

    QJsonObject wrongKey = business;
    wrongKey["secretkey"] = "";
    const std::pair<QJsonObject, const char*> failures[] = {
        {{{"business", "letters"}}, "bucketName or business is empty"}, {wrongKey, "wrong signature"}};
    for (const auto& [parameters, message] : failures)
        EXPECT_EQ(send("uploadByBusiness", parameters)["errorMsg"], message);
    EXPECT_EQ(send("uploadToTumbo", {})["errorMsg"], "empty bucket");
    EXPECT_EQ(own.ask("common.util.uploadToTumbo", {{"path", "/none"}})["errormsg"], "file does not exists");
    for (const char* const method :
         {"uploadToTumbo", "uploadToStovra", "uploadByBusiness", "uploadFeedbackData"})
        EXPECT_EQ(foreign.ask(QString("common.util.") + method, {{"path", file}})["errormsg"],
                  "permission denied.");
}

TEST_F(PageTransfersTest, FeedbackTakesAlongWhatWasPrepared)
{
    const QString prepared = krt::dirs::diviveData() + "/TempUploadData";
    const QString picture = prepared + "/picture.png";
    ASSERT_TRUE(platform::writeWholeFile(file, QByteArray("A letter")));
    ASSERT_TRUE(platform::writeWholeFile(picture, QByteArray("A picture")));
    {
        QSettings notes(prepared + "/path.cfg", QSettings::IniFormat);
        notes.setValue("one/documentPath", file + ";;");
        notes.setValue("one/picturePath", picture);
        notes.setValue("picture/size", 9);
    }
    own.ask("common.util.getUtilApiVersion");
    EXPECT_FALSE(platform::UseLock().claim(prepared)) << "another program that ends would delete it";
    EXPECT_EQ(own.ask("common.util.uploadFeedbackData", {{"docID", "none"}})["data"], QJsonArray());
    const auto hasAddress = [&] {
        return application.getDomainMgr()->getDomainUrl("stovrageturl") == local.url("/stovrageturl");
    };
    ASSERT_TRUE(waitFor(hasAddress));

    own.calls.clear();
    own.send("common.util.uploadFeedbackData", {{"docID", "one"}});
    ASSERT_TRUE(waitFor([&] { return own.texts("end").size() == 2; }));
    EXPECT_EQ(own.answer()["callstatus"], "ok");
    EXPECT_EQ(own.answer()["data"].toArray().size(), 2);
    EXPECT_TRUE(waitFor([&] { return !QFile::exists(picture); }));
    EXPECT_TRUE(QFile::exists(file));
    EXPECT_EQ(QSettings(prepared + "/path.cfg", QSettings::IniFormat).childGroups(), QStringList("one"));

    {
        platform::UseLock otherProgram;
        ASSERT_TRUE(otherProgram.share(prepared));
        QMetaObject::invokeMethod(qApp, "aboutToQuit");
        EXPECT_TRUE(QFile::exists(prepared)) << "the other program sends from it";
    }
    QMetaObject::invokeMethod(qApp, "aboutToQuit");
    EXPECT_FALSE(QFile::exists(prepared));
}
