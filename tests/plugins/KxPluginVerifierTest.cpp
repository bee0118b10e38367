/*
 * Checks which plug-in libraries are accepted, and how the thread pools for loading are handed
 * out. A library passes by its own signature or, if the caller allows it, by a digest in a signed
 * md5.ini beside it. The keys come from the product file, so a test writes that file before it
 * asks the verifier. The last test shows that a pool doesn't depend on the thread that first asks
 * for it.
 */
#include "plugins/instance/KxPluginVerifier.h"

#include "platform/LowPriority.h"
#include "plugins/manager/KPluginThreadPoolMgr.h"
#include "runtime/threads/KThreadPool.h"
#include "servers/PluginPackages.h"
#include "support/EventLoopTest.h"
#include "support/Files.h"
#include "support/ProductFile.h"

#include <QTemporaryDir>
#include <QThread>

#include <sched.h>

namespace {

// Each test gets a new fixture and so an empty folder; a library list from one test can't vouch
// for a file in another.
class KxPluginVerifierTest : public support::EventLoopTest
{
protected:
    QString write(const QString& name, const QByteArray& content) const
    {
        return support::writeFile(folder.filePath(name), content);
    }

    // Calls run() directly instead of in a pool. The lambda is called during run(), so the answer
    // is there when it returns. Exactly one answer is expected, for the path that was given.
    static bool passes(const QString& path, bool allowList)
    {
        int answers = 0;
        bool isPassed = false;
        KxPluginVerifier verifier(path, allowList);
        QObject::connect(&verifier, &KxPluginVerifier::onVerified, [&](bool ok, const QString& verified) {
            EXPECT_EQ(verified, path);
            ++answers;
            isPassed = ok;
        });
        verifier.run();
        EXPECT_EQ(answers, 1);
        return isPassed;
    }

    const QTemporaryDir folder;
};

} // namespace

TEST_F(KxPluginVerifierTest, AcceptsSignedAndListedLibraries)
{
    const servers::PluginSigner signer;
    support::writeProductFile("[Signatures]\nPackageKey=\"" + signer.packageKey().toLatin1() +
                              "\"\nFileKey=\"" + signer.fileKey().toLatin1() + "\"\n");
    const QByteArray signedLibrary = signer.signedPackage("library");
    EXPECT_TRUE(passes(write("libsigned.so", signedLibrary), false));
    // One changed byte breaks the signature. Lists are allowed here, but there is no md5.ini yet
    // that could help.
    EXPECT_FALSE(passes(write("libchanged.so", "L" + signedLibrary.mid(1)), true));

    const QString listed = write("liblisted.so", "listed");
    EXPECT_FALSE(passes(listed, true));
    const QByteArray list = servers::libraryList({{"liblisted.so", "listed"}, {"libempty.so", ""}}, signer);
    write("md5.ini", list);
    EXPECT_TRUE(passes(listed, true));
    // The same file and list fail once the caller doesn't allow lists.
    EXPECT_FALSE(passes(listed, false));
    // A file without a digest in the list is never accepted.
    EXPECT_FALSE(passes(write("libempty.so", ""), true));
    EXPECT_FALSE(passes(write("libunlisted.so", ""), true));
    EXPECT_FALSE(passes(folder.filePath("libmissing.so"), true));

    // The old end of the list is cut off and the changed text signed anew. A digest in capitals
    // after a blank still counts, so only its value matters; the names of the file and the section
    // get their old case back.
    write("md5.ini", signer.signedFile(list.chopped(128)
                                           .replace("listed.so=", "listed.so= ")
                                           .toUpper()
                                           .replace("LIBLISTED.SO", "liblisted.so")
                                           .replace("GENERAL", "General")));
    EXPECT_TRUE(passes(listed, true));
    // The entry is still right, but one byte after the signature makes the whole list worthless.
    write("md5.ini", list + ' ');
    EXPECT_FALSE(passes(listed, true));
}

TEST_F(KxPluginVerifierTest, ASwitchTurnsTheChecksOff)
{
    support::writeProductFile("[Support]\nSkipSetupPluginVerifier=true\n");
    EXPECT_TRUE(passes(write("libunsigned.so", "library"), false));
}

TEST_F(KxPluginVerifierTest, EachLoadModeHasAPoolOfItsOwnWhoeverAsksFirst)
{
    KPluginThreadPoolMgr pools;
    pools.term();
    corvane::KThreadPool* fromThread = nullptr;
    // The pool is first asked for in a thread that ends soon. It must still belong to the
    // manager's thread, as the checks below show. After wait() the pointer can be read without a
    // lock.
    const std::unique_ptr<QThread> thread(
        QThread::create([&] { fromThread = pools.getThreadPool(KPlugin::Load_Auto); }));
    thread->start();
    thread->wait();
    EXPECT_EQ(pools.getThreadPool(KPlugin::Load_Auto), fromThread);
    EXPECT_EQ(fromThread->thread(), pools.thread());
    EXPECT_NE(pools.getThreadPool(KPlugin::Load_Manual), fromThread);
    // 2 is neither of the two load modes, so there is no pool for it.
    EXPECT_EQ(pools.getThreadPool(KPlugin::LoadMode(2)), nullptr);
    // A task can lower its priority without an effect on the next one.
    const auto policy = [] { return ::sched_getscheduler(0); };
    EXPECT_EQ(fromThread
                  ->run([&policy] {
                      // The policy is read while this object lives; the next task must find the
                      // normal policy again.
                      const platform::LowPriority background;
                      return policy();
                  })
                  .get(),
              SCHED_BATCH);
    EXPECT_EQ(fromThread->run(policy).get(), SCHED_OTHER);
    pools.term();
}
