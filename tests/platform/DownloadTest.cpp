/*
 * Tests downloads and uploads against local servers that can be told to break, delay or falsify
 * answers. The fixture's task is used again and again: start() clears the recorded signals,
 * attaches a new transfer and runs it, and run() waits for its end. onServer() fetches into memory
 * and toFile() prepares a transfer to disk, so one can be compared with the other. Faults set with
 * spoil() are used up request by request, so the order of these calls is the order of events on
 * the line.
 */
#include "platform/FileDescriptor.h"
#include "platform/download/HttpRequest.h"
#include "platform/download/KDownloadTask.h"
#include "support/Files.h"
#include "support/FullDisk.h"
#include "support/GuiTest.h"
#include "support/LocalServers.h"
#include "support/SilentServer.h"

#include <QDir>
#include <QFileInfo>
#include <QSemaphore>
#include <QTemporaryDir>

#include <optional>

#include <fcntl.h>
#include <sys/stat.h>

namespace {

using namespace std::chrono_literals;
using servers::Answer;
using servers::Fault;
using servers::Request;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using Error = KDownloadErrorInfo::Code;
using Status = DownloadStatus;

// The number is the size in bytes, as with 5.bin below. The faults cut this file after 1,000,000
// bytes, so it can break twice before the last third.
const QString BigFile = "/files/3000000.bin";

class DownloadTest : public support::GuiTest
{
protected:
    // What a final signal said: after a success there is no error, after a failure there is no
    // text.
    struct End
    {
        TASKID id = 0;
        QString text;
        std::optional<KDownloadErrorInfo> error;
    };

    DownloadTest()
    {
        QObject::connect(&task, &KDownloadTask::onSuccess, [this](TASKID id, const QString& text) {
            ends.push_back({id, text, {}});
        });
        QObject::connect(&task, &KDownloadTask::onError, [this](TASKID id, const KDownloadErrorInfo& error) {
            ends.push_back({id, {}, error});
        });
        QObject::connect(&task, &KDownloadTask::onStatus, [this](TASKID, Status before, Status now) {
            // Every change must start from the state that was reported last, so a skipped state
            // fails whichever test is running.
            EXPECT_EQ(before, statuses.empty() ? Status::Idle : statuses.back());
            statuses.push_back(now);
        });
        QObject::connect(&task, &KDownloadTask::onProgress, [this](TASKID, qint64 total, qint64 transferred) {
            progress.emplace_back(total, transferred);
        });
    }

    TASKID start(const KDownloadParams& params)
    {
        // Without this, the first change of the new transfer, which starts from Idle, would be
        // compared with the end of the one before.
        statuses.clear();
        progress.clear();
        ends.clear();
        const TASKID id = KDownloadMgr::defaultInstance()->createTask(params);
        task.attach(id);
        EXPECT_TRUE(task.run());
        // run() must return before the end is reported, so that a caller can still prepare for the
        // signal.
        EXPECT_TRUE(ends.empty());
        return id;
    }

    End run(const KDownloadParams& params)
    {
        const TASKID id = start(params);
        EXPECT_TRUE(waitFor([this] { return !ends.empty(); }, 60000));
        // Gives a second final signal the chance to arrive, as there must be exactly one.
        QCoreApplication::processEvents();
        EXPECT_EQ(ends.size(), 1u);
        EXPECT_EQ(ends.front().id, id);
        return ends.front();
    }

    // After a success, this is the code of a default error info, so the comparison in the test
    // fails instead of reading an empty optional.
    Error errorOf(const KDownloadParams& params)
    {
        return Error(run(params).error.value_or(KDownloadErrorInfo()).errorCode);
    }

    KDownloadParams toFile(const QString& path) const
    {
        return KDownloadParams().setUrl(server.url(path)).setSavePath(file);
    }

    // Without a save path, the content stays with the task, from which it is taken before the next
    // transfer.
    QByteArray onServer(const QString& path)
    {
        EXPECT_FALSE(run(KDownloadParams().setUrl(server.url(path))).error);
        return task.getData();
    }

    QByteArray saved() const { return support::contentOf(file); }

    // Hidden files count as well, so that a partial download left under a name with a dot is
    // noticed.
    QStringList folder() const { return QDir(home.path()).entryList(QDir::Files | QDir::Hidden); }

    support::LocalServers server;
    QTemporaryDir home;
    // Made from home, which therefore has to be declared before it.
    const QString file = home.filePath("package.7z");
    KDownloadTask task;
    std::vector<End> ends;
    std::vector<Status> statuses;
    std::vector<std::pair<qint64, qint64>> progress;
};

TEST_F(DownloadTest, SavesAFileWithItsTime)
{
    const QByteArray content = onServer(BigFile);
    EXPECT_EQ(run(toFile(BigFile)).text, file);
    EXPECT_EQ(saved(), content);
    // The file gets the time that the server states, not the time of the download.
    EXPECT_EQ(QFileInfo(file).lastModified().toUTC(), QDateTime({2024, 1, 2}, {3, 4, 5}, Qt::UTC));
    EXPECT_THAT(folder(), ElementsAre("package.7z"));
    EXPECT_THAT(statuses, ElementsAre(Status::Pending, Status::Running, Status::Finished));
    EXPECT_EQ(progress.back(), std::make_pair(qint64(content.size()), qint64(content.size())));
    EXPECT_EQ(task.response().header("etag"), "\"3000000\"");
}

TEST_F(DownloadTest, GoesOnWhereItBroke)
{
    const QByteArray content = onServer(BigFile);
    // Two of the three requests are cut. After each cut, the task goes back to Pending before it
    // runs again, which gives the seven states below.
    server.spoil(BigFile, Fault::cut(1000000), 2);
    EXPECT_FALSE(run(toFile(BigFile)).error);
    EXPECT_EQ(saved(), content);
    EXPECT_THAT(statuses, ElementsAre(Status::Pending, Status::Running, Status::Pending, Status::Running,
                                      Status::Pending, Status::Running, Status::Finished));
    // Both cut attempts count: 1,000,000 bytes each, so the third request starts at offset
    // 2,000,000.
    EXPECT_EQ(server.requests(BigFile).back().headers.value("range"), "bytes=2000000-");

    // In place of the server, the network replies: with an error, or by asking the user to sign in.
    for (const Answer& page :
         {Answer{503}, Answer{200, "Sign in"}, Answer{302, {}, {}, {{"Location", "/"}}}}) {
        server.spoil(BigFile, Fault::cut(1000000));
        // After the cut, two requests get this page and the next one gets the rest of the file. No
        // byte of the page may end up between the two parts.
        server.spoil(BigFile, Fault::wrong(page), 2);
        EXPECT_FALSE(run(toFile(BigFile)).error) << page.status;
        EXPECT_EQ(saved(), content) << page.status;
    }

    // A partial download isn't continued with another version of the file.
    server.spoil(BigFile, Fault::cut(1000000));
    const Answer other{200, "another version", "text/plain", {{"ETag", "\"other\""}}};
    // The whole other version arrives with status 200, so it replaces the part that was already
    // there.
    server.spoil(BigFile, Fault::wrong(other));
    EXPECT_FALSE(run(toFile(BigFile)).error);
    EXPECT_EQ(saved(), other.body);

    server.spoil(BigFile, Fault::cut(1000000));
    Answer otherPart = other;
    otherPart.status = 206;
    // The range fits perfectly: the body has 15 bytes, from 1000000 to 1000014. Just the ETag
    // tells that they belong to another version, and joining them would give a mixed file.
    otherPart.headers.insert("Content-Range", "bytes 1000000-1000014/1000015");
    server.spoil(BigFile, Fault::wrong(otherPart));
    EXPECT_EQ(errorOf(toFile(BigFile)), Error::Broken);

    server.spoil(BigFile, Fault::cut(1000000));
    // The same cut that was survived above is final when retrying is switched off.
    EXPECT_EQ(errorOf(toFile(BigFile).setEnableRetry(false)), Error::Broken);
}

TEST_F(DownloadTest, SaysWhyItFailedAndLeavesTheOldFile)
{
    // This file must outlive every failure below, which is checked at the end of the test.
    ASSERT_FALSE(run(toFile("/files/3.bin")).error);
    const QByteArray old = saved();

    const End refused = run(toFile("/nothing"));
    EXPECT_EQ(refused.error->errorCode, Error::Refused);
    EXPECT_EQ(refused.error->httpStatusCode, 404);
    EXPECT_EQ(refused.error->url, server.url("/nothing"));

    // None of these can be fetched: no address, no scheme, no host, and two schemes that aren't
    // for the web. The local file must not be read just because an address names it.
    for (const QString address : {"", "/path", "https:///path", "file:///etc/passwd", "ftp://localhost/a"})
        EXPECT_EQ(errorOf(KDownloadParams().setUrl(address)), Error::NotPossible) << address.toStdString();
    EXPECT_EQ(errorOf(toFile(BigFile).setSavePath(home.path())), Error::CannotWrite);
    // A regular file stands where a folder would be needed.
    EXPECT_EQ(errorOf(toFile(BigFile).setSavePath(file + "/below/a/file")), Error::CannotWrite);
    EXPECT_EQ(errorOf(toFile(BigFile).setOperation(KDownloadParams::Upload).setUploadFilePath("/nowhere")),
              Error::CannotRead);
    EXPECT_EQ(errorOf(toFile(BigFile).setLargestSize(1000)), Error::CannotWrite);
    {
        // Limited to this block, so that the transfers after it don't meet the full disk.
        const support::FullDisk disk(1000000);
        EXPECT_EQ(errorOf(toFile(BigFile)), Error::CannotWrite);
    }
    server.setPlugged(false);
    EXPECT_EQ(errorOf(toFile(BigFile)), Error::NoConnection);
    server.setPlugged(true);

    const qint32 second = 1;
    const qint32 hour = 3600;
    // Options are passed by address, in seconds. With an hour allowed for silence, the limit of
    // one second for the answer is what ends the next transfers.
    task.setOption(DownloadOption::AnswerTimeout, &second);
    task.setOption(DownloadOption::SilenceTimeout, &hour);
    for (const auto operation : {KDownloadParams::Get, KDownloadParams::Post}) {
        server.spoil(BigFile, Fault::late(1h));
        EXPECT_EQ(errorOf(toFile(BigFile).setOperation(operation).setUploadData("data")), Error::TimedOut);
    }
    task.setOption(DownloadOption::SilenceTimeout, &second);
    // Failed attempts don't extend the time-out.
    for (const Fault& fault : {Fault::late(1h), Fault::missing(), Fault::cut(0), Fault::wrong({503})}) {
        server.spoil(BigFile, Fault::cut(1000000));
        // The first attempt brings 1,000,000 bytes, and all further ones fail in the same way. If
        // each attempt restarted the clock, the transfer would go on until the 1000 faults are
        // used up.
        server.spoil(BigFile, fault, 1000);
        EXPECT_EQ(errorOf(toFile(BigFile)), Error::TimedOut);
        // Removes the faults that are left, or the next round would begin with them instead of its
        // cut.
        server.heal();
    }

    EXPECT_EQ(saved(), old);
    EXPECT_THAT(folder(), ElementsAre("package.7z"));
}

// A suite with its own name, so that a test filter can leave out the tests that take long.
class DownloadSlow : public DownloadTest
{};

TEST_F(DownloadSlow, SurvivesSilentServersAndSlowLines)
{
    // Proxies can check a whole file before they pass on its first byte.
    server.spoil(BigFile, Fault::late(32s));
    EXPECT_FALSE(run(toFile(BigFile)).error);
    const qint32 seconds = 15; // a busy computer may need some of them
    task.setOption(DownloadOption::AnswerTimeout, &seconds);
    task.setOption(DownloadOption::SilenceTimeout, &seconds);
    const QByteArray content = onServer(BigFile);
    // The transfer falls silent in the middle. The limit of 15 seconds has to end the wait, and
    // the rest must then be fetched, all within the 60 seconds of run().
    server.spoil(BigFile, Fault::silent(1000000));
    EXPECT_FALSE(run(toFile(BigFile)).error);
    EXPECT_EQ(saved(), content);

    // A large body can still be on its way to the server when the system has all of it.
    server.on("POST", "/size", "", [](const Request& request) {
        return Answer{200, QByteArray::number(request.body.size())};
    });
    // Two delays, one for each of the two clients below. They are longer than the limit of 15
    // seconds, yet neither client may give up while its body is on the way.
    server.spoil("/size", Fault::late(18s), 2);
    const QByteArray body(4'000'000, 'a');
    http::Request order{server.url("/size"), {{"Content-Type", "a/b"}}};
    order.longestSilence = std::chrono::seconds(seconds);
    platform::HttpRequest request(order);
    std::optional<platform::HttpAnswer> answer;
    QObject::connect(&request, &platform::HttpRequest::finished,
                     [&](const platform::HttpAnswer& received) { answer = received; });
    // Only starts the request. Its answer arrives while run() below processes events for the task,
    // so both uploads are under way together.
    request.post(body);
    KDownloadParams params = KDownloadParams().setUrl(server.url("/size")).setHeader("Content-Type", "a/b");
    EXPECT_FALSE(run(params.setOperation(KDownloadParams::Post).setUploadData(body)).error);
    ASSERT_TRUE(waitFor([&] { return answer.has_value(); }, 60000));
    EXPECT_EQ(answer->body, "4000000");
}

TEST_F(DownloadTest, TrustsNobodyUnlessItIsTold)
{
    servers::Servers stranger;
    ASSERT_TRUE(stranger.start());
    const KDownloadParams params = KDownloadParams().setUrl(stranger.url());
    const KDownloadErrorInfo error = *run(params).error;
    EXPECT_EQ(error.errorCode, Error::NotTrusted);
    EXPECT_THAT(error.description.toStdString(), HasSubstr("self-signed"));
    // The exception is made on a copy, so params still demands the check in the last step.
    EXPECT_FALSE(run(KDownloadParams(params).setEnableVerifyCert(false)).error);
    // The certificate is also checked if there already is a connection.
    EXPECT_EQ(errorOf(params), Error::NotTrusted);
}

TEST_F(DownloadTest, SendsDataFilesAndHeaders)
{
    server.on("POST", "/echo", "", [](const Request& request) { return Answer{200, request.body}; });
    server.on("PUT", "/echo", "", [](const Request& request) { return Answer{200, "got " + request.body}; });

    KDownloadParams params =
        KDownloadParams().setUrl(server.url("/echo")).setOperation(KDownloadParams::Post);
    // The cookie set last replaces the header of that name, although the two are set in different
    // ways.
    params.setUploadData("question").setHeader("cookie", "old").setCookie("sid=1");
    // A line break in a value would start another header. Both of its characters become blanks, so
    // the server sees one harmless line with two blanks in it.
    params.setHeader("Referer", "a\r\nX-Other: b");
    ASSERT_FALSE(run(params).error);
    EXPECT_EQ(task.getData(), "question");
    const servers::Headers headers = server.requests("/echo").back().headers;
    EXPECT_EQ(headers.value("cookie"), "sid=1");
    EXPECT_EQ(headers.value("referer"), "a  X-Other: b");

    QFile letter(home.filePath("letter"));
    // Flushed because the upload opens the file by its name while this object still has it open;
    // buffered text would be missing.
    ASSERT_TRUE(letter.open(QFile::WriteOnly) && letter.write("a letter") == 8 && letter.flush());
    // The length given by the caller is wrong on purpose. The server must still get the real 8
    // bytes.
    params.setOperation(KDownloadParams::Upload)
        .setUploadFilePath(letter.fileName())
        .setHeader("Content-Length", "99");
    EXPECT_EQ(run(params).text, "got a letter");
    // Progress counts the 8 bytes of the file that were sent, not the 12 bytes of the answer.
    EXPECT_EQ(progress.back(), std::make_pair(qint64(8), qint64(8)));

    // After a redirect, the file is sent to the new address, too.
    for (const int status : {301, 302}) {
        // The file was already offered to the first address, so it must be read from its start
        // again. The method has to stay PUT, or the answer would lack "got".
        server.on("PUT", "/moved", "", [=](const Request&) {
            return Answer{status, {}, {}, {{"Location", "/echo"}}};
        });
        EXPECT_EQ(run(params.setUrl(server.url("/moved"))).text, "got a letter") << status;
    }
    const QString pipe = home.filePath("pipe");
    // Opening a pipe for reading blocks until somebody writes to it, so the upload must refuse it
    // rather than wait.
    ASSERT_EQ(::mkfifo(QFile::encodeName(pipe), 0600), 0);
    EXPECT_EQ(errorOf(params.setUploadFilePath(pipe)), Error::CannotRead);
}

TEST_F(DownloadTest, FollowsTheServerElsewhereWithoutTheAccount)
{
    // A second server counts as another place, to which the account must not follow.
    support::LocalServers other;
    const auto to = [](const QString& url) {
        // The handler keeps its own copy of the address, since the argument is gone when a request
        // comes.
        return [url](const Request&) { return Answer{302, {}, {}, {{"Location", url.toUtf8()}}}; };
    };
    server.on("GET", "/moved", "", to(other.url("/files/5.bin")));
    server.on("GET", "/unsafe", "", to(other.url("/files/5.bin", "http")));
    // Leads back to itself, so the transfer can only end if the number of redirects is limited.
    server.on("GET", "/round", "", to("/round"));

    const QByteArray content = onServer("/files/5.bin");
    const KDownloadParams params = toFile("/moved").setCookie("sid=1").setHeader("Authorization", "secret");
    ASSERT_FALSE(run(params).error);
    EXPECT_EQ(saved(), content);
    const servers::Headers headers = other.requests("/files/").back().headers;
    EXPECT_FALSE(headers.contains("cookie") || headers.contains("authorization"));

    EXPECT_EQ(errorOf(toFile("/unsafe")), Error::Refused);
    EXPECT_EQ(errorOf(toFile("/round")), Error::Refused);
}

TEST_F(DownloadTest, ReadsCompressedAnswersFromMemory)
{
    // The word "compressed", compressed by gzip.
    const QByteArray packed = QByteArray::fromBase64("H4sIAAAAAAACA0vOzy0oSi0uTk0BAB5LVpcKAAAA");
    server.on("GET", "/packed", "", [packed](const Request&) {
        return Answer{200, packed, "text/plain", {{"Content-Encoding", "gzip"}, {"Accept-Ranges", "bytes"}}};
    });
    EXPECT_EQ(onServer("/packed"), "compressed");
}

TEST_F(DownloadTest, ManyTakeTurnsAndTheUrgentOneIsNext)
{
    // Requests wait here until the test lets them go. The time limit in the handler frees the
    // server if the test fails first.
    QSemaphore gate;
    server.on("GET", "/gate/", "", [&gate](const Request&) {
        gate.tryAcquire(1, 60000);
        return Answer();
    });
    const auto arrived = [this] { return server.requests("/gate/").size(); };
    size_t good = 0;
    std::vector<std::unique_ptr<KDownloadTask>> tasks;
    const auto add = [&](const QString& name, KDownloadParams::Priority priority) {
        tasks.push_back(std::make_unique<KDownloadTask>());
        QObject::connect(tasks.back().get(), &KDownloadTask::onSuccess, [&good] { ++good; });
        tasks.back()->attach(KDownloadMgr::defaultInstance()->createTask(
            KDownloadParams().setUrl(server.url("/gate/" + name)).setPriority(priority)));
        tasks.back()->run();
    };
    // Six transfers run at once. Ten are added, so three usual ones and the urgent one have to
    // queue.
    constexpr size_t atOnce = 6;
    for (size_t number = 0; number < atOnce + 3; ++number)
        add("usual", KDownloadParams::Normal);
    add("urgent", KDownloadParams::High);
    ASSERT_TRUE(waitFor([&] { return arrived() == atOnce; }, 60000));
    // Lets one transfer finish, which makes room for exactly one more.
    gate.release();
    ASSERT_TRUE(waitFor([&] { return arrived() > atOnce; }, 60000));
    // Requests are counted from 0, so this is the seventh. It must be the urgent one, though that
    // was added last.
    EXPECT_EQ(server.requests("/gate/")[atOnce].path, "/gate/urgent");
    // Enough for all that still wait. The test then stays until everyone has finished, because the
    // handlers use the gate, which is a local variable.
    gate.release(int(tasks.size()));
    EXPECT_TRUE(waitFor([&] { return good == tasks.size(); }, 60000));
}

TEST_F(DownloadTest, ASilentDriveStopsNoOtherTransfer)
{
    const support::SilentServer drive;
    if (!drive.isMounted)
        GTEST_SKIP() << "Only root can mount a drive.";
    // A task of its own, because the fixture's task is needed for another transfer while this one
    // hangs.
    KDownloadTask stopped;
    stopped.attach(KDownloadMgr::defaultInstance()->createTask(
        toFile("/files/3.bin").setSavePath(drive.folder() + "/file")));
    ASSERT_TRUE(stopped.run());
    ASSERT_TRUE(waitFor([&] { return stopped.status() == Status::Running; }, 60000));
    EXPECT_EQ(onServer("/files/5.bin").size(), 5);
    // Requests without a task must not be held up by the drive either.
    EXPECT_TRUE(platform::HttpRequest({server.url("/files/5.bin")}).fetch().isGood());
}

TEST_F(DownloadTest, EndsWhenItsOwnerSaysSo)
{
    // Slowed down so that the transfer is still under way when it is cancelled.
    const QString slow = BigFile + "?speed=100000";
    start(toFile(slow));
    ASSERT_TRUE(waitFor([this] { return !progress.empty(); }, 60000));
    // If the program is killed now, nothing is left. Not all file systems support this.
    const platform::FileDescriptor unnamed(::open(QFile::encodeName(home.path()), O_TMPFILE | O_RDWR, 0600));
    // An unnamed file doesn't appear in its folder. Where the file system can open one, the
    // partial download must be invisible; elsewhere it has a name, and the folder isn't empty.
    EXPECT_EQ(folder().isEmpty(), unnamed >= 0);
    task.cancel();
    // No events are processed after cancel(), so it has to report the new state before it returns.
    EXPECT_EQ(statuses.back(), Status::Cancelled);
    // The same task can download another file, and isn't notified of the cancelled one.
    EXPECT_FALSE(run(toFile("/files/3.bin")).error);

    // Any receiver may delete the task.
    for (int signal = 0; signal < 3; ++signal) {
        // Not owned by a smart pointer, since the receiver of the signal deletes it.
        auto* const other = new KDownloadTask;
        bool isDeleted = false;
        const auto end = [&] {
            // Runs while the task is still sending the signal, so the task must not touch its
            // members after that.
            delete other;
            isDeleted = true;
        };
        if (signal == 0)
            QObject::connect(other, &KDownloadTask::onSuccess, end);
        else if (signal == 1)
            QObject::connect(other, &KDownloadTask::onProgress, end);
        else
            QObject::connect(other, &KDownloadTask::onStatus, [&](TASKID, Status, Status now) {
                if (now == Status::Finished)
                    end();
            });
        other->attach(KDownloadMgr::defaultInstance()->createTask(toFile("/files/3.bin")));
        ASSERT_TRUE(other->run());
        EXPECT_TRUE(waitFor([&] { return isDeleted; }, 60000));
    }
    // Waits because a transfer whose task was deleted may need a moment to clean up. In the end,
    // just the finished file is left.
    EXPECT_TRUE(waitFor([this] { return folder() == QStringList("package.7z"); }, 60000));
}

} // namespace
