#pragma once

#include "services/icons/IOnlineIconDomain.h"

// The address of the suite's content delivery network.
class KOnlineIcomDefaultDomain : public IOnlineIconDomain
{
public:
    QString host() const override;
    QString basePath() const override { return "/icons"; }
    QString subPath() const override { return "/pro"; }
    int maxRetryCount() const override { return 3; }
};
