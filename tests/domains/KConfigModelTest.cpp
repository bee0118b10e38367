#include "platform/krt/info.h"
#include "platform/krt/settings.h"
#include "services/domains/appconfig/KConfigModel.h"
#include "services/domains/appconfig/KGetCacheTask.h"
#include "services/domains/appconfig/KUpdateCacheTask.h"
#include "support/Files.h"
#include "support/FullDisk.h"
#include "support/HostTest.h"
#include "support/LocalServers.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QFileInfo>
#include <QPointer>
#include <QSemaphore>
#include <QTemporaryDir>

#include <gmock/gmock.h>

namespace {

using servers::Answer;
using servers::Fault;

// Reads the copy when the test permits it.
class HeldTask : public KGetCacheTask
{
public:
    HeldTask(const QString& path, int minutes, QSemaphore& permit)
        : KGetCacheTask(path, minutes)
        , m_permit(permit)
    {}

protected:
    bool getCacheData(CacheDataStruct& cache) override
    {
        m_permit.acquire();
        return KGetCacheTask::getCacheData(cache);
    }

private:
    QSemaphore& m_permit;
};

// Records what it reports.
class Document : public KConfigModel
{
public:
    Document(const QString& folder, const QString& url)
        : folder(folder)
        , url(url)
    {
        connect(this, &KConfigModel::loadFinished, [this] { story << "loaded " + getData(); });
        connect(this, &KConfigModel::dataFilePathFinished,
                [this] { story << "file " + QFileInfo(getDataFilePath()).fileName(); });
        connect(this, &KConfigModel::updateOnlyFinished,
                [this](bool ok) { story << (ok ? "answered" : "not answered"); });
        connect(this, &KConfigModel::updateCacheFinished,
                [this](bool ok) { story << (ok ? "kept" : "not kept"); });
    }

    QString type() override { return "test"; }
    QString localFilePath() override { return folder + "/local"; }
    QString cacheFilePath() override { return folder + "/copy"; }
    ServerParam serverParam() override { return {url, 60}; }
    int cacheValidityMinute() override { return validity; }
    KGetCacheTask* createGetCacheTask() override
    {
        task = permit ? new HeldTask(cacheFilePath(), validity, *permit) : KConfigModel::createGetCacheTask();
        return task;
    }

    const QString folder;
    const QString url;
    int validity = 60;
    QSemaphore* permit = nullptr;
    QPointer<KGetCacheTask> task;
    QStringList story;
};

class KConfigModelTest : public support::HostTest
{
protected:
    KConfigModelTest()
    {
        local.on("GET", "/document", "", [](const Request&) { return Answer{200, "new"}; });
    }

    using Request = servers::Request;

    void writeLocalFile(const QByteArray& data) { support::writeFile(folder.filePath("local"), data); }
    void keep(const QByteArray& data) { KUpdateCacheTask(folder.filePath("copy"), data, false).doRun(); }
    void stopServer() { local.spoil("/document", Fault::wrong({500, "broken"}), 1000); }

    support::LocalServers local;
    QTemporaryDir folder;
};

} // namespace

TEST_F(KConfigModelTest, EachModeHasItsOrderOfSources)
{
    enum Copy { None, Old, Good };
    struct Case
    {
        LoadMode mode;
        Copy copy;
        bool isServerUp;
        QString story;
    };
    const Case cases[] = {
        {LoadMode::CacheFirst, Good, true, "loaded old, file copy"},
        {LoadMode::CacheFirst, Old, true, "loaded new, file copy, answered, file copy, kept"},
        {LoadMode::CacheFirst, Old, false, "loaded old, file copy, not answered"},
        {LoadMode::CacheFirst, None, true, "loaded new, file , answered, file copy, kept"},
        {LoadMode::CacheFirst, None, false, "loaded shipped\r\n, file local, not answered"},
        {LoadMode::ServerFirst, Good, true, "loaded new, file , answered, file copy, kept"},
        {LoadMode::ServerFirst, Good, false, "not answered, loaded old, file copy"},
        {LoadMode::ServerFirst, Old, false, "not answered, loaded old, file copy"},
        {LoadMode::ServerFirst, None, false, "not answered, loaded shipped\r\n, file local"},
        {LoadMode::CacheAtOnce, Old, true,
         "loaded old, file copy, loaded new, file copy, answered, file copy, kept"},
        {LoadMode::CacheAtOnce, Old, false, "loaded old, file copy, not answered"},
        {LoadMode::CacheAtOnce, None, false, "loaded shipped\r\n, file local, not answered, file copy, kept"},
        {LoadMode::CacheOrLocal, Old, true, "loaded old, file copy"},
        {LoadMode::CacheOrLocal, None, true, "loaded shipped\r\n, file local"},
    };
    writeLocalFile("shipped\r\n");
    for (const Case& next : cases) {
        SCOPED_TRACE(QString("mode %1, copy %2, server %3")
                         .arg(int(next.mode))
                         .arg(next.copy)
                         .arg(next.isServerUp)
                         .toStdString());
        local.heal();
        if (!next.isServerUp)
            stopServer();
        QFile::remove(folder.filePath("copy"));
        if (next.copy != None)
            keep("old");
        Document document(folder.path(), local.url("/document"));
        document.validity = next.copy == Old ? 0 : 60;
        document.loadData(next.mode);
        document.loadData(next.mode); // has no effect during a load
        waitFor([&] { return document.story.join(", ").size() >= next.story.size(); });
        EXPECT_EQ(document.story.join(", "), next.story);
    }
}

TEST_F(KConfigModelTest, ALoadEndsWithoutAnySource)
{
    stopServer();
    for (const LoadMode mode :
         {LoadMode::CacheFirst, LoadMode::ServerFirst, LoadMode::CacheAtOnce, LoadMode::CacheOrLocal}) {
        Document document(folder.path(), local.url("/document"));
        document.loadData(mode);
        EXPECT_TRUE(waitFor([&] { return document.story.contains("loaded "); })) << int(mode);
        EXPECT_FALSE(document.isLoading());
    }
}

TEST_F(KConfigModelTest, ReportsALoadedDocumentAgainAndCanReloadIt)
{
    keep("old");
    Document document(folder.path(), local.url("/document"));
    document.loadData(LoadMode::CacheFirst);
    ASSERT_TRUE(waitFor([&] { return document.isLoaded(); }));
    document.story.clear();
    document.loadData(LoadMode::ServerFirst);
    EXPECT_EQ(document.story.join(", "), "loaded old, file copy");
    EXPECT_TRUE(local.requests("/document").empty());

    document.reload(LoadMode::ServerFirst);
    EXPECT_EQ(document.getData(), "old") << "until there is other data";
    ASSERT_TRUE(waitFor([&] { return document.story.contains("kept"); }));
    EXPECT_EQ(document.getData(), "new");
}

TEST_F(KConfigModelTest, AnUpdateAloneFinishesNoLoad)
{
    Document document(folder.path(), local.url("/document"));
    document.updateOnly();
    document.updateOnly();
    ASSERT_TRUE(waitFor([&] { return document.story.contains("kept"); }));
    EXPECT_EQ(document.story.join(", "), "answered, kept");
    EXPECT_EQ(document.getData(), "new");
    EXPECT_EQ(local.requests("/document").size(), 1u);
}

// The reply arrives while the load still reads the copy.
TEST_F(KConfigModelTest, ALoadThatStartsDuringAnUpdateFinishes)
{
    writeLocalFile("shipped");
    for (const LoadMode mode : {LoadMode::CacheFirst, LoadMode::CacheAtOnce, LoadMode::CacheOrLocal}) {
        for (const bool isServerUp : {true, false}) {
            SCOPED_TRACE(int(mode) * 10 + isServerUp);
            keep("old");
            local.heal();
            if (!isServerUp)
                stopServer();
            QSemaphore permit;
            Document document(folder.path(), local.url("/document"));
            document.permit = &permit;
            document.updateOnly();
            document.loadData(mode);
            EXPECT_TRUE(
                waitFor([&] { return document.story.contains(isServerUp ? "kept" : "not answered"); }));
            EXPECT_EQ(document.isLoading(), !isServerUp);
            permit.release();
            EXPECT_TRUE(waitFor([&] { return document.isLoaded() && !document.task; }));
            EXPECT_EQ(document.getData(), isServerUp ? "new" : "old");
        }
    }
}

TEST_F(KConfigModelTest, OnlyAWholeCopyOfThisVersionCounts)
{
    struct Copy : KUpdateCacheTask
    {
        using KUpdateCacheTask::KUpdateCacheTask;
        using KUpdateCacheTask::writeCacheData;
    };
    const QString path = folder.filePath("sub/copy");
    const auto statusOf = [&path] {
        KGetCacheTask task(path, 10);
        CacheDataStatus result = CacheDataStatus::NotRead;
        QObject::connect(&task, &KGetCacheTask::getCacheFinished,
                         [&](const QByteArray&, CacheDataStatus status) { result = status; });
        task.doRun();
        task.onRunComplete();
        return result;
    };
    EXPECT_EQ(statusOf(), CacheDataStatus::Missing);

    const qint64 now = QDateTime::currentMSecsSinceEpoch();
    constexpr qint64 hour = 3600 * 1000;
    const QString version = krt::info::version();
    const QByteArray digest = QCryptographicHash::hash("data", QCryptographicHash::Md5);
    const std::pair<CacheDataStruct, CacheDataStatus> copies[] = {
        {{now, version, digest, "data"}, CacheDataStatus::Valid},
        {{now - hour, version, digest, "data"}, CacheDataStatus::Expired},
        {{now + hour, version, digest, "data"}, CacheDataStatus::Expired},
        {{now, "1.0", digest, "data"}, CacheDataStatus::Missing},
        {{now, version, digest, "date"}, CacheDataStatus::Damaged},
    };
    Copy copy(path, {}, false);
    for (const auto& [content, status] : copies) {
        ASSERT_TRUE(copy.writeCacheData(content));
        EXPECT_EQ(statusOf(), status);
    }

    ASSERT_TRUE(copy.writeCacheData(copies[0].first));
    const support::FullDisk full(4096);
    EXPECT_FALSE(copy.writeCacheData({now, version, digest, QByteArray(10000, 'x')}));
    EXPECT_EQ(statusOf(), CacheDataStatus::Valid);
}

TEST_F(KConfigModelTest, LogsTheStatusOfWholeResponsesOnly)
{
    krt::KPluginsSettings().setValue("kappconfig/isWriteLog", "true");
    const std::pair<Fault, const char*> cases[] = {{Fault::wrong({503, "busy"}), "errorCode(503)"},
                                                   {Fault::cut(1), "errorCode(0)"},
                                                   {Fault::missing(), "errorCode(0)"}};
    for (const auto& [fault, code] : cases) {
        local.heal();
        local.spoil("/document", fault, 1000);
        Document document(folder.path(), local.url("/document"));
        testing::internal::CaptureStderr();
        document.updateOnly();
        const bool hasEnded = waitFor([&] { return !document.story.isEmpty(); });
        EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr(code));
        EXPECT_TRUE(hasEnded);
    }
}

TEST_F(KConfigModelTest, MayBeDeletedByWhoeverHearsOfIt)
{
    for (const auto news : {&KConfigModel::loadFinished, &KConfigModel::dataFilePathFinished}) {
        for (const LoadMode mode : {LoadMode::CacheFirst, LoadMode::ServerFirst, LoadMode::CacheAtOnce}) {
            const QPointer<Document> document = new Document(folder.path(), local.url("/document"));
            QObject::connect(document, news, [&] { delete document; });
            document->loadData(mode);
            EXPECT_TRUE(waitFor([&] { return !document; }));
        }
    }
}
