#include "CoreTest.h"

#include <malloc.h>

namespace {

QList<QByteArray> childProcesses()
{
    QList<QByteArray> all;
    for (const QString& thread : QDir("/proc/self/task").entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
        QFile children("/proc/self/task/" + thread + "/children");
        if (children.open(QFile::ReadOnly))
            all += children.readAll().simplified().split(' ');
    }
    all.removeAll({});
    return all;
}

// In bytes, of this process alone.
std::size_t memoryInUse()
{
    return ::mallinfo2().uordblks;
}

class ManyBrowsersSlow : public CoreTest
{
protected:
    void openAndClose(int count)
    {
        const QString url = "data:text/html,<title>Page</title><p>Text";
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
    openAndClose(50);
    const auto hasFewProcesses = [] { return childProcesses().size() <= 3; };
    EXPECT_TRUE(waitFor(hasFewProcesses));
    const std::size_t before = memoryInUse();
    openAndClose(450);
    EXPECT_TRUE(waitFor(hasFewProcesses));
    // A page that stays takes many times that.
    EXPECT_LT(memoryInUse(), before + 450 * 20 * 1024);
}

} // namespace
