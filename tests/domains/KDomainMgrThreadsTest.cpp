/*
 * Checks that one KDomainMgr answers twenty reading threads correctly while the main thread sets
 * and clears a custom domain. The readers loop until a shared flag is raised, adding each answer
 * that fits neither configuration to a counter, which is compared once all have been joined.
 */
#include "services/domains/KDomainMgr.h"
#include "services/domains/KEncryptionInfo.h"

#include <gmock/gmock.h>

#include <atomic>
#include <thread>

TEST(KDomainMgrThreads, TwentyAskWhileTheConfigurationChanges)
{
    const QString builtIn = "https://account.halvane.example";
    const QString custom = "https://own.example";
    const QString contents = R"({"services": [{"name": "account", "servings": [{"zoneGroup": "DEFAULT",
        "addresses": {"ROOT": {"scheme": "https", "host": "own.example", "encryption": true}}}]}],
        "zoneGroups": [{"id": "EU", "zones": ["DE"]}],
        "applications": [{"encryption": {"algorithm": "AES256"}}]})";
    KDomainMgr manager;
    std::atomic<int> wrong = 0;
    std::atomic<bool> isOver = false;
    std::vector<std::thread> threads;
    for (int i = 0; i < 20; ++i) {
        threads.emplace_back([&] {
            // The body comes before the check, so a thread that starts after the flag was raised
            // still asks once.
            do {
                const QString url = manager.getAccountUrl();
                const QString zoneGroup = manager.getZoneGroup("DE");
                const KEncryptionInfo encryption = *manager.getEncryption();
                // Each call may meet a different configuration, so the answers are judged one by
                // one and not against each other.
                wrong += url != builtIn && url != custom;
                wrong += !zoneGroup.isEmpty() && zoneGroup != "EU";
                // Must be false in both states, as only own.example is marked as encrypted.
                wrong += encryption.getEncryptionByHost(builtIn);
                wrong += manager.getServiceName(url) != "account";
                wrong += manager.getServiceStates().isEmpty();
            } while (!isOver);
        });
    }
    QString path;
    for (int i = 0; i < 20; ++i) {
        EXPECT_TRUE(manager.setCustomDomain("https://own.example", contents, path));
        manager.clearCustomDomain();
    }
    isOver = true;
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_EQ(wrong, 0);
    EXPECT_EQ(manager.getAccountUrl(), builtIn);
}
