#pragma once

#include "services/domains/KDomainConfigBase.h"

// What the program brings along, or a file of the installation in its place.
class KLocalDomainConfig : public KDomainConfigBase
{
    Q_OBJECT

public:
    bool initConfig() override;

protected:
    // Files of the installation are signed; the program's own resource isn't a file that anybody could
    // change.
    bool needVerifySignature() const override;
    KDomainConfigSignInfo signInfo() const override { return {KDomainConfigSignInfo::Trailer}; }

private:
    bool m_isBuiltIn = false;
};
