#pragma once

#include "services/domains/KDomainConfigBase.h"

// The source of one service address, which is in the product file: that of the account service for all
// regions.
class KGlobalDomainConfig : public KDomainConfigBase
{
    Q_OBJECT

public:
    bool initConfig() override;
};
