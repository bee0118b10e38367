#pragma once

#include "services/domains/KDomainConfigBase.h"

// The one address that the product names itself: where accounts of all regions begin.
class KGlobalDomainConfig : public KDomainConfigBase
{
    Q_OBJECT

public:
    bool initConfig() override;
};
