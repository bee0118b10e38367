#pragma once

#include "services/cloud/KCloudSvrProxy.h"
#include "support/HostTest.h"

namespace support {

// A program of the suite that offers the cloud service.
class CloudProgram : public KCoreApplication
{
public:
    using KCoreApplication::KCoreApplication;

    KCloudSvrProxy* cloudService() override { return cloud.get(); }

    std::unique_ptr<KCloudSvrProxy> cloud = std::make_unique<KCloudSvrProxy>();
};

class CloudTest : public ProgramTest<CloudProgram>
{
protected:
    // Waits until the cloud service knows the user. The proxy knows the account earlier.
    bool waitForService()
    {
        return waitFor([this] {
            KZarnIpcLoginCache user;
            cloud.getLastUserLoginInfo(&user);
            return user.isLogined;
        });
    }

    KCloudSvrProxy& cloud = *application.cloud;
};

} // namespace support
