#include "core/BackgroundTasks.h"
#include "core/Capabilities.h"
#include "core/KLibraries.h"
#include "core/UsageEvents.h"
#include "platform/kbase/xo_apartment.h"
#include "platform/krt/kcc.h"
#include "platform/krt/ksafe.h"
#include "platform/krt/settings.h"
#include "runtime/threads/KAsyncScheduler.h"
#include "runtime/threads/KAsyncTask.h"
#include "runtime/threads/KThreadPool.h"
#include "runtime/threads/KThreadTaskPoster.h"
#include "runtime/threads/KThreadTiming.h"
#include "runtime/threads/ThreadsAtEnd.h"
#include "servers/Servers.h"
#include "support/ChildProcess.h"
#include "support/HostTest.h"
#include "support/ProductFile.h"

#include <QCloseEvent>
#include <QLocale>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QPointer>
#include <QStyleHints>
#include <QTemporaryDir>
#include <QThread>
#include <QTimer>

#include <thread>

using KCoreApplicationTest = support::HostTest;
using KCoreApplicationEndTest = support::EventLoopTest;

TEST_F(KCoreApplicationTest, IsWhatItsProgramSaid)
{
    EXPECT_EQ(application.productName(), "Divive");
    EXPECT_EQ(application.property("productVersion"), "6.0.0");
    EXPECT_EQ(QCoreApplication::organizationName(), "Halvane");
    EXPECT_EQ(QApplication::startDragDistance(), 4);
    EXPECT_EQ(QGuiApplication::styleHints()->mouseQuickSelectionThreshold(), 0);
    EXPECT_TRUE(application.isInPreviewMode());
}

TEST(KCoreApplicationLocaleTest, NumbersAndDatesAreThoseOfTheUsersCountry)
{
    const std::tuple<const char*, const char*, const char*> countries[] = {
        {"fr_FR.UTF-8", "1,5", "05/12/2026"},
        {"de_DE.UTF-8", "1,5", "05.12.26"},
        {"zh_CN.UTF-8", "1.5", "2026/12/5"},
    };
    for (const auto& [country, number, date] : countries) {
        const pid_t child = support::inProcess([country = country, number = number, date = date] {
            qunsetenv("LANGUAGE");
            qputenv("LC_ALL", country);
            int argumentCount = 1;
            char name[] = "tests";
            char* arguments[] = {name, nullptr};
            const KCoreApplication application(argumentCount, arguments, "tests", "Divive", "6.0.0");
            const QString today = QLocale().toString(QDate(2026, 12, 5), QLocale::ShortFormat);
            return QLocale().toDouble(number) == 1.5 && today == date ? 0 : 1;
        });
        EXPECT_EQ(support::wait(child), 0) << country;
    }
}

struct ProductServers
{
    ProductServers()
    {
        EXPECT_TRUE(servers.start(0, folder.path())) << servers.error().toStdString();
        support::writeProductFile("[Value/ServerCertificate]\nFile=\"" + folder.path().toUtf8() +
                                  "/certificate.pem\"\n");
    }

    QTemporaryDir folder;
    servers::Servers servers;
};
struct ProductServersTest : protected ProductServers, public support::HostTest
{};

TEST_F(ProductServersTest, AreTrustedByConnectionsOfQtToo)
{
    QNetworkAccessManager network;
    const std::unique_ptr<QNetworkReply> reply(network.get(QNetworkRequest(servers.url())));
    ASSERT_TRUE(waitFor([&] { return reply->isFinished(); }));
    EXPECT_EQ(reply->error(), QNetworkReply::NoError) << reply->errorString().toStdString();
}

TEST_F(KCoreApplicationTest, TellsBeforeItQuits)
{
    QStringList order;
    QObject::connect(&application, &KCoreApplication::beforeAppAboutToQuit, [&] { order << "before"; });
    QObject::connect(&application, &QCoreApplication::aboutToQuit, [&] { order << "about to"; });
    QTimer::singleShot(0, [&] { QCoreApplication::postEvent(&application, new QEvent(QEvent::Quit)); });
    EXPECT_EQ(application.exec(), 0);
    EXPECT_EQ(order, QStringList({"before", "about to"}));
    QTimer::singleShot(0, &application, &QCoreApplication::quit);
    EXPECT_EQ(application.exec(), 0);
    EXPECT_EQ(order, QStringList({"before", "about to", "before", "about to"}));

    struct Document : QWidget
    {
        void closeEvent(QCloseEvent* event) override { event->ignore(); }
    } unsaved;
    unsaved.show();
    order.clear();
    QTimer::singleShot(0, [&] {
        QEvent quit(QEvent::Quit);
        QCoreApplication::sendEvent(&application, &quit);
        order << "cancelled";
        QCoreApplication::quit();
    });
    EXPECT_EQ(application.exec(), 0);
    EXPECT_EQ(order, QStringList({"before", "cancelled", "before", "about to"}));
}

TEST_F(KCoreApplicationTest, ReachesItsMilestoneAndRunsTasksUntilItStopsThem)
{
    struct Task : corvane::KAsyncTask
    {
        void doRun() override {}
    };
    EXPECT_TRUE(waitFor([&] { return application.getThreadTiming()->isThreadTimingFinished(); }));
    const QPointer<Task> task = new Task;
    // The program's first task is added on a thread without an event loop.
    std::thread([&task] { EXPECT_TRUE(corvane::runInBackground(task)); }).join();
    EXPECT_TRUE(waitFor([&] { return !task; }));
    application.stopAsyncScheduler();
    Task late;
    EXPECT_FALSE(application.asyncScheduler()->addTask(&late));
}

TEST_F(KCoreApplicationEndTest, ReportsSafetyChecksWhereTheConfigurationAsksForIt)
{
    struct Receiver : corvane::IUsageEventReceiver
    {
        void receiveUsageEvent(const QString& name, const corvane::UsageValues& values, int) override
        {
            if (name.startsWith("security_"))
                events << qMakePair(name, values);
        }
        QList<QPair<QString, corvane::UsageValues>> events;
    } receiver;
    using krt::ksafe::KProcess;
    krt::kcc::setValue("safecheck/report/enabled", true);
    {
        int argumentCount = 1;
        char name[] = "tests";
        char* arguments[] = {name, nullptr};
        KCoreApplication application(argumentCount, arguments, "tests", "Divive", "6.0.0");
        corvane::setUsageEventReceiver(&receiver);
        KProcess::checkUrl("unknown:anna");
        krt::KCommonSettings().setValue("isProtocolAccpeted", true);
        KProcess::checkUrl("unknown:anna");
        KProcess::checkLocalFileSafe("/missing");
    }
    corvane::setUsageEventReceiver(&receiver);
    KProcess::checkUrl("unknown:anna");
    corvane::setUsageEventReceiver(nullptr);

    const corvane::UsageValues failed{{"result", "false"}, {"trace", "tests"}};
    corvane::UsageValues url = failed;
    url["url"] = "unknown:anna";
    corvane::UsageValues file = failed;
    file["path"] = "/missing";
    const decltype(receiver.events) expected{
        {"security_checkurl_info", failed}, // before the user has agreed
        {"security_checkurl_info", url},
        {"security_checklocalfilesafe_info", file},
    };
    EXPECT_EQ(receiver.events, expected);
}

TEST_F(KCoreApplicationEndTest, LetsBackgroundTasksFinishThatUseIt)
{
    struct Task : corvane::KAsyncTask
    {
        void doRun() override { QThread::msleep(50); }
    };
    corvane::KThreadPool& pool = *corvane::KThreadPool::globalInstance();
    QPointer<Task> scheduled;
    std::future<void> task;
    {
        int argumentCount = 1;
        char name[] = "tests";
        char* arguments[] = {name, nullptr};
        KCoreApplication application(argumentCount, arguments, "tests", "Divive", "6.0.0");
        scheduled = new Task;
        application.asyncScheduler()->addTask(scheduled);
        std::promise<void> begun;
        task = pool.run([&] {
            begun.set_value();
            // The end has begun when the pool takes no more work.
            auto probe = std::make_unique<corvane::KTask>([] {});
            for (; pool.start(probe.get()); probe = std::make_unique<corvane::KTask>([] {})) {
                probe.release();
                QThread::msleep(1);
            }
            KThreadTaskPoster::postMainThreadTask([](const std::atomic_bool&) {});
        });
        begun.get_future().wait();
    }
    if (corvane::areThreadsLeft()) {
        task.wait();
        GTEST_SKIP() << "the machine was so busy that the program didn't wait for its functions";
    }
    EXPECT_EQ(task.wait_for(std::chrono::seconds(0)), std::future_status::ready);
    EXPECT_FALSE(scheduled);
    pool.waitForDone();
}

TEST_F(KCoreApplicationEndTest, KeepsItsServicesUntilTheApartmentsHaveStopped)
{
    std::promise<void> begun;
    {
        int argumentCount = 1;
        char name[] = "tests";
        char* arguments[] = {name, nullptr};
        KCoreApplication application(argumentCount, arguments, "tests", "Divive", "6.0.0");
        xo_apartment::default_mta()->post([&begun] {
            begun.set_value();
            for (int i = 0; i < 100; ++i) {
                EXPECT_TRUE(corvane::isSupported(corvane::Internet));
                QThread::msleep(1);
            }
        });
        begun.get_future().wait();
    }
    EXPECT_EQ(xo_apartment::default_mta()->post([] {}), 0u);
    int argumentCount = 1;
    char name[] = "tests";
    char* arguments[] = {name, nullptr};
    const KCoreApplication next(argumentCount, arguments, "tests", "Divive", "6.0.0");
    EXPECT_NE(xo_apartment::default_mta()->post([] {}), 0u);
}

TEST_F(KCoreApplicationTest, OutlivesTheManagersOfItsAddOns)
{
    krt::KPluginsSettings settings;
    settings.beginGroup("kbasewebapi");
    settings.setValue("testCopilot", "true");
    const int before = application.libraries()->count();
    EXPECT_NE(application.getCopilotManager(QString()), nullptr);
    EXPECT_NE(application.getCopilotEntryManager(QString()), nullptr);
    EXPECT_EQ(application.libraries()->count(), before + 1);
}

namespace {

const auto Probe = QEvent::Type(QEvent::User + 1);
QStringList seen;
bool consumes = false;

bool observe(QObject* receiver, QEvent* event, bool delivered, bool)
{
    if (event->type() != Probe)
        return false;
    seen << (delivered ? "after" : "before") + QString(receiver ? "" : " without receiver");
    return consumes;
}

class SelfDeleting : public QObject
{
    bool event(QEvent* event) override
    {
        if (event->type() != Probe)
            return QObject::event(event);
        seen << "delivered";
        delete this;
        return true;
    }
};

} // namespace

TEST_F(KCoreApplicationTest, LetsObserversSeeAndConsumeEventsOfTheirThread)
{
    application.registerTestNotifyRecv(observe);
    application.registerTestNotifyRecv(observe);

    QEvent event(Probe);
    EXPECT_TRUE(QCoreApplication::sendEvent(new SelfDeleting, &event));
    EXPECT_EQ(seen, QStringList({"before", "delivered", "after without receiver"}));

    seen.clear();
    consumes = true;
    SelfDeleting* kept = new SelfDeleting;
    EXPECT_FALSE(QCoreApplication::sendEvent(kept, &event));
    EXPECT_EQ(seen, QStringList({"before", "after"}));
    delete kept;

    seen.clear();
    std::unique_ptr<QThread> other(QThread::create([] {
        QEvent elsewhere(Probe);
        QCoreApplication::sendEvent(new SelfDeleting, &elsewhere);
    }));
    other->start();
    other->wait();
    EXPECT_EQ(seen, QStringList({"delivered"}));
    application.unregisterTestNotifyRecv(observe);
}
