#include "support/OwnHome.h"

#include <gmock/gmock.h>

#include <fstream>
#include <string>

#ifdef __SANITIZE_ADDRESS__
// Switches the leak check off in programs that have loaded the browser engine, because it crashes there.
// Other memory errors are still found.
extern "C" Q_DECL_EXPORT int __lsan_is_turned_off()
{
    std::ifstream maps("/proc/self/maps");
    for (std::string line; std::getline(maps, line);) {
        if (line.find("libQt5WebEngineCore") != std::string::npos)
            return 1;
    }
    return 0;
}
#endif

int main(int argc, char** argv)
{
    const support::OwnHome home;
    ::testing::InitGoogleMock(&argc, argv);
    return RUN_ALL_TESTS();
}
