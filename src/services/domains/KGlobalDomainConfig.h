#pragma once

#include "services/domains/KDomainConfigBase.h"

// The only service address in the product file: the account service for all regions.
class KGlobalDomainConfig : public KDomainConfigBase
{
    Q_OBJECT

public:
    bool initConfig() override;
};
