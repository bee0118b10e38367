#pragma once

#include "core/KCoreApplication.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "support/EventLoopTest.h"

namespace support {

// A program of the suite that offers the cloud service.
class CloudProgram : public KCoreApplication
{
public:
    using KCoreApplication::KCoreApplication;

    KCloudSvrProxy* cloudService() override { return cloud.get(); }

    std::unique_ptr<KCloudSvrProxy> cloud = std::make_unique<KCloudSvrProxy>();
};

class CloudTest : public EventLoopTest
{
private:
    int m_argumentCount = 2;
    char m_programName[6] = "tests";
    char m_option[9] = "/preview";
    char* m_arguments[3] = {m_programName, m_option, nullptr};

protected:
    CloudProgram application{m_argumentCount, m_arguments, "tests", "Divive", "6.0.0"};
    KCloudSvrProxy& cloud = *application.cloud;
};

} // namespace support
