/*
 * Runs whole programs from start to end and checks how they end: with which exit code, with what
 * saved, and what they leave behind on the disk and in memory. Most programs are functions that
 * support::inProcess() runs in a child process, and support::wait() then gives their exit codes.
 * The code 7 stands for the expected end, as it can't be mistaken for the usual 0 or 1. Static
 * variables are used inside the children, where each process has its own copy of them.
 */
#include "core/KCoreApplication.h"
#include "core/Launching.h"
#include "platform/download/HttpRequest.h"
#include "platform/kbase/xo_apartment.h"
#include "platform/krt/ksafe.h"
#include "plugins/instance/IKPluginKeeper.h"
#include "runtime/threads/KThreadPool.h"
#include "runtime/threads/KThreadTaskPoster.h"
#include "runtime/threads/ThreadsAtEnd.h"
#include "support/ChildProcess.h"
#include "support/Files.h"
#include "support/LoggedLines.h"
#include "support/Sanitizer.h"
#include "web/bridge/jscore/KVekExtentionAPIMgr.h"

#include <gmock/gmock.h>

#include <QDirIterator>
#include <QThread>
#include <QTimer>

#include <fstream>

#include <malloc.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

// A thousand starts at full speed, and fewer where the build makes programs slower: a Slowdown of
// 10 would give 100.
constexpr int Starts = 1000 / support::Slowdown;
constexpr int AtOnce = 8;

// Qt keeps references to the argument count and the argument list for as long as the application
// object lives. They are declared before it, so they are initialised earlier and destroyed later.
struct Host
{
    int argumentCount = 1;
    char name[5] = "host";
    char* arguments[2] = {name, nullptr};
    KCoreApplication application{argumentCount, arguments, "host", "Divive", "6.0.0"};
};

// Runs a program from its start to its end and returns its exit code.
int runHost()
{
    int argumentCount = 1;
    char name[] = "host";
    char* arguments[] = {name, nullptr};
    KCoreApplication application(argumentCount, arguments, "host", "Divive", "6.0.0");
    // The scheduler and the log are used once, so that a run covers them too.
    application.asyncScheduler();
    KxLoggerLite::writeInfo(L"host", L"starts");
    // The timer fires when exec() is running. A quit() called directly at this point would come
    // before the loop and have no effect.
    QTimer::singleShot(0, &application, &QCoreApplication::quit);
    return application.exec();
}

// Lists the files below the home folder, hidden ones included, except those whose path begins with
// that of the logs. QDirIterator promises no order, so the list is sorted to be comparable with
// another one.
QStringList filesBesideLogs()
{
    QStringList files;
    const QString logs = QString::fromStdWString(KxLoggerLite::getMavLogSavePath());
    QDirIterator all(QDir::homePath(), QDir::Files | QDir::Hidden | QDir::System,
                     QDirIterator::Subdirectories);
    while (all.hasNext()) {
        const QString file = all.next();
        if (!file.startsWith(logs))
            files << file;
    }
    files.sort();
    return files;
}

// Runs the given number of programs, at most AtOnce at a time. With a count of 20, eight are
// started, each one that ends makes room for the next, and after the twentieth start the loop only
// waits until none is running.
void runHosts(int count)
{
    int running = 0;
    for (int start = 0; start < count || running > 0;) {
        if (start < count && running < AtOnce) {
            ++start;
            ++running;
            // std::exit() runs the exit handlers and destroys static objects, as returning from
            // main() does.
            support::inProcess([] { std::exit(runHost()); });
            continue;
        }
        int status = 0;
        // This takes any child that ends, so no other child of the test may be running meanwhile.
        // The next line also fails for a program that was ended by a signal, as it has no exit
        // code.
        ASSERT_GT(::wait(&status), 0);
        ASSERT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0) << status;
        --running;
    }
}

// The same life with nothing but Qt in it, as the measure for runHost().
int runPlainApplication()
{
    int argumentCount = 1;
    char name[] = "plain";
    char* arguments[] = {name, nullptr};
    QApplication application(argumentCount, arguments);
    QTimer::singleShot(0, &application, &QCoreApplication::quit);
    return application.exec();
}

// Returns the number of bytes that are not released after each run of a program in this process.
qint64 leftPerLife(int (*live)())
{
    constexpr int Lives = 200;
    // The first runs fill caches and create objects that stay for good. They come before the first
    // reading, so only what grows with each further run is counted: 40000 bytes more after 200
    // lives make 200 per life.
    for (int life = 0; life < 50; ++life)
        live();
    const size_t before = ::mallinfo2().uordblks;
    for (int life = 0; life < Lives; ++life)
        live();
    // Converted to signed numbers first, because the memory in use can also shrink.
    return (qint64(::mallinfo2().uordblks) - qint64(before)) / Lives;
}

} // namespace

TEST(HostLife, StartsInAHomeWithLettersOutsideAscii)
{
    const QByteArray home = QFile::encodeName(QDir::homePath()) + "/Şükrü 文件";
    // The environment is changed in the child only. Without XDG_STATE_HOME the state folder is the
    // one below HOME, and the UTF-8 locale lets Qt encode the letters in file names. Nothing
    // creates this home beforehand, so the program has to do it.
    EXPECT_EQ(support::wait(support::inProcess([&home] {
                  ::setenv("LC_ALL", "C.UTF-8", true);
                  ::unsetenv("XDG_STATE_HOME");
                  ::setenv("HOME", home.constData(), true);
                  return runHost();
              })),
              0);
    // Asks the system with the encoded bytes, so that a wrong encoding in Qt couldn't hide itself.
    EXPECT_EQ(::access((home + "/.local/state").constData(), F_OK), 0);
}

// The programs end while their functions wait for the GUI thread, for a drive that doesn't respond, and for a
// pipe.
TEST(HostLifeSlow, ExitsWithItsCodeDespiteBlockedThreads)
{
    // Static, so that functions without captures can use it, and set before the child starts, so
    // that both processes mean the same file.
    static const QString started = QDir::homePath() + "/started";
    const pid_t child = support::inProcess([] {
        static const auto waitForEver = [] { ::pause(); };
        // A function of its own, so that the poster and then the application object are destroyed
        // when it returns, before std::exit() ends the process.
        const auto run = [] {
            const Host host;
            KThreadTaskPoster poster;
            poster.postTask([](const std::atomic_bool&) { waitForEver(); });
            xo_apartment::default_mta()->post(waitForEver);
            static std::atomic<bool> isCalled{false};
            corvane::KThreadPool& pool = *corvane::KThreadPool::globalInstance();
            // This call waits for the GUI thread to run the inner function. The program must be
            // able to end whether or not that happens in time.
            pool.run([] {
                QMetaObject::invokeMethod(
                    qApp, [] { isCalled = true; }, Qt::BlockingQueuedConnection);
            });
            QTimer::singleShot(0, [] { QCoreApplication::exit(7); });
            const int code = QCoreApplication::exec();
            // The event loop is over, and still one more function gets stuck.
            pool.run(waitForEver);
            // A check of the home folder never returns, which stands for the drive that doesn't
            // respond. The launch of touch that follows must get through nevertheless, even though
            // the program ends right after it.
            krt::ksafe::KProcess::subscribeSafeCheckNotify(
                [](void*, krt::ksafe::KProcess::SafeCheckType, bool, const QString& file) {
                    if (file == QDir::homePath())
                        waitForEver();
                },
                nullptr);
            corvane::startProcess(QDir::homePath(), QString(), QString());
            corvane::startProcess("/usr/bin/touch", started);
            return code;
        };
        std::exit(run());
    });
    const pid_t hasTwoEventLoops = support::inProcess([] {
        // Waits with a condition that comes true at the given number of calls: with 20 at the
        // twentieth. From -1 the countdown moves away from 0, so awaitThreads() has to give up.
        const auto awaitCalls = [](int count) {
            const auto haveFinished = [&count](int milliseconds) {
                QThread::msleep(ulong(milliseconds));
                return --count == 0;
            };
            return corvane::awaitThreads(haveFinished, "test", 100);
        };
        const Host host;
        QTimer::singleShot(0, QCoreApplication::quit);
        QCoreApplication::exec();
        // After the first loop has ended, the endless wait must be given up. Inside a second loop
        // the program is alive again, and the wait must last until its condition is true. The
        // child gives 7 only if both hold.
        const bool isGivenUp = !awaitCalls(-1);
        bool isAwaited = false;
        QTimer::singleShot(0, [&] {
            isAwaited = awaitCalls(20);
            QCoreApplication::quit();
        });
        QCoreApplication::exec();
        return isGivenUp && isAwaited ? 7 : 1;
    });
    const pid_t callsExit = support::inProcess([] {
        const Host host;
        corvane::KThreadPool::globalInstance()->run([] { ::pause(); });
        // std::exit() doesn't destroy local objects, so here the program ends without the
        // destructor of its application object.
        QTimer::singleShot(0, [] { std::exit(7); });
        QCoreApplication::exec();
    });
    const pid_t callsExitInItsPool = support::inProcess([] {
        const Host host;
        constexpr int withoutLimit = 0;
        // One function of the pool is stuck while the other ends the program, so the exit is
        // called on a thread that belongs to the pool itself.
        corvane::KThreadPool pool(2, 0, "own", withoutLimit);
        pool.run([] { ::pause(); });
        pool.run([] { std::exit(7); });
        QCoreApplication::exec();
    });
    EXPECT_EQ(support::wait(child), 7);
    EXPECT_EQ(support::wait(callsExit), 7);
    EXPECT_EQ(support::wait(callsExitInItsPool), 7);
    EXPECT_EQ(support::wait(hasTwoEventLoops), 7) << "the first one's end isn't the program's";
    // The launched program may outlive the one that started it, so its file is awaited for up to
    // 6000 times 10 ms, a minute.
    for (int i = 0; i < 6000 && !QFile::exists(started); ++i)
        QThread::msleep(10);
    EXPECT_TRUE(QFile::exists(started)) << "the program that was launched last";
}

TEST(HostLife, FinishesARunningSaveHoweverItEnds)
{
    static QString path;
    // A promise can be fulfilled only once. That is enough, although all the ways below use it,
    // because each of them runs in a process of its own.
    static std::promise<void> begun;
    static const auto save = [] {
        // Written to the disk when static objects are destroyed.
        static std::ofstream file(path.toStdString());
        // From here on the program may end: the file is open, but the text comes only after the
        // pause.
        begun.set_value();
        QThread::msleep(1500);
        // The short text stays in the stream's buffer until the stream is destroyed. The file is
        // whole only if the program awaits this function and then still destroys its static
        // objects.
        file << "whole";
    };
    static const auto startSaving = [] { corvane::KThreadPool::globalInstance()->run(save); };
    // Calls the given end on the GUI thread, inside the event loop, once the save has begun.
    static const auto endDuringSave = [](void (*end)()) {
        QTimer::singleShot(0, [end] {
            begun.get_future().wait();
            end();
        });
        QCoreApplication::exec();
    };
    // The save and the exit run in the same pool. The exit has to await the save, but not the
    // function that called it, as that one can't return before the program has ended.
    static const auto exitDuringSave = [](corvane::KThreadPool& pool) {
        pool.run([] {
            begun.set_value();
            QThread::msleep(1500);
            support::writeFile(path, "whole");
        });
        pool.run([] {
            begun.get_future().wait();
            std::exit(7);
        });
        QCoreApplication::exec();
    };
    static std::promise<void> mayCall;
    // Returns when the function is running but hasn't yet called the GUI thread. Fulfilling
    // mayCall lets it make that call, which blocks until it is answered or given up, and only then
    // does it save. The ways below give the sign when the event loop can no longer answer.
    static const auto startSavingAfterCall = [] {
        static std::promise<void> isRunning;
        corvane::KThreadPool::globalInstance()->run([] {
            isRunning.set_value();
            mayCall.get_future().wait();
            QMetaObject::invokeMethod(
                qApp, [] {}, Qt::BlockingQueuedConnection);
            save();
        });
        isRunning.get_future().wait();
    };
    // The texts also serve as names of the files that the programs write, so they must differ and
    // contain no slash.
    const std::pair<const char*, void (*)()> ways[] = {
        {"the last window is closed",
         [] {
             const Host host;
             startSaving();
             endDuringSave(QCoreApplication::quit);
         }},
        {"the last window is closed while a task poster works",
         [] {
             const Host host;
             KThreadTaskPoster poster;
             // The work is on the poster's thread here, so awaiting the pool would not be enough.
             poster.postTask([](const std::atomic_bool&) { save(); });
             endDuringSave(QCoreApplication::quit);
         }},
        {"exit() is called",
         [] {
             const Host host;
             startSaving();
             endDuringSave([] { std::exit(7); });
         }},
        {"exit() is called by another function in the background",
         [] {
             const Host host;
             exitDuringSave(*corvane::KThreadPool::globalInstance());
         }},
        {"exit() is called by another function of the program's own pool",
         [] {
             const Host host;
             corvane::KThreadPool pool(2, 0, "own", 200);
             exitDuringSave(pool);
         }},
        {"exit() is called, and the save waits for the GUI thread",
         [] {
             const Host host;
             startSavingAfterCall();
             QTimer::singleShot(0, [] {
                 mayCall.set_value();
                 std::exit(7);
             });
             QCoreApplication::exec();
         }},
        {"main() returns, the application object is static, and the save waits for the GUI thread",
         [] {
             // The static object outlives this function and is destroyed by the std::exit() that
             // follows it. The sign is given after exec() has returned, so no loop is left for the
             // call.
             static const Host host;
             startSavingAfterCall();
             QTimer::singleShot(0, QCoreApplication::quit);
             QCoreApplication::exec();
             mayCall.set_value();
         }},
        {"the program has no application object",
         [] {
             // There is neither an event loop nor an application object's destructor that could
             // await the save. It must happen while the process exits.
             startSaving();
             begun.get_future().wait();
         }},
    };
    // The programs have threads of their own, not those of this process.
    corvane::KThreadPool::globalInstance();
    std::vector<pid_t> programs;
    for (const auto& way : ways) {
        // Set before the child starts, which takes the value along. The next round changes only
        // this process's copy.
        path = QDir::homePath() + '/' + way.first;
        programs.push_back(support::inProcess([live = way.second] {
            live();
            std::exit(7);
        }));
    }
    // All programs run at the same time and are awaited afterwards, so the pauses in the saves
    // don't add up.
    for (size_t i = 0; i < programs.size(); ++i) {
        const char* const name = ways[i].first;
        EXPECT_EQ(support::wait(programs[i]), 7) << name;
        EXPECT_EQ(support::contentOf(QDir::homePath() + '/' + name), "whole") << name;
    }
}

// As programs do that only print their version, or that find another one running.
TEST(HostLife, ExitsWithItsCodeRightAfterItsStart)
{
    // Whether threads are still starting when the exit comes depends on timing, so one run would
    // prove little.
    for (int start = 0; start < 20; ++start) {
        const pid_t child = support::inProcess([] {
            int argumentCount = 1;
            char name[] = "host";
            char* arguments[] = {name, nullptr};
            const KCoreApplication application(argumentCount, arguments, "host", "Divive", "6.0.0");
            std::exit(7);
        });
        ASSERT_EQ(support::wait(child), 7);
    }
}

// As programs do that fork and then can't start the other program, or that end in background functions.
TEST(HostLife, ExitDoesNotAwaitWhatCannotEnd)
{
    const pid_t program = support::inProcess([] {
        const Host host;
        // Waiting for a first function makes sure that the pool has been in use before the next
        // process branches off. That process gets a copy of the pool's data but none of its
        // threads, and an exit that awaited them would never end.
        corvane::KThreadPool::globalInstance()->run([] {}).wait();
        return support::wait(support::inProcess([] { std::exit(7); }));
    });
    EXPECT_EQ(support::wait(program), 7);
    const pid_t endsItself = support::inProcess([] {
        const Host host;
        corvane::KThreadPool pool(2, 0, "own", 200);
        static std::atomic_int functions{0};
        for (int i = 0; i < 2; ++i) {
            pool.run([] {
                // Neither function goes on before both are running. Both then exit, and each would
                // wait for the other if an exit awaited every function of the pool.
                for (++functions; functions < 2;)
                    QThread::yieldCurrentThread();
                std::exit(7);
            });
        }
        QCoreApplication::exec();
    });
    EXPECT_EQ(support::wait(endsItself), 7);
    // The exit codes would be right even after a long wait, so the log must not speak of one
    // either.
    EXPECT_THAT(support::loggedLines(), testing::Not(testing::Contains(testing::HasSubstr("takes long"))));
}

TEST(HostLife, GoesOnAfterAThreadWasTerminated)
{
    if (support::IsSanitized)
        GTEST_SKIP() << "the sanitizer stops the program in the standard library when the thread ends";
    const pid_t child = support::inProcess([] {
        const Host host;
        std::promise<QThread*> begun;
        std::promise<void> hasEnded;
        corvane::KThreadPool::globalInstance()->run([&] {
            // Becomes ready only when the thread itself ends, so the wait below is for the thread
            // and not just for this function. The references stay valid because the program waits
            // here until then.
            hasEnded.set_value_at_thread_exit();
            begun.set_value(QThread::currentThread());
            ::pause();
        });
        // terminate() takes effect at the next call where a thread can be cancelled, and pause()
        // is one.
        begun.get_future().get()->terminate();
        hasEnded.get_future().wait();
        ::_exit(corvane::areThreadsLeft() ? 1 : 7);
    });
    EXPECT_EQ(support::wait(child), 7);
}

TEST(HostLife, CanHaveAStaticApplicationObject)
{
    const pid_t child = support::inProcess([] {
        // The arguments are static like the application object, which refers to them until it is
        // destroyed during the exit.
        static int argumentCount = 1;
        static char name[] = "host";
        static char* arguments[] = {name, nullptr};
        static KCoreApplication application(argumentCount, arguments, "host", "Divive", "6.0.0");
        ::mallopt(M_PERTURB, 0x55); // the contents of deleted objects are overwritten
        KVekExtentionAPIMgr::getInstance().AddObject("Early", nullptr);
        // QObject's destructor sends this signal, so the destructors of the derived application
        // classes have already run. Registering and using the pool must work even then. The 7
        // comes from a function in the pool, and if the object were never destroyed the program
        // would end with the 0 below.
        QObject::connect(&application, &QObject::destroyed, [] {
            IKPluginKeeper::current()->registerPluginApiToJs("Late", nullptr);
            ::_exit(corvane::KThreadPool::globalInstance()->run([] { return 7; }).get());
        });
        corvane::KThreadPool::globalInstance()->run([] {});
        // The answer is ignored; the request only puts the network code to use before the end.
        platform::HttpRequest(http::Request{QUrl("http://localhost:1")}).fetch();
        // No event loop runs in this program, so objects that wait for deleteLater() are deleted
        // by hand.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        std::exit(0);
    });
    EXPECT_EQ(support::wait(child), 7)
        << "its destructor needs the threads and registers namespaces for pages";
}

TEST(HostLifeSlow, AThousandStartsLeaveNoFileButBoundedLogs)
{
    // The first programs leave files that are there from then on. They are part of the list taken
    // next, so the many starts that follow may add nothing to it.
    runHosts(AtOnce);
    const QStringList before = filesBesideLogs();
    runHosts(Starts);
    EXPECT_EQ(filesBesideLogs(), before);
    EXPECT_LE(support::logFiles().size(), 50);
}

TEST(HostLifeSlow, ManyLivesInOneProcessLeakNoMoreThanQtDoes)
{
    if (support::IsSanitized)
        GTEST_SKIP() << "a sanitiser's memory doesn't say what is in use; it looks for leaks itself";
    // Qt itself keeps some memory with each application object. It is measured first, and a life
    // of the host may leave less than 200 bytes on top of that.
    const qint64 ofQt = leftPerLife(runPlainApplication);
    EXPECT_LT(leftPerLife(runHost), ofQt + 200);
}
