#include "support/OwnHome.h"

#include <gmock/gmock.h>

int main(int argc, char** argv)
{
    const support::OwnHome home;
    ::testing::InitGoogleMock(&argc, argv);
    return RUN_ALL_TESTS();
}
