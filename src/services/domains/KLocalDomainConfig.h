#pragma once

#include "services/domains/KDomainConfigBase.h"

// The service addresses that ship with the program, or those of a file in the installation that replaces
// them.
class KLocalDomainConfig : public KDomainConfigBase
{
    Q_OBJECT

public:
    bool initConfig() override;

protected:
    // Returns true for a file in the installation, which is signed. The program's own resource can't be
    // changed.
    bool needVerifySignature() const override;
    KDomainConfigSignInfo signInfo() const override { return {KDomainConfigSignInfo::Trailer}; }

private:
    bool m_isBuiltIn = false;
};
