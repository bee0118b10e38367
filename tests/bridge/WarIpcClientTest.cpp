/*
 * Exercises the client end of a request channel to a service process, partly against the real host
 * program and partly against named events with which a test plays the service itself. Values are
 * encoded, written to the client's channel, sent with a call and decoded from the reply; on top of
 * that, objects are created in the service and their members used by number. All clients share one
 * service name, so the order in which they are made and destroyed decides their numbers and
 * thereby the names of their events.
 */
#include "web/bridge/nativex/WarIpcClient.h"

#include "platform/KernelEvent.h"
#include "platform/Processes.h"
#include "platform/krt/dirs.h"
#include "runtime/sharing/KSharedMemoryWrapper.h"
#include "web/bridge/nativex/NativeXRequest.h"
#include "web/bridge/nativex/SdkVEKJSObjectType.h"
#include "web/bridge/nativex/ValueEncoding.h"

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QFile>

#include <csignal>
#include <optional>
#include <thread>

#include <sys/wait.h>
#include <unistd.h>

using platform::KernelEvent;

namespace {

const QString Service = "Service";

QString hostProgram()
{
    return krt::dirs::frameworks("vekcloudsvr");
}

// The C++ type of an argument picks its encoding: a request code goes as 32 bits, while object
// numbers, member indexes and process ids go as 64.
KJSVariant value(NativeXRequest code)
{
    return jsValue(VT_I4, &VARIANT::int32, qint32(code));
}

KJSVariant value(qint64 content)
{
    return jsValue(VT_I8, &VARIANT::int64, content);
}

KJSVariant value(const KJSVariant& content)
{
    return content;
}

KJSVariant value(const QString& content)
{
    return jsValue(content);
}

// Sends the request and returns the reply, or nothing if the service didn't reply.
template<typename... Values>
std::optional<KJSVariantList> ask(WarIpcClient& client, const Values&... values)
{
    KJSVariantList answer;
    // The chain stops at the first step that fails, so a client without a channel never gets as
    // far as dereferencing it, and the reply is read only after a successful call.
    const bool isAnswered = client.channel() && writeRequest({value(values)...}, *client.channel()) &&
                            client.call() && readReply(*client.channel(), answer);
    return isAnswered ? std::optional(answer) : std::nullopt;
}

KJSVariant firstOf(const std::optional<KJSVariantList>& answer)
{
    // No reply and an empty reply both become a default variant. A test that must tell them apart
    // has to look at the result of `ask` itself.
    return answer && !answer->empty() ? answer->front() : KJSVariant();
}

// Returns the number by which later requests name the object. The default argument is evaluated at
// each call, so a forked child passes its own process id and not its parent's.
qint64 create(WarIpcClient& client, qint64 process = QCoreApplication::applicationPid())
{
    return firstOf(ask(client, NativeXRequest::Create, QString(WORDCOUNT), process)).int64;
}

// The member is sent as its index in the list, so "count" goes as 3 and "process" as 6. A misspelt
// name would go as -1 without any error here.
template<typename... Values>
KJSVariant use(WarIpcClient& client, qint64 object, const QString& member, SdkVEKJSObjectType::Access access,
               const Values&... arguments)
{
    // In the order in which the sample library registers them.
    static const QStringList members = {"add", "addAll", "copy", "count", "shortest", "", "process"};
    return firstOf(ask(client, NativeXRequest::Call, object, qint64(members.indexOf(member)), qint64(access),
                       QCoreApplication::applicationPid(), arguments...));
}

// Runs the work in another process, which is killed immediately afterwards.
template<typename Work>
void runAndKill(Work work)
{
    const pid_t child = ::fork();
    if (child == 0) {
        // SIGKILL runs no destructors and no exit handlers, so whatever the work still holds is
        // left behind as after a crash. Waiting for the child ensures that it is gone before the
        // test goes on.
        work();
        ::raise(SIGKILL);
    }
    ::waitpid(child, nullptr, 0);
}

} // namespace

TEST(WarIpcClient, HasTheLowestFreeNumber)
{
    WarIpcClient first(Service);
    auto second = std::make_unique<WarIpcClient>(Service);
    WarIpcClient third(Service);
    EXPECT_EQ(first.number(), 0);
    EXPECT_EQ(second->number(), 1);
    EXPECT_EQ(third.number(), 2);
    second.reset();
    // Number 1 is free since `second` went, and this temporary returns it at the end of the
    // statement. So `again` gets 1 as well, and `next` gets 3 because `third` still has 2.
    EXPECT_EQ(WarIpcClient(Service).number(), 1);
    const WarIpcClient again(Service), next(Service);
    EXPECT_EQ(again.number(), 1);
    EXPECT_EQ(next.number(), 3);
}

TEST(WarIpcClient, IsNotHinderedByOneThatWasKilled)
{
    // Holds the base class's lock as long as it lives, so a process killed with one of these dies
    // while it owns the lock.
    struct Registering : WarIpcBase
    {
        Registering()
            : WarIpcBase(Service)
        {}
        const Lock lock{*this};
    };
    const WarIpcClient first(Service);
    // A local object would be destroyed when the lambda returns, before the signal. One made with
    // new is still alive when the process is killed.
    runAndKill([] { new WarIpcClient(Service); });
    runAndKill([] { new Registering; });
    EXPECT_EQ(WarIpcClient(Service).number(), 1);
}

TEST(WarIpcClient, IsRefusedWhenTheListIsFull)
{
    const WarIpcClient first(Service);
    // The list starts with the number of its entries, 511, followed by the entries 0 to 510. That
    // makes 512 words or 2048 bytes. An event for each entry makes its client look alive.
    std::vector<quint32> list = {511};
    std::vector<std::unique_ptr<KernelEvent>> others;
    for (quint32 number = 0; number < 511; ++number) {
        list.push_back(number);
        others.push_back(std::make_unique<KernelEvent>(QString("Service_%1_ChnServer").arg(number)));
    }
    KSharedMemoryWrapper memory(0);
    memory.setNativeKey(Service + "_Register");
    const int size = int(list.size() * sizeof(quint32));
    ASSERT_TRUE(memory.create(size, IKSharedMemoryWrapper::ReadWrite));
    ASSERT_EQ(memory.write(list.data(), size, 0), size);

    WarIpcClient refused(Service);
    EXPECT_EQ(refused.number(), -1);
    EXPECT_FALSE(refused.launchServer(hostProgram()));
    EXPECT_FALSE(refused.call());
    // This destroys the event of number 510. The list still names that number, but without its
    // event the entry counts as free.
    others.pop_back();
    EXPECT_EQ(WarIpcClient(Service).number(), 510);
}

TEST(WarIpcClient, FailsWhenTheServiceEndsWithTheRequest)
{
    WarIpcClient client(Service);
    EXPECT_FALSE(client.launchServer("/bin/true"));
    EXPECT_FALSE(ask(client, NativeXRequest::Create));

    // The live event stands for a running service. The thread waits for the request and then drops
    // the event; only in the second pass does it also start the real host. The pending request
    // must fail in both passes, even though a new service has appeared.
    for (const bool isFollowed : {false, true}) {
        auto live = std::make_unique<KernelEvent>(Service + "_LiveEvent", KernelEvent::Reset::Manual);
        std::thread service([&] {
            EXPECT_TRUE(KernelEvent("Service_0_ChnServer").wait());
            live.reset();
            EXPECT_EQ(isFollowed && client.launchServer(hostProgram()), isFollowed);
        });
        EXPECT_FALSE(ask(client, NativeXRequest::Create));
        service.join();
    }
    // The service that was started in its place works.
    EXPECT_NE(create(client), 0);
}

TEST(WarIpcClient, CallsObjectsOfTheServiceWithMessagesOfAnyLength)
{
    WarIpcClient client(Service), other(Service);
    ASSERT_TRUE(client.launchServer(hostProgram()));
    // The service already runs, so this succeeds with a program that doesn't exist. The equal
    // process ids below confirm that one host serves both clients.
    ASSERT_TRUE(other.launchServer("no program"));
    const qint64 object = create(client), second = create(other);
    ASSERT_NE(object, 0);
    ASSERT_NE(second, 0);
    EXPECT_NE(object, second);
    using Type = SdkVEKJSObjectType;
    EXPECT_EQ(use(client, object, "process", Type::Read).int32,
              use(other, second, "process", Type::Read).int32);

    // With 490 words, the request just fits into the shared memory with its length.
    int count = 0;
    for (const int words : {1, 490, 491, 2000, 1500, 100'000, 1}) {
        // The object adds up the words of all calls, so each reply shows that the whole text
        // arrived: 1, 491, 982, 2982, 4482, 104482 and 104483. Short messages after longer ones
        // would reveal remains of the previous text.
        count += words;
        EXPECT_EQ(use(client, object, "add", Type::Call, QString("a ").repeated(words)).int32, count);
    }
    EXPECT_EQ(firstOf(ask(client, NativeXRequest::ObjectType, object)).int64,
              firstOf(ask(other, NativeXRequest::ObjectType, second)).int64);
    EXPECT_EQ(firstOf(ask(client, NativeXRequest::ObjectType, qint64(1))).int64, 0);

    // Objects are sent as numbers in both directions, and a wrong number isn't used as a pointer.
    KJSVariant copy = use(client, object, "copy", Type::Call);
    EXPECT_EQ(copy.type, VT_BYREF);
    EXPECT_EQ(use(client, object, "addAll", Type::Call, copy).int32, 2 * count);
    // The variant keeps its number after the release. That number is then tried as an argument and
    // as the target of a call, and neither may reach an object.
    ask(client, NativeXRequest::Release, copy.int64, qint64(0));
    EXPECT_EQ(use(client, object, "addAll", Type::Call, copy).type, VT_EMPTY);
    EXPECT_EQ(use(client, copy.int64, "add", Type::Call, QString("a")).type, VT_EMPTY);
}

TEST(WarIpcClient, WaitsNoLongerThanItLikesForAnAnswer)
{
    WarIpcClient client(Service);
    // With this event in place the client takes the service for running. The test answers through
    // the two events of number 0, which the only client here has.
    const KernelEvent live(Service + "_LiveEvent", KernelEvent::Reset::Manual);
    KernelEvent requests("Service_0_ChnServer"), answers("Service_0_ChnClient");
    ASSERT_TRUE(writeRequest({value(qint64(1))}, *client.channel()));
    EXPECT_FALSE(client.call(10));
    EXPECT_FALSE(client.call(60000)) << "it still works at the first one";
    answers.set();
    EXPECT_FALSE(client.call(60000)) << "that was the answer to the first one";
    // The earlier calls left this event set, as nobody waited for it. Without the reset, the
    // thread would answer before the next request is sent.
    requests.reset();
    std::thread service([&] {
        requests.wait();
        answers.set();
    });
    EXPECT_TRUE(client.call(60000));
    service.join();
}

TEST(WarIpcClient, ManyMayComeAndGo)
{
    WarIpcClient client(Service);
    ASSERT_TRUE(client.launchServer(hostProgram()));
    // 600 clients are more than the 511 entries of a full list, so this works only if the entries
    // of killed clients are used again. Every second client also leaves an object in the service.
    for (int i = 0; i < 600; ++i)
        runAndKill([i] {
            auto* const other = new WarIpcClient(Service);
            if (i % 2)
                create(*other);
        });
    WarIpcClient last(Service);
    EXPECT_GE(last.number(), 0);
    EXPECT_NE(create(last), 0);
}

TEST(WarIpcClient, RestartsAKilledService)
{
    WarIpcClient client(Service);
    ASSERT_TRUE(client.launchServer(hostProgram()));
    const qint64 lost = create(client);
    const pid_t host = use(client, lost, "process", SdkVEKJSObjectType::Read).int32;
    // This must be checked before the kill: 0 would signal the test's own process group, and -1
    // every process that it may signal.
    ASSERT_GT(host, 0);
    ASSERT_EQ(::kill(host, SIGKILL), 0);
    EXPECT_FALSE(ask(client, NativeXRequest::ObjectType, lost));

    ASSERT_TRUE(client.launchServer(hostProgram()));
    const qint64 next = create(client);
    EXPECT_NE(next, 0);
    // The number of the lost object isn't used again, because a page may still have it.
    EXPECT_NE(next, lost);
    EXPECT_EQ(firstOf(ask(client, NativeXRequest::ObjectType, lost)).int64, 0);
}

TEST(WarIpcClient, LeavesNothingInTheServiceWhenItEnds)
{
    pid_t host = 0;
    {
        WarIpcClient client(Service);
        ASSERT_TRUE(client.launchServer(hostProgram()));
        host = use(client, create(client), "process", SdkVEKJSObjectType::Read).int32;
    }
    // The host may have ended before it can be opened, which is as good as seeing it end.
    // Otherwise the test waits for its end.
    const int process = platform::openProcess(host);
    EXPECT_TRUE(process < 0 || platform::isSignalled(process, 120'000));
    ::close(process);
}
