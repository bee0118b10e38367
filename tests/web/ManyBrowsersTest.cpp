/*
 * Watches the processes and the memory that browsers leave behind. Page processes are found by
 * walking down the process tree in /proc from the test itself. One test opens and closes hundreds
 * of pages and compares the heap before and after; the other kills the page processes, including
 * the one kept ready for the next page, and expects that page to load nevertheless.
 */
#include "CoreTest.h"

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

#include <csignal>
#include <malloc.h>
#include <unistd.h>

namespace {

// Finds the processes that show pages. The engine's processes that start them have a single thread.
void findPageProcesses(pid_t process, std::vector<pid_t>& found)
{
    const QString threads = QString("/proc/%1/task/").arg(process);
    const QStringList all = QDir(threads).entryList(QDir::Dirs | QDir::NoDotAndDotDot);
    if (process != ::getpid() && all.size() > 1)
        found.push_back(process);
    // The kernel lists a child under the thread that started it, so the children of a process are
    // complete only with those of its threads.
    for (const QString& thread : all) {
        QFile children(threads + thread + "/children");
        // A thread may end between the listing and this line.
        if (!children.open(QFile::ReadOnly))
            continue;
        for (const QByteArray& child : children.readAll().simplified().split(' ')) {
            // Splitting an empty text gives one empty part, which would otherwise be read as
            // process 0.
            if (!child.isEmpty())
                findPageProcesses(child.toInt(), found);
        }
    }
}

std::vector<pid_t> pageProcesses()
{
    std::vector<pid_t> found;
    findPageProcesses(::getpid(), found);
    return found;
}

// Returns the memory that this process uses, in bytes.
std::size_t memoryInUse()
{
    // Counts what malloc has handed out, without freed memory that the heap still holds. Blocks
    // that malloc maps separately aren't included.
    return ::mallinfo2().uordblks;
}

class ManyBrowsersSlow : public CoreTest
{
protected:
    void openAndClose(int count)
    {
        const QString url = "data:text/html,<title>Page</title><p>Text";
        // Five pages are open at a time, and a count is rounded up to whole groups: 7 would open
        // 10.
        for (int i = 0; i < count; i += 5) {
            std::vector<kbase::xo_comptr<kbase::KComObject<ListeningClient>>> clients;
            for (int k = 0; k < 5; ++k)
                clients.push_back(open(url));
            for (const auto& client : clients) {
                ASSERT_TRUE(waitFor([&] { return !client->loaded.isEmpty(); }));
                client->browser->GetHost()->CloseBrowser(true);
                ASSERT_TRUE(client->isClosed);
            }
        }
    }
};

TEST_F(ManyBrowsersSlow, LeaveNoProcessAndNoMemory)
{
    // Fills caches and whatever is created once, so that the later comparison sees only what grows
    // with the number of pages.
    openAndClose(50);
    const auto hasNoProcess = [] { return pageProcesses().empty(); };
    EXPECT_TRUE(waitFor(hasNoProcess));
    // The limit below allows 20 KiB for a page, 450 * 20 * 1024 = 9216000 bytes in total.
    const std::size_t before = memoryInUse();
    openAndClose(450);
    EXPECT_TRUE(waitFor(hasNoProcess));
    // A page that isn't deleted uses many times that.
    EXPECT_LT(memoryInUse(), before + 450 * 20 * 1024);
}

struct MournedClient : ListeningClient
{
    void OnRenderProcessTerminated(IJSApiCefBrowser*, int) override { hasEnded = true; }
    bool hasEnded = false;
};

using PageProcessesTest = CoreTest;

TEST_F(PageProcessesTest, TheNextPagesIsThereAndMayEndBeforeItIsNeeded)
{
    // Declared before the context and thus deleted after it.
    const QTemporaryDir folder;
    kbase::xo_comptr<IJSApiCefRequestContext> context;
    core->GetJSApiCefService()->CreateRequestContext({folder.path(), false}, context.receive());
    const QString url = page("/page", "<title>Page</title>");
    const auto first = open<MournedClient>(url, {}, context.get());
    std::vector<pid_t> processes;
    ASSERT_TRUE(waitFor([&] {
        processes = pageProcesses();
        // One process shows the page and the other waits for the next one.
        return processes.size() == 2;
    }));
    // The process of the visible page ends last.
    for (const pid_t process : {processes[1], processes[0]})
        ::kill(process, SIGKILL);
    ASSERT_TRUE(waitFor([&] { return first->hasEnded; }));
    const auto second = open(url, {}, context.get());
    EXPECT_TRUE(waitFor([&] { return !second->loaded.isEmpty(); }));
    // Exactly one load with status 200: the dead process caused neither an error page nor a second
    // attempt.
    EXPECT_EQ(second->loaded, QStringList(url + " 200"));
}

} // namespace
