// Prints the time in microseconds that a usage event takes its caller while reports are on and their add-on
// is loaded.

#include "core/KCoreApplication.h"
#include "core/UsageEvents.h"
#include "services/telemetry/KDcInfoC.h"
#include "support/ProductFile.h"

#include <chrono>
#include <cstdio>

int main(int argc, char** argv)
{
    support::writeProductFile("[Support]\nGlobalInfoCollect=true\nisNeedAcceptPrivacy=false\n");
    KCoreApplication application(argc, argv, "usage-probe", "Divive", "6.0.0");
    const corvane::UsageValues values{{"action", "open"}, {"type", "text"}, {"result", "success"}};
    corvane::postUsageEvent("document_open", values);
    if (!KDcInfoC::instance()->checkLoadLibState())
        return 1;
    constexpr int Events = 2000;
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < Events; ++i)
        corvane::postUsageEvent("document_open", values);
    const std::chrono::duration<double, std::micro> time = std::chrono::steady_clock::now() - start;
    std::printf("%f\n", time.count() / Events);
}
