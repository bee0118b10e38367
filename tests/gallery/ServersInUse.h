#pragma once

#include "GalleryServers.h"
#include "servers/ProductFile.h"

#include <gtest/gtest.h>

// As after the click that has the suite's programs talk to the servers in small.
struct ServersInUse
{
    ServersInUse() { EXPECT_TRUE(startLocalServers() && servers::useInSuite(localServers(), true)); }
};
