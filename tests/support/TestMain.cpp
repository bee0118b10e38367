#include "support/OwnHome.h"

#include <gmock/gmock.h>

#ifdef __SANITIZE_THREAD__
// Qt isn't built for the thread sanitiser; what it does inside is left out of the reports.
extern "C" Q_DECL_EXPORT const char* __tsan_default_suppressions()
{
    return "called_from_lib:libQt5Core.so.5\n";
}
#endif

int main(int argc, char** argv)
{
    const support::OwnHome home;
    ::testing::InitGoogleMock(&argc, argv);
    return RUN_ALL_TESTS();
}
