#pragma once

#include "GalleryServers.h"
#include "servers/ProductFile.h"

#include <gtest/gtest.h>

// Makes the suite's programs use the test servers, like the check box on the page "Servers".
struct ServersInUse
{
    ServersInUse() { EXPECT_TRUE(startLocalServers() && servers::useInSuite(localServers(), true)); }
};
