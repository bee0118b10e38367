/*
 * Serves feature values to ktessel and checks that they reach the sandbox cache, from which the
 * next start takes its configuration. A pushed message makes new values arrive, and as that takes
 * time, each step waits for a sign of them before it compares the whole configuration.
 */
#include "remoteconfig/FeatureTest.h"
#include "services/security/sandbox/SandboxCache.h"

namespace {

class SandboxUpdateTest : public FeatureTest
{
protected:
    void serveValues(const QByteArray& values)
    {
        serve(R"({"projects":{"60":{"modules":{"1001":{"values":)" + values +
              R"(}},"groups":{"53978":{"modules":[1001]}}}}})");
    }
};

TEST_F(SandboxUpdateTest, TheRemoteConfigurationChangesTheNextStart)
{
    using corvane::readSandboxCache;
    serveValues(
        R"({"enable_reg_hook":true,"enable_memory_hook":1,"black_process_list":"a,b","enable_app_list":""})");
    startAndWait("ktessel");
    ASSERT_TRUE(waitFor([] { return readSandboxCache().regHook; }));
    SandboxConfig expected;
    expected.regHook = true;
    expected.blackProcessList = QStringList{"a", "b"};
    expected.appList.clear();
    EXPECT_TRUE(readSandboxCache() == expected);

    serveValues(R"({"enable":false,"enable_reg_hook":false})");
    tessel()->pushMessage({{"event", "features"}}, {});
    ASSERT_TRUE(waitFor([] { return !readSandboxCache().enable; }));
    // enable_reg_hook was served as false too, but beside a false enable it has no effect, so
    // regHook stays true.
    expected.enable = false;
    EXPECT_TRUE(readSandboxCache() == expected);

    expected.pinned = 1;
    corvane::writeSandboxCache(expected);
    serveValues(R"({"enable":true})");
    tessel()->pushMessage({{"event", "features"}}, {});
    // A pinned cache must not change. Waiting for the served values first makes sure that the
    // comparison isn't merely too early.
    ASSERT_TRUE(waitFor([this] { return values(1001) == R"({"enable":true})"; }));
    EXPECT_TRUE(readSandboxCache() == expected);
}

} // namespace
